#pragma once

#include "events/royale/PrefabDiradAdizuzCell.h"

// The leader of the player's team in the lantern show, above the list of the others.
class PrefabDiradAdizuzRanker : public PrefabDiradAdizuzCell {
protected:
    void ResetAnchor() override {}  // its place is none of a list
};
