#pragma once

#include <memory>
#include <string>

#include "data/statics/events/ERewardType.h"

class Fields;
class Json;

namespace ServerStatics {
struct EventGifts;
struct PermanentEvent;
}  // namespace ServerStatics

namespace ServerDatas {

enum class EMessageType : int {
    NONE = 0,
    HEART_SEND = 1,
    HEART_REQUEST = 2,
    EVENT_WIN = 6,
    GIFT_SEND = 8,
    DETAIL_TEXT_MSG = 18,
    EVENT_DEFAULT_REWARD = 51,
    ATTEND_REWARD = 52,
    LOGIN_REWARD = 56,
    FIRST_GIFT_REWARD = 57,
    INVITE_REWARD = 58,
    INVITE_CAMPAIN_REWARD = 59,
    AWAKE_COMPLETE_REWARD = 60,
    XPROMOTION_COMPLETE_REWARD = 61,
    PUSH_AGREE = 71,
    MSG_EVENT_TICKET = 1001,
    MSG_EVENT_PRIZES_INFO = 1002,
    MSG_EVENT_PRIZES = 1003,
    MSG_EVENT_GIFT_TICKET = 1501,
    MSG_EVENT_GIFT_PRIZES_INFO = 1502,
    MSG_EVENT_GIFT_PRIZES = 1503,
    LOCAL_START = 2000,
    LOCAL_JUKEBOX_OFFER = 2001,
    LOCAL_ADVERTISE_REWARD = 2002,
    SOCIAL_START = 3000,
    SOCIAL_ROYALE_HEART = 3000,
    TEAM_REJECT = 4001,
    TEAM_KICK = 4002,
    TEAM_HELP = 4003,
    GLOBAL_COUPON_REWARD = 23001,
};

// What a message brings. It is read from replies and kept in the cache, and never sent.
struct MessageContent {
    std::string item_ids;  // its reward, or "event_gifts" for the prize of gift_code
    std::string title, msg_text, body;
    std::string campaign, gift_code;
    int user_event_gift_id = 0;
    std::string data, event_id;
    double expire = 0;  // ms since 1970; 0 for never
    int team_id = 0, team_emblem = 0;
    std::string team_name;

    // The three numbers of item_ids, when it is one reward.
    ERewardType rewardType{};
    int rewardSubType = 0, rewardQuantity = 0;

    // The inbox's own; no reply has them.
    std::string type, times, sender_name, url, agreement, payment_id, xpromo_id, cnt, endDate;
    bool isLocalMsg = false;

    void Describe(Fields& field);
};

// A message in the player's inbox.
struct Message : MessageContent {
    std::string id, sender;
    std::string tm;  // when it was sent, ms since 1970
    int m_type = 0;

    EMessageType GetMessageType() const { return EMessageType(m_type); }
    bool isEventType() const;
    bool isEventGiftReward() const { return item_ids == "event_gifts"; }
    std::shared_ptr<ServerStatics::EventGifts> targetEventGift() const;

    // Messages that the inbox makes itself.
    void SetJukeboxLocalMessage(const ServerStatics::PermanentEvent& event);
    void SetAdvertiseLocalMessage() { MakeLocal(EMessageType::LOCAL_ADVERTISE_REWARD); }

    void Describe(Fields& field);
    void DecodeFromCustomData(const Json& json);

private:
    void MakeLocal(EMessageType kind);
};

}  // namespace ServerDatas
