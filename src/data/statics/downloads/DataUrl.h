#pragma once

#include <string>

class Fields;

namespace ServerStatics {

// A file to download: the catalogue of sounds, a map, the scripts of a world.
struct DataUrl {
    int id = 0;
    std::string group;  // by which the game asks for it: "sound"
    std::string deploy, url, market;
    int kbytes_size = 0;
    std::string min_version, max_version, inc_country, dec_country;

    bool CheckEnabled() const;
    const char* Nonsense() const;  // scripts come this way, so only developers may fetch them over plain http

    int GetKey() const { return id; }
    void Describe(Fields& field);
};

}  // namespace ServerStatics
