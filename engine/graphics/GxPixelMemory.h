#pragma once

#include <cstddef>

/// Memory for pictures. The last large blocks are kept for the next ones, since to fill fresh memory takes longer than
/// to decode a picture. Any thread may use it.
namespace GxPixelMemory {

void* take(std::size_t size);
/// `size` is that of the call before.
void giveBack(void* block, std::size_t size);

template <class T>
struct Allocator {
    using value_type = T;

    T* allocate(std::size_t count) { return static_cast<T*>(take(count * sizeof(T))); }
    void deallocate(T* block, std::size_t count) { giveBack(block, count * sizeof(T)); }
    bool operator==(const Allocator&) const { return true; }
    bool operator!=(const Allocator&) const { return false; }
};

} // namespace GxPixelMemory
