#pragma once

#include "base/GxObject.h"

#include <cstring>
#include <type_traits>

/// A member function of an engine object, taking the argument or nothing: `&Worker::rest`.
/// Unlike a lambda it can be compared, which is how a timer is found again.
template <class Argument>
class GxMethod {
public:
    template <class Class, class Result, class... Parameters>
    GxMethod(Result (Class::*method)(Parameters...)) : call_(&call<Class, Result, Parameters...>) {
        static_assert(sizeof method == sizeof bytes_ && sizeof...(Parameters) <= 1);
        std::memcpy(bytes_, &method, sizeof bytes_);
    }

    void operator()(GxObject* target, Argument argument) const { call_(*this, target, argument); }
    bool operator==(const GxMethod& other) const { return std::memcmp(bytes_, other.bytes_, sizeof bytes_) == 0; }

private:
    template <class Class, class Result, class... Parameters>
    static void call(const GxMethod& self, GxObject* target, [[maybe_unused]] Argument argument) {
        Result (Class::*method)(Parameters...);
        std::memcpy(&method, self.bytes_, sizeof method);
        Class* object;
        if constexpr (std::is_base_of_v<GxObject, Class>)
            object = static_cast<Class*>(target);
        else
            object = dynamic_cast<Class*>(target);
        (object->*method)(static_cast<Parameters>(argument)...);
    }

    void (*call_)(const GxMethod&, GxObject*, Argument);
    unsigned char bytes_[2 * sizeof(void*)];
};

/// What a timer calls, with the seconds since its last call.
using GxSelector = GxMethod<float>;
