#include "ui/widgets/SpriteChangerByOS.h"

#include "engine/interface/Image.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"

[[maybe_unused]] static const bool isSpriteChangerByOSKnown =
    ComponentClasses::Add<SpriteChangerByOS>("SpriteChangerByOS");

void SpriteChangerByOS::Awake() {
    if (_image) _image->sprite = _androidSprite;
}

void SpriteChangerByOS::Describe(Fields& field) {
    field("image", _image);
    field("androidSprite", _androidSprite);
}
