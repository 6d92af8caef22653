#include "social/PopupHeartBox.h"

#include <utility>

#include "account/QorVXP.h"
#include "app/AppManager.h"
#include "assets/UrlImage.h"
#include "core/ExtensionMethod.h"
#include "data/model/ServerModel.h"
#include "data/model/records/UserData.h"
#include "engine/interface/Button.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/motion/Skeleton.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/objects/MessageBroker.h"
#include "engine/values/Text.h"
#include "locale/ProjectExtensions.h"
#include "server/Server.h"
#include "social/FacebookConnection.h"
#include "social/inbox/MessageBoxTableView.h"
#include "ui/SimpleLoading.h"

COMPONENT(PopupHeartBox);

using ProjectExtensions::Locale;

void PopupHeartBox::Describe(Fields& field) {
    QorPopup::Describe(field);
    FIELDS(field, BTN_close, BTN_facebookLogin, BTN_facebookInvitation, IMG_myProfile, TXT_myName, TXT_myLevel,
           TXT_myProfile, TXT_comment, OBJ_tab_message, m_spine_profile, m_spine_hand, _tableView_message);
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
    RefreshMessageBlock();
    m_spine_profile->timeScale = m_spine_hand->timeScale = 0;
    TXT_comment->SetText(Locale("WARNING_MESSAGE_EXPIRE"));
    TXT_myProfile->SetText(Locale("POPUP_HEARTBOX_PROFILE"));
    _tableView_message->FixScroll();
    currentTab = GetParam<TabMenu>("type");
    UpdateFacebookConnectionStatus();
}

void PopupHeartBox::PostOpen() {
    QorPopup::PostOpen();
    _tableView_message->UnfixScroll();
    m_spine_profile->timeScale = m_spine_hand->timeScale = 1;
    ShowTab(currentTab);
}

void PopupHeartBox::PostClose() {
    QorPopup::PostClose();
    if (const auto action = GetParam<std::function<void()>>(EParam::C_FROM_POPUP)) action();
}

void PopupHeartBox::OnButtonEvent(Button& button) {
    QorPopup::OnButtonEvent(button);
    if (BTN_close == &button) Close();
    else if (BTN_facebookInvitation == &button) QorVXP::FacebookInvite();
    else if (BTN_facebookLogin == &button)
        FacebookConnection::Connect([] { MessageBroker::Publish(MessageEventOnRefreshed()); });
}

// Messages

void PopupHeartBox::ShowTab(TabMenu tab) {
    currentTab = tab;
    OBJ_tab_message->SetActive(tab == TabMenu::Message);
    if (tab != TabMenu::Message) return;  // Not built: hearts to and from friends
    m_spine_profile->Play("body_default", true);
    m_spine_hand->Play("hand_default", true);
    LoadMessages();
}

// The reply holds only what is there now, so the old messages go first. They come back when it fails.
void PopupHeartBox::LoadMessages() {
    auto old = std::exchange(ServerModel::Instance().message_set, {});
    SimpleLoading::Show(SPINNER_DELAY);
    const auto onAnswered = [self = Ref(this), old = std::move(old)](bool isSuccess) {
        SimpleLoading::Hide();
        if (!isSuccess) ServerModel::Instance().message_set = old;
        else ObserverManager::it().Dispatch(EObserverEventKey::POST_STAT, {{"newMessage", 0}});
        if (self) self->ShowMessages();
    };
    Server::Instance().message_list(onAnswered, true, 0, false);
}

void PopupHeartBox::ShowMessages() {
    _tableView_message->Reset(*this);
    _tableView_message->Refresh();
}

void PopupHeartBox::ReceiveEvent(EObserverEventKey, const Parameters&) { ShowMessages(); }

// Whoever looks into the box wants messages again.
void PopupHeartBox::RefreshMessageBlock() {
    const auto player = ServerModel::Instance().user_data;
    if (!player || player->msg_blocked != "1") return;
    player->SetStatusMsgBlock(false);
    const auto onAnswered = [](bool isSuccess) {
        if (!isSuccess) ServerModel::Instance().user_data->SetStatusMsgBlock(true);
    };
    Server::Instance().register_msg_block(onAnswered, false, false);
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
    TXT_myName->gameObject->SetActive(isConnected);
    TXT_myName->SetText(Label::Plain(QorVXP::FACEBOOK_NAME()));
    TXT_myLevel->SetText(Text::Format("{0} {1}", Locale("LEVEL"), ServerModel::Instance().currentStage()));
    const std::string picture = QorVXP::THUMBNAIL_URL().value_or("");
    if (isConnected && !ExtensionMethod::IsNullOrEmpty(picture)) ExtensionMethod::SetUrlImage(IMG_myProfile, picture);
}
