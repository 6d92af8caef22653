#include "social/PopupHeartBox.h"

#include <algorithm>
#include <utility>

#include "account/QorVXP.h"
#include "account/settings/PopupSettingToggleButton.h"
#include "app/AppManager.h"
#include "assets/UrlImage.h"
#include "core/ExtensionMethod.h"
#include "data/model/BeforeAnswer.h"
#include "data/model/ServerModel.h"
#include "data/model/records/Friend.h"
#include "data/model/records/Message.h"
#include "data/model/records/Ranking.h"
#include "data/model/records/UserData.h"
#include "data/model/records/races/RoyaleInfo.h"
#include "data/model/records/team/TeamUserInfo.h"
#include "data/statics/StaticStageController.h"
#include "data/statics/rewards/RankingFinalReward.h"
#include "engine/interface/Button.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/motion/Skeleton.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/objects/MessageBroker.h"
#include "engine/values/Text.h"
#include "events/royale/DiradAdizuz.h"
#include "events/shared/LatePoints.h"
#include "locale/ProjectExtensions.h"
#include "server/Server.h"
#include "server/ServerReach.h"
#include "server/UnseenAnswer.h"
#include "shop/offers/JukeboxPackage.h"
#include "social/FacebookConnection.h"
#include "social/FriendManager.h"
#include "social/hearts/HeartPost.h"
#include "social/hearts/PopupSocialLogin.h"
#include "social/hearts/SendHeartTableView.h"
#include "social/inbox/MessageBoxTableView.h"
#include "ui/SimpleLoading.h"
#include "ui/popup/PopupManager.h"
#include "ui/popup/SimplePopup.h"

COMPONENT(PopupHeartBox);

using EventHelper::DiradAdizuz;
using EventHelper::JukeboxPackage;
using ProjectExtensions::Locale;

void PopupHeartBox::Describe(Fields& field) {
    QorPopup::Describe(field);
    FIELDS(field, BTN_close, BTN_facebookLogin, BTN_facebookInvitation, BTN_tab_invite, BTN_letterBox, IMG_myProfile,
           IMG_badge, TXT_myName, TXT_myLevel, TXT_comment, m_spine_profile, m_spine_hand, BTN_tab_message,
           BTN_tab_heartSend, BTN_tab_heartRequest, BTN_friendly, BTN_namely, OBJ_tab_message, OBJ_tab_heart,
           _tableView_message, _tableView_heart, BTN_heartSend_enable, BTN_heartRequest_enable, BTN_noFriend,
           OBJ_heartSend_disable, OBJ_heartRequest_disable, OBJ_heart_noFriend, TXT_noFriend, TXT_loading);
}

// Opening and closing

void PopupHeartBox::Awake() {
    QorPopup::Awake();
    MessageBroker::Subscribe<MessageEventOnRefreshed>(*this, [this](const auto&) { UpdateFacebookConnectionStatus(); });
    MessageBroker::Subscribe<QorVXP::Message>(*this, [this](const auto&) { UpdateFacebookConnectionStatus(); });
    MessageBroker::Subscribe<QorVXP::MessageEvent>(*this, [](const QorVXP::MessageEvent& event) {
        if (event.MessageType == QorVXP::MessageEvent::EMessageType::GO_TO_TITLE) AppManager::GoToTitle(false);
    });
    ObserverManager::it().AddEventListener(*this, EObserverEventKey::REFRESH_RECEIVE_HEART_BOX);
}

void PopupHeartBox::PrevOpen() {
    QorPopup::PrevOpen();
    RefreshMessageBlock(false);
    m_spine_profile->timeScale = m_spine_hand->timeScale = 0;
    _tableView_message->FixScroll();
    _tableView_heart->FixScroll();
    DressFor(GetParam<TabMenu>("type"));
    DressFor(currentSortType);
    OBJ_heart_noFriend->SetActive(false);  // until the friends are known
    UpdateFacebookConnectionStatus();
    ServerModel::Instance().royaleBadgeSeason = DiradAdizuz::GetBadgeSeasonId();
    IMG_badge->SetEnabled(false);
}

