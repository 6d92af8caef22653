#pragma once

#include "events/royale/PrefabDiradAdizuzCell.h"

// Who leads the player's team in the lantern show, above the list of the others.
class PrefabDiradAdizuzRanker : public PrefabDiradAdizuzCell {
protected:
    void ResetAnchor() override {}  // its place is none of a list
};
