#pragma once

#include <functional>

#include "engine/Button.h"
#include "engine/ComponentClasses.h"
#include "engine/Fields.h"
#include "stage/InGameDataManager.h"
#include "stage/InGameStarter.h"
#include "ui/popup/QorPopup.h"

// Asks whether to start the stage that was loaded last.
class PopupInGameStart : public QorPopup {
public:
    enum class EParam { CLOSED_BY, IS_HIGH_STAGE, IS_RESTART, PARAM_KEY_CLICK_BUTTON };

    Ref<Button> BTN_start;
    Ref<Button> BTN_close;

    // Run before the popup is opened.
    static void PreProcess(std::function<void()> onReady) { if (onReady) onReady(); }

    void Describe(Fields& field) override {
        QorPopup::Describe(field);
        field("BTN_start", BTN_start);
        field("BTN_close", BTN_close);
    }
    void OnButtonEvent(Button& button) override {
        if (BTN_start == &button) {
            const auto& stage = InGameDataManager::it();
            if (GetParam<bool>(EParam::IS_RESTART)) InGameStarter::Restart();
            else InGameStarter::Start(stage.CurrentStageId(), stage.CurrentEpId());
        }
        Exit();
    }
};

inline const bool knowsPopupInGameStart = ComponentClasses::Add<PopupInGameStart>("PopupInGameStart");