void PopupHeartBox::PostOpen() {
    QorPopup::PostOpen();
    _tableView_message->UnfixScroll();
    _tableView_heart->UnfixScroll();
    m_spine_profile->timeScale = m_spine_hand->timeScale = 1;
    ShowTab(currentTab);
}

void PopupHeartBox::PostClose() {
    QorPopup::PostClose();
    if (const auto action = GetParam<std::function<void()>>(EParam::C_FROM_POPUP)) action();
}

void PopupHeartBox::OnButtonEvent(Button& button) {
    QorPopup::OnButtonEvent(button);
    const auto isToggle = [&](const auto& toggle) { return toggle->gameObject == button.gameObject; };
    if (BTN_close == &button) Close();
    else if (isToggle(BTN_tab_message)) ShowTab(TabMenu::Message);
    else if (isToggle(BTN_tab_heartSend)) TryToShowFriends(TabMenu::HeartSend);
    else if (isToggle(BTN_tab_heartRequest)) TryToShowFriends(TabMenu::HeartRequest);
    else if (isToggle(BTN_friendly)) SortingHeartFriend(ESortingType::friendly);
    else if (isToggle(BTN_namely)) SortingHeartFriend(ESortingType::namely);
    else if (BTN_heartSend_enable == &button || BTN_heartRequest_enable == &button) SendHeartMsg();
    else if (BTN_tab_invite == &button) QorVXP::ShareInvite();
    else if (BTN_letterBox == &button) RefreshMessageBlock(true);
    else if (BTN_noFriend == &button) PopupManager::Instance().Show<PopupSocialLogin>();
    else if (BTN_facebookInvitation == &button) QorVXP::FacebookInvite();
    else if (BTN_facebookLogin == &button)
        FacebookConnection::Connect([] { MessageBroker::Publish(MessageEventOnRefreshed()); });
}

void PopupHeartBox::ShowTab(TabMenu tab) {
    DressFor(tab);
    if (tab == TabMenu::Message) LoadMessages();
    else LoadRanks();
}

void PopupHeartBox::DressFor(TabMenu tab) {
    currentTab = tab;
    for (const auto& [button, menu] : {std::pair(BTN_tab_message, TabMenu::Message),
                                       {BTN_tab_heartSend, TabMenu::HeartSend},
                                       {BTN_tab_heartRequest, TabMenu::HeartRequest}}) {
        button->SetToggle(menu == tab);
        button->GetComponent<Button>()->interactable = menu != tab;
    }
    OBJ_tab_message->SetActive(tab == TabMenu::Message);
    OBJ_tab_heart->SetActive(tab != TabMenu::Message);
    TXT_comment->SetText(Locale(tab == TabMenu::Message     ? "WARNING_MESSAGE_EXPIRE"
                                : tab == TabMenu::HeartSend ? "POPUP_HEARTBOX_COMMENT_HEART_SEND"
                                                            : "POPUP_HEARTBOX_COMMENT_HEART_REQUEST"));
    ShowSelection();
}

// Messages

void PopupHeartBox::LoadMessages() {
    m_spine_profile->Play("body_default", true);
    m_spine_hand->Play("hand_default", true);
    LatePoints::Send();
    const int badgeSeason = ServerModel::Instance().royaleBadgeSeason;
    Server& server = Server::Instance();
    Json calls = Json::Array()
                     .Add(server.friend_list({}, true))  // whoever has become one since the start, may write
                     .Add(server.stage_friend_stage({}, true))
                     .Add(server.message_list({}, true, 0, true));
    const int rankingSeason = ServerModel::Instance().highLevelSeason;
    if (rankingSeason > 0) calls.Add(server.ranking({}, rankingSeason, true));
    if (badgeSeason > 0) calls.Add(server.royale_info({}, badgeSeason, true));
    if (const auto seasons = JukeboxPackage::It().Running(); !seasons.empty())
        calls.Add(server.wpayment_jukebox({}, seasons.front()->subevent_id, true));
    // In the present show, which the answer replaces by that of the badge
    const auto entry = std::make_shared<std::shared_ptr<ServerDatas::RoyaleRaceInfo>>();
    const auto look = std::make_shared<BeforeAnswer>([entry] { *entry = ServerModel::Instance().royale_race_info; });
    // The box is open already, so nobody waits for long or reads of a failure. A late answer brings the letters all the
    // same.
    const auto letGo = ServerReach::Briefly(SimpleLoading::ShowUntil([](bool) {}));
    const UnseenAnswer onAnswered{[self = Ref(this), entry, look, letGo](bool isSuccess) {
        letGo(isSuccess);
        if (isSuccess) ObserverManager::it().Dispatch(EObserverEventKey::POST_STAT, {{"newMessage", 0}});
        if (self) self->ShowBadge();
        if (self) self->ShowRank();
        if (isSuccess) ServerModel::Instance().royale_race_info = *entry;
        if (self) self->ShowMessages();
    }};
    server.batch(onAnswered, calls);
}

