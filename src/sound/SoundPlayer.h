#pragma once

#include <string>
#include <string_view>

#include "core/QORBehaviour.h"

// Gives a template a voice without code: an animation calls "Play" with "clip@group", and a button on this object or
// below it plays the sound that the template names.
//
//   SoundPlayer  clickSound=UI_Button@sfx_ui
class SoundPlayer : public QORBehaviour {
public:
    void Play(std::string_view clipAtGroup);

    void OnButtonEvent(Button& button) override;
    bool OnAnimationCall(std::string_view operation, const std::string& text) override;
    void Describe(Fields& field) override;

private:
    std::string _clickSound;
};
