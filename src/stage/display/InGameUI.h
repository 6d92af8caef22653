#pragma once

#include "core/QORBehaviour.h"
#include "puzzle/stage/InGameMissionUI.h"
#include "stage/events/EventBlockGaugeUI.h"

class ComboCharacterEffect;

// The display of a stage: turns, goals, boosters.
class InGameUI : public QORBehaviour {
public:
    void Clear() {}
    bool IsStable() const { return true; }                   // no cleaner and no event is on its way in
    Ref<InGameMissionUI> MissionUI() const { return nullptr; }            // the goal panel
    Ref<EventBlockGaugeUI> EventGaugeUI() const { return nullptr; }
    Ref<ComboCharacterEffect> ComboTobbleEffect() const { return nullptr; }           // those who cheer for combos
    Ref<ComboCharacterEffect> ComboQuenbyEffect() const { return nullptr; }
    Ref<ComboCharacterEffect> ComboPibbosticEffect() const { return nullptr; }
    Ref<Transform> GetTurnCountTransform() const { return nullptr; }
};
