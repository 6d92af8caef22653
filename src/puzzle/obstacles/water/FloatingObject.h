#pragma once

#include <functional>

#include "core/QORBehaviour.h"

class BlockAnimator;

// A leaf on the water. It carries the block of its cell, and takes it along when it sinks.
class FloatingObject : public QORBehaviour {
public:
    void Init(int cell, int type);
    void Clear();
    void Draw();

    void Sink(std::function<void()> onSinked);
    void Rise(std::function<void()> onRisen);

    int Index() const { return _index; }  // on its way to the next cell it still has the old one
    int Type() const { return _type; }    // EFloatingObjectType
    bool Sinked() const { return _sinked; }
    bool IsMoving() const { return _isMoving; }
    void SetIndex(int cell) { _index = cell; }
    void SetSinked(bool sinked) { _sinked = sinked; }
    void SetIsMoving(bool moving) { _isMoving = moving; }

    void Describe(Fields& field) override;

private:
    static constexpr float SECONDS_TO_SINK_BLOCK = 0.27f, SECONDS_AFTER_BLOCK = 0.33f, RISE_TIME = 0.6f;

    void Animate(const char* motion);
    Routine Co_Sink(std::function<void()> onSinked);
    Routine Co_Rise(std::function<void()> onRisen);

    Ref<BlockAnimator> _animator;
    int _index = -1, _type = -1;
    bool _sinked = false, _isMoving = false;
};
