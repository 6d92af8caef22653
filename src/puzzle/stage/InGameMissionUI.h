#pragma once

#include "core/QORBehaviour.h"

class Block;

// The panel with the goals of the stage. Collected blocks fly there.
class InGameMissionUI : public QORBehaviour {
public:
    static constexpr float FLYING_MIN_TIME = 0.4f;           // seconds of the shortest flight

    void Init() {}
    void SetVisible(bool visible) { gameObject->SetActive(visible); }

    int GetMissionUIItemCount(int /*type*/) const { return 0; }           // that the panel shows for a goal
    int FlyingBlockCount() const { return 0; }
    void FlyObject(Block& block, float secondsUntilShown);
    void UpdateMissionUI(Ref<Block> block);                  // it has arrived
};
