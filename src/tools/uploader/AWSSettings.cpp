/*
 * Looks for gaps in four texts of the settings, going through all of them so that one call reports
 * each gap.
 */
#include "tools/uploader/AWSSettings.h"

#include <utility>

#include "engine/Log.h"
#include "engine/values/Text.h"

bool AWSUploader::AWSSettings::CheckEmptyValue(const std::string& typeName) const {
    bool isComplete = true;
    // Each name carries its Korean object particle, 을 after a final consonant and 를 after a vowel,
    // because the message puts the verb right behind it.
    for (const auto& [name, text] : {std::pair("SecretAccessKey를", &secretAccessKey),
                                     {"AccessKeyId를", &accessKeyId},
                                     {"BucketName을", &bucketName},
                                     {"RemotePath를", &remotePath}}) {
        if (!text->empty()) continue;
        Log::Error(Text::Format("[{0}] {1} 작성해주세요!", typeName, name));
        isComplete = false;
    }
    return isComplete;
}
