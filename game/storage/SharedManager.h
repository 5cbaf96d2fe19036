#pragma once

#include "scene/GxNode.h"

#include <utility>

/// Keeps the one instance of a manager, a node in no scene. The manager's source file has:
///
///     BrandManager* BrandManager::get() {
///         return SharedManager<BrandManager>::get();
///     }
///
/// The constructor only gives the fields their first values. All work belongs in `init`, which may ask for the manager.
template <class Manager>
class SharedManager {
public:
    /// `Edition` is the class to make, if that is a derived one.
    template <class Edition = Manager>
    static Manager* get() {
        if (!instance_) {
            instance_ = new Edition();
            instance_->init();
            if (!instance_->isRunning())
                instance_->onEnter(); // Or its timers and actions would wait for ever.
        }
        return instance_;
    }

    /// Stops the instance and lets go of it. The next `get` makes a new one.
    static void release() {
        if (const auto manager = GxPointer<Manager>::adopt(std::exchange(instance_, nullptr)))
            manager->cleanup();
    }

private:
    static inline Manager* instance_ = nullptr;
};
