#pragma once

#include <functional>

#include "account/agegate/AgeGate_BaseView.h"

class Button;
class Label;

// Says that the adult who has confirmed is too close in age to be the child's guardian.
class AgeGate_FailAgeDiffView : public AgeGate_BaseView {
public:
    void SetView(std::function<void()> onClosedCallback) { _onClosedCallback = std::move(onClosedCallback); }

    bool OnBackButton() override;
    void Describe(Fields& field) override;

protected:
    void Awake() override;

private:
    Ref<Label> FADV_TXT_Message, FADV_TXT_OkCaption;
    Ref<Button> FADV_BTN_Ok;
    std::function<void()> _onClosedCallback;
};
