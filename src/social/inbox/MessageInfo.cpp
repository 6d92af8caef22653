#include "social/inbox/MessageInfo.h"

#include <algorithm>

#include "core/ExtensionMethod.h"
#include "data/ItemIdsData.h"
#include "data/model/records/Friend.h"
#include "data/statics/Statics.h"
#include "data/statics/events/EventGifts.h"
#include "data/statics/events/Events.h"
#include "data/statics/messages/Message.h"
#include "data/statics/shop/Payment.h"
#include "engine/interface/Label.h"
#include "engine/values/Text.h"
#include "locale/ProjectExtensions.h"
#include "social/FriendManager.h"

using enum ServerDatas::EMessageType;
using ExtensionMethod::IsNullOrEmpty;
using ProjectExtensions::Locale;

static std::string WithLineBreaks(const std::string& text) { return Text::Replace(text, "\\n", "\n"); }

MessageInfo::MessageInfo(ServerDatas::Message& msg)
    : id(msg.id),
      sender_id(msg.sender),
      tm(ExtensionMethod::DoubleValue(msg.tm)),
      event_id(msg.event_id),
      url(msg.url),
      agreement(msg.agreement),
      campaign(msg.campaign),
      msgType(msg.GetMessageType()),
      attendTimes(msg.times),
      attendType(msg.type),
      gift_code(msg.gift_code),
      cnt(msg.cnt),
      team_id(msg.team_id),
      team_emblem(msg.team_emblem),
      team_name(msg.team_name),
      endDate(msg.endDate),
      isLocalMsg(msg.isLocalMsg) {
    for (std::string* text : {&msg.body, &msg.msg_text}) *text = WithLineBreaks(*text);
    SetSender();
    SetReward(msg);
    SetTextsOfKind(msg);
    if (msg.isEventType()) SetTextsOfCampaign();
    SetTextsOfEvent();
    SetOwnTexts(msg);
    messageText = WithLineBreaks(Text::Replace(messageText, "[sender_name]", Label::Plain(sender_name)));
    if (msgType == EVENT_DEFAULT_REWARD) messageText = Text::Replace(messageText, "[rank]", msg.data);
}

void MessageInfo::SetSender() {
    const auto sender = FriendManager::GetFriendDataBy(sender_id);
    sender_name = sender ? ExtensionMethod::Short(sender->GetNickname()) : Locale("UNKNOWN_USER_NAME");
    profileUrl = sender ? sender->GetProfileUrl() : "default_photo";
}

void MessageInfo::SetReward(const ServerDatas::Message& msg) {
    if (!IsNullOrEmpty(msg.item_ids)) {
        reward_item_ids = msg.item_ids;
    } else if (!IsNullOrEmpty(msg.payment_id)) {
        const auto product = Statics::Instance().payment.Get(ExtensionMethod::IntValue(msg.payment_id));
        if (product)
            reward_item_ids = Text::Format("1:0:{0}", product->count + product->count_bonus + product->dc_count);
    }
}

void MessageInfo::SetTextsOfKind(const ServerDatas::Message& msg) {
    const auto row = Statics::Instance().message.Get(msg.m_type);
    if (!row) {
        messageText = "...";
        messageTitle = Text::Format("...{0}", msg.m_type);
        return;
    }
    messageText = Locale(row->msg);
    messageTitle = Locale(row->title);
    btn = row->btn;
    icon_img_url = row->img_link;
    if (msg.expire > 0) expire = DateTime::FromUnixMilliseconds(msg.expire);
    else if (row->expiry_date > 0) expire = DateTime::FromUnixMilliseconds(tm).AddDays(row->expiry_date);
}

void MessageInfo::SetTextsOfCampaign() {
    const auto row = ServerStatics::Events::GetByCampaign(campaign);
    if (!row) return;
    const auto replace = [](std::string& text, const std::string& other) {
        if (!IsNullOrEmpty(other)) text = other;
    };
    replace(messageTitle, row->GetTitle());
    replace(messageText, row->GetMessage());
    const bool isDrawn = row->item_ids == "event_gifts" && !IsNullOrEmpty(gift_code);
    if (const auto gift = isDrawn ? ServerStatics::EventGifts::GetByCode(gift_code) : nullptr)
        replace(messageText, gift->GetMessage());
}

void MessageInfo::SetTextsOfEvent() {
    if (IsNullOrEmpty(event_id)) return;
    const auto row = Statics::Instance().event_msg.Get(ExtensionMethod::IntValue(event_id));
    if (!row) return;
    messageTitle = Locale(row->title);
    messageText = Locale(row->msg);
    if (!IsNullOrEmpty(row->item_ids)) reward_item_ids = row->item_ids;
    if (!IsNullOrEmpty(row->icon_img_url)) icon_img_url = row->icon_img_url;
}

void MessageInfo::SetOwnTexts(const ServerDatas::Message& msg) {
    if (!IsNullOrEmpty(msg.msg_text)) messageText = Locale(msg.msg_text);
    if (!IsNullOrEmpty(msg.title)) messageTitle = Locale(msg.title);
    if (!IsNullOrEmpty(msg.body)) body = Locale(msg.body);
}

int MessageInfo::GetHeartCount() const {
    if (msgType == HEART_SEND || msgType == INVITE_REWARD || IsSocialHeartMessage()) return 1;
    int hearts = 0;
    if (IsNullOrEmpty(reward_item_ids)) return hearts;
    for (const ItemIdsData& item : ItemIdsData::ParseItemIDs(reward_item_ids))
        if (item.item_type == ItemIdsData::HEART) hearts += item.item_count;
    return hearts;
}

bool MessageInfo::HasHeartInfiniteReward() const {
    return !IsNullOrEmpty(reward_item_ids) &&
           std::ranges::any_of(ItemIdsData::ParseItemIDs(reward_item_ids), &ItemIdsData::HasHeartInfiniteItem);
}

bool MessageInfo::IsSocialHeartMessage() const { return msgType == SOCIAL_ROYALE_HEART || msgType == TEAM_HELP; }
bool MessageInfo::IsJustConfirm() const { return msgType == TEAM_REJECT || msgType == TEAM_KICK; }
