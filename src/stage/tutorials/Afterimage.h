#pragma once

#include <vector>

#include "engine/objects/Component.h"

class Sprite;
class Texture;

// What was seen in some places a moment ago, fading over what is there now. A control of the display is either above a
// lesson's darkness or below it; so it comes into the light and leaves it without a jump.
class Afterimage : public Component {
public:
    static void LeaveOf(const std::vector<Ref<GameObject>>& controls, Transform& layer);  // before they change

protected:
    void OnDestroy() override;

private:
    void Show(Texture& picture, const std::vector<Ref<GameObject>>& controls);

    Ref<Texture> _picture;
    std::vector<Ref<Sprite>> _parts;
};
