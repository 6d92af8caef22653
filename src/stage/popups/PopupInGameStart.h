#pragma once

#include <functional>

#include "engine/interface/Button.h"
#include "engine/interface/Label.h"
#include "ui/popup/QorPopup.h"

// Asks whether to start the stage that was loaded last. Who says no leaves for the world map.
// Not built: hearts, boosters and side panels before a stage
class PopupInGameStart : public QorPopup {
public:
    enum class EParam { CLOSED_BY, IS_HIGH_STAGE, IS_RESTART, PARAM_KEY_CLICK_BUTTON };

    Ref<Button> BTN_start;
    Ref<Button> BTN_close;
    Ref<Label> TXT_title;

    // Run before the popup is opened.
    static void PreProcess(std::function<void()> onReady) {
        if (onReady) onReady();
    }

    void Describe(Fields& field) override;
    void OnButtonEvent(Button& button) override;
    void OnAndroidBackbutton() override { OnButtonEvent(*BTN_close); }

protected:
    void PrevOpen() override;
};
