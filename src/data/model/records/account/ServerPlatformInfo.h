#pragma once

#include <string>

class Fields;

namespace ServerDatas {

// The player to whom an account of a platform belongs.
struct ServerPlatformInfo {
    std::string server_pid;
    bool new_user = false;  // the server has just made them
    std::string country, status;

    void Describe(Fields& field);
};

}  // namespace ServerDatas
