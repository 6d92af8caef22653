#pragma once

#include "engine/objects/Component.h"

class Sprite;
class Texture;

// The board is cleared before a loading screen covers it. Until then, what the player saw last stands in front of it.
class LastPicture : public Component {
public:
    void Show();
    void Hide();

protected:
    void Update() override;
    void OnDestroy() override { Hide(); }

private:
    Ref<Texture> _texture;
    Ref<Sprite> _sprite;
};
