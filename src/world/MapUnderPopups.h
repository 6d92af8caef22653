#pragma once

#include "engine/objects/Component.h"

class Image;
class PictureUI;
struct MessageTopPopup;

// What the world map does while popups cover it: its bars and banners make room, and its camera rests.
class MapUnderPopups : public Component {
public:
    void Describe(Fields& field) override;

protected:
    void Awake() override;
    void LateUpdate() override;

private:
    static void FollowWithBars(const MessageTopPopup& top);

    Ref<Image> _shade;
    Ref<PictureUI> _picture;
    float _darkness = 0;       // of the map
    double _secondsAlone = 0;  // without a page
    bool _mayGoOn = false;     // with another page
};
