#pragma once

#include <string>

class Fields;

namespace ServerStatics {

// A film on the content network.
struct VideoUrl {
    int id = 0;
    std::string name;    // of the file, by which the game asks for it
    std::string deploy;  // not tested
    std::string url;
    std::string market, min_version, max_version, inc_country, dec_country;

    bool CheckEnabled() const;
    std::string GetUrlPath() const;  // the whole address; "" for a row without one

    int GetKey() const { return id; }
    void Describe(Fields& field);
};

}  // namespace ServerStatics
