/*
 * Starts a log file with a header, then appends one masked entry for each accepted message. Levels
 * are fixed at construction, so they are read without the lock.
 */
#include "core/logging/QorLogHandler.h"

#include <stdexcept>

#include "core/logging/Secrets.h"
#include "engine/files/Files.h"
#include "engine/values/Text.h"

namespace QorLog {

QorLogHandler::QorLogHandler(std::string filePath, Levels levels) : _filePath(std::move(filePath)), logEnable(levels) {
    const std::string header = Text::Format(
        "\uFEFFLog file {0}\nCreated Time: {1:yyyy-MM-dd}\n\nPersistent Data Path: {2}\nData Path: {3}\n\n\n",
        _filePath, DateTime::Now(), Files::SaveFolder(), Files::ContentFolder());
    // Writing the header also proves that the file can be made, before any message depends on it.
    if (!Files::Write(_filePath, header)) throw std::runtime_error("Can't make the log file " + _filePath);
}

void QorLogHandler::LogFormat(ELog level, std::string_view message) {
    if (logEnable.at(size_t(level))) Append(level, message);
}

void QorLogHandler::LogException(std::string_view message) { Append(ELog::EXCEPTION, message); }

void QorLogHandler::Append(ELog level, std::string_view message) {
    const std::string entry = Text::Format("{0}    {1}\n", Log::LevelName(level), Secrets::Mask(message));
    // Formatting and masking are done by now; the lock covers just the append, so entries from
    // different threads don't mix.
    const std::lock_guard guard(_fileSync);
    Files::Append(_filePath, entry);
}

}  // namespace QorLog
