#pragma once

#include <map>
#include <memory>
#include <string>

namespace tulvex {

class QVObject {
public:
    virtual ~QVObject() = default;
};

template <class T>
class QVObjectTemplate : public QVObject {
public:
    explicit QVObjectTemplate(const T& member) : member_(member) {}

    T& getMember() { return member_; }

private:
    T member_;
};

/// Values of any type by name. What a stored pointer points at isn't owned.
class QVObjectRegisterer {
public:
    template <class T>
    void registerObject(const std::string& key, const T& value) {
        holders_[key] = std::make_unique<QVObjectTemplate<T>>(value);
    }
    bool hasObjectRegistered(const std::string& key) const { return holders_.count(key) != 0; }
    /// Throws std::out_of_range for a key that isn't stored, and std::bad_cast for a value of another type.
    template <class T>
    const T& getRegisteredObject(const std::string& key) const {
        return dynamic_cast<QVObjectTemplate<T>&>(getHolder(key)).getMember();
    }
    void unregisterObject(const std::string& key) { holders_.erase(key); }

private:
    QVObject& getHolder(const std::string& key) const;

    std::map<std::string, std::unique_ptr<QVObject>> holders_;
};

} // namespace tulvex
