#pragma once

#include <functional>

#include "core/QORBehaviour.h"
#include "server/UnseenRewards.h"

class Skeleton;

// What the full battery was good for, after the celebration of a cleared stage: a box comes in, and its prizes are
// handed over.
class InGameQuillonClearReward : public QORBehaviour {
public:
    void Display(std::function<void()> inCallback);

    void Describe(Fields& field) override;

private:
    Routine Co_Display(UnseenRewards::Reward prizes);
    void OnAngelPopupClosed();

    Ref<Skeleton> _skeleton;
    std::function<void()> _callback;
};
