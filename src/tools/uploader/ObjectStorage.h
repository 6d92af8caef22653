#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

namespace AWSUploader {

// A client of one storage service, which keeps files under keys in buckets. Answers come on the main thread in a later
// frame, each exactly once.
class ObjectStorage {
public:
    struct Page {
        std::vector<std::string> keys;  // in alphabetic order
        std::string next;               // names the page that follows; "" after the last
    };
    struct Upload {
        std::string bucket, key, bytes;
        std::string access = "public-read", contentType = "binary/octet-stream";
    };

    virtual ~ObjectStorage() = default;

    // The first page for "", else the one that the page before names. None when the bucket can't be listed.
    virtual void List(const std::string& bucket, const std::string& prefix, const std::string& page,
                      std::function<void(std::optional<Page>)> onListed) = 0;
    virtual void Get(const std::string& bucket, const std::string& key,
                     std::function<void(std::optional<std::string> bytes)> onFetched) = 0;
    virtual void Put(Upload upload, std::function<void(bool isSuccess)> onStored) = 0;
};

}  // namespace AWSUploader
