#pragma once

#include <functional>

#include "core/QORBehaviour.h"
#include "engine/Math.h"

class Skeleton;

// Tamsin in the lower right corner of a stage. She comes in, waits for the board, throws, and leaves.
class InGameItemTamsinCharacter : public QORBehaviour {
public:
    void Init();  // out of sight
    void Show();
    void Activate(std::function<void()> onThrow, std::function<void()> onGone);
    void Dismiss();  // she goes without her throw, unless that has begun
    void Hide();
    void Clear();
    Vector2 GetSummonItemPosition() const;  // in the world

    void Describe(Fields& field) override;

private:
    static constexpr const char* LABEL_NAME_IN = "in";
    static constexpr const char* LABEL_NAME_IDLE = "idle";
    static constexpr const char* LABEL_NAME_EXPLODE = "explode";
    static constexpr const char* THROW_EVENT = "throw";

    static constexpr float LEAVING_Y = -400, LEAVING_TIME = 0.3f;

    Ref<Skeleton> _skeleton;
    bool _isThrowing = false;
};
