/*
 * MatchMakerParams goes out through encode, and MatchMakingResponse::decode builds the way back: a
 * response holds a result, which holds the opponents with their properties. All of them are plain
 * values that own their data, so a copy stays valid after its response is gone.
 */
#pragma once

// What match-making requests and replies hold, and their MessagePack form.

#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <vector>

namespace tulvex {

// Numbers are kept as text, the form in which they are also sent. Keys that have no getter here
// are kept as well.
class MatchMakerProperties {
public:
    using Values = std::map<std::string, std::string>;

    // Not explicit, so that a plain map can be passed where properties are expected.
    MatchMakerProperties(Values values = {}) : values_(std::move(values)) {}
    void setRanking(int ranking) { values_["ranking"] = std::to_string(ranking); }
    // The key is what goes over the wire, and getTrophees must use the same spelling.
    void setTrophees(int count) { values_["trophies"] = std::to_string(count); }
    int getRanking() const { return getNumber("ranking"); }
    int getTrophees() const { return getNumber("trophies"); }
    const Values& getValues() const { return values_; }
    std::string toString() const;

private:
    int getNumber(const std::string& key) const;

    Values values_;
};

/// The player who asks.
struct MatchMakerParams {
    // In text form; encode splits it into two numbers.
    std::string userId;
    MatchMakerProperties properties;

    std::string encode(const std::string& roomName) const;
};

/// An opponent.
class MatchMakingEntity {
public:
    // Takes the id as the two halves of the reply and joins them into the text that getGUID gives.
    MatchMakingEntity(std::string appId, std::string roomId, std::int64_t idHigh, std::int64_t idLow,
                      MatchMakerProperties properties);

    const std::string& getAppId() const { return appId_; }
    const std::string& getRoomId() const { return roomId_; }
    /// His player id.
    const std::string& getGUID() const { return guid_; }
    /// Empty until it has been looked up.
    const std::string& getUserName() const { return userName_; }
    void setUserName(std::string name) { userName_ = std::move(name); }
    const MatchMakerProperties& getProperties() const { return properties_; }
    std::string toString() const;

private:
    std::string appId_;
    std::string roomId_;
    std::string guid_;
    std::string userName_;
    MatchMakerProperties properties_;
};

struct MatchMakingResult {
    // In the order of the reply, which MatchMaker uses as slot numbers.
    std::vector<MatchMakingEntity> entities;

    const std::vector<MatchMakingEntity>& getEntities() const { return entities; }
    std::string toString() const;
};

class MatchMakingResponse {
public:
    /// Nothing for bytes of another shape, and for ones that claim more than a reply needs.
    static std::optional<MatchMakingResponse> decode(const std::string& bytes);

    bool isSuccess() const { return success_; }
    int getCode() const { return code_; }
    const std::string& getMessage() const { return message_; }
    const MatchMakingResult& getResult() const { return result_; }
    std::string toString() const;

private:
    bool success_ = false;
    int code_ = 0;
    std::string message_;
    MatchMakingResult result_;
};

} // namespace tulvex
