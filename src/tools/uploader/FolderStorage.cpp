#include "tools/uploader/FolderStorage.h"

#include <algorithm>
#include <filesystem>

#include "engine/Log.h"
#include "engine/MainThread.h"
#include "engine/files/Files.h"
#include "engine/values/Text.h"

namespace AWSUploader {

namespace {

bool IsPlainName(const std::string& name) {
    return !name.empty() && name != "." && name != ".." && !Text::Contains(name, "/") && !Text::Contains(name, "\\");
}

std::vector<std::string> KeysIn(const std::filesystem::path& bucket, const std::string& prefix) {
    std::vector<std::string> keys;
    std::error_code error;
    for (std::filesystem::recursive_directory_iterator file(bucket, error), end; !error && file != end;
         file.increment(error))
        if (file->is_regular_file(error)) keys.push_back(file->path().lexically_relative(bucket).generic_string());
    std::erase_if(keys, [&](const std::string& key) { return !key.starts_with(prefix); });
    std::ranges::sort(keys);
    return keys;
}

}  // namespace

std::optional<std::string> FolderStorage::PathOf(const std::string& bucket, const std::string& key) const {
    const auto parts = Text::Split(key, '/');
    if (IsPlainName(bucket) && std::ranges::all_of(parts, IsPlainName)) return _folder + "/" + bucket + "/" + key;
    Log::Error(Text::Format("\"{0}\" is no place in the bucket \"{1}\"", key, bucket));
    return std::nullopt;
}

void FolderStorage::List(const std::string& bucket, const std::string& prefix, const std::string& page,
                         std::function<void(std::optional<Page>)> onListed) {
    std::optional<Page> listed;
    if (IsPlainName(bucket)) {
        const auto keys = KeysIn(_folder + "/" + bucket, prefix);
        const auto first = std::ranges::upper_bound(keys, page);
        const auto last = first + std::min<std::ptrdiff_t>(PAGE_SIZE, keys.end() - first);
        listed = Page{{first, last}, last == keys.end() ? "" : last[-1]};
    }
    MainThread::Post([listed = std::move(listed), onListed = std::move(onListed)] { onListed(listed); });
}

void FolderStorage::Get(const std::string& bucket, const std::string& key,
                        std::function<void(std::optional<std::string>)> onFetched) {
    const auto path = PathOf(bucket, key);
    MainThread::Post(
        [bytes = path ? Files::Read(*path) : std::nullopt, onFetched = std::move(onFetched)] { onFetched(bytes); });
}

void FolderStorage::Put(Upload upload, std::function<void(bool)> onStored) {
    const auto path = PathOf(upload.bucket, upload.key);
    const bool isSuccess = path && Files::Write(*path, upload.bytes);
    MainThread::Post([isSuccess, onStored = std::move(onStored)] { onStored(isSuccess); });
}

}  // namespace AWSUploader