// Whoever led their team in the last lantern show wears its badge.
void PopupHeartBox::ShowBadge() {
    const ServerModel& model = ServerModel::Instance();
    const auto entry = model.royale_race_info;
    const bool hasBadge = entry && model.royaleBadgeSeason > 0 && entry->rank == "1" &&
                          ExtensionMethod::IntValue(entry->race_id) == model.royaleBadgeSeason;
    IMG_badge->SetEnabled(hasBadge);
    if (hasBadge) IMG_badge->sprite = DiradAdizuz::It().GetBadgeSprite(1, true);
}

// Whoever has a place in the running ranking finds their letter box dressed for it.
void PopupHeartBox::ShowRank() {
    const ServerModel& model = ServerModel::Instance();
    const auto place = model.ranking;
    const auto tier = place && place->user_id == model.user_id() ? place->GetRankInfo() : nullptr;
    if (model.highLevelSeason < 1 || !tier) return;
    for (const auto& figure : {m_spine_profile, m_spine_hand}) figure->SetSkin(Text::From(tier->spine_skin_id));
    m_spine_profile->Play("body_rank", true);
    m_spine_hand->Play("hand_rank", true);
}

void PopupHeartBox::ShowMessages() {
    TXT_loading->gameObject->SetActive(false);
    _tableView_message->Reset(*this);
    _tableView_message->Refresh();
}

void PopupHeartBox::ReceiveEvent(EObserverEventKey, const Parameters&) { ShowMessages(); }

// Friends

void PopupHeartBox::TryToShowFriends(TabMenu tab) {
    if (QorVXP::IsFacebookConnected() && !ServerModel::Instance().friend_set.IsEmpty()) ShowTab(tab);
    else PopupManager::Instance().Show<PopupSocialLogin>();
}

// The cards show who is far ahead while a ranking runs.
void PopupHeartBox::LoadRanks() {
    const ServerModel& model = ServerModel::Instance();
    if (model.highLevelSeason < 1 && model.royaleBadgeSeason < 1) return SortingHeartFriend(ESortingType::friendly);

    std::vector<std::string> ids;
    for (const auto& [userId, known] : model.friend_set_by_user_id)
        if (!known->CheckSleep(MINUTES_ASLEEP)) ids.push_back(userId);
    const std::string players = Text::Join(ids, ",");
    Server& server = Server::Instance();
    Json calls = Json::Array();
    calls.Add(server.ranking_friend_list({}, model.highLevelSeason, players, true));
    if (model.royaleBadgeSeason > 0) calls.Add(server.royale_friend_list({}, model.royaleBadgeSeason, players, true));
    const auto onAnswered =
        SimpleLoading::ShowUntil(WhileThere(*this, [this](bool) { SortingHeartFriend(ESortingType::friendly); }));
    server.batch(ServerReach::Briefly(onAnswered), calls);
}

void PopupHeartBox::DressFor(ESortingType sortType) {
    currentSortType = sortType;
    BTN_friendly->SetToggle(sortType == ESortingType::friendly);
    BTN_namely->SetToggle(sortType == ESortingType::namely);
}

