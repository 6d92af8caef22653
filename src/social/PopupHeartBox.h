#pragma once

#include "core/ObserverManager.h"
#include "ui/popup/QorPopup.h"

class Button;
class Image;
class Label;
class MessageBoxTableView;
class Skeleton;

// The player's inbox, beside a card that shows who they are. Opening it marks the messages as read.
class PopupHeartBox : public QorPopup, public IHashReceiver {
public:
    enum class TabMenu { Message, HeartSend, HeartRequest };  // the parameter "type"
    enum class ESortingType { friendly, namely, level };      // dearest first, by name, farthest first
    enum class EParam { C_FROM_POPUP };                       // a std::function<void()> that runs once it has closed

    struct MessageEventOnRefreshed {};  // published when the player has connected a Facebook account

    TabMenu GetCurrentTabMenu() const { return currentTab; }

    void OnButtonEvent(Button& button) override;
    void ReceiveEvent(EObserverEventKey key, const Parameters& parameters) override;  // the inbox has changed
    void Describe(Fields& field) override;

protected:
    void Awake() override;
    void PrevOpen() override;
    void PostOpen() override;
    void PostClose() override;

private:
    static constexpr float SPINNER_DELAY = 3;  // seconds

    void ShowTab(TabMenu tab);
    void LoadMessages();
    void ShowMessages();

    void RefreshMessageBlock();
    void UpdateFacebookConnectionStatus();
    void UpdateMyProfile();

    TabMenu currentTab = TabMenu::Message;
    Ref<Button> BTN_close, BTN_facebookLogin, BTN_facebookInvitation;
    Ref<Image> IMG_myProfile;
    Ref<Label> TXT_myName, TXT_myLevel, TXT_myProfile, TXT_comment;
    Ref<GameObject> OBJ_tab_message;
    Ref<Skeleton> m_spine_profile, m_spine_hand;  // the letter box and its flag
    Ref<MessageBoxTableView> _tableView_message;
};
