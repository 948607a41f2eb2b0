#pragma once
#include "Plugins/TavrikTech/Utils/Singleton.h"

struct LogMessage;

/// Writes the log into two files of the data folder: one for tools, and one to be read in a browser. They grow until
/// somebody deletes them.
class FileLogger : public Singleton<FileLogger> {
public:
    static constexpr const char* PlayerLogsName = "/Player.log";
    static constexpr const char* PlayerHtmlLogsName = "/Player.html";

    // False if there is no such file.
    bool OpenPlayerLogs();
    bool OpenPlayerHtmlLogs();
    /// Both; true if there was one.
    bool DeletePlayerLogs();

    /// Two messages of each kind.
    void TestLog();

    FIELDS(Singleton<FileLogger>)
    OPERATIONS(OpenPlayerLogs, OpenPlayerHtmlLogs, DeletePlayerLogs, TestLog)

protected:
    void OnActivated() override;
    void OnDeactivated() override;

private:
    static void OnLogMessageReceived(const LogMessage& message);

    int _listener = 0;
};
