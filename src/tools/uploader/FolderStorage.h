#pragma once

#include "tools/uploader/ObjectStorage.h"

namespace AWSUploader {

// Storage on this machine: each bucket is a folder, and keys are paths in it. A key that would lead out of its bucket
// is refused.
class FolderStorage : public ObjectStorage {
public:
    static constexpr std::size_t PAGE_SIZE = 1000;  // keys

    explicit FolderStorage(std::string folder) : _folder(std::move(folder)) {}

    void List(const std::string& bucket, const std::string& prefix, const std::string& page,
              std::function<void(std::optional<Page>)> onListed) override;
    void Get(const std::string& bucket, const std::string& key,
             std::function<void(std::optional<std::string> bytes)> onFetched) override;
    void Put(Upload upload, std::function<void(bool isSuccess)> onStored) override;

private:
    std::optional<std::string> PathOf(const std::string& bucket, const std::string& key) const;

    const std::string _folder;
};

}  // namespace AWSUploader
