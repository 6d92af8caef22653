/*
 * Downloads one bundle and saves a checkpoint now and then, from which a later call for the same
 * path goes on. TempData has a buffer of the full size from the start, and downloadedBytes tells
 * how much of it is filled. The request's body begins at start, so TakeBody copies it to that
 * place. A complete bundle goes to WorldMapAssetBundleManager::SaveFile.
 */
#include "assets/download/ResumableDownload.h"

#include <atomic>

#include "assets/WorldMapAssetBundleManager.h"
#include "assets/download/WebRequestUnit.h"
#include "core/files/FileIOExtension.h"
#include "engine/files/Files.h"
#include "engine/values/Text.h"

namespace {

using ResumableDownload::TempData;

constexpr std::int64_t CHECKPOINT_BYTES = 100000;
constexpr int STATUS_WHOLE = 200, STATUS_REST = 206;

// On other threads, also for downloads that were stopped meanwhile.
std::atomic<int> checkpointsBeingWritten = 0;

Until CheckpointsWritten() {
    return Until([] { return checkpointsBeingWritten == 0; });
}

Routine Co_WriteCheckpoint(const TempData* temp, std::string file) {
    co_await CheckpointsWritten();
    // Counted before the write is handed over, as its callback counts down on another thread and
    // may come at once.
    ++checkpointsBeingWritten;
    FileIOExtension::AsyncSaveAsFile(*temp, file, [] { --checkpointsBeingWritten; });
    co_await CheckpointsWritten();
}

TempData ReadCheckpoint(const std::string& path) {
    auto temp = FileIOExtension::LoadFromFile<TempData>(ResumableDownload::GetTempPath(path));
    // A checkpoint that is already full is refused too, since no rest would be left to ask for.
    // The empty result makes the caller begin at the first byte.
    const bool isUsable = temp && temp->totalBytesLength == std::ssize(temp->data) && temp->downloadedBytes >= 0 &&
                          temp->downloadedBytes < temp->totalBytesLength;
    if (!isUsable) return {};
    Log::Info(Text::Format("[{0}] 이어받기, 총 크기: {1:N0}bytes, 다운로드된 크기: {2:N0}bytes", path,
                           temp->totalBytesLength, temp->downloadedBytes));
    return std::move(*temp);
}

bool CarriesBundle(const HttpRequest& request) {
    return request.Status() == STATUS_WHOLE || request.Status() == STATUS_REST;
}

// Puts the body so far in its place. False when it has no room there.
bool TakeBody(TempData& temp, std::int64_t start, const std::string& body) {
    if (start + std::ssize(body) > temp.totalBytesLength) return false;
    // The body grows from start on, so each call overwrites the same stretch: a start of 300000
    // and a body of 150000 give 450000 downloaded bytes.
    temp.data.replace(size_t(start), body.size(), body);
    temp.downloadedBytes = start + std::ssize(body);
    return true;
}

}  // namespace

bool TempData::SetTotalBytesLength(std::uint64_t length) {
    if (length > INT32_MAX) return false;
    totalBytesLength = std::int64_t(length);
    data.assign(length, '\0');
    return true;
}

void TempData::Describe(Fields& field) { FIELDS(field, totalBytesLength, downloadedBytes, data); }

std::string ResumableDownload::GetTempPath(const std::string& path) {
    return Text::Format("{0}/{1}_temp.dat", Files::SaveFolder(), Text::Hash(path));
}

Routine ResumableDownload::Co_Download_Continue(std::function<void(bool)> onDone,
                                                std::function<void(std::uint64_t, std::uint64_t)> onProgress,
                                                std::string path, bool isBuiltIn) {
    // A download that was stopped may still be writing the very checkpoint that is read next.
    co_await CheckpointsWritten();
    TempData temp = ReadCheckpoint(path);
    std::int64_t start = temp.downloadedBytes;
    HttpRequest request(WebRequestUnit::AddressOfBundle(path, isBuiltIn));
    request.ResumeFrom(std::uint64_t(start));
    WebRequestUnit::SendForFile(request);

    bool fits = true;
    for (bool isOver = false; !isOver; co_await NextFrame()) {
        // Asked before the body is looked at, so the round that sees the end also takes the last
        // bytes.
        isOver = request.IsDone();
        // The text of an error page must not get into the bundle, and without a length there is no
        // buffer to fill.
        if (!CarriesBundle(request) || request.ExpectedBytes() == 0) continue;
        if (start > 0 && request.Status() == STATUS_WHOLE && !isBuiltIn) {  // the server can't send the rest alone
            temp = {};
            start = 0;
        }
        if (temp.totalBytesLength == 0) {
            fits = temp.SetTotalBytesLength(request.ExpectedBytes());
            Log::Info(Text::Format("[{0}] 총 크기: {1:N0}bytes", path, request.ExpectedBytes()));
        }
        const std::int64_t arrived = start + std::ssize(request.Body());
        // After a checkpoint at 130000 bytes the next is due above 230000. At the end one is
        // written only for a failed request.
        const bool isCheckpointDue = isOver ? !request.IsSuccess() : arrived > temp.downloadedBytes + CHECKPOINT_BYTES;
        if (isOver || isCheckpointDue) fits = fits && TakeBody(temp, start, request.Body());
        if (!fits) break;
        if (isCheckpointDue) co_await Co_WriteCheckpoint(&temp, GetTempPath(path));
        if (onProgress) onProgress(std::uint64_t(arrived), std::uint64_t(temp.totalBytesLength));
    }

    // No answer at all, or a break within the bundle, keeps the checkpoint. Any other status, such
    // as 404, deletes it, and so does a body that doesn't fit.
    const bool isCutOff = fits && !request.IsSuccess() && (request.Status() == 0 || CarriesBundle(request));
    if (!isCutOff) Files::Remove(GetTempPath(path));
    const bool isWhole = fits && request.IsSuccess() && temp.downloadedBytes == temp.totalBytesLength &&
                         WebRequestUnit::IsBundle(temp.data);
    const bool isWritten = isWhole && WorldMapAssetBundleManager::SaveFile(path, temp.data);
    if (onDone) onDone(isWritten);
}
