#pragma once

#include "ui/popup/QorPopup.h"
#include "ui/popup/UnbuiltPopup.h"

// The ranking of the players who have cleared all stages.
// Not built: high_level
class PopupHighLevel : public QorPopup {
public:
    enum class E_PARAM { prev_rank, prev_point, prev_clear_stage, cur_rank, auto_get_reward };  // numbers, and a flag
};

inline const bool isPopupHighLevelUnbuilt = UnbuiltPopup::Add(typeid(PopupHighLevel));
