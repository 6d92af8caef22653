#include "account/settings/PopupSettingToggleButton.h"

#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "locale/ProjectExtensions.h"

COMPONENT(PopupSettingToggleButton);

void PopupSettingToggleButtonInfo::Describe(Fields& field) { FIELDS(field, TextColor, OutlineColor, Icon, BG, Text); }

void PopupSettingToggleButton::Describe(Fields& field) { FIELDS(field, _infos, _text, _icon, _bg); }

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
