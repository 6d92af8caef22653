#pragma once

#include "core/QORBehaviour.h"

class Animator;
class Label;

// The points for a cleared high-level stage: first those of any clear, then the extra for clears in a row.
class InGameClearRankingEvent : public QORBehaviour {
public:
    void Show();
    void CloseBubble();  // then adds the bubble's extra points to the count

    void Describe(Fields& field) override;

private:
    static constexpr float UPDATE_POINT_TIME = 0.8f, BUBBLE_TIME = 0.3f;  // seconds
    static constexpr float POINT_TEXT_POS_X = 12;
    static constexpr int DEFAULT_POINT = 10;

    void ShowBubble();
    void WriteDigits(int point);
    Routine Co_Count();

    Ref<Animator> _aniBubble;
    Ref<Label> _txtBubbleContents;
    Ref<Label> _txtPointTensPlace, _txtPointUnitPlace;  // each with an animator
    int _point = 0, _plusPoint = 0;
};
