#pragma once

#include "core/QORBehaviour.h"

class Label;
struct InGameTutoSpecialBubbleData;

// A bubble above the cleaner's gauge, which opens the picture pages about the cleaner.
class InGameTutoSpecialBubbleType6 : public QORBehaviour {
public:
    void Show(const InGameTutoSpecialBubbleData& data);  // takes only its text

    void OnButtonEvent(Button& button) override;
    void Describe(Fields& field) override;

private:
    Ref<Label> _text;
};
