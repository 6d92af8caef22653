#include "team/chat/TeamChatCell.h"

#include <algorithm>

#include "data/ItemIdsData.h"
#include "data/model/records/team/TeamUserInfo.h"
#include "data/statics/Statics.h"
#include "data/statics/team/TeamChatMacro.h"
#include "engine/interface/Button.h"
#include "engine/interface/CanvasGroup.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/interface/RectTransform.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/objects/MessageBroker.h"
#include "engine/templates/Template.h"
#include "engine/values/Fields.h"
#include "engine/values/Text.h"
#include "locale/ProjectExtensions.h"
#include "server/UnseenRewards.h"
#include "social/PopupHeartBox.h"
#include "sound/SoundManager.h"
#include "team/PopupTeamHome.h"
#include "team/chat/TeamChatTableView.h"
#include "ui/CanvasDepthChanger.h"
#include "ui/popup/PopupManager.h"
#include "ui/rewards/RewardEffector.h"

COMPONENT(TeamChatCell);

using ProjectExtensions::Locale;
using namespace TeamChat;

void TeamChatCell::Describe(Fields& field) {
    FIELDS(field, RT_Profile, IMG_Profile, RT_StatusCell, TXT_Status, RT_MessageCell, IMG_Message, TXT_Message,
           TXT_MessageContent, TXT_MessageDate, RT_MacroCell, IMG_Macro, TXT_Macro, TXT_MacroContent, IMG_MacroIcon,
           TXT_MacroDate, RT_HelpCell, IMG_Help, TXT_Help, IMG_Heart1, IMG_Heart2, IMG_Heart3, IMG_Heart4, IMG_Heart5,
           BTN_SendHeart, BTN_SendHeart_disable, BTN_GoMessageBox, heartParticle);
}

float TeamChatCell::GetHeight(ChatType cellType) const {
    switch (cellType) {
        case ChatType::Status: return RT_StatusCell->Size().y;
        case ChatType::Message: return RT_MessageCell->Size().y;
        case ChatType::Macro: return RT_MacroCell->Size().y;
        case ChatType::Help: return RT_HelpCell->Size().y;
        default: return rectTransfrom().Size().y;
    }
}

void TeamChatCell::Reset(TeamChatTableView& view, const Entry& entry, bool isLast) {
    tableView = &view;
    data = entry;
    chatDateUpdater.Stop();
    heartParticle->SetActive(false);
    ShowProfile();
    RT_StatusCell->gameObject->SetActive(data->form == ChatType::Status);
    RT_MessageCell->gameObject->SetActive(data->form == ChatType::Message);
    RT_MacroCell->gameObject->SetActive(data->form == ChatType::Macro);
    RT_HelpCell->gameObject->SetActive(data->form == ChatType::Help);
    if (const auto request = std::dynamic_pointer_cast<ChatHelpData>(data)) SetupHelpType(*request);
    if (const auto line = std::dynamic_pointer_cast<ChatMessageData>(data)) {
        if (data->form == ChatType::Status) SetupStatusType(*line);
        if (data->form == ChatType::Message) SetupMessageType(*line);
        if (data->form == ChatType::Macro) SetupMacroType(*line);
    }
    PlayMark(isLast);
}

void TeamChatCell::ShowProfile() {
    RT_Profile->gameObject->SetActive(data->form != ChatType::Status);
    if (data->form == ChatType::Status) return;
    RT_Profile->SetAnchoredPosition({OnSide(PROFILE_X), 0});
    ServerDatas::TeamUserInfo::SetPicture(IMG_Profile, data->img_id, data->img_url);
}

// What has happened to the entry since it was last shown

