#pragma once

#include <memory>
#include <vector>

#include "social/hearts/IFriendPicker.h"
#include "ui/popup/QorPopup.h"

class Button;
class Label;
class SendHeartTableView;

// The friends who have asked for a heart. The player picks those who get one.
class PopupHeartRequest : public QorPopup, public IFriendPicker {
public:
    static constexpr const char* FRIEND_USER_IDS = "friend_user_ids";  // given: "12,15"
    enum class EParam { B_SUCCESS };                                   // the answer: a request is gone

    void DiscardRequest(const ServerDatas::Friend& asking) override;

    void OnButtonEvent(Button& button) override;
    void Describe(Fields& field) override;

protected:
    void PrevOpen() override;
    void ShowSelection() override;

private:
    using Friends = std::vector<std::shared_ptr<ServerDatas::Friend>>;

    void ShowFriends();
    void SendHearts();

    Friends _friends;

    Ref<Button> BTN_close, BTN_heartSend;
    Ref<GameObject> OBJ_heartSend_disable;
    Ref<SendHeartTableView> _tableView_heart;
};
