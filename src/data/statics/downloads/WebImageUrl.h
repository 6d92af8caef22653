#pragma once

#include <string>

class Fields;

namespace ServerStatics {

// A picture on the content network.
struct WebImageUrl {
    int id = 0;
    std::string group;  // the screen that shows it
    std::string deploy;
    std::string language;  // "en,ko" or "all"
    std::string market, min_version, max_version;

    bool CheckEnabled() const;
    std::string url() const;  // the whole address; "" for a row without one

    int GetKey() const { return id; }
    void Describe(Fields& field);

private:
    std::string _url;
};

}  // namespace ServerStatics
