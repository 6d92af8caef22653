#pragma once

#include <optional>

#include "core/routines/CoroutineStarter.h"
#include "ui/popup/QorPopup.h"

class Button;
class Label;

// What both layouts of the cash shop share. It takes one finger at a time, hears of the player's coins, and has a
// balloon that tells bought coins from free ones.
class CashShopPopup : public QorPopup {
public:
    void SetCashInfoVisible(bool isVisible);  // it hides by itself after a while

    void Describe(Fields& field) override;

protected:
    void PrevOpen() override;
    void PostClose() override { Release(); }
    void OnDestroy() override { Release(); }  // a popup that is swept away doesn't close

    bool SetCashInfoByCountry();       // whether it has the balloon's button
    virtual void WriteCashInfo() = 0;  // into the balloon
    virtual void ShowCoins() = 0;      // all that the player has

    Ref<Button> BTN_cashInfo, BTN_cashInfoBalloon, BTN_close, BTN_withdrawal_right;
    Ref<Label> TXT_cashInfoPaid, TXT_cashInfoFree, TXT_app_info;

private:
    void Release();
    Routine Co_ShowCashInfo();
    void HideCashInfo();

    std::optional<bool> _isMultiTouch;  // as it was before; none once it is restored
    CoroutineStarter autoHideCashInfo;
};
