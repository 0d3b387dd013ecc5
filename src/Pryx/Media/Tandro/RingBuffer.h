#pragma once
// RingBuffer: keeps the last items that were added.

#include "Platform/Foundation/Foundation.h"

#include <deque>

namespace Pryx::Media::Tandro {

template <class T>
class IRingBuffer {
public:
    virtual ~IRingBuffer() = default;
    virtual void Add(T item) = 0;         // when it is full, the oldest goes
    virtual List<T> GetItems() const = 0; // the oldest first
    virtual int Count() const = 0;
};

template <class T>
class RingBuffer : public IRingBuffer<T> {
public:
    explicit RingBuffer(int size) : size_(size) {
        if (size < 1)
            throw ArgumentFailure("size", "must be positive.");
    }

    void Add(T item) override {
        if (items_.size() == size_)
            items_.pop_front();
        items_.push_back(std::move(item));
    }

    List<T> GetItems() const override { return List<T>(std::vector<T>(items_.begin(), items_.end())); }
    int Count() const override { return int(items_.size()); }

private:
    std::size_t size_;
    std::deque<T> items_;
};

} // namespace Pryx::Media::Tandro
