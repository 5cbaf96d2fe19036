#pragma once

#include "base/GxMethod.h"
#include "base/GxWeakRef.h"

#include <memory>
#include <string>
#include <vector>

/// Named messages between parts that don't know each other, delivered inside `postNotification`. Main thread only.
/// Observers aren't kept alive: a dead one is forgotten.
class GxNotificationCenter {
public:
    using Handler = GxMethod<GxObject*>;

    static GxNotificationCenter* get();

    /// A target observes a name once; adding it again changes nothing.
    void addObserver(GxObject* target, Handler handler, const std::string& name);
    void removeObserver(const GxObject* target, const std::string& name);
    void removeAllObservers(const GxObject* target);
    void postNotification(const std::string& name, GxObject* object = nullptr);

private:
    struct Observer {
        GxWeakRef<GxObject> target;
        Handler handler;
        std::string name;
    };

    void forget(const GxObject* target, const std::string* name);

    std::vector<std::shared_ptr<Observer>> observers_;
};
