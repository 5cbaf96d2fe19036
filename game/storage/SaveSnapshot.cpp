/*
 * Flattens game data into bytes on the caller's side and turns them into XML later. Packer walks
 * the containers recursively, and while doing so removes scene objects from them. toXML() lets
 * Unpacker build fresh objects from the bytes and serializes those, so it never touches the
 * caller's containers. Packer and Unpacker have to agree on the layout byte for byte.
 */
#include "storage/SaveSnapshot.h"

#include "base/GxArray.h"
#include "base/GxDictionary.h"
#include "base/GxString.h"
#include "files/GxPropertyListSerialization.h"
#include "graphics/GxSprite.h"

#include <cstdint>
#include <cstring>

namespace {

// A value is its tag and then: a text's length and bytes; an array's values and kEnd; or a dictionary's values, each
// followed by its key's length and bytes, and kEnd.
enum Tag : char { kText, kArray, kDictionary, kEnd };
using Length = std::uint32_t;

/// Deeper than a property list can be: only a container that holds itself gets here.
constexpr int kDepthLimit = 200;

// A dictionary with the text "hi" under the key "a" takes 14 bytes: its tag, the text's tag, the
// length 2 in four bytes, "hi", the length 1 in four bytes, "a", and kEnd. The key comes after the
// value so that a value that can't be packed leaves no trace.
class Packer {
public:
    /// Empty when the container holds itself.
    template <class Container>
    static std::string bytesOf(Container* container) {
        Packer packer;
        packer.packNested(container);
        return packer.endless_ ? std::string() : std::move(packer.bytes_);
    }

private:
    template <class Container>
    void packNested(Container* container) {
        // The outermost container has depth 1, so 200 levels pass and the 201st sets endless_.
        // From then on no further container is entered and the recursion unwinds; bytesOf() throws
        // the bytes away.
        endless_ |= ++depth_ > kDepthLimit;
        if (!endless_)
            pack(container);
        --depth_;
    }

    void pack(GxDictionary* dictionary) {
        bytes_ += kDictionary;
        // The index moves on only past an entry that stays, because a removal puts another entry
        // in its place. A null dictionary is written as an empty one.
        for (std::size_t index = 0; dictionary && index < dictionary->count();) {
            const auto& [key, object] = dictionary->begin()[index];
            if (packValue(object)) {
                packText(key);
            } else if (dynamic_cast<GxNode*>(object.data())) {
                // The key is copied because the reference points into the entry that is about to
                // go.
                dictionary->removeObjectForKey(std::string(key));
                continue;
            }
            ++index;
        }
        bytes_ += kEnd;
    }

    void pack(GxArray* array) {
        bytes_ += kArray;
        for (std::size_t index = 0; array && index < array->count();) {
            GxObject* element = array->objectAtIndex(index);
            // Other elements that can't be packed stay in the array and are just left out of the
            // bytes.
            if (!packValue(element) && dynamic_cast<GxSprite*>(element))
                array->removeObjectAtIndex(index);
            else
                ++index;
        }
        bytes_ += kEnd;
    }

    /// False for what a property list can't hold.
    bool packValue(GxObject* object) {
        // The three classes are final, and comparing types is quicker than casting.
        const std::type_info& type = typeid(*object);
        // typeid throws for a null pointer, so the containers must not hold null.
        if (type == typeid(GxString)) {
            bytes_ += kText;
            packText(static_cast<GxString*>(object)->getText());
        } else if (type == typeid(GxDictionary)) {
            packNested(static_cast<GxDictionary*>(object));
        } else if (type == typeid(GxArray)) {
            packNested(static_cast<GxArray*>(object));
        } else {
            return false;
        }
        return true;
    }

    void packText(const std::string& text) {
        const auto length = static_cast<Length>(text.size());
        // The length is in the machine's own byte order, which will do because the bytes are read
        // back by the same process.
        bytes_.append(reinterpret_cast<const char*>(&length), sizeof length).append(text);
    }

    std::string bytes_;
    int depth_ = 0;
    bool endless_ = false;
};

// Reads without checking bounds, so it may only be given complete bytes from Packer, and these
// must outlive it.
class Unpacker {
public:
    explicit Unpacker(const std::string& bytes) : next_(bytes.data()) {}

    /// Null at the end of a container.
    GxPointer<GxObject> value() {
        switch (*next_++) {
        case kText:
            return GxPointer<GxObject>::adopt(new GxString(std::string(text())));
        case kArray: {
            auto* array = new GxArray;
            // kEnd makes value() return null, which ends the loop.
            while (const GxPointer<GxObject> element = value())
                array->addObject(element);
            return GxPointer<GxObject>::adopt(array);
        }
        case kDictionary: {
            auto* dictionary = new GxDictionary;
            // The object is read first and its key after it, in the order Packer wrote them.
            while (const GxPointer<GxObject> object = value())
                dictionary->setObject(text(), object);
            return GxPointer<GxObject>::adopt(dictionary);
        }
        default:
            return nullptr;
        }
    }

private:
    std::string_view text() {
        Length length;
        // Copied rather than cast, since the length can lie at an unaligned address.
        std::memcpy(&length, next_, sizeof length);
        const std::string_view text(next_ + sizeof length, length);
        next_ = text.data() + length;
        return text;
    }

    const char* next_;
};

} // namespace

SaveSnapshot::SaveSnapshot(GxDictionary* dictionary) : bytes_(Packer::bytesOf(dictionary)) {}

SaveSnapshot::SaveSnapshot(GxArray* array) : bytes_(Packer::bytesOf(array)) {}

std::optional<std::string> SaveSnapshot::toXML() const {
    // Even an empty container packs to two bytes, its tag and kEnd, so no bytes at all means that
    // the depth limit was passed.
    if (bytes_.empty())
        return std::nullopt;
    const GxPointer<GxObject> root = Unpacker(bytes_).value();
    const auto* array = dynamic_cast<const GxArray*>(root.data());
    // The root is an array or a dictionary, as the constructors accept nothing else; hence the
    // static cast.
    std::string xml = array ? GxPropertyListSerialization::toXML(array)
                            : GxPropertyListSerialization::toXML(static_cast<const GxDictionary*>(root.data()));
    return xml.empty() ? std::nullopt : std::optional(std::move(xml));
}
