/*
 * Draws one inbox row and sends the press of its button to the right place. Reset stores what the
 * row stands for, puts it back to a plain look and then draws the invitation, a group of hearts or
 * a single message. A later press looks at the stored entry and group rather than at the row type,
 * so what Reset is given also decides what the button does.
 */
#include "social/inbox/MessageBoxCell.h"

#include <algorithm>

#include "account/QorVXP.h"
#include "assets/UrlImage.h"
#include "core/ExtensionMethod.h"
#include "data/Clocks.h"
#include "data/ItemIdsData.h"
#include "data/TimeLeft.h"
#include "data/TimeManager.h"
#include "data/model/ServerModel.h"
#include "data/statics/RowFilter.h"
#include "data/statics/Statics.h"
#include "data/statics/downloads/WebImageUrl.h"
#include "data/statics/messages/Message.h"
#include "engine/interface/Button.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/objects/MessageBroker.h"
#include "engine/values/Fields.h"
#include "engine/values/Text.h"
#include "locale/ProjectExtensions.h"
#include "social/FacebookConnection.h"
#include "social/PopupHeartBox.h"
#include "social/hearts/PopupSocialLogin.h"
#include "social/inbox/MessageBoxTableView.h"
#include "social/inbox/MessageInfo.h"
#include "ui/popup/PopupManager.h"

COMPONENT(MessageBoxCell);

using ExtensionMethod::IsNullOrEmpty;
using ProjectExtensions::Locale;

void MessageBoxCell::ButtonInfo::Describe(Fields& field) {
    FIELDS(field, IconSprite, ButtonSprite, TextColor, ShadowColor);
}

void MessageBoxCell::Describe(Fields& field) {
    FIELDS(field, OBJ_msgCnt, OBJ_complete, IMG_bg_normal, IMG_bg_special, IMG_icon, IMG_bt, IMG_bt_icon, BTN_confirm,
           TXT_msgCnt, TXT_msgTitle, TXT_content, TXT_remainTime, TXT_confirm, TXT_confirm2, m_Icons, _buttonInfoArr);
}

void MessageBoxCell::Reset(E_CELL_TYPE type, Entry entry, Entries group, MessageBoxTableView& list) {
    _parent = &list;
    _msgInfo = std::move(entry);
    _enclosedMsgList = std::move(group);
    // The row may have shown another message before, so the parts that not every type sets are
    // cleared first: the count, the time left, the special background and an icon tied to a URL.
    OBJ_msgCnt->SetActive(false);
    TXT_remainTime->gameObject->SetActive(false);
    SetSpecialBg(false);
    ExtensionMethod::ForgetUrlImage(IMG_icon);

    switch (type) {
        case E_CELL_TYPE::invite: ShowInvitation(); break;
        case E_CELL_TYPE::heart_send:
            ShowGroup(E_DEFAULT_ICON::heart_send, E_BT_ICON::heart_send, "BT_ACCEPT", "INBOX_HEART_RECIEVE_");
            break;
        case E_CELL_TYPE::heart_request:
            ShowGroup(E_DEFAULT_ICON::heart_request, E_BT_ICON::heart_request, "BT_SEND", "INBOX_HEART_REQUEST_");
            break;
        case E_CELL_TYPE::normal:
            ShowEntry();
            if (!_enclosedMsgList.empty()) ShowCount();
            break;
    }
    // A row without an entry, such as the invitation, has nothing that could be accepted already,
    // so it keeps its button.
    const bool isDone = _msgInfo && _msgInfo->accepted;
    OBJ_complete->SetActive(isDone);
    BTN_confirm->gameObject->SetActive(!isDone);
}

// Looks

