#pragma once

#include <string>

class Fields;

namespace ServerDatas {

// Whether the player has agreed to the terms.
struct AgreePerUser {
    std::string id, personal_info_tm, terms_of_use_tm;
    std::string updated;  // when they did so last

    bool IsAgreed() const;

    void Describe(Fields& field);
};

struct AgreePerDevice {
    std::string device_id, access_right_tm, created;

    void Describe(Fields& field);
};

}  // namespace ServerDatas
