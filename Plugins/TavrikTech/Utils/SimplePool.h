#pragma once
#include <memory>
#include <vector>

/// Keeps plain objects for the next one who needs one. They come back as they were given.
template <class T>
class SimplePool {
public:
    explicit SimplePool(int preloadCount = 0) { Preload(preloadCount); }

    void Preload(int count) {
        for (; count > 0; --count) _stack.push_back(std::make_shared<T>());
    }
    std::shared_ptr<T> Get() {
        if (_stack.empty()) return std::make_shared<T>();
        std::shared_ptr<T> item = std::move(_stack.back());
        _stack.pop_back();
        return item;
    }
    void Release(std::shared_ptr<T> item) { _stack.push_back(std::move(item)); }

private:
    std::vector<std::shared_ptr<T>> _stack;
};
