#pragma once

#include <string>

#include "engine/interface/Pointer.h"
#include "engine/objects/Component.h"

// On a button or a toggle: it sounds and moves when it is pressed. It is no QORBehaviour, which would take the clicks
// that are meant for the screen.
class ButtonEventPlayer : public Component, public IPointerDown {
public:
    struct SoundData {
        std::string groupName = "sfx_ui", clipName = "button";
        void Describe(Fields& field);
    };

    void OnPointerDown(const PointerEvent&) override;
    void Describe(Fields& field) override;

protected:
    void OnDisable() override;

private:
    SoundData _buttonSoundData;
};
