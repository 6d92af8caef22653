#pragma once

#include <cstdint>
#include <functional>
#include <string>

#include "engine/objects/Routine.h"

class Fields;

// The download of one bundle that keeps what has arrived in a file. After a cut connection, or after the game was
// closed, the next one asks only for the rest. WorldMapAssetBundleManager::Download_Continue starts it.
namespace ResumableDownload {

struct TempData {
    std::int64_t totalBytesLength = 0;  // 0 until the server has told
    std::int64_t downloadedBytes = 0;   // the leading bytes of data that have arrived
    std::string data;                   // as long as the whole bundle

    bool SetTotalBytesLength(std::uint64_t length);  // false for a length that no bundle has
    void Describe(Fields& field);
};
std::string GetTempPath(const std::string& path);

Routine Co_Download_Continue(std::function<void(bool isWritten)> onDone,
                             std::function<void(std::uint64_t bytes, std::uint64_t total)> onProgress, std::string path,
                             bool isBuiltIn);

}  // namespace ResumableDownload
