#pragma once
#include <algorithm>
#include <array>
#include <cstring>
#include <functional>
#include <memory>
#include <typeindex>
#include <vector>

#include "Engine/Core/Object.h"

/// An operation of an object, comparable by both.
template <class... Arguments>
class Handler {
public:
    template <class T, class U>
        requires std::derived_from<T, U>
    Handler(T* object, void (U::*operation)(Arguments...))
        : _object(object), _type(typeid(operation)), _call([object, operation](Arguments... arguments) {
              (object->*operation)(arguments...);
          }) {
        static_assert(sizeof(operation) <= sizeof(_operation));
        std::memcpy(_operation.data(), &operation, sizeof(operation));
    }
    /// A lambda is told apart by the place where it is written. The object (may be null) is its owner.
    template <class Function>
        requires std::invocable<Function, Arguments...>
    Handler(Object* owner, Function function) : _object(owner), _type(typeid(Function)), _call(std::move(function)) {}

    bool IsDead() const { return _object.IsSet() && !_object; }
    void operator()(Arguments... arguments) const { _call(arguments...); }

    friend bool operator==(const Handler& a, const Handler& b) {
        return a._object == b._object && a._type == b._type && a._operation == b._operation;
    }

private:
    Ref<Object> _object;
    std::type_index _type;
    std::array<unsigned char, 2 * sizeof(void*)> _operation{};
    std::function<void(Arguments...)> _call;
};

/// Calls its handlers in the order in which they were added. They may add and remove handlers meanwhile: a raise goes
/// through those that were there when it began, without the destroyed ones.
template <class... Arguments>
class Event {
public:
    using HandlerType = Handler<Arguments...>;

    Event() = default;
    // Who listens to an object does not listen to its copy.
    Event(const Event&) {}
    Event& operator=(const Event&) { return *this; }

    void Add(const HandlerType& handler) { Change().push_back(handler); }
    template <class Owner, class Operation>
    void Add(Owner* owner, Operation operation) { Add(HandlerType(owner, operation)); }
    /// Takes away one equal handler, the latest.
    template <class Owner, class Operation>
    void Remove(Owner* owner, Operation operation) {
        const HandlerType handler(owner, operation);
        if (!_handlers) return;
        auto& handlers = Change();
        const auto found = std::find(handlers.rbegin(), handlers.rend(), handler);
        if (found != handlers.rend()) handlers.erase(std::next(found).base());
    }
    /// Takes away every equal handler.
    void RemoveAll(const HandlerType& handler) {
        if (_handlers) std::erase(Change(), handler);
    }
    template <class Owner, class Operation>
    void RemoveAll(Owner* owner, Operation operation) { RemoveAll(HandlerType(owner, operation)); }
    void Clear() { _handlers = nullptr; }
    bool IsEmpty() const { return !_handlers || _handlers->empty(); }

    void Raise(Arguments... arguments) const {
        const auto snapshot = _handlers;
        if (!snapshot) return;
        for (const HandlerType& handler : *snapshot) {
            if (!handler.IsDead()) handler(arguments...);
        }
    }

private:
    std::vector<HandlerType>& Change() {
        if (!_handlers) {
            _handlers = std::make_shared<std::vector<HandlerType>>();
        } else if (_handlers.use_count() > 1) {
            _handlers = std::make_shared<std::vector<HandlerType>>(*_handlers);
        }
        std::erase_if(*_handlers, [](const HandlerType& handler) { return handler.IsDead(); });
        return *_handlers;
    }

    std::shared_ptr<std::vector<HandlerType>> _handlers;
};
