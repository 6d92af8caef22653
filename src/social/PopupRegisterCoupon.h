#pragma once

#include <string>

#include "ui/SimpleLoading.h"
#include "ui/popup/QorPopup.h"

class Button;
class InputField;
namespace QorParlo::Model {
struct Result;
}

// Takes the 16 letters of a coupon. The publishing platform redeems it, and what it was good for comes by message.
class PopupRegisterCoupon : public QorPopup {
public:
    void OnButtonEvent(Button& inButton) override;
    void OnInputFieldEnd(InputField& inputField) override;
    void Describe(Fields& field) override;

protected:
    void PrevOpen() override;

private:
    static constexpr size_t LENGTH = 16, GROUP = 4;
    static constexpr float LONGEST_WAIT = 20;  // seconds

    void OnClickConfirm();
    void OnCouponResponsed(const QorParlo::Model::Result& result);
    void RefreshPlayer();
    Routine Co_GiveUp();

    Ref<Button> BTN_confirm, BTN_close;
    Ref<InputField> IF_couponNum;
    std::string inputText;  // as it was when they stopped writing
    RoutineHandle _wait;    // for the platform, which may never answer
    SimpleLoading::Hold _touchesWait;
};
