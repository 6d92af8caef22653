#include "team/TeamEmblumCell.h"

#include "engine/interface/Image.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "engine/values/Text.h"
#include "team/TeamSystemHelper.h"

COMPONENT(TeamEmblumCell);

void TeamEmblumCell::Describe(Fields& field) { FIELDS(field, _spr, _check); }

void TeamEmblumCell::Init(int index, bool inSelected) {
    _index = index;
    _isSelected = inSelected;
    TeamSystemHelper::ShowSprite(_spr, TeamSystemHelper::EMBLUM_PREFIX_SMALL + Text::From(index));
    _spr->color = _isSelected ? SELECTED_COLOR : Color{1, 1, 1, 1};
    _check->SetActive(_isSelected);
}

void TeamEmblumCell::OnButtonEvent(Button&) {
    if (OnDelegate) OnDelegate(_index);
}
