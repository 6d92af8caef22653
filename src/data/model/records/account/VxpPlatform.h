#pragma once

#include <string>

class Fields;

namespace ServerDatas {

// An account of a platform that is linked to the player.
struct VxpPlatform {
    std::string id;
    std::string platform;  // the name of a QorVXP::Platform: "FACEBOOK"
    std::string status;
    std::string platform_id;                 // of the account there
    std::string server_pid, old_server_pid;  // the player to whom it is linked, and was before
    std::string country, created, updated;

    void Describe(Fields& field);
};

struct UserPlatform {
    std::string user_id, platform, platform_id;

    void Describe(Fields& field);
};

struct PlatformType {
    std::string code;

    void Describe(Fields& field);
};

}  // namespace ServerDatas
