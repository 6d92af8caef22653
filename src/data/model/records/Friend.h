#pragma once

#include <memory>
#include <string>

class Fields;
class Json;

namespace ServerDatas {

struct UserData;

// A friend of the player. Times are ms since 1970.
struct Friend {
    std::string user_id;  // at the game server; "" for who doesn't play
    std::string inv_cv, invite_cnt;
    std::shared_ptr<UserData> user_data;
    std::string player_id;

    std::string platform_id;  // the friend's key in friend_set
    std::string invite_snd_tm, heart_snd_tm, heart_rqt_tm;
    int closeness_pt = 0;
    std::string facebook_id;

    void Describe(Fields& field);
    void DecodeFromCustomData(const Json& json);
    void EncodeToCustomData(Json& json) const;
};

}  // namespace ServerDatas
