#pragma once

#include "engine/objects/ComponentClasses.h"
#include "ui/popup/QorPopup.h"

// Tells that a run is over, and sells more moves. It answers as PopupInGameFail does.
// Not built: tube
class PopupInGameEveryoneTubeFail : public QorPopup {
public:
    enum class EParam { I_STAGE_ID, B_KEY_KEEP_PLAYABLE };

    void OnButtonEvent(Button&) override { Exit(); }
};

COMPONENT(PopupInGameEveryoneTubeFail);
