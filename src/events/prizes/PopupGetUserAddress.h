#pragma once

#include <string>

#include "ui/popup/QorPopup.h"

class InputField;
class Json;
class Label;

// Asks where a prize is to be sent, and lets the player check what they have written. It has the parameters of
// PopupWinEvent, but its USER_INFO is the Json itself.
class PopupGetUserAddress : public QorPopup {
public:
    void OnButtonEvent(Button& button) override;
    void OnInputFieldEnd(InputField& inputField) override;
    void Describe(Fields& field) override;

protected:
    void PrevOpen() override;

private:
    void SetUserInfo(bool isFinal);  // whether they write or check
    void Confirm(bool isFinal);
    Json GetUserInfo() const;

    Ref<Button> BTN_close, BTN_confirm, BTN_confirm_final, BTN_retry;
    Ref<InputField> IF_name, IF_phone, IF_address;
    Ref<Label> TXT_subTitle;
    std::string _name, _phone, _address;
};
