#pragma once

#include "core/listeners/ObserverManager.h"
#include "social/hearts/IFriendPicker.h"
#include "ui/popup/QorPopup.h"

class Button;
class Image;
class Label;
class MessageBoxTableView;
class PopupSettingToggleButton;
class SendHeartTableView;
class Skeleton;

// The player's inbox, and their friends: to whom they can send a heart, and whom they can ask for one. A card shows who
// the player is. Opening the inbox marks the messages as read.
class PopupHeartBox : public QorPopup, public IHashReceiver, public IFriendPicker {
public:
    enum class TabMenu { Message, HeartSend, HeartRequest };  // the parameter "type"
    enum class ESortingType { friendly, namely, level };      // dearest first, by name, farthest first
    enum class EParam { C_FROM_POPUP };                       // a std::function<void()> that runs once it has closed

    struct MessageEventOnRefreshed {};  // published when the player has connected a Facebook account

    bool AsksForHearts() const override { return currentTab == TabMenu::HeartRequest; }

    void OnButtonEvent(Button& button) override;
    void ReceiveEvent(EObserverEventKey key, const Parameters& parameters) override;  // the inbox has changed
    void Describe(Fields& field) override;

protected:
    void Awake() override;
    void PrevOpen() override;
    void PostOpen() override;
    void PostClose() override;
    void ShowSelection() override;

private:
    static constexpr int MINUTES_ASLEEP = 14 * 24 * 60;  // of friends whose ranks nobody looks for

    void ShowTab(TabMenu tab);
    void DressFor(TabMenu tab);
    void DressFor(ESortingType sortType);
    void LoadMessages();
    void ShowMessages();
    void ShowBadge();
    void ShowRank();

    // Friends
    void TryToShowFriends(TabMenu tab);
    void LoadRanks();
    void SortingHeartFriend(ESortingType sortType);
    void SendHeartMsg();

    void RefreshMessageBlock(bool bShowPopup);
    static void TellMessageBlock();
    void UpdateFacebookConnectionStatus();
    void UpdateMyProfile();

    TabMenu currentTab = TabMenu::Message;
    ESortingType currentSortType = ESortingType::friendly;

    Ref<Button> BTN_close, BTN_facebookLogin, BTN_facebookInvitation, BTN_tab_invite;
    Ref<Button> BTN_letterBox;  // tells whether friends' messages get through
    Ref<Image> IMG_myProfile, IMG_badge;
    Ref<Label> TXT_myName, TXT_myLevel, TXT_comment;
    Ref<Skeleton> m_spine_profile, m_spine_hand;  // the letter box and its flag
    Ref<PopupSettingToggleButton> BTN_tab_message, BTN_tab_heartSend, BTN_tab_heartRequest, BTN_friendly, BTN_namely;

    Ref<GameObject> OBJ_tab_message, OBJ_tab_heart;
    Ref<MessageBoxTableView> _tableView_message;
    Ref<SendHeartTableView> _tableView_heart;
    Ref<Button> BTN_heartSend_enable, BTN_heartRequest_enable, BTN_noFriend;
    Ref<GameObject> OBJ_heartSend_disable, OBJ_heartRequest_disable;  // while nobody is picked
    Ref<GameObject> OBJ_heart_noFriend;
    Ref<Label> TXT_noFriend;
    Ref<Label> TXT_loading;  // until the letters have come
};