void MessageBoxCell::ResetButton(E_BT_ICON look) {
    // The look serves as an index, so the array must follow the order of E_BT_ICON; at throws if
    // it is too short.
    const ButtonInfo& info = _buttonInfoArr.at(size_t(look));
    IMG_bt->sprite = info.ButtonSprite;
    IMG_bt_icon->sprite = info.IconSprite;
    if (info.IconSprite) IMG_bt_icon->SetNativeSize();
    for (const auto& text : {TXT_confirm, TXT_confirm2}) {
        text->color = info.TextColor;
        text->outline = text->shadow = info.ShadowColor;
    }
    // With an icon the text beside it shows, without one the text that stands alone. SetButtonText
    // gives both the same words, so it doesn't matter which of the two methods runs first.
    IMG_bt_icon->gameObject->SetActive(bool(info.IconSprite));
    TXT_confirm->gameObject->SetActive(bool(info.IconSprite));
    TXT_confirm2->gameObject->SetActive(!info.IconSprite);
}

void MessageBoxCell::SetSpecialBg(bool isSpecial) {
    IMG_bg_special->gameObject->SetActive(isSpecial);
    IMG_bg_normal->gameObject->SetActive(!isSpecial);
}

void MessageBoxCell::SetIcon(E_DEFAULT_ICON icon) {
    IMG_icon->sprite = m_Icons.at(size_t(icon));
    IMG_icon->SetNativeSize();
}

void MessageBoxCell::SetButtonText(const std::string& textKey) {
    const std::string text = Locale(textKey);
    TXT_confirm->SetText(text);
    TXT_confirm2->SetText(text);
}

// Rows

void MessageBoxCell::ShowInvitation() {
    SetIcon(E_DEFAULT_ICON::heart_send);
    TXT_msgTitle->SetText(Locale("INBOX_HEART_RECIEVE_TITLE_NOMSG"));
    TXT_content->SetText(Locale("INBOX_HEART_RECIEVE_MSG_NOMSG"));
    SetButtonText("BT_INVITE_N");
    ResetButton(E_BT_ICON::invite);
}

void MessageBoxCell::ShowCount() {
    constexpr size_t MOST = 99;  // that the badge has room for
    const size_t count = _enclosedMsgList.size();
    OBJ_msgCnt->SetActive(true);
    // 99 messages show as "99", and 100 as "99+".
    TXT_msgCnt->SetText(count > MOST ? Text::From(int(MOST)) + "+" : Text::From(int(count)));
}

// Needs a group with at least one message, because the text names the first sender. The argument
// texts is the start of a key: "INBOX_HEART_REQUEST_" becomes "INBOX_HEART_REQUEST_MSG_ONLY" for
// one message and "INBOX_HEART_REQUEST_MSG" for more.
void MessageBoxCell::ShowGroup(E_DEFAULT_ICON icon, E_BT_ICON look, const char* button, const std::string& texts) {
    ResetButton(look);
    SetIcon(icon);
    SetButtonText(button);
    ShowCount();
    TXT_msgTitle->SetText(Locale(texts + "TITLE"));
    const std::string text = Locale(texts + (_enclosedMsgList.size() == 1 ? "MSG_ONLY" : "MSG"));
    TXT_content->SetText(Text::Replace(text, "[user_name]", Label::Plain(_enclosedMsgList.front()->sender_name)));
}

void MessageBoxCell::ShowEntry() {
    const MessageInfo& entry = *_msgInfo;
    const std::string sender = Label::Plain(entry.sender_name);
    std::string title = Text::Replace(Locale(entry.messageTitle), "[friend_name]", sender);
    std::string text = Text::Replace(Locale(entry.messageText), "[friend_name]", sender);
    text = Text::Replace(Text::Replace(text, "[day]", entry.attendTimes), "[count]", entry.cnt);
    if (entry.team_id > 0)
        for (std::string* line : {&title, &text})
            *line = Text::Replace(*line, "[team_name]", Label::Plain(entry.team_name));

    const bool hasReward = entry.HasHeartReward() || !IsNullOrEmpty(entry.reward_item_ids);
    SetButtonText(entry.btn);
    ResetButton(entry.IsSocialHeartMessage() ? E_BT_ICON::royale_heart_send : E_BT_ICON::reward);
    // A social heart comes first, then a reward that belongs to no event. A message with both a
    // reward and an event_id gets the event_msg icon.
    SetIcon(entry.IsSocialHeartMessage()                 ? E_DEFAULT_ICON::heart_send
            : hasReward && IsNullOrEmpty(entry.event_id) ? E_DEFAULT_ICON::reward
                                                         : E_DEFAULT_ICON::event_msg);
    TXT_msgTitle->SetText(title);
    TXT_content->SetText(WithRewards(text));
    // A local message replaces the button look chosen above, so this has to come after it. The
    // words from entry.btn stay.
    if (entry.isLocalMsg) {
        const bool isOffer = entry.msgType == MessageInfo::EMessageType::LOCAL_JUKEBOX_OFFER;
        ResetButton(isOffer ? E_BT_ICON::shop : E_BT_ICON::advertise);
        SetSpecialBg(true);
    }
    LoadIcon();
    ShowTimeLeft();
}

