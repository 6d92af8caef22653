#pragma once

#include <string>

#include "engine/Math.h"
#include "engine/objects/GameObject.h"

// With --developer the key F4 names what lies under the pointer, so that every way from the screen to its file is one
// step:
//
//   PopupTeamHome/Background/BTN_blog/Text: Label, TextLocale
//       from Prefabs/UI/Popup/WorldMap/Team/PopupTeamHome.template
class WhatIsThis : public Component {
public:
    static void Install();  // for all that is made from now on

    static std::string At(Vector2 screenPoint);  // "" where there is nothing
    static std::string Describe(const GameObject& thing);

protected:
    void Update() override;
};
