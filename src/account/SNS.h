#pragma once

// The social platform through which the player is known to friends.
// Not built: signing in
class SNS {
public:
    enum class EPlatform { STANDALONE, KAKAO, FACEBOOK, LINE, PARLO };

    static EPlatform platform() { return EPlatform::STANDALONE; }
    static bool isGuest() { return true; }
};
