/*
 * Gives a test a logged-in player on a local server, with helpers that put requests on a cloud
 * list, let the game fetch them and look at the files the server stored. Sending and fetching need
 * frames to pass, so the helpers settle the lists before anything is read.
 */
#pragma once

#include "ext/GxJSONConverter.h"
#include "ext/RHArray.h"
#include "files/GxPropertyListSerialization.h"
#include "platform/PlatformInterface.h"
#include "services/GameManager.h"
#include "services/Outbox.h"
#include "social/RequestType.h"
#include "social/SocialManager.h"
#include "support/Frames.h"
#include "support/GameFixture.h"
#include "support/Jvm.h"
#include "support/TestServer.h"

#include <filesystem>

// Bases are constructed in the order they are declared, so the server is started before the
// GameFixture part exists.
struct ServerFirst {
    ServerFirst() { TestServer::start(); }
};

/// A player who is logged in to the local server.
class Social : ServerFirst, public GameFixture {
protected:
    void SetUp() override {
        Jvm::setNetwork(true);
        startFactory();
        ASSERT_TRUE(stepUntil([] { return backend().isGameSettled() && backend().hasEnableReferalCode(); }));
        ASSERT_TRUE(stepUntil([] { return !backend().getReferalCodeString().empty(); }));
        // Without the scheduled check, a test decides for itself when mail is fetched.
        player().unschedule(&Player::checkIfCustomMessageAreAvailableOnS3Server);
        player().addXp(1); // A factory without experience isn't saved, and only what is saved is sent.
        settleLists();
    }

    static GameManager& backend() { return *GameManager::get(); }
    static SocialManager& social() { return *SocialManager::get(); }
    static std::string folderOf(const std::string& id) { return "MB" + id + "/message/"; }
    static std::string ownFolder() { return folderOf(backend().getCurrentUserId()); }
    static bool isInCloud(const std::string& key) {
        return std::filesystem::exists(TestServer::pathOf("saves/" + key));
    }

    /// List operations run in turn, so a read ends after all that came before.
    static void settleLists() {
        // What the outbox still sends may change a list, so it has to be idle before the closing
        // fetch is queued.
        ASSERT_TRUE(stepUntil([] { return !Outbox::get()->isSending(); }));
        bool answered = false;
        backend().fetchMessagesList([&](bool, GxArray*) { answered = true; });
        ASSERT_TRUE(stepUntil([&] { return answered; }));
    }

    // Reads the server's own file, not the game's copy, once the pending operations are done.
    static RHArray listIn(const std::string& folder) {
        settleLists();
        return GxPropertyListSerialization::readArray(TestServer::pathOf("saves/" + folder + "listMessages.plist"));
    }

    static void checkMessages() {
        player().checkIfCustomMessageAreAvailableOnS3Server();
        settleLists();
    }

    // The age is in seconds and is taken off the game's clock: 60 means created a minute ago.
    static RHDict request(const std::string& id, const std::string& sender, const std::string& payload,
                          double age = 0) {
        const RHDict made = GxJSONConverter::getDictionary(R"({"friendType": "qv", "from": {}})");
        made.setString("id", id);
        made.getDictionaryEx("from").setString("id", sender);
        made.setString("data", payload);
        made.setString("created_time",
                       PlatformInterface::formatTime(Request::kTimePattern, PlatformInterface::getCurrentTime() - age));
        return made;
    }

    // Takes the whole way through the cloud: the request is added to the player's own list and
    // then fetched from there.
    static void receive(const RHDict& request) {
        backend().addMessageToMessagesList(backend().getCurrentUserId(), request);
        checkMessages();
    }
};
