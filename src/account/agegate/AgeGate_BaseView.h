#pragma once

#include "engine/objects/Component.h"

// The age gate's popup, or one of its pages.
class AgeGate_BaseView : public Component {
public:
    virtual bool OnBackButton() { return false; }  // whether the key was used
};
