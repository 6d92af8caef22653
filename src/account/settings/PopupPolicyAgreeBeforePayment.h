#pragma once

#include <functional>
#include <vector>

#include "ui/popup/QorPopup.h"

class Button;
class Label;
class Toggle;

// What a player has to agree to, once, before they pay for anything. Every purchase begins with
//
//   PopupPolicyAgreeBeforePayment::CheckProcess(*this, [this] { Purchase(); });
class PopupPolicyAgreeBeforePayment : public QorPopup {
public:
    enum class EParam { B_AGREE };  // the answer; also there while the agreement is being recorded

    // False for a player who is too young. It isn't called at all when they leave without agreeing.
    static void CheckProcess(std::function<void(bool mayPay)> onChecked);
    // The same for a popup or cell that sells something: it pays only if it still exists then.
    static void CheckProcess(Component& shop, std::function<void()> pay);

    bool IsAgreed() const;  // every toggle is on
    void OnToggleEvent(Toggle& toggle) override;
    void OnButtonEvent(Button& button) override;
    void Exit() override;  // refuses; locked while the agreement is being recorded
    void Describe(Fields& field) override;

protected:
    void PrevOpen() override;

private:
    static constexpr float SPINNER_DELAY_SECONDS = 3;

    void Agree();
    void OnRecorded(bool isSuccess);

    Ref<GameObject> OBJ_Agree;  // stands in the place of BTN_Agree until that may be pressed
    Ref<Button> BTN_close, BTN_Link_1, BTN_Link_2, BTN_Agree;
    Ref<Label> TXT_Contents;
    std::vector<Ref<Toggle>> _toggles;
};
