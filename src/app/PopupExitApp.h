#pragma once

#include "ui/popup/QorPopup.h"

class Button;
class Skeleton;

// Asks whether the player really wants to quit. Every way out but the one button answers no.
class PopupExitApp : public QorPopup {
public:
    static constexpr const char* PARAM_KEY_CLICK_BUTTON = "Clicked_Button";
    static constexpr const char* PARAM_KEY_CLICK_YES = "Yes";
    static constexpr const char* PARAM_KEY_CLICK_NO = "No";

    void OnButtonEvent(Button& button) override;
    void OnAndroidBackbutton() override;
    void Describe(Fields& field) override;

protected:
    void PrevOpen() override;

private:
    void Answer(const char* answer);

    Ref<Button> BTN_yes, BTN_no, BTN_close;
    Ref<Skeleton> m_spine;
};
