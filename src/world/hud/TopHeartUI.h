#pragma once

#include <string>
#include <vector>

#include "data/model/clocks/HeartSimulator.h"
#include "ui/rewards/CounterMessages.h"
#include "world/hud/TopCounterUI.h"

class Label;
class TimeSpan;

// The player's hearts at the top of the world map, with the time until the next one, or the time for which they are
// endless. A tap opens their shop.
class TopHeartUI : public TopCounterUI {
public:
    using MessageUpdateCount = MessageUpdateHeartCount;
    using ShowEventBanner = MessageHeartBanner;

    void OnClick();

    void OnButtonEvent(Button&) override { OnClick(); }
    void Describe(Fields& field) override;

protected:
    void Awake() override;
    void Start() override;
    void OnDestroy() override { _infinityTicker.Stop(); }

private:
    static constexpr const char* NO_TIMER = "f";  // the font draws dashes
    static constexpr float LONGEST_WAIT = 1.5f;   // in intervals; a longer one is a wrong clock, and isn't shown
    static constexpr float SCALE_WITH_HOURS = 0.75f;

    void ResetHeart(int inCount);
    void SetHeartCount(const MessageUpdateCount& message);
    void SetEventBubble(const ShowEventBanner& message);
    void SetNextHeartTime(int seconds);
    void OnInfinityHeartCheckerCallback();
    void ShowInfinityHearts();
    void SetInfinityHeartIconEnable(bool isHeartInfinite);
    void SetInfinityHeartLeftTime(TimeSpan left);
    void SetTimer(const std::string& text, float scale = 1);
    void ShowWhetherFull();

    Ref<QORBitmapFont> _textHeartCount, _textLeftTime;
    std::vector<Ref<GameObject>> _heartIcons;  // the usual one, and the endless one
    Ref<GameObject> _fullSign;                 // a word in the place of the timer
    Ref<Label> _eventText;
    SecondTicker _infinityTicker;  // runs while hearts are endless
    float _heartInterval = HEART_TIME.Usual();
    bool _isFull = true;
};
