#pragma once

#include <string>

#include "ui/CanvasDepthChanger.h"

class Animator;
class QORBitmapFont;
class RectTransform;

// What the counters of hearts, coins and stars have in common. Each follows the player's state at once; a reward that
// flies to it publishes the counter's MessageUpdateCount, so that the number rises as the reward lands.
class TopCounterUI : public CanvasDepthChanger {
public:
    void Describe(Fields& field) override;

protected:
    static bool MayOpenShop();
    static void ShowCount(QORBitmapFont& text, RectTransform& bar, int count, float margins, float leastWidth);
    void PlayArrival();

    // The balloon that tells of an event. It is there from "start" to "end", and steps aside with the banners.
    void SetEventBubble(bool bShow, const std::string& eventStart);
    Ref<Animator> _eventBubble;  // may be absent

private:
    static constexpr float HEIGHT = 54;

    Ref<Animator> _anim;
    bool isEventShowing = false;
};
