#pragma once

#include "world/characters/bubbles/CharacterBubbleUI.h"

class Label;
class RectTransform;

// What a character says or thinks. It stays on the screen and off the bars, with its tail towards the speaker, and
// fades with the speaker.
class SpeechBubbleUI : public CharacterBubbleUI {
public:
    void OnTouch();  // the camera goes to the speaker
    void OnButtonEvent(Button&) override { OnTouch(); }

    Rect ScreenRect() const;  // pixels of the window, with room for the tail above and below

    void Describe(Fields& field) override;

protected:
    void SetContent(const std::string& text) override { FixBalloonSize(text); }
    void Updater(Vector3 cameraPosition) override;

private:
    static constexpr float TAIL_MARGIN = 65;     // from the sides, in units of the map
    static constexpr float TAIL_FLIP_FROM = 20;  // left of the middle
    static constexpr float CAMERA_SPEED = 2000;  // units per second

    void FixBalloonSize(const std::string& text);
    void KeepOnScreen();
    void PointTail();
    void Shift(Vector2 pixels);

    Ref<RectTransform> _bg;
    Ref<Label> _text;
    float _topSpace = 0, _rightSpace = 0, _maxTextWidth = 0;
    Ref<Transform> _top, _bottom, _left, _right;  // markers
    Ref<Transform> _tail;                         // its tip stands on the top or bottom marker
};
