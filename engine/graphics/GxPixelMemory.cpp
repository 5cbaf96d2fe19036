/*
 * Recycles large blocks between pictures. `take` and `giveBack` put a size to the same test, so a
 * block goes back the way it came: from 32 KiB to 4 MiB through one list under a mutex, otherwise
 * straight to `operator delete`.
 */
#include "graphics/GxPixelMemory.h"

#include <algorithm>
#include <mutex>
#include <new>
#include <vector>

namespace {

constexpr std::size_t kLargeBlock = 1 << 15;
constexpr std::size_t kLargestKept = 4 << 20;
constexpr std::size_t kBlocksKept = 4;

struct Block {
    void* start;
    std::size_t size;
};

std::mutex mutex;

/// The newest last.
std::vector<Block>& keptBlocks() {
    // Never destroyed, so blocks can still come back while static objects are torn down at exit.
    static auto* blocks = new std::vector<Block>;
    return *blocks;
}

/// Few sizes, so that a block fits the next picture. What isn't touched of it costs nothing.
std::size_t roundedUp(std::size_t size) {
    std::size_t result = kLargeBlock;
    // 100000 bytes become 131072, by way of 32768 and 65536.
    while (result < size)
        result *= 2;
    return result;
}

bool isKept(std::size_t size) {
    return size >= kLargeBlock && size <= kLargestKept;
}

} // namespace

void* GxPixelMemory::take(std::size_t size) {
    if (!isKept(size))
        return ::operator new(size);
    const std::size_t rounded = roundedUp(size);
    {
        const std::lock_guard lock(mutex);
        std::vector<Block>& blocks = keptBlocks();
        const auto found =
            std::find_if(blocks.rbegin(), blocks.rend(), [&](Block each) { return each.size == rounded; });
        if (found != blocks.rend()) {
            void* start = found->start;
            // A reverse iterator's `base` lies one element behind it, hence the step with `next`.
            blocks.erase(std::next(found).base());
            return start;
        }
    }
    return ::operator new(rounded);
}

void GxPixelMemory::giveBack(void* block, std::size_t size) {
    if (!isKept(size))
        return ::operator delete(block);
    const std::lock_guard lock(mutex);
    std::vector<Block>& blocks = keptBlocks();
    blocks.push_back({block, roundedUp(size)});
    // A fifth block pushes out the oldest.
    if (blocks.size() <= kBlocksKept)
        return;
    ::operator delete(blocks.front().start);
    blocks.erase(blocks.begin());
}
