#pragma once

#include "engine/objects/ComponentClasses.h"
#include "stage/popups/PopupInGameFail.h"

// The same at the end of a run.
// Not built: tube runs
class PopupInGameEveryoneTubeFail : public PopupInGameFail {
public:
    enum class EParam { I_STAGE_ID, B_KEY_KEEP_PLAYABLE };
};

inline const bool knowsPopupInGameEveryoneTubeFail =
    ComponentClasses::Add<PopupInGameEveryoneTubeFail>("PopupInGameEveryoneTubeFail");
