#pragma once

#include <functional>
#include <string>

#include "core/QORBehaviour.h"
#include "engine/values/EnumNames.h"

class Image;
class Label;
class QORBitmapFont;

// A bar that is filled from 0 to 1, at once or gliding there. It starts full.
class GaugeBar : public QORBehaviour {
public:
    enum class EScrollDirection { Vertical, Horizontal };
    using Callback = std::function<void(float ratio)>;

    // Animated, the caption changes at once and the callback waits for the end of the way.
    void SetGauge(float ratio, bool animated, const std::string& caption = "", Callback onSet = {});
    void Reset() { SetGauge(1, false); }
    // Filled as far as that step, with the caption "Loading (2/6)", which it gives back. Without a step it is empty and
    // shows only the message.
    std::string ShowStep(int step, int maxSteps, const std::string& message, bool animated, Callback onSet = {});
    virtual void UpdateGauge(float ratio);  // shows it at once

    Callback frameCallback;  // with the ratio, whenever it changes

    bool TextEnabled() const;
    void SetTextEnabled(bool enabled);

    void Describe(Fields& field) override;

protected:
    void Awake() override;
    void Update() override;

private:
    static constexpr float NEAR_ENOUGH = 0.001f;

    Ref<Image> _gaugeInner;
    EScrollDirection _scrollDir = EScrollDirection::Horizontal;
    float _gaugeSpeed = 2;  // part of the way that is left, a second
    Ref<Label> _gaugeBarText;
    Ref<QORBitmapFont> _gaugeBarBitmapText;

    // Of the fill's right or upper edge from its anchor, empty and full. An empty one is still as long as its picture,
    // so that round ends stay round.
    float _innerGaugeMinWidth = 0, _innerGaugeMaxWidth = 0;
    float _currentRatio = 0, _resultRatio = 0;
    bool _animating = false;
    Callback _callback;
};

constexpr EnumNames NamesOf(GaugeBar::EScrollDirection) { return MembersOf<GaugeBar::EScrollDirection>(); }
