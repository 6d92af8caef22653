#pragma once

#include "core/QORBehaviour.h"

class Animator;
class Label;

// A bar with an icon and a count. It is as wide as its number.
class InGameTopBar : public QORBehaviour {
public:
    void SetCount(int count);  // negative: what the player has
    void UpdateCount();        // counts up to what the player has

    void Describe(Fields& field) override;

protected:
    InGameTopBar(float minWidth, float margin) : _minWidth(minWidth), _margin(margin) {}

    virtual int Owned() const = 0;
    virtual Routine Co_CountUp(int from, int to) = 0;

    void Write(int count);
    void FitWidth();
    void Punch();

private:
    static constexpr float HEIGHT = 54;

    const float _minWidth, _margin;  // around the number
    Ref<Label> _txtCount;
    Ref<Animator> _animator;
    int _count = 0;  // the count that was set last
};
