#pragma once

#include <string>

class Fields;

namespace ServerStatics {

// One level of the puzzle in which Wendel hides.
struct WendelLevelHvn {
    int id = 0;
    std::string bomb;    // items, one for each slot: "3:3001:1,3:4001:1"
    std::string wendel;  // the name of the hidden picture, or a part of it
    std::string market, min_version, max_version;
    std::string google_c_ver, ios_c_ver;  // the game doesn't interpret these four
    int google_chk = 0, ios_chk = 0;

    bool CheckEnabled() const;  // for this client
    const std::string& Version() const { return google_c_ver; }
    int Chunk() const { return google_chk; }

    int GetKey() const { return id; }
    void Describe(Fields& field);
};

}  // namespace ServerStatics
