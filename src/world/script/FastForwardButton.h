#pragma once

#include "core/QORBehaviour.h"

class Sprite;

// Switches a mission's story to fast forward and back. Its picture shows what the next tap does.
class FastForwardButton : public QORBehaviour {
public:
    void OnClick();
    void UpdateText();

    void OnButtonEvent(Button&) override { OnClick(); }
    void Describe(Fields& field) override;

protected:
    void OnEnable() override { UpdateText(); }

private:
    Ref<Sprite> _playSprite, _fastSprite;
};
