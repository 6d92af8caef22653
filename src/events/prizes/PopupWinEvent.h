#pragma once

#include "ui/popup/QorPopup.h"

class Image;
class Label;

// Tells the player that they have won something that comes by post, and asks whether the game may take their address.
// It is given GIFT_CODE. When they have entered the address it answers with USER_INFO, the JSON text that
// EventController::UpdateShippingInfo takes; after that has succeeded, its caller shows PopupDeliveryComplete.
class PopupWinEvent : public QorPopup {
public:
    static constexpr const char *GIFT_CODE = "gift_code", *USER_INFO = "user_info";

    void OnButtonEvent(Button& button) override;
    void Describe(Fields& field) override;

protected:
    void PrevOpen() override;

private:
    void SetAgree(bool agrees);
    void AskForAddress();

    Ref<Button> BTN_close, BTN_check_agree, BTN_confirm;
    Ref<GameObject> OBJ_confirm_disable;
    Ref<Image> IMG_reward, IMG_check;
    Ref<Label> TXT_rewardName;
    bool isAgree = false;
};
