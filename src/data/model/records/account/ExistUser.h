#pragma once

#include <string>

class Fields;

namespace ServerDatas {

// A player whom the server knows already under an account of a platform, and what they have.
struct ExistUser {
    std::string platform_id, id, device_id, status, created;

    void Describe(Fields& field);
};

struct ExistAttr {
    std::string coin, heart, heart_last_changed, level, exp, win, lose, tie, play_count, pay_total, last_paid, updated,
        cash;

    void Describe(Fields& field);
};

struct ExistItem {
    std::string count, item_id;

    void Describe(Fields& field);
};

struct ExistStage {
    std::string current_stage, current_episode;

    void Describe(Fields& field);
};

}  // namespace ServerDatas
