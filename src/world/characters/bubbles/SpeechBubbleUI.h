#pragma once

#include "world/characters/bubbles/CharacterBubbleUI.h"

class Label;
class RectTransform;

// What a character says or thinks. It stays on the screen, off the bars and off what hung there before, with its tail
// towards the speaker, and fades with the speaker. Words that don't hang over their speaker have the face beside them.
class SpeechBubbleUI : public CharacterBubbleUI {
public:
    void OnTouch();  // the camera goes to the speaker
    void OnButtonEvent(Button&) override { OnTouch(); }

    Rect ScreenRect() const;  // pixels of the window, with room for the tail above and below

    void Describe(Fields& field) override;

protected:
    void SetContent(const std::string& text) override;
    void Updater(Vector3 cameraPosition) override;

private:
    enum class EWay { UP, ASIDE, DOWN };

    static constexpr float TOUCHING = 1;         // pixels by which words may overlap
    static constexpr float TAIL_MARGIN = 65;     // from the sides, in units of the map
    static constexpr float TAIL_FLIP_FROM = 20;  // left of the middle
    static constexpr float CAMERA_SPEED = 2000;  // units per second
    static constexpr float FACE_WIDTH = 48;      // of the balloon, with a gap before the words

    void FixBalloonSize();
    void ShowFace(bool isShown);
    void Place();
    void KeepOffOthers(EWay way);
    void KeepOnScreen();
    bool IsAwayFromSpeaker() const;
    void PointTail();
    Vector2 Pixel() const;
    void Shift(Vector2 pixels);

    Ref<RectTransform> _bg;
    Ref<Label> _text;
    Ref<Image> _face;
    Vector2 _madeWay;  // for neighbours, in pixels; it stays when their words close
    float _topSpace = 0, _rightSpace = 0, _maxTextWidth = 0;
    Ref<Transform> _top, _bottom, _left, _right;  // markers
    Ref<Transform> _tail;                         // its tip stands on the top or bottom marker
};
