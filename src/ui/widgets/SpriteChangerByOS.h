#pragma once

#include "engine/objects/Component.h"

class Image;
class Sprite;

// Shows the picture that is made for this platform.
class SpriteChangerByOS : public Component {
public:
    void Describe(Fields& field) override;

protected:
    void Awake() override;

private:
    Ref<Image> _image;
    Ref<Sprite> _androidSprite;
};
