/*
 * Packs the player's standing into a MessagePack request and unpacks replies into opponents. Both
 * directions use arrays whose positions carry the meaning, so the order of fields is part of the
 * protocol. Player ids travel as two 64-bit halves, which GUIDParser makes from the text and joins
 * again. Helpers report a wrong shape by throwing, and decode turns that into an empty result.
 */
#include "online/MatchMakingMessages.h"

#include "base/GxText.h"
#include "online/GUIDParser.h"

#define MSGPACK_NO_BOOST
#include <msgpack.hpp>

namespace tulvex {
namespace {

constexpr const char* kApplicationId = "rhgm";
// A reply nests five deep: the reply, its result, the list of opponents, an opponent, and his id
// or properties. A depth of 8 leaves some room.
constexpr std::size_t kMaxElements = 256;
constexpr std::size_t kMaxTextBytes = 4096;
constexpr std::size_t kMaxDepth = 8;

/// Throws unless it is an array of exactly that many.
const msgpack::object* elementsOf(const msgpack::object& array, std::size_t count) {
    if (array.type != msgpack::type::ARRAY || array.via.array.size != count)
        throw msgpack::type_error();
    return array.via.array.ptr;
}

// An opponent is [application, room, [high, low], properties]. The application alone may be nil
// and then becomes empty text; another type in any place throws.
MatchMakingEntity readEntity(const msgpack::object& entity) {
    const msgpack::object* fields = elementsOf(entity, 4);
    const msgpack::object* id = elementsOf(fields[2], 2);
    return {fields[0].is_nil() ? "" : fields[0].as<std::string>(), fields[1].as<std::string>(),
            id[0].as<std::int64_t>(), id[1].as<std::int64_t>(), fields[3].as<MatchMakerProperties::Values>()};
}

} // namespace

int MatchMakerProperties::getNumber(const std::string& key) const {
    const auto entry = values_.find(key);
    // A missing key gives 0, the same as a stored "0".
    return entry != values_.end() ? gxToInt(entry->second.c_str()) : 0;
}

std::string MatchMakerProperties::toString() const {
    std::string text;
    for (const auto& [key, value] : values_)
        text += "key = " + key + " value = " + value + "\n";
    return text;
}

std::string MatchMakerParams::encode(const std::string& roomName) const {
    GUIDParser id;
    id.parse(userId);
    msgpack::sbuffer bytes;
    // The same four places that readEntity expects, with the id as a nested pair.
    msgpack::pack(bytes, std::make_tuple(std::string(kApplicationId), roomName, std::make_tuple(id.getHi(), id.getLo()),
                                         properties.getValues()));
    return {bytes.data(), bytes.size()};
}

MatchMakingEntity::MatchMakingEntity(std::string appId, std::string roomId, std::int64_t idHigh, std::int64_t idLow,
                                     MatchMakerProperties properties)
    : appId_(std::move(appId)), roomId_(std::move(roomId)), properties_(std::move(properties)) {
    GUIDParser id;
    id.parse(idHigh, idLow);
    guid_ = id.getQvid();
}

std::string MatchMakingEntity::toString() const {
    return "userName = " + userName_ + " roomId = " + roomId_ + " appId = " + appId_ + " qvId = " + guid_ +
           "properties = " + properties_.toString();
}

std::string MatchMakingResult::toString() const {
    std::string text;
    for (const MatchMakingEntity& entity : entities)
        text += entity.toString() + "\n";
    return text;
}

std::optional<MatchMakingResponse> MatchMakingResponse::decode(const std::string& bytes) try {
    // The limits are for array, map, text, binary, extension and depth, in that order. An array
    // that claims 257 elements is refused.
    const msgpack::unpack_limit limits(kMaxElements, kMaxElements, kMaxTextBytes, kMaxTextBytes, 0, kMaxDepth);
    const msgpack::object_handle reply = msgpack::unpack(bytes.data(), bytes.size(), nullptr, nullptr, limits);
    // The objects point into memory that reply owns, so it must live until all values have been
    // copied out.
    const msgpack::object* fields = elementsOf(reply.get(), 4);

    MatchMakingResponse response;
    response.success_ = fields[0].as<bool>();
    response.code_ = fields[1].as<std::int32_t>();
    response.message_ = fields[2].as<std::string>();
    // A nil result is valid and leaves the list of opponents empty.
    if (!fields[3].is_nil()) {
        // The result is itself an array of one element, which is the list.
        for (const msgpack::object& entity : elementsOf(fields[3], 1)->as<std::vector<msgpack::object>>())
            response.result_.entities.push_back(readEntity(entity));
    }
    return response;
} catch (const std::exception&) {
    return std::nullopt;
}

std::string MatchMakingResponse::toString() const {
    return "isSuccess = " + std::to_string(success_) + " code = " + std::to_string(code_) + " message = " + message_ +
           " result = {" + result_.toString() + "}";
}

} // namespace tulvex