// Names two rewards at most, and further ones go unmentioned. "[value]" is a second mark for the
// count of the first.
std::string MessageBoxCell::WithRewards(std::string text) const {
    if (IsNullOrEmpty(_msgInfo->reward_item_ids)) return text;
    const auto rewards = ItemIdsData::ParseItemIDs(_msgInfo->reward_item_ids);
    const std::string count = Text::From(rewards[0].item_count);
    text = Text::Replace(text, "[item_name]", rewards[0].name());
    text = Text::Replace(Text::Replace(text, "[item_count]", count), "[value]", count);
    if (rewards.size() < 2) return text;
    text = Text::Replace(text, "[item2_name]", rewards[1].name());
    return Text::Replace(text, "[item2_count]", Text::From(rewards[1].item_count));
}

void MessageBoxCell::LoadIcon() {
    const std::string& name = _msgInfo->icon_img_url;
    // Without a name the icon that SetIcon has put there stays.
    if (IsNullOrEmpty(name)) return;
    const auto row = RowFilter::First(Statics::Instance().web_image_url,
                                      [&](const ServerStatics::WebImageUrl& image) { return image.group == name; });
    // A name that matches no group in web_image_url is itself used as the address.
    ExtensionMethod::SetUrlImage(IMG_icon, row ? row->url() : name, false, 0, false);
}

void MessageBoxCell::ShowTimeLeft() {
    // Looks for the end in a fixed order: a local message has its own endDate in the player's
    // time, then comes expire in server time, then the end of the event. A local message whose
    // date can't be read doesn't go on to the other two. Without an end the label is hidden.
    const auto until = [this]() -> std::optional<TimeSpan> {
        const auto leftUntil = [](const auto& end) { return end ? std::optional(end->Left()) : std::nullopt; };
        if (_msgInfo->isLocalMsg) return leftUntil(PlayerTime::Parse(_msgInfo->endDate));
        if (_msgInfo->expire) return ServerTime(*_msgInfo->expire).Left();
        if (IsNullOrEmpty(_msgInfo->event_id)) return std::nullopt;
        const auto event = Statics::Instance().event_msg.Get(ExtensionMethod::IntValue(_msgInfo->event_id));
        return event ? leftUntil(ServerTime::Parse(event->end_date)) : std::nullopt;
    };
    const std::optional<TimeSpan> left = until();
    TXT_remainTime->gameObject->SetActive(left.has_value());
    if (left) TXT_remainTime->SetText(TimeLeft::InOneUnit(*left));
}

// The button

void MessageBoxCell::OnButtonEvent(Button& button) {
    QORVerticalTableViewCell::OnButtonEvent(button);
    if (BTN_confirm != &button) return;
    // The group is checked before the entry, since the team's hearts have both and are accepted
    // together.
    if (!_enclosedMsgList.empty()) return _parent->OnAccept_MsgList(_enclosedMsgList);
    if (_msgInfo) return _parent->OnAccept_PopupMessage(_msgInfo);
    // With neither a group nor an entry, the row is the invitation. A connected player gets the
    // popup with ways to invite, others are led to connect first.
    if (QorVXP::IsFacebookConnected()) return PopupManager::Instance().Show<PopupSocialLogin>();
    FacebookConnection::Connect([] { MessageBroker::Publish(PopupHeartBox::MessageEventOnRefreshed()); });
}
