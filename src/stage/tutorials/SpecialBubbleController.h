#pragma once

#include "engine/objects/Object.h"

class InGameTutoSpecialBubbleType0;
class InGameTutoSpecialBubbleType6;
struct InGameTutoSpecialBubbleData;

// Shows the bubbles of a tutorial that hold more than words, one at a time.
class SpecialBubbleController {
public:
    void Show(const InGameTutoSpecialBubbleData& data);
    void Hide();
    bool HasOpeningBubble() const;

private:
    static constexpr const char* BUBBLE_TEXT_AND_IMAGE_VERTICAL = "Prefabs/Ingame/UI/Tutorial/PictureBubble";
    static constexpr const char* BUBBLE_CLEANER_TUTO_CHECK_AGAIN = "Prefabs/Ingame/UI/Tutorial/CleanerBubble";

    Ref<InGameTutoSpecialBubbleType0> _bubbleType0;
    Ref<InGameTutoSpecialBubbleType6> _bubbleType6;
};
