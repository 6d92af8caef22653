#pragma once

#include "engine/interface/Button.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "ui/popup/QorPopup.h"

// Tells that the stage is lost. Without an answer in its parameters the player gives up.
// Not built: continuing and giving up
class PopupInGameFail : public QorPopup {
public:
    enum class EParam { I_STAGE_ID, B_KEY_KEEP_PLAYABLE, S_RE_OPEN_EVENT_TYPE };

    static constexpr const char* PARAM_KEY_CLICK_BUTTON = "Clicked_Button";
    static constexpr const char* PARAM_KEY_CLICK_YES = "Yes";  // the player goes on
    static constexpr const char* PARAM_KEY_CLICK_NO = "No";
    static constexpr const char* PARAM_KEY_CLICK_NO_ON_REDUCE_TO_CONTINUE = "No_Recheck";
    static constexpr const char* LOCAL_DATA_KEY_CHECKED = "PopupStageFail_checked_on_induce_to_continue";

    Ref<Button> BTN_close;

    void Describe(Fields& field) override {
        QorPopup::Describe(field);
        field("BTN_close", BTN_close);
    }
    void OnButtonEvent(Button&) override { Exit(); }
};

inline const bool knowsPopupInGameFail = ComponentClasses::Add<PopupInGameFail>("PopupInGameFail");
