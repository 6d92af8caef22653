/*
 * Reads inbox messages and makes the local ones. A reply holds a message's head and content side
 * by side in one object, while the cache keeps the content apart under "content". So Describe
 * names the head and marks the content as cached only, and DecodeFromCustomData fills the content
 * from the reply's object, then works out reward and expiry from it.
 */
#include "data/model/records/Message.h"

#include "core/ExtensionMethod.h"
#include "data/EEventMessageType.h"
#include "data/TimeManager.h"
#include "data/model/ReplyKey.h"
#include "data/statics/Setting.h"
#include "data/statics/events/EventGifts.h"
#include "data/statics/events/PermanentEvent.h"
#include "engine/values/FieldsJson.h"
#include "engine/values/Text.h"

static const ReplyKey MESSAGE("message", &QorServerModel::message);
static const ReplyKey MESSAGE_SET("message_set", &QorServerModel::message_set);

namespace ServerDatas {

void MessageContent::Describe(Fields& field) {
    FIELDS(field, item_ids, title, msg_text, body, campaign, gift_code, user_event_gift_id, data, event_id, expire,
           team_id, team_name);
    // The member's name differs from the field's, so it can't join the list above.
    field("emblem", team_emblem);
    field("rewardType", rewardType, Fields::ONLY_CACHED);
    field("rewardSubType", rewardSubType, Fields::ONLY_CACHED);
    field("rewardQuantity", rewardQuantity, Fields::ONLY_CACHED);
    field("type", type, Fields::ONLY_CACHED);
    field("times", times, Fields::ONLY_CACHED);
    field("sender_name", sender_name, Fields::ONLY_CACHED);
    field("url", url, Fields::ONLY_CACHED);
    field("agreement", agreement, Fields::ONLY_CACHED);
    field("payment_id", payment_id, Fields::ONLY_CACHED);
    field("xpromo_id", xpromo_id, Fields::ONLY_CACHED);
    field("cnt", cnt, Fields::ONLY_CACHED);
    field("endDate", endDate, Fields::ONLY_CACHED);
    field("isLocalMsg", isLocalMsg, Fields::ONLY_CACHED);
}

void Message::Describe(Fields& field) {
    FIELDS(field, id, sender, tm, m_type);
    field("content", static_cast<MessageContent&>(*this), Fields::ONLY_CACHED);
}

// Hours after which a heart from the team royale is gone
static constexpr Setting ROYALE_SOCIAL_MESSAGE_EXPIRE{"royale_social_message_expire", 12};

void Message::DecodeFromCustomData(const Json& json) {
    // Must come first, since the steps below use item_ids, which this fills.
    FromJson<MessageContent>(json, *this);
    // "3:0:5" gives type 3, subtype 0 and quantity 5. Any other number of parts, such as the
    // single one of "event_gifts", leaves the three fields alone.
    if (const auto parts = Text::Split(item_ids, ':'); parts.size() == 3) {
        rewardType = ERewardType(ExtensionMethod::IntValue(parts[0]));
        rewardSubType = ExtensionMethod::IntValue(parts[1]);
        rewardQuantity = ExtensionMethod::IntValue(parts[2]);
    }
    if (GetMessageType() != EMessageType::SOCIAL_ROYALE_HEART) return;
    const int hours = ROYALE_SOCIAL_MESSAGE_EXPIRE();
    // Replaces any expire that came with the reply: with the default of 12 hours, a heart is gone
    // 43200000 ms after tm. It needs tm, so the head must have been read before.
    expire =
        TimeManager::GetUnixTimeStamp(DateTime::FromUnixMilliseconds(ExtensionMethod::DoubleValue(tm)).AddHours(hours));
}

bool Message::isEventType() const { return EEventMessageType::IsValid(m_type); }

std::shared_ptr<ServerStatics::EventGifts> Message::targetEventGift() const {
    // gift_code is looked up only when item_ids says "event_gifts"; other messages get null.
    return isEventGiftReward() ? ServerStatics::EventGifts::GetByCode(gift_code) : nullptr;
}

void Message::SetJukeboxLocalMessage(const ServerStatics::PermanentEvent& event) {
    MakeLocal(EMessageType::LOCAL_JUKEBOX_OFFER);
    // The event's end is first taken to UTC, then to the player's zone, and kept as text ready to
    // show.
    endDate = InPlayersZone(event.InUtc(event.end_date)).ToText();
}

void Message::MakeLocal(EMessageType kind) {
    m_type = int(kind);
    // A local message was never sent, so it has no real time.
    tm = "0";
    isLocalMsg = true;
}

}  // namespace ServerDatas
