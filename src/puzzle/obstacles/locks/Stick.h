#pragma once

#include "core/QORBehaviour.h"
#include "puzzle/stage/NormalStickData.h"

class SpriteRenderer;

// A wall between two cells, or between a cell and the place outside the board from which it is fed.
class Stick : public QORBehaviour {
public:
    void Init(const NormalStickData& data);
    void Clear();

    const NormalStickData& GetData() const { return _data; }
    static int GetStickType() { return 0; }  // which picture of its type

    void Describe(Fields& field) override;

private:
    static constexpr float UPRIGHT = 0, LYING = 90;  // degrees

    void RotateStick();
    void RotateStickHeadingOutside(int place);

    Ref<SpriteRenderer> _stickRenderer;
    NormalStickData _data;
};
