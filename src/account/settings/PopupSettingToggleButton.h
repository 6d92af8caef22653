#pragma once

#include <string>
#include <vector>

#include "engine/Math.h"
#include "engine/objects/Component.h"

class Image;
class Label;
class Sprite;

struct PopupSettingToggleButtonInfo {
    Color TextColor, OutlineColor;
    Ref<Sprite> Icon, BG;
    std::string Text;  // a key

    void Describe(Fields& field);
};

// Gives a button of the settings one of two looks. A tap doesn't change it: the settings do, once the change is stored.
class PopupSettingToggleButton : public Component {
public:
    bool IsOn() const { return _isOn; }
    void SetToggle(bool inOn);
    void Describe(Fields& field) override;

private:
    std::vector<PopupSettingToggleButtonInfo> _infos;  // off, on
    Ref<Label> _text;                                  // each of these may be missing
    Ref<Image> _icon, _bg;
    bool _isOn = false;
};
