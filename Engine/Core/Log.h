#pragma once
#include <functional>
#include <string>
#include <string_view>

#include "Engine/Core/Object.h"

enum class LogType { Error, Assert, Warning, Log, Exception };

struct LogMessage {
    std::string text;
    std::string stackTrace;    // may be empty
    LogType type = LogType::Log;
    Ref<Object> context;
};

/// The one log of the program. Main thread only.
namespace Log {

void Info(std::string_view text, Ref<Object> context = {});
void Warning(std::string_view text, Ref<Object> context = {});
void Error(std::string_view text, Ref<Object> context = {});
void Exception(std::string_view text, Ref<Object> context = {});
void Write(LogMessage message);

/// Called for every message. One that fails is told so on standard error only, never through the log.
using Listener = std::function<void(const LogMessage&)>;
int AddListener(Listener listener);
void RemoveListener(int id);

/// Also print to standard error; on by default.
void SetEchoed(bool echoed);

}    // namespace Log
