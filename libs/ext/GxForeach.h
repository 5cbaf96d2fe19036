#pragma once

#include "base/GxArray.h"
#include "files/GxDataFaults.h"

#include <type_traits>

/// The elements of an array (or of null) as Ts: `for (Worker* worker : GxForeach<Worker>(array))`.
/// An element of another type is reported and skipped. The loop may remove the element it stands on, and may append:
/// what it appends isn't visited.
template <class T>
class GxForeach {
public:
    struct End {};

    class iterator {
    public:
        explicit iterator(const GxForeach& range)
            : array_(range.array_), end_(array_ ? array_->count() : 0), allFit_(range.allFit_) {
            settle();
        }

        T* operator*() const {
            if constexpr (std::is_base_of_v<GxObject, T>)
                return static_cast<T*>(current_);
            else
                return dynamic_cast<T*>(current_);
        }
        iterator& operator++() {
            if (array_->objectAtIndex(index_) == current_)
                ++index_;
            else
                --end_; // A removal has moved the next element up to this place.
            settle();
            return *this;
        }
        bool operator!=(End) const { return current_; }

    private:
        void settle() {
            for (; index_ < end_; ++index_) {
                current_ = array_->objectAtIndex(index_);
                if (allFit_ || dynamic_cast<T*>(current_))
                    return;
            }
            current_ = nullptr;
        }

        const GxArray* array_;
        std::size_t index_ = 0;
        std::size_t end_;
        bool allFit_;
        GxObject* current_ = nullptr;
    };

    explicit GxForeach(const GxArray* array) : array_(array) {
        if (!array)
            return;
        for (GxObject* element : *array) {
            const bool fits = dynamic_cast<T*>(element);
            GX_ASSERT(fits || GxDataFaults::report(array, "an element", "fit for its list"), "element type is wrong!");
            allFit_ &= fits;
        }
    }

    iterator begin() const { return iterator(*this); }
    End end() const { return {}; }

private:
    GxPointer<const GxArray> array_;
    bool allFit_ = true;
};
