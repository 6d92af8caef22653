#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/Math.h"
#include "engine/values/TimeSpan.h"
#include "ui/QORVerticalTableViewCell.h"

class Image;
class Label;
class MessageBoxTableView;
class Sprite;
struct MessageInfo;

// A row of the inbox: the invitation, all hearts of the team or of friends, all that friends ask for, or one message.
class MessageBoxCell : public QORVerticalTableViewCell {
public:
    enum class E_CELL_TYPE { invite, heart_send, heart_request, normal };
    enum class E_DEFAULT_ICON { heart_send, heart_request, reward, event_msg };  // places in m_Icons
    enum class E_BT_ICON {                                                       // places in _buttonInfoArr
        heart_send,
        heart_request,
        invite,
        reward,
        check,
        shop,
        advertise,
        royale_heart_send
    };
    struct ButtonInfo {
        Ref<Sprite> IconSprite, ButtonSprite;  // the first may be missing
        Color TextColor, ShadowColor;
        void Describe(Fields& field);
    };
    using Entry = std::shared_ptr<MessageInfo>;
    using Entries = std::vector<Entry>;

    // A normal row has an entry, those of hearts have a group. The team's hearts have both, and look like the first
    // one.
    void Reset(E_CELL_TYPE type, Entry entry, Entries group, MessageBoxTableView& list);

    void OnButtonEvent(Button& button) override;
    void Describe(Fields& field) override;

private:
    void ResetButton(E_BT_ICON look);
    void SetSpecialBg(bool isSpecial);
    void SetIcon(E_DEFAULT_ICON icon);
    void SetButtonText(const std::string& textKey);
    void ShowCount();
    void ShowGroup(E_DEFAULT_ICON icon, E_BT_ICON look, const char* button, const std::string& texts);
    void ShowInvitation();
    void ShowEntry();
    std::string WithRewards(std::string text) const;
    void LoadIcon();
    void ShowTimeLeft();

    Ref<GameObject> OBJ_msgCnt, OBJ_complete;
    Ref<Image> IMG_bg_normal, IMG_bg_special, IMG_icon, IMG_bt, IMG_bt_icon;
    Ref<Button> BTN_confirm;
    Ref<Label> TXT_msgCnt, TXT_msgTitle, TXT_content, TXT_remainTime;
    Ref<Label> TXT_confirm, TXT_confirm2;  // beside an icon, and alone
    std::vector<Ref<Sprite>> m_Icons;
    std::vector<ButtonInfo> _buttonInfoArr;

    Entry _msgInfo;
    Entries _enclosedMsgList;
    Ref<MessageBoxTableView> _parent;
};
