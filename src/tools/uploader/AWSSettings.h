#pragma once

#include <string>

namespace AWSUploader {

// One storage that bundles are uploaded to, as its operator enters it. The secret is for the storage's client alone.
struct AWSSettings {
    std::string regionEndPoint;
    std::string secretAccessKey, accessKeyId;
    std::string bucketName;  // names the storage in the log, too
    std::string remotePath;  // the folder in the bucket under which the bundles lie
    bool isLive = false;     // players download from it

    // Whether everything is filled in; logs an error for each text that isn't.
    bool CheckEmptyValue(const std::string& typeName) const;
};

}  // namespace AWSUploader
