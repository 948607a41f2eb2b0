/*
 * Listens to the log while active, and adds each message to a text file and to a web page.
 * OnLogMessageReceived takes the local time, words the message once for each file and hands both
 * to Append, which puts the head in front if the file does not exist yet. Since that is asked for
 * every message, DeletePlayerLogs may remove the files at any time, and the next message begins
 * them again.
 */
#include "Plugins/TavrikTech/Utils/FileLogger.h"

#include <cstdio>
#include <ctime>
#include <filesystem>

#include "Engine/Core/Log.h"
#include "Engine/Core/Utf8.h"
#include "Engine/System/Application.h"
#include "Engine/System/Files.h"
#include "Engine/Time/Time.h"
#include "Plugins/TavrikTech/Utils/TimeUtils.h"

// First of all: it hears what the others log while they are created.
COMPONENT(FileLogger, {.order = -10000})

namespace {

constexpr const char* ByteOrderMark = "\xEF\xBB\xBF";
// The page is never closed: rows are only ever added.
constexpr const char* HtmlHead = R"(<html><head>
<style>
  body {background-color:#28282b; color:#d4d4d4; margin:0}
  table {border-collapse: collapse; width: 100%; white-space: pre;}
  tr {vertical-align: top;}
  tr:nth-child(odd) {background-color: rgba(0,0,0,0.1);}
  td {padding-bottom: 0.2em;}
  .log-time {padding-left: 1em;}
  .log-type {text-align: center; padding-left: 1em; padding-right: 1em;}
  .log-time, .log-type {width: 1%; white-space: nowrap;}
  .log-time, .log-type, .log-message-stacktrace {opacity: 0.7;}
  .log-message {padding-right: 1em;}
  .WARNING {color: orange;}
  .ERROR, .ASSERT, .EXCEPTION {color: red;}
</style>
</head><body><pre>
<table><tbody>
)";

std::string LogsPath(const char* name) { return Application::DataFolder() + name; }

const char* NameOf(LogType type) {
    // Indexed by the value of LogType, so the order must match it. The names also serve as the
    // style classes in HtmlHead, where a renamed one would lose its colour.
    static constexpr const char* Names[] = {"ERROR", "ASSERT", "WARNING", "LOG", "EXCEPTION"};
    return Names[int(type)];
}

struct LocalTime {
    std::string time, zone;    // "2024/03/05 14:07:09.042", "UTC+01:00"
};

LocalTime Now() {
    const double timestamp = TimeUtils::CurrentTimestamp();
    const auto seconds = std::time_t(timestamp);
    std::tm local{};
    localtime_r(&seconds, &local);
    // Without its sign, which is written separately: an offset of -12600 seconds is 210 minutes
    // and becomes "UTC-03:30".
    const long minutes = std::abs(local.tm_gmtoff) / 60;
    char date[32], time[40], zone[32];
    std::strftime(date, sizeof date, "%Y/%m/%d %H:%M:%S", &local);
    // The milliseconds are what the cast to whole seconds cut off: a rest of 0.5 gives ".500".
    std::snprintf(time, sizeof time, "%s.%03d", date, int((timestamp - double(seconds)) * 1000));
    std::snprintf(zone, sizeof zone, "UTC%c%02ld:%02ld", local.tm_gmtoff < 0 ? '-' : '+', minutes / 60, minutes % 60);
    return {time, zone};
}

// Puts two blanks before each line, so that a stack trace stands apart from its message. Line ends
// at the close are dropped first, or the text would finish with a line of mere blanks. An empty
// trace still gives the two blanks.
std::string Indented(std::string_view stackTrace) {
    while (stackTrace.ends_with('\n')) stackTrace.remove_suffix(1);
    std::string text = "  ";
    for (const char c : stackTrace) {
        text += c;
        if (c == '\n') text += "  ";
    }
    return text;
}

std::string ToHtml(std::string_view text) {
    std::string html;
    while (!text.empty()) {
        // Takes a whole character, which may be several bytes long, so the ranges below compare
        // code points and not bytes.
        const char32_t c = Utf8::Take(text);
        switch (c) {
            case '<': html += "&lt;"; break;
            case '>': html += "&gt;"; break;
            case '&': html += "&amp;"; break;
            case '"': html += "&quot;"; break;
            case '\'': html += "&#39;"; break;
            // Keeps each table row on a single line of the file, however many lines the message
            // has.
            case '\n': html += "<br>"; break;
            default:
                // By number, for browsers that guess another encoding or know no such character.
                if ((c >= 0xA0 && c <= 0xFF) || c > 0xFFFF) {
                    // An "é", for example, becomes "&#233;".
                    html += "&#" + std::to_string(std::uint32_t(c)) + ";";
                } else {
                    Utf8::Append(html, c);
                }
        }
    }
    return html;
}

void Append(const std::string& path, const char* head, const std::string& text) {
    // Asked before writing, as the byte order mark and the head belong only at the very start.
    const bool isNew = !std::filesystem::exists(path);
    Files::Append(path, isNew ? std::string(ByteOrderMark) + head + text : text);
}

bool Open(const std::string& path) { return std::filesystem::exists(path) && Application::Open(path); }

}    // namespace

void FileLogger::OnActivated() {
    // Logged before the listener is added, so this one does not pass through it.
    Log::Info("Logs saved in : " + LogsPath(PlayerLogsName));
    _listener = Log::AddListener(OnLogMessageReceived);
}

void FileLogger::OnDeactivated() { Log::RemoveListener(_listener); }

void FileLogger::OnLogMessageReceived(const LogMessage& message) {
    try {
        const auto [time, zone] = Now();
        const std::string type = NameOf(message.type), stackTrace = Indented(message.stackTrace);

        Append(LogsPath(PlayerLogsName), "",
               "[" + time + " (" + zone + ")] " + type + " | " + message.text + "\n" + stackTrace + "\n");
        // Message and trace are escaped, or a "<" in them would be read as markup. Type, time and
        // zone are made here and hold no such characters.
        Append(LogsPath(PlayerHtmlLogsName), HtmlHead,
               "<tr class=\"" + type + "\"><td class=\"log-time\">" + time + "<br>" + zone +
                   "</td><td class=\"log-type\">" + type + "</td><td class=\"log-message\">" + ToHtml(message.text) +
                   "<br><div class=\"log-message-stacktrace\">" + ToHtml(stackTrace) + "</div></td></tr>\n");
    } catch (const std::exception& error) {
        // Printed, not logged, since logging would lead back into this listener and likely fail
        // again.
        std::printf("Exception during logging to text file: %s\n", error.what());
        throw;
    }
}

bool FileLogger::OpenPlayerLogs() { return Open(LogsPath(PlayerLogsName)); }
bool FileLogger::OpenPlayerHtmlLogs() { return Open(LogsPath(PlayerHtmlLogsName)); }

bool FileLogger::DeletePlayerLogs() {
    // Two statements, because `||` between the calls would leave the page in place whenever the
    // text file was there. A missing file counts as false, while one that cannot be removed
    // throws.
    const bool hadLog = std::filesystem::remove(LogsPath(PlayerLogsName));
    const bool hadPage = std::filesystem::remove(LogsPath(PlayerHtmlLogsName));
    return hadLog || hadPage;
}

void FileLogger::TestLog() {
    int count = 0;
    // Numbered through from "Test 1" to "Test 8"; asserts are not among them.
    for (const LogType type : {LogType::Log, LogType::Warning, LogType::Error, LogType::Exception}) {
        for (int i = 0; i < 2; ++i) Log::Write({"Test " + std::to_string(++count), "", type, this});
    }
}
