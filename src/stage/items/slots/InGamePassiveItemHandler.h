#pragma once

#include <functional>
#include <vector>

#include "core/QORBehaviour.h"
#include "engine/Math.h"

class InGamePassiveItemDetail;

// The row of boosters in the popup before a stage: a slot for each item id from 3001 on.
class InGamePassiveItemHandler : public QORBehaviour {
public:
    void Init(bool isRestartPopup, const std::function<void()>& closeForShop);
    void Clear();
    void UnselectAll();
    void SetTouchable(bool touchable);

    // For the tutorial. An id outside the row is no error.
    Ref<InGamePassiveItemDetail> GetItemDetail(int itemId) const;
    void SetTouchable(int itemId, bool touchable);
    void SetTutorialMode(int itemId);  // lifts the slot above the tutorial's darkness
    void UnlockItem(int itemId, std::function<void()> onUnlocked);
    Vector3 GetItemPosition(int itemId) const;  // in the world

    void Describe(Fields& field) override;

private:
    std::vector<Ref<InGamePassiveItemDetail>> _items;
};
