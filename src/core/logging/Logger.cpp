/*
 * Sends the engine's log output to a file and, for exceptions, optionally to a remote reporter.
 * Init builds both and installs one output function that shares their ownership; the reporter is
 * also kept in a single, which marks the logger as initialized and takes later additional data.
 */
#include "core/logging/Logger.h"

#include <memory>

#include "core/logging/QorLogHandler.h"
#include "core/logging/QorRemoteReporter.h"
#include "core/platform/QorBuildSettings.h"
#include "engine/Single.h"
#include "engine/files/Files.h"

namespace QorLog {

namespace {

struct InstalledLogger {
    std::shared_ptr<QorRemoteReporter> qorRemoteReporter;  // null before Init

    // Hands the output back when the single ends, but only if Init had replaced it.
    ~InstalledLogger() {
        if (qorRemoteReporter) ::Log::SetOutput({});
    }
};

}  // namespace

void Logger::Init(const InitCallback& callback, bool remoteReport, const std::vector<ELog>& logTypes) {
    QorLogHandler::Levels levels{};
    for (const ELog level : logTypes) levels.at(size_t(level)) = true;
    // This can throw, so it comes before the reporter is stored and the output is replaced.
    const auto file = std::make_shared<QorLogHandler>(GetLogFilePath(PRODUCT_NAME), levels);
    const auto reporter = std::make_shared<QorRemoteReporter>(QorBuildSettings::SLACK_CHANNEL_URL());
    Single<InstalledLogger>().qorRemoteReporter = reporter;

    ::Log::SetOutput([file, reporter, remoteReport](ELog level, std::string_view text) {
        // Exceptions skip the level switches: they reach the file even when logTypes leaves them
        // out.
        if (level != ELog::EXCEPTION) return file->LogFormat(level, text);
        file->LogException(text);
        if (remoteReport) reporter->Report(text, ::Log::CallStack());
    });
    if (callback) callback(true);
}

bool Logger::IsInitialized() { return Single<InstalledLogger>().qorRemoteReporter != nullptr; }

std::string Logger::GetLogFilePath(std::string_view fileName) {
    return Text::Format("{0}/{1}.log", Files::SaveFolder(), fileName);
}

void Logger::SetupAddtionalData(std::string title, std::string contents) {
    if (!IsInitialized()) return Error("Logger::SetupAddtionalData(\"{0}\") comes before Init", title);
    Single<InstalledLogger>().qorRemoteReporter->SetupAddtionalData(std::move(title), std::move(contents));
}

}  // namespace QorLog
