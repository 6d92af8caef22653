#pragma once

#include "core/QORBehaviour.h"

class Sprite;

// Switches a mission's story to fast forward and back. Its picture shows what the next tap does.
class FastForwardButton : public QORBehaviour {
public:
    void Offer(bool isOffered);
    void MakeRoom(bool isHidden);  // for a time, whether it is offered or not

    void OnClick();
    void UpdateText();

    void OnButtonEvent(Button&) override { OnClick(); }
    void Describe(Fields& field) override;

protected:
    void OnEnable() override { UpdateText(); }

private:
    bool _isOffered = false, _isHidden = false;
    Ref<Sprite> _playSprite, _fastSprite;
};
