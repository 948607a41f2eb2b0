#pragma once
#include <exception>
#include <string_view>

#include "Engine/Core/Object.h"

/// Logs the exception being handled, with what was going on.
void LogCurrentException(std::string_view doing, Ref<Object> context = {});

/// Every callback, sequence step and click runs through here: an error ends that one call, and the game goes on.
template <class Function>
bool Guarded(std::string_view doing, const Object* context, Function&& function) {
    try {
        function();
        return true;
    } catch (...) {
        LogCurrentException(doing, const_cast<Object*>(context));
        return false;
    }
}
