#pragma once

#include <vector>

#include "engine/Math.h"
#include "engine/objects/Component.h"

class Graphic;
class Label;

// Paints some controls, and the shadows of some texts, in one of several colours.
class AgeGateUI_IndexableColors : public Component {
public:
    int ColorIndex() const { return _index; }  // -1 before the first
    void SetColorIndex(int index);             // one without a colour changes nothing

    void Describe(Fields& field) override;

protected:
    void Awake() override { SetColorIndex(_startIndex); }

private:
    int _startIndex = 0;
    std::vector<Color> _colors;
    std::vector<Ref<Graphic>> _targets;
    std::vector<Ref<Label>> _shadowTargets;
    int _index = -1;
};
