#pragma once

#include <string>

#include "storage/FileMap.h"

// What the sign-in remembers: the hash of the player's age check, and the address for push messages with its version.
class CachedEssenstialInfo : public FileMap {
public:
    unsigned ageAuthCIHash() const { return Get<unsigned>(AGE_AUTH_CI_HASH); }
    void SetAgeAuthCIHash(unsigned hash) { Set<unsigned>(AGE_AUTH_CI_HASH, hash); }

    std::string pushToken() const { return Get<std::string>(PUSH_TOKEN); }
    void SetPushToken(const std::string& token) { Set<std::string>(PUSH_TOKEN, token); }

    int pushTokenVersion() const { return Get<int>(PUSH_TOKEN_VERSION); }
    void SetPushTokenVersion(int version) { Set<int>(PUSH_TOKEN_VERSION, version); }

private:
    static constexpr const char* AGE_AUTH_CI_HASH = "ageAuthCIHash";
    static constexpr const char* PUSH_TOKEN = "pushToken";
    static constexpr const char* PUSH_TOKEN_VERSION = "pushTokenVersion";
};
