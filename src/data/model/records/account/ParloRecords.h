#pragma once

#include <string>

class Fields;

namespace ServerDatas {

// What else the game server passes on from the publishing platform. These are kept, and no feature reads them.

struct ParloFriend {
    std::string nickname, nickname_no, world_id, channel_id, profile_img_url;

    void Describe(Fields& field);
};

struct ParloFriendResult {
    std::string code, msg, friend_total_count;

    void Describe(Fields& field);
};

struct ParloMemberInfo {
    std::string member_no, country_cd, language_cd, timezone, utc_offset;

    void Describe(Fields& field);
};

struct ParloResult {
    std::string code, msg;

    void Describe(Fields& field);
};

struct ParloUserAttr {
    std::string coin, cash, parlo_cash_buy, parlo_cash_free, heart, heart_last_changed;
    std::string level, exp, star, win, lose, tie;
    std::string pay_count, pay_total, last_paid, tz, updated;

    void Describe(Fields& field);
};

}  // namespace ServerDatas
