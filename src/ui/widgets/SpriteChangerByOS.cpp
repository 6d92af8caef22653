#include "ui/widgets/SpriteChangerByOS.h"

#include "engine/interface/Image.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"

COMPONENT(SpriteChangerByOS);

void SpriteChangerByOS::Awake() {
    if (_image) _image->sprite = _androidSprite;
}

void SpriteChangerByOS::Describe(Fields& field) { FIELDS(field, _image, _androidSprite); }
