#pragma once

#include <string>

class Fields;

namespace ServerDatas {

// How a player appears to others.
struct UserProfile {
    std::string name, img_url, img_url_ex;
    std::string img_visible;  // "1": others may see the picture
    std::string changed_cnt, gender, etc, flag;
    std::string age;          // years
    std::string birthday;     // "20010131"
    std::string age_updated;  // a date

    void Describe(Fields& field);
};

}  // namespace ServerDatas
