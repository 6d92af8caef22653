#pragma once

#include <string>

// The social platform through which the player is known to friends.
// Not built: signing in
class SNS {
public:
    enum class EPlatform { STANDALONE, KAKAO, FACEBOOK, LINE, PARLO };

    struct User {
        std::string thumbnail;  // the address of his picture
        std::string countryISO;
    };

    static const User* me() { return nullptr; }  // none until somebody has signed in
    static EPlatform platform() { return EPlatform::STANDALONE; }
    static bool isGuest() { return true; }
};
