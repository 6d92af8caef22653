#pragma once

#include "engine/interface/Button.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "ui/popup/QorPopup.h"

// Shows over the whole screen what the player has just been given.
// Not built: the rewards' flight
class PopupSubtitleMissionAllClear : public QorPopup {
public:
    enum class EParam {
        S_REWARD_ITEM_IDS,
        V_ITEM_APPEAR_POS,
        B_UPDATE_FROM_SERVER_DATA,
        B_ANGEL_DISABLE,
        B_SLOW_SPEED,
        S_REWARD_CUSTOM_ITEM_IDS,
        S_TITLE
    };

    Ref<Button> BTN_close;

    void Describe(Fields& field) override {
        QorPopup::Describe(field);
        field("BTN_close", BTN_close);
    }
    void OnButtonEvent(Button&) override { Exit(); }
};

inline const bool knowsPopupSubtitleMissionAllClear =
    ComponentClasses::Add<PopupSubtitleMissionAllClear>("PopupSubtitleMissionAllClear");
