#include "account/settings/PopupSettingToggleButton.h"

#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "locale/ProjectExtensions.h"

[[maybe_unused]] static const bool isPopupSettingToggleButtonKnown =
    ComponentClasses::Add<PopupSettingToggleButton>("PopupSettingToggleButton");

void PopupSettingToggleButtonInfo::Describe(Fields& field) {
    field("TextColor", TextColor);
    field("OutlineColor", OutlineColor);
    field("Icon", Icon);
    field("BG", BG);
    field("Text", Text);
}

void PopupSettingToggleButton::Describe(Fields& field) {
    field("infos", _infos);
    field("text", _text);
    field("icon", _icon);
    field("bg", _bg);
}

void PopupSettingToggleButton::SetToggle(bool inOn) {
    _isOn = inOn;
    const PopupSettingToggleButtonInfo& look = _infos.at(inOn ? 1 : 0);
    if (_text) {
        _text->color = look.TextColor;
        _text->outline = look.OutlineColor;
        _text->SetText(ProjectExtensions::Locale(look.Text));
    }
    if (_icon) _icon->sprite = look.Icon;
    if (_bg) _bg->sprite = look.BG;
}
