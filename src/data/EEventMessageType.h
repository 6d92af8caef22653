#pragma once

// The kinds of messages that events put into the inbox.
namespace EEventMessageType {

inline constexpr int UNKNOWN = 0;
inline constexpr int TICKET = 1001, PRIZES_INFO = 1002, PRIZES = 1003;
inline constexpr int GIFT_TICKET = 1501;
inline constexpr int GIFT_PRIZES_INFO = 1502;
inline constexpr int GIFT_PRIZES = 1503;
inline constexpr int GIFT_KAKAO_EMOTICON = 1504;
inline constexpr int GIFT_SPECIAL_OFFER_GOODS = 1505;
inline constexpr int MSG_SPECIAL_OFFER = 2001, MSG_ADVERTISE_REWARD = 2002;
inline constexpr int ROYALE_SOCIAL_HEART = 3000;  // not an event's message for IsValid

constexpr bool IsValid(int type) {
    return (type >= TICKET && type <= PRIZES) || (type >= GIFT_TICKET && type <= GIFT_SPECIAL_OFFER_GOODS) ||
           type == MSG_SPECIAL_OFFER || type == MSG_ADVERTISE_REWARD;
}

}  // namespace EEventMessageType
