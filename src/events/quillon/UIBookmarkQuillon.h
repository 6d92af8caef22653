#pragma once

#include "engine/objects/ComponentClasses.h"
#include "world/hud/bookmarks/UIBookmarkBase.h"

// The bookmark of Quillon's quests.
// Not built: quillon
class UIBookmarkQuillon : public UIBookmarkBase {
public:
    Ref<Transform> maskPosition1, maskPosition2;  // what the two steps of its tutorial point at
};

COMPONENT(UIBookmarkQuillon);
