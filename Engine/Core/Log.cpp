/*
 * Passes each message to standard error, if echoing is on, and to the registered listeners. The
 * shorthand functions and LogCurrentException all end in Write, which works on the listener list
 * and two flags shared by this namespace.
 */
#include "Engine/Core/Log.h"

#include <cstdio>
#include <vector>

#include "Engine/Core/ClassInfo.h"
#include "Engine/Core/Guard.h"

namespace {

struct Entry {
    int id;
    Log::Listener listener;
};

std::vector<Entry> listeners;
int lastListener = 0;
bool isEchoed = true;
bool isTellingListeners = false;

void Print(std::string_view text) { std::fprintf(stderr, "%.*s\n", int(text.size()), text.data()); }

}    // namespace

namespace Log {

void Write(LogMessage message) {
    // Plain messages reach the listeners but are not echoed.
    if (isEchoed && message.type != LogType::Log) Print(message.text);
    // What a listener logs, or how it fails, must not come back to it.
    if (isTellingListeners) return;
    isTellingListeners = true;
    // A listener may add or remove listeners while it runs, which would upset a loop over the list
    // itself. One removed meanwhile still gets this message; one added waits for the next.
    const auto snapshot = listeners;
    for (const Entry& entry : snapshot) {
        try {
            entry.listener(message);
        } catch (const std::exception& error) {
            Print(std::string("The log itself failed: ") + error.what());
        }
    }
    isTellingListeners = false;
}

void Info(std::string_view text, Ref<Object> context) { Write({std::string(text), "", LogType::Log, context}); }
void Warning(std::string_view text, Ref<Object> context) { Write({std::string(text), "", LogType::Warning, context}); }
void Error(std::string_view text, Ref<Object> context) { Write({std::string(text), "", LogType::Error, context}); }
void Exception(std::string_view text, Ref<Object> context) {
    Write({std::string(text), "", LogType::Exception, context});
}

int AddListener(Listener listener) {
    // Numbers count up from 1 and are not given out again on removal, so an old id cannot remove a
    // newer listener.
    listeners.push_back({++lastListener, std::move(listener)});
    return lastListener;
}

void RemoveListener(int id) {
    std::erase_if(listeners, [id](const Entry& entry) { return entry.id == id; });
}

void SetEchoed(bool echoed) { isEchoed = echoed; }

}    // namespace Log

void LogCurrentException(std::string_view doing, Ref<Object> context) {
    std::string where(doing);
    if (const Object* object = context.Remains()) where = std::string(object->GetClass().name) + ": " + where;
    try {
        // Rethrows the exception being handled to learn its type, so this must be called from
        // within a catch block; without a current exception, throw ends the program.
        throw;
    } catch (const std::exception& error) {
        Log::Exception(where + ": " + error.what(), context);
    } catch (...) {
        Log::Exception(where + ": unknown error", context);
    }
}
