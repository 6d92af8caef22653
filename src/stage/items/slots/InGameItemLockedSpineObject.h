#pragma once

#include <functional>

#include "core/QORBehaviour.h"

class Skeleton;

// The padlock on a booster that the player hasn't reached yet.
class InGameItemLockedSpineObject : public QORBehaviour {
public:
    void Unlock(std::function<void()> onOpened);  // it springs open, and is hidden then

    void Describe(Fields& field) override;

private:
    static constexpr const char* UNLOCK_ITEM_SPINE_LABEL = "open_1";

    Ref<Skeleton> _lockedSpineImage;
};
