#pragma once

#include "core/QORBehaviour.h"
#include "engine/objects/ComponentClasses.h"

class Button;

// The button of the ax, with the number of axes that the player has.
// Not built: boosters
class ItemRemoveAtInfo : public QORBehaviour {
public:
    void Init() {}
    void Clear() {}
    Ref<Button> GetButton() const { return nullptr; }
    void SetTouchable(bool /*touchable*/) {}
    void SetContents(bool /*purchasedLast*/) {}
    void DecreaseCount() {}
    void Unselect() {}
};

inline const bool knowsItemRemoveAtInfo = ComponentClasses::Add<ItemRemoveAtInfo>("ItemRemoveAtInfo");
