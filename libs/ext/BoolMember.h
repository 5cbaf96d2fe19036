#pragma once

/// A flag that is false until it is set.
class BoolMember {
public:
    BoolMember(bool value = false) : value_(value) {}

    operator bool() const { return value_; }

private:
    bool value_;
};
