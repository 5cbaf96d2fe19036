/*
 * Keeps the id and name of a social network account together; create() fills them, and nothing
 * changes them afterwards.
 */
#pragma once

#include "base/GxObject.h"

#include <string>

namespace game {

/// Who somebody is on the social network.
class SocialUser : public GxObject {
public:
    static SocialUser* create(std::string id, std::string name) {
        auto* user = new SocialUser();
        user->id_ = std::move(id);
        user->name_ = std::move(name);
        // The caller doesn't own the result and must hold it to keep it.
        user->autorelease();
        return user;
    }

    std::string getId() const { return id_; }
    std::string getName() const { return name_; }

private:
    std::string id_, name_;
};

} // namespace game
