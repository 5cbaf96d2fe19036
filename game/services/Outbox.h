#pragma once

#include "ext/RHDict.h"
#include "storage/ManagerInterface.h"

#include <functional>
#include <set>
#include <string>

/// What has to reach a server. An entry is saved in one pass with what it cost, sent until the server has confirmed it,
/// also after a restart, and then forgotten (docs/online.md).
class Outbox : public ManagerInterface {
public:
    using Done = std::function<void(bool confirmed)>;

    // The kinds of entries. `Outbox.cpp` lists who sends them.
    static constexpr const char* kRequest = "request";
    static constexpr const char* kErasure = "erasure";
    static constexpr const char* kReferral = "referral";
    static constexpr const char* kFriend = "friend";
    static constexpr const char* kName = "name";
    static constexpr const char* kPicture = "picture";

    static Outbox* get();
    bool init() override;
    void saveData() override;
    void loadData() override;

    /// Call it in the action that takes the price. An entry of the same kind and name is replaced.
    void send(const std::string& kind, const std::string& name, GxDictionary* content);
    bool isWaiting(const std::string& kind, const std::string& name) const;
    /// True when it was waiting and can't have arrived. Then it is forgotten, and the caller gives its price back.
    bool takeBack(const std::string& kind, const std::string& name);
    bool isSending() const { return !underWay_.empty(); }

private:
    void sendAll(float = 0);
    void sendEntry(const std::string& key);

    RHDict entries_ = GxDictionary::create();
    std::set<std::string> underWay_;
};
