/*
 * Lists the friends named in the popup's parameter and lets the player answer them with hearts or
 * discard their requests. Picks come in from the cards through IFriendPicker, and ShowSelection
 * keeps the send button in step with them. Sending and discarding both set B_SUCCESS, but not
 * before the server has agreed.
 */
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
#include "server/Server.h"
#include "social/FriendManager.h"
#include "social/hearts/HeartPost.h"
#include "social/hearts/SendHeartTableView.h"
#include "ui/SimpleLoading.h"

COMPONENT(PopupHeartRequest);

void PopupHeartRequest::Describe(Fields& field) {
    QorPopup::Describe(field);
    FIELDS(field, BTN_close, BTN_heartSend, OBJ_heartSend_disable, _tableView_heart);
}

void PopupHeartRequest::PrevOpen() {
    QorPopup::PrevOpen();
    for (const std::string& id : Text::Split(GetParam<std::string>(FRIEND_USER_IDS), ',')) {
        const auto asking = FriendManager::GetFriendDataBy(id);
        // Ids without a known friend are left out, and so are repeats: "12,15,12" gives two cards
        // at most.
        if (asking && std::ranges::count(_friends, asking) == 0) _friends.push_back(asking);
    }
    FriendManager::SortForSending(_friends, FriendManager::ESortingType::namely);
    ShowFriends();
}

void PopupHeartRequest::ShowFriends() {
    // Reset also drops all picks, so a discard in the middle of picking clears what was picked so
    // far.
    _tableView_heart->Reset(_friends, *this);
    _tableView_heart->Refresh();
}

// All requests of this friend leave the inbox, and the popup goes with the last one.
void PopupHeartRequest::DiscardRequest(const ServerDatas::Friend& asking) {
    auto& inbox = ServerModel::Instance().message_set;
    std::vector<std::string> ids;
    for (const auto& [id, message] : inbox)
        if (message->GetMessageType() == ServerDatas::EMessageType::HEART_REQUEST && message->sender == asking.user_id)
            ids.push_back(id);
    Json calls = Json::Array();
    for (const std::string& id : ids) calls.Add(Server::Instance().message_delete({}, id, true));
    // The answer may come when the popup is gone, so the lambda holds copies of the ids and checks
    // self. The inbox is cleaned before that check, because the messages are deleted on the server
    // either way.
    const auto onAnswered = SimpleLoading::ShowUntil([self = Ref(this), ids, pid = asking.platform_id](bool isSuccess) {
        if (!isSuccess) return;
        for (const std::string& id : ids) ServerModel::Instance().message_set.Remove(id);
        if (!self) return;
        self->SetParam(EParam::B_SUCCESS, true);
        std::erase_if(self->_friends, [&](const auto& known) { return known->platform_id == pid; });
        if (self->_friends.empty()) self->Close();
        else self->ShowFriends();
    });
    Server::Instance().batch(onAnswered, calls);
}

void PopupHeartRequest::ShowSelection() {
    // Exactly one of the two is active: the button as soon as one friend is picked, else its
    // disabled look.
    BTN_heartSend->gameObject->SetActive(!_selectedFriend.empty());
    OBJ_heartSend_disable->SetActive(_selectedFriend.empty());
}

void PopupHeartRequest::OnButtonEvent(Button& button) {
    QorPopup::OnButtonEvent(button);
    if (BTN_close == &button) Close();
    else if (BTN_heartSend == &button) SendHearts();
}

void PopupHeartRequest::SendHearts() {
    const auto onSent = WhileThere(*this, [this](bool isSuccess) {
        if (!isSuccess) return;
        SetParam(EParam::B_SUCCESS, true);
        Exit();
    });
    // HeartPost takes the answered requests out of the inbox itself, so the callback has just the
    // popup to look after.
    HeartPost::Send(PickedFriends(), ServerDatas::EMessageType::HEART_SEND, onSent);
}
