#include "ext/NotificationListener.h"

#include "base/GxNotificationCenter.h"
#include "base/GxString.h"

// Observes in the listener's place. The centre holds a reference of its observer during a post, and a listener that
// is a member can't be kept alive that way when its task destroys the owner.
struct NotificationListener::Relay : GxObject {
    explicit Relay(NotificationListener* listener) : listener(listener) {}
    void onEvent(GxObject* object) { listener->onEvent(object); }

    NotificationListener* listener;
};

NotificationListener::NotificationListener() = default;

NotificationListener::~NotificationListener() {
    endListen();
}

void NotificationListener::beginListen(const std::string& name, std::function<void()> task) {
    observe(name);
    task_ = std::move(task);
    textTask_ = nullptr;
}

void NotificationListener::beginListenWithParam(const std::string& name, std::function<void(const char*)> textTask) {
    observe(name);
    task_ = nullptr;
    textTask_ = std::move(textTask);
}

void NotificationListener::observe(const std::string& name) {
    if (relay_ && name == name_)
        return;
    endListen();
    name_ = name;
    relay_ = GxPointer<Relay>::adopt(new Relay(this));
    GxNotificationCenter::get()->addObserver(relay_, &Relay::onEvent, name_);
}

void NotificationListener::endListen() {
    if (!relay_)
        return;
    GxNotificationCenter::get()->removeObserver(relay_, name_);
    relay_ = nullptr;
    task_ = nullptr;
    textTask_ = nullptr;
}

void NotificationListener::onEvent(GxObject* object) {
    // Copies are called: a task may end the listening, or destroy the listener.
    if (const auto task = task_) {
        task();
    } else if (const auto textTask = textTask_) {
        const auto* text = dynamic_cast<GxString*>(object);
        textTask(text ? text->getCString() : "");
    }
}
