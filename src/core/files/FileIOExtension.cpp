/*
 * Saves and loads whole files, encrypted when a pass phrase is given. An asynchronous save runs
 * SaveBytes on its own thread and leaves its result under the path, where LastResult finds it. One
 * lock guards this shared record, and a path has at most one asynchronous save at a time.
 */
#include "core/files/FileIOExtension.h"

#include <chrono>
#include <future>
#include <mutex>
#include <unordered_map>
#include <unordered_set>
#include <vector>

#include "engine/DrivenDate.h"
#include "engine/Guard.h"
#include "engine/Log.h"
#include "engine/files/Files.h"
#include "engine/values/Text.h"
#include "storage/AES.h"

namespace {

// Saves on other threads, by path. The end of the program waits for those that still run.
struct AsyncSaves {
    std::mutex lock;
    std::unordered_map<std::string, FileIOExtension::EReturn> results;
    std::unordered_set<std::string> busy;
    // Declared last and so destroyed first: the futures of std::async wait for their threads,
    // which still use the members above.
    std::vector<std::future<void>> threads;
};

AsyncSaves& Saves() {
    static AsyncSaves saves;
    return saves;
}

void ReportMissing(const std::string& path) { Log::Info(path + "의 파일이 존재하지 않습니다."); }

}  // namespace

FileIOExtension::EReturn FileIOExtension::SaveBytes(std::string_view bytes, const std::string& path,
                                                    const PassPhrase& passPhrase) {
    if (path.empty()) return EReturn::FILE_PATH_ERROR;
    // A path needs a folder below the root: "a.dat" and "/a.dat" are both refused.
    const size_t slash = path.rfind('/');
    if (slash == path.npos || slash == 0) return EReturn::FOLDER_PATH_ERROR;

    const auto encrypted = passPhrase ? AES::EncryptFromStream(bytes, *passPhrase) : std::string(bytes);
    if (!encrypted) {
        Log::Error("Can't encrypt " + path);
        return EReturn::BINARY_ERROR;
    }
    // Under a driven clock nobody plays, and waiting for the disk would only slow the tests.
    const auto how = DrivenDate::Now() ? Files::EWrite::FAST : Files::EWrite::FOR_GOOD;
    return Files::Write(path, *encrypted, how) ? EReturn::SUCCESS : EReturn::WRITING_ERROR;
}

std::optional<std::string> FileIOExtension::LoadBytes(const std::string& path, const PassPhrase& passPhrase) {
    auto bytes = Files::Read(path);
    if (!bytes) {
        ReportMissing(path);
        return std::nullopt;
    }
    // Without a pass phrase the bytes are returned as they were read.
    if (passPhrase) bytes = AES::DecryptFromStream(*bytes, *passPhrase);
    if (!bytes) ReportUnreadable(path);
    return bytes;
}

void FileIOExtension::ReportUnreadable(const std::string& path) {
    Log::Info(path + " is damaged, holds something else, or has another pass phrase");
}

void FileIOExtension::AsyncSaveBytes(std::optional<std::string> bytes, const std::string& path,
                                     std::function<void()> onSaved, const PassPhrase& passPhrase) {
    // The thread gets its own copies, as the caller's path and pass phrase may be gone before it
    // runs.
    const auto save = [bytes = std::move(bytes), path, onSaved = std::move(onSaved), passPhrase] {
        // Missing bytes leave the file untouched and only record NO_OBJECT.
        const EReturn result = bytes ? SaveBytes(*bytes, path, passPhrase) : EReturn::NO_OBJECT;
        {
            // Released before onSaved is called, so that onSaved can ask for the result or save to
            // the same path again.
            const std::lock_guard guard(Saves().lock);
            Saves().results[path] = result;
            Saves().busy.erase(path);
        }
        const std::string line = Text::Format("[FILE_IO_EXTENTION] Async save thread is done ; {0}", path);
        if (result == EReturn::SUCCESS) Log::Info(line);
        else Log::Error(Text::Format("{0}, with the error {1}", line, result));
        // Runs on the saving thread, after failures too.
        if (onSaved) Guarded("the end of an asynchronous save", onSaved);
    };

    std::unique_lock guard(Saves().lock);
    if (Saves().busy.contains(path)) {
        // This save is dropped, not queued: its onSaved is never called.
        guard.unlock();
        Log::Warning(Text::Format("[FILE_IO_EXTENTION] {0} is saving now please try later", path));
        return;
    }
    // Drops the futures of finished threads, which would otherwise pile up with each save.
    std::erase_if(Saves().threads, [](const auto& thread) {
        return thread.wait_for(std::chrono::seconds(0)) == std::future_status::ready;
    });
    Saves().threads.push_back(std::async(std::launch::async, save));
    // The lock has been held since the check, so even a very quick save can't erase its path
    // before it is inserted here.
    Saves().busy.insert(path);
}

FileIOExtension::EReturn FileIOExtension::LastResult(const std::string& path) {
    const std::lock_guard guard(Saves().lock);
    // While a save runs this is still the result of the one before; a path without any gets the
    // EReturn of value 0. Direct calls of SaveBytes leave no result here.
    return Saves().results[path];
}

bool FileIOExtension::RemoveFile(const std::string& path) {
    if (Files::Exists(path)) return Files::Remove(path);
    ReportMissing(path);
    return false;
}
