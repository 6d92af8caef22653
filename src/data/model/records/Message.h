#pragma once

#include <string>

class Fields;
class Json;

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

// A message in the player's inbox.
struct Message {
    std::string id, sender;
    std::string tm;  // when it was sent, ms since 1970
    int m_type = 0;
    std::string campaign;  // the event that it belongs to

    void Describe(Fields& field);
    void DecodeFromCustomData(const Json& json);

    EMessageType GetMessageType() const { return EMessageType(m_type); }
};

}  // namespace ServerDatas
