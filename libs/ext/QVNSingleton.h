#pragma once

/// Gives T one instance, of the subclass that the edition installs at launch. It lives until the process ends.
template <class T>
class QVNSingleton {
public:
    /// Null before the installation.
    static T* get() { return instance_; }

    template <class Variant>
    static void initInstance() {
        instance_ = new Variant();
    }

private:
    static inline T* instance_ = nullptr;
};