void PopupHeartBox::SortingHeartFriend(ESortingType sortType) {
    DressFor(sortType);
    auto friends =
        AsksForHearts() ? FriendManager::GetHeartRequestFriend(sortType) : FriendManager::GetHeartSendFriends(sortType);
    const bool isAlone = friends.empty();
    _tableView_heart->Reset(std::move(friends), *this);
    _tableView_heart->Refresh();
    OBJ_heart_noFriend->SetActive(isAlone);
    if (!isAlone) return;
    TXT_noFriend->SetText(
        Locale(AsksForHearts() ? "POPUP_HEARTBOX_HEART_REQUEST_NO_FRIEND" : "POPUP_HEARTBOX_HEART_SEND_NO_FRIEND"));
    OBJ_heartSend_disable->SetActive(false);
    OBJ_heartRequest_disable->SetActive(false);
}

void PopupHeartBox::ShowSelection() {
    const bool isSomebodyPicked = !_selectedFriend.empty(), isRequest = AsksForHearts();
    BTN_heartSend_enable->gameObject->SetActive(isSomebodyPicked && !isRequest);
    BTN_heartRequest_enable->gameObject->SetActive(isSomebodyPicked && isRequest);
    OBJ_heartSend_disable->SetActive(!isSomebodyPicked && !isRequest);
    OBJ_heartRequest_disable->SetActive(!isSomebodyPicked && isRequest);
}

void PopupHeartBox::SendHeartMsg() {
    using enum ServerDatas::EMessageType;
    HeartPost::Send(PickedFriends(), AsksForHearts() ? HEART_REQUEST : HEART_SEND,
                    WhileThere(*this, [this](bool) { SortingHeartFriend(currentSortType); }));
}

static bool IsMessageBlocked() {
    const auto player = ServerModel::Instance().user_data;
    return player && player->msg_blocked == "1";
}

// Whoever looks into the box wants messages again.
void PopupHeartBox::RefreshMessageBlock(bool bShowPopup) {
    if (!IsMessageBlocked()) return bShowPopup ? TellMessageBlock() : void();
    const auto player = ServerModel::Instance().user_data;  // at the title the model forgets them
    player->SetStatusMsgBlock(false);
    const auto waiting = bShowPopup ? SimpleLoading::Show() : SimpleLoading::Hold();
    const auto onAnswered = [self = Ref(this), bShowPopup, player, waiting](bool isSuccess) {
        if (!isSuccess) player->SetStatusMsgBlock(true);
        if (!bShowPopup) return;
        waiting.Release();
        if (self) TellMessageBlock();
    };
    Server::Instance().register_msg_block(onAnswered, false, false);
}

void PopupHeartBox::TellMessageBlock() {
    if (IsMessageBlocked()) SimplePopup::Alert("POPUP_KAKAO_MSG_DENY_CONTENT", {}, "POPUP_KAKAO_MSG_DENY_TITLE");
    else SimplePopup::Alert("POPUP_KAKAO_MSG_ALLOW_CONTENT", {}, "POPUP_KAKAO_MSG_ALLOW_TITLE");
}

// The player's card

void PopupHeartBox::UpdateFacebookConnectionStatus() {
    const bool isConnected = QorVXP::IsFacebookConnected();
    BTN_facebookLogin->gameObject->SetActive(!isConnected);
    BTN_facebookInvitation->gameObject->SetActive(isConnected);
    UpdateMyProfile();
}

void PopupHeartBox::UpdateMyProfile() {
    const bool isConnected = QorVXP::IsFacebookConnected();
    const std::string chosenName = ServerDatas::MyTeamUserInfo::ChosenName();
    TXT_myName->gameObject->SetActive(isConnected || !chosenName.empty());
    TXT_myName->SetText(Label::Plain(chosenName.empty() ? QorVXP::FACEBOOK_NAME() : chosenName));
    const int next = ServerModel::Instance().currentStage();
    const int stage = std::min(next, StaticStageController::FindLastStage().value_or(next));
    TXT_myLevel->SetText(Locale("STAGE_NUMBER", stage));
    const std::string picture = QorVXP::THUMBNAIL_URL().value_or("");
    if (isConnected && !ExtensionMethod::IsNullOrEmpty(picture)) ExtensionMethod::SetUrlImage(IMG_myProfile, picture);
}