void TeamChatCell::PlayMark(bool isLast) {
    constexpr double SECONDS = 0.25;
    constexpr float PUNCH = 0.2f;
    tweener.Kill();
    transform->SetLocalScale(1);
    const MarkType mark = std::exchange(data->marked, MarkType::NoChange);
    if ((mark == MarkType::NewMessage || mark == MarkType::NewHelp) && isLast) {
        transform->SetLocalScale(0);
        tweener = Tween::Scale(*transform, {1, 1, 1}, SECONDS);
    } else if (mark == MarkType::Changed) {
        tweener = Tween::PunchScale(*transform, {PUNCH, PUNCH, PUNCH}, SECONDS);
    } else if (mark == MarkType::Deleted) {
        const auto copy = GameObject::Clone(*gameObject, transform->Parent());
        copy->GetOrAddComponent<CanvasGroup>()->interactable = false;  // its buttons have lost their request
        Tween::Scale(*copy->transform, {0, 0, 0}, SECONDS).OnComplete([copy] { GameObject::Destroy(copy); });
    }
}

// Lines

void TeamChatCell::SetupStatusType(const ChatMessageData& line) {
    const int status = ExtensionMethod::IntValue(line.Content());
    constexpr const char* TEXTS[] = {"TEAM_STATUS_JOIN", "TEAM_STATUS_LEAVE", "TEAM_STATUS_KICK"};
    const std::string text = status >= 1 && status <= 3 ? Locale(TEXTS[status - 1]) : Text::From(status);
    TXT_Status->SetText(Text::Replace(text, "[name]", Label::Plain(line.name)));
}

void TeamChatCell::PlaceBubble(const Ref<RectTransform>& part, const Ref<Image>& bubble, const Ref<Label>& name) {
    part->SetAnchoredPosition({OnSide(PART_X), 0});
    bubble->transform->SetLocalScale({data->IsMine() ? -1.0f : 1.0f, 1, 1});
    name->SetText(Label::Plain(data->name));
    name->horizontal = data->IsMine() ? Label::EAlign::END : Label::EAlign::START;
}

void TeamChatCell::ShowDate(const Ref<Label>& date) {
    const Vector3 place = date->transform->LocalPosition();
    date->transform->SetLocalPosition({OnSide(DATE_X), place.y, place.z});
    chatDateUpdater.Start(*this, Co_RefreshDate(date));
}

Routine TeamChatCell::Co_RefreshDate(Ref<Label> date) {
    constexpr double INTERVAL = 10;
    for (;; co_await Seconds(INTERVAL)) date->SetText(tableView->TimeAgo(data->tm()));
}

void TeamChatCell::SetupMessageType(const ChatMessageData& line) {
    PlaceBubble(RT_MessageCell, IMG_Message, TXT_Message);
    TXT_MessageContent->SetText(Label::Plain(line.Content()));
    TXT_MessageContent->horizontal = TXT_Message->horizontal;
    ShowDate(TXT_MessageDate);
}

void TeamChatCell::SetupMacroType(const ChatMessageData& line) {
    PlaceBubble(RT_MacroCell, IMG_Macro, TXT_Macro);
    const auto macro = Statics::Instance().team_chat_macro.Get(ExtensionMethod::IntValue(line.Content()));
    const bool hasText = macro && !ExtensionMethod::IsNullOrEmpty(macro->message_locale);
    const bool hasIcon = macro && !ExtensionMethod::IsNullOrEmpty(macro->message_icon);
    TXT_MacroContent->SetText(hasText ? Locale(macro->message_locale) : "");
    TXT_MacroContent->horizontal = TXT_Macro->horizontal;
    IMG_MacroIcon->SetEnabled(hasIcon);
    IMG_MacroIcon->sprite = hasIcon ? TeamSystemHelper::GetSprite(macro->message_icon) : nullptr;
    PlaceMacro(hasText, hasIcon);
    ShowDate(TXT_MacroDate);
}

// The picture follows the words, and stands a little larger without them.
void TeamChatCell::PlaceMacro(bool hasText, bool hasIcon) {
    constexpr float CONTENT_Y = -20, ROOM_FOR_ICON = -55, GAP = 5;
    constexpr float BESIDE_TEXT = 45, ALONE = 60, LEAST_BESIDE_TEXT = 6, LEAST_ALONE = 15;
    TXT_MacroContent->GetRect().SetAnchoredPosition({data->IsMine() && hasIcon ? ROOM_FOR_ICON : 0, CONTENT_Y});
    const Vector2 text = TXT_MacroContent->PreferredSize();
    const float size = hasText ? BESIDE_TEXT : ALONE;
    const float y = std::max(hasText ? LEAST_BESIDE_TEXT : LEAST_ALONE, (size - text.y) / 2);
    RectTransform& icon = IMG_MacroIcon->GetRect();
    icon.SetAnchors({data->IsMine() ? 1.0f : 0.0f, 1});
    icon.SetSize({size, size});
    if (!hasText) icon.SetAnchoredPosition({0, y});
    else icon.SetAnchoredPosition({data->IsMine() ? GAP : text.x + GAP, y});
}

