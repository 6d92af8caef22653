#pragma once

#include <string>

class Fields;

namespace ServerStatics {

// A picture with a tip for the loading screen.
struct Loading {
    static constexpr const char* ALL = "ALL";

    int id = 0;
    std::string assetbundle_key, sprite_name;
    std::string description;  // text key of the tip; "NONE" for no tip
    std::string level;        // the stages at which it may show: "1-3, 7" or "ALL"
    int season = 0;           // the world; 9998 is the tube
    int weight = 0;           // its chance among the others
    std::string market, min_version, max_version, inc_country, dec_country, language;

    bool CheckEnabled() const;
    bool ContainsStage(int stage) const;

    int GetKey() const { return id; }
    void Describe(Fields& field);
};

}  // namespace ServerStatics
