#pragma once

#include "core/QORBehaviour.h"
#include "stage/tutorials/InGameTutoSceneData.h"

class Animator;
class CanvasGroup;
class Image;
class Label;

// What is said in a scene of a tutorial. The next scene has a bubble of its own, while this one fades.
class InGameTutoBubble : public QORBehaviour {
public:
    void Show(const InGameTutoNormalBubbleData& data);
    void Leave();                                  // fades, and is gone
    bool IsOpening() const { return _isOpening; }  // while true no touch counts, so that it isn't tapped away unread

    void Describe(Fields& field) override;

private:
    static constexpr float FADE_TIME = 0.3f, OPENING_TIME = 0.5f, LEAVE_TIME = 0.1f;  // seconds

    void SetContainer(EInGameTutoBubblePosType posType);
    void SetData(const InGameTutoNormalBubbleData& data);
    static float GetDeltaX(EInGameTutoBubblePosType posType);
    Routine Co_ShowBubble(float delay);

    Ref<CanvasGroup> _container;
    Ref<Image> _bubble, _bubbleTail, _nextImage;
    Ref<Animator> _nextAnimator;
    Ref<Label> _text;
    bool _isOpening = false;
};
