#pragma once

#include <memory>
#include <string>

#include "engine/values/TimeSpan.h"

class Fields;
class Json;

namespace ServerStatics {
struct RankingFinalReward;
}

namespace ServerDatas {

struct UserData;

// A friend of the player. Times are ms since 1970.
struct Friend {
    std::string user_id;  // at the game server; "" for whoever doesn't play
    std::string inv_cv, invite_cnt;
    std::shared_ptr<UserData> user_data;
    std::string player_id;

    std::string platform_id;  // the friend's key in friend_set
    std::string invite_snd_tm, heart_snd_tm, heart_rqt_tm;
    int closeness_pt = 0;
    std::string facebook_id;

    // Each of the three can be done again some minutes after the last time. The time left turns negative then, and is
    // the whole wait for what was never done.
    enum class HeartStatus { Send, Request, Waiting, Deny };
    HeartStatus GetHeartStatus() const;
    bool IsAvailableHeartSend() const;
    bool IsAvailableHeartRequest() const;
    bool IsAvailableInvite() const;
    TimeSpan GetTimeSpan_AvailableHeartSend() const;
    TimeSpan GetTimeSpan_AvailableHeartRequest() const;
    TimeSpan GetTimeSpan_AvailableInviteFriend() const;

    // Set before the message is sent, and taken back when the server refuses it.
    void SetSendHeartTime();
    void ReturnToSendHeartTime();
    void SetHeartRequestTime();
    void ReturnToRequestHeartTime();
    void SetInviteTime();
    std::string prev_heart_snd_tm, prev_heart_rqt_tm;
    int prev_closeness_pt = 0;

    bool CheckSleep(int minutes) const;  // hasn't played for so long
    bool IsSleepUser() const;

    bool IsHighRanker() const { return GetHighLevelRank() > 0; }
    int GetHighLevelRank() const;                                            // 0 for none
    std::shared_ptr<ServerStatics::RankingFinalReward> GetRankInfo() const;  // null only while the table is empty
    bool HasRoyaleBadge() const;
    int GetStageNumber() const;

    std::string GetNickname() const;
    std::string GetProfileUrl() const;
    int GetClosenessPt() const { return closeness_pt; }
    void SetMsgDisable(bool disable);

    void Describe(Fields& field);
    void DecodeFromCustomData(const Json& json);
    void EncodeToCustomData(Json& json) const;
};

}  // namespace ServerDatas
