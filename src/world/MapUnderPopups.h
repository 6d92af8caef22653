#pragma once

#include "engine/objects/Component.h"

struct MessageTopPopup;

// What the world map does while popups cover it: its bars and banners make room, and its camera rests.
class MapUnderPopups : public Component {
protected:
    void Awake() override;

private:
    static void FollowWithBars(const MessageTopPopup& top);
};
