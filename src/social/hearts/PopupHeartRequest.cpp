#include "social/hearts/PopupHeartRequest.h"

#include <algorithm>

#include "data/model/ServerModel.h"
#include "data/model/records/Friend.h"
#include "data/model/records/Message.h"
#include "engine/interface/Button.h"
#include "engine/interface/Label.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Text.h"
#include "locale/ProjectExtensions.h"
#include "social/FriendManager.h"
#include "social/hearts/HeartPost.h"
#include "social/hearts/SendHeartTableView.h"
#include "sound/SoundManager.h"

COMPONENT(PopupHeartRequest);

void PopupHeartRequest::Describe(Fields& field) {
    QorPopup::Describe(field);
    FIELDS(field, BTN_close, BTN_heartSend, OBJ_heartSend_disable, TXT_heartSendBt, TXT_heartSendBt_disable,
           _tableView_heart);
}

void PopupHeartRequest::PrevOpen() {
    QorPopup::PrevOpen();
    for (const auto& label : {TXT_heartSendBt, TXT_heartSendBt_disable})
        label->SetText(ProjectExtensions::Locale("POPUP_HEARTBOX_HEART_SEND_BT"));

    FriendManager::Friends friends;
    for (const std::string& id : Text::Split(GetParam<std::string>(FRIEND_USER_IDS), ',')) {
        const auto asking = FriendManager::GetFriendDataBy(id);
        if (asking && std::ranges::count(friends, asking) == 0) friends.push_back(asking);
    }
    FriendManager::SortForSending(friends, FriendManager::ESortingType::namely);
    _tableView_heart->Reset(std::move(friends), *this);
    _tableView_heart->Refresh();
}

void PopupHeartRequest::ShowSelection() {
    BTN_heartSend->gameObject->SetActive(!_selectedFriend.empty());
    OBJ_heartSend_disable->SetActive(_selectedFriend.empty());
}

void PopupHeartRequest::OnButtonEvent(Button& button) {
    QorPopup::OnButtonEvent(button);
    if (BTN_close == &button) Close();
    if (BTN_heartSend != &button) return;
    SoundManager::Instance().PlaySFX("UI_Send_Heart");
    SendHearts();
}

void PopupHeartRequest::SendHearts() {
    HeartPost::Friends friends;
    for (const std::string& pid : _selectedFriend)
        if (const auto known = ServerModel::Instance().friend_set.Get(pid)) friends.push_back(known);
    HeartPost::Send(friends, ServerDatas::EMessageType::HEART_SEND, [self = Ref(this)](bool isSuccess) {
        if (!self || !isSuccess) return;
        self->SetParam(EParam::B_SUCCESS, true);
        self->Exit();
    });
}