// Requests for hearts

void TeamChatCell::SetupHelpType(const ChatHelpData& request) {
    PlaceBubble(RT_HelpCell, IMG_Help, TXT_Help);
    const bool hasHelped = request.HasMyHelp();
    BTN_SendHeart->gameObject->SetActive(!request.IsMine() && !hasHelped);
    BTN_SendHeart_disable->SetActive(!request.IsMine() && hasHelped);
    BTN_GoMessageBox->gameObject->SetActive(request.IsMine());
    ShowSlots(request);
}

// The heart that has just come fills before the player's eyes.
void TeamChatCell::ShowSlots(const ChatHelpData& request) {
    constexpr double SECONDS = 0.5;
    const Ref<Image> slotImages[] = {IMG_Heart1, IMG_Heart2, IMG_Heart3, IMG_Heart4, IMG_Heart5};
    const auto slots = request.info->Slots();
    const auto last = std::find(slots.rbegin(), slots.rend(), true);
    const size_t newest = request.marked == MarkType::Changed ? size_t(slots.rend() - last) : 0;  // from 1
    for (size_t i = 0; i < slots.size(); ++i) {
        Tween::Kill(*slotImages[i]);
        if (i + 1 != newest) slotImages[i]->fill = slots[i] ? 1 : 0;
    }
    if (newest == 0) return;
    const Ref<Image> slot = slotImages[newest - 1];
    slot->fill = 0;
    Tween::Fill(*slot, 1, SECONDS).OnComplete([this, slot] {
        heartParticle->SetActive(false);
        heartParticle->transform->SetLocalPosition(slot->transform->LocalPosition());
        heartParticle->SetActive(true);
    });
}

void TeamChatCell::OnButtonEvent(Button& button) {
    if (BTN_GoMessageBox == &button) {
        PopupManager& popups = PopupManager::Instance();
        popups.Reserve<PopupHeartBox>({{"type", PopupHeartBox::TabMenu::Message}});
        popups.CloseAll();
    } else if (BTN_SendHeart == &button) {
        const auto request = std::dynamic_pointer_cast<ChatHelpData>(data);
        const auto onGiven =
            WhileThere(*this, [this, source = button.transform->Position()] { CashRewardEffect(source); });
        tableView->SendHeart_API(request->info->user_id, onGiven);
        SoundManager::Instance().PlaySFX("UI_Deco_Arrow");
    }
}

// What the player gets for a heart flies to its counter.
void TeamChatCell::CashRewardEffect(Vector3 source) {
    const auto owed = Text::Split(UnseenRewards::Of(TeamChatTableView::THANKS).items, ',');
    const auto thanks = UnseenRewards::Part(TeamChatTableView::THANKS, owed.front());
    if (!thanks) return;

    const ItemIdsData reward(thanks.items);
    const auto fly = [=, this](Vector3 counter) {
        const auto effect = Template::Load(RewardEffector::TEMPLATE)->Instantiate<RewardEffector>(tableView->transform);
        effect->transform->SetLocalScale(1);
        effect->transform->SetPosition(source);
        effect->SetOrder(tableView->Popup()->sortingOrder() + 1);
        effect->onFinished = [effect] { GameObject::Destroy(Ref(effect->gameObject)); };
        effect->Play(reward, {counter.x, counter.y}, false);
    };
    tableView->Popup()->ShowCoins(reward, [=, self = Ref(this)] {
        thanks.receipt();  // the counter tells of them, also when the player has turned the page
        if (self) MessageBroker::Publish(CanvasDepthChanger::MessagePosition{reward.GetRewardPositionKey(), fly});
    });
}
