#pragma once

#include <any>
#include <cstdint>
#include <optional>

/// The table of live objects. No native address crosses into Java: Java gets a number from here and hands it back with
/// its answer. A number is never 0 and never used twice, and fits a Java int as well as a long. Any thread may ask.
///
///     jlong handle = JavaHandles::add(Callback(...));                // with the request
///     if (auto callback = JavaHandles::take<Callback>(handle)) ...   // with the answer
class JavaHandles {
public:
    JavaHandles() = delete;

    static int32_t add(std::any value);
    static void remove(int64_t handle);

    /// Nothing, and a line in the log, when the number is unknown, used up, or stands for another type.
    template <typename T>
    static std::optional<T> find(int64_t handle) {
        return unwrap<T>(lookUp(handle, typeid(T), false));
    }

    /// As `find`, and uses the number up: for requests that have one answer.
    template <typename T>
    static std::optional<T> take(int64_t handle) {
        return unwrap<T>(lookUp(handle, typeid(T), true));
    }

private:
    static std::any lookUp(int64_t handle, const std::type_info& type, bool useUp);

    template <typename T>
    static std::optional<T> unwrap(std::any value) {
        if (!value.has_value())
            return std::nullopt;
        return std::any_cast<T>(std::move(value));
    }
};
