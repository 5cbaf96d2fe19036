/*
 * Stores entries under their kind and name, and hands each to the sender of its kind. Both send
 * and a timer lead to sendAll. Except for friend lookups, it first marks a new entry as possibly
 * arrived, waits until that is on disk, and only then calls sendEntry. The set underWay_ holds the
 * keys from then until the answer, so that no entry goes out twice at once. A confirmed entry is
 * removed; the others stay for the next round.
 */
#include "services/Outbox.h"

#include "platform/PlatformInterface.h"
#include "player/DeferredSave.h"
#include "player/Player.h"
#include "player/ReferralFile.h"
#include "player/SaveFileNames.h"
#include "services/GameManager.h"
#include "services/MessageList.h"
#include "services/PublicProfile.h"
#include "storage/DiskDataManager.h"
#include "storage/SharedManager.h"

#include <algorithm>
#include <vector>

namespace {

constexpr float kSecondsBetweenTries = 30;
constexpr const char* kEntries = "entries";
constexpr const char* kKind = "kind";
constexpr const char* kContent = "content";
// Set before the first try and saved with the entry, so that takeBack refuses from then on, also
// after a restart.
constexpr const char* kMayHaveArrived = "mayHaveArrived";

/// Each sends the content once. An answer can get lost, so doing it again must do no harm.
constexpr struct {
    const char* kind;
    void (*send)(const RHDict& content, Outbox::Done done);
} kSenders[] = {{Outbox::kRequest, MessageList::deliver}, {Outbox::kErasure, MessageList::erase},
                {Outbox::kReferral, ReferralFile::enter}, {Outbox::kFriend, GameManager::lookUpFriend},
                {Outbox::kName, PublicProfile::sendName}, {Outbox::kPicture, PublicProfile::sendPicture}};

std::string keyOf(const std::string& kind, const std::string& name) {
    return kind + ' ' + name;
}

} // namespace

Outbox* Outbox::get() {
    return SharedManager<Outbox>::get();
}

bool Outbox::init() {
    schedule(&Outbox::sendAll, kSecondsBetweenTries);
    return true;
}

void Outbox::saveData() {
    const RHDict save = RHDict::create();
    save.setDictionary(kEntries, entries_);
    DiskDataManager::saveDocument(save.data(), SaveFile::kOutbox);
}

void Outbox::loadData() {
    entries_ = RHDict(DiskDataManager::loadDictionaryOrBackup(SaveFile::kOutbox)).getDictionary(kEntries);
    // Tries from before the loading no longer hold back the loaded entries, which may all be sent
    // again.
    underWay_.clear();
}

void Outbox::send(const std::string& kind, const std::string& name, GxDictionary* content) {
    const RHDict entry = RHDict::create();
    entry.setString(kKind, kind);
    entry.setDictionary(kContent, content);
    entries_.setDictionary(keyOf(kind, name), entry);
    Player::get()->setShallSaveSocialData(true);
    saveAfterThisAction();
    sendAll();
}

bool Outbox::isWaiting(const std::string& kind, const std::string& name) const {
    return entries_.hasObject(keyOf(kind, name));
}

bool Outbox::takeBack(const std::string& kind, const std::string& name) {
    const std::string key = keyOf(kind, name);
    if (!entries_.hasObject(key) || entries_.getDictionaryEx(key).getBool(kMayHaveArrived))
        return false;
    entries_.removeKeys({key});
    Player::get()->setShallSaveSocialData(true);
    return true;
}

void Outbox::sendAll(float) {
    if (!PlatformInterface::isConnectedToNet())
        return;
    std::vector<std::string> unsaved;
    for (const std::string& key : entries_.getAllKeys()) {
        // The key is in the set while the entry still waits for the disk, so the timer can't send
        // it a second time.
        if (!underWay_.insert(key).second)
            continue;
        const RHDict entry = entries_.getDictionary(key);
        // On disk since an earlier try, or a mere question, of which nobody else hears.
        if (entry.getBool(kMayHaveArrived) || entry.getString(kKind) == kFriend) {
            sendEntry(key);
            continue;
        }
        entry.setBool(kMayHaveArrived, true);
        unsaved.push_back(key);
    }
    if (unsaved.empty())
        return;
    Player::get()->setShallSaveSocialData(true);
    whenOnDisk([this, unsaved] {
        for (const std::string& key : unsaved)
            sendEntry(key);
    });
}

void Outbox::sendEntry(const std::string& key) {
    const GxPointer entry = entries_.getObject<GxDictionary>(key);
    const std::string kind = RHDict(entry).getString(kKind);
    const auto* sender = std::find_if(std::begin(kSenders), std::end(kSenders),
                                      [&](const auto& candidate) { return candidate.kind == kind; });
    // An entry of an unknown kind is kept, and looked at again in the next round.
    if (sender == std::end(kSenders)) {
        underWay_.erase(key);
        return;
    }
    sender->send(RHDict(entry).getDictionary(kContent), [this, key, entry](bool confirmed) {
        underWay_.erase(key);
        // The answer belongs to the old content, so it must not remove the new entry. The pointer
        // in the lambda also keeps the old object alive: its address can't be reused, which would
        // make the two look the same.
        if (entries_.getObject<GxDictionary>(key) != entry)
            return sendAll(); // Another one has taken its place.
        // It stays for the timer's next round.
        if (!confirmed)
            return;
        entries_.removeKeys({key});
        Player::get()->setShallSaveSocialData(true);
    });
}
