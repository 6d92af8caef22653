#pragma once

#include "core/QORBehaviour.h"

class Label;
struct InGameTutoSpecialBubbleData;

// A bubble above the cleaner's gauge, which opens the picture pages about the cleaner.
class InGameTutoSpecialBubbleType6 : public QORBehaviour {
public:
    void Show(const InGameTutoSpecialBubbleData& data);  // takes only its text
    void Leave();                                        // fades, takes no more taps, and is gone

    void OnButtonEvent(Button& button) override;
    void Describe(Fields& field) override;

private:
    static constexpr float FADE_TIME = 0.3f, LEAVE_TIME = 0.1f;  // seconds

    Ref<Label> _text;
};
