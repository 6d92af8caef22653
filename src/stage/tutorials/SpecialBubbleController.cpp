/*
 * Makes the bubble that fits the data's type from its template, after sending away the one before.
 */
#include "stage/tutorials/SpecialBubbleController.h"

#include <utility>

#include "engine/templates/Template.h"
#include "stage/tutorials/InGameTutoSpecialBubbleType0.h"
#include "stage/tutorials/InGameTutoSpecialBubbleType6.h"

template <class Bubble> static Ref<Bubble> ShowBubble(const char* path, const InGameTutoSpecialBubbleData& data) {
    const Ref<Bubble> bubble = Template::LoadFor<Bubble>(path)->template Instantiate<Bubble>();
    bubble->Show(data);
    return bubble;
}

void SpecialBubbleController::Show(const InGameTutoSpecialBubbleData& data) {
    // Also runs for a type that has no branch below, which then leaves no bubble on display.
    Hide();
    if (data.type == InGameTutoSpecialBubbleType::TEXT_AND_IMAGE_VERTICAL)
        _bubbleType0 = ShowBubble<InGameTutoSpecialBubbleType0>(BUBBLE_TEXT_AND_IMAGE_VERTICAL, data);
    else if (data.type == InGameTutoSpecialBubbleType::CLEANER_TUTO_CHECK_AGAIN)
        _bubbleType6 = ShowBubble<InGameTutoSpecialBubbleType6>(BUBBLE_CLEANER_TUTO_CHECK_AGAIN, data);
}

void SpecialBubbleController::Hide() {
    // The field is emptied before Leave(), so a second Hide() can't send the same bubble away
    // twice.
    if (const auto bubble = std::exchange(_bubbleType0, {})) bubble->Leave();
    if (const auto bubble = std::exchange(_bubbleType6, {})) bubble->Leave();
}

// Asks the picture bubble only; with the cleaner bubble this is false.
bool SpecialBubbleController::HasOpeningBubble() const { return _bubbleType0 && _bubbleType0->IsOpening(); }
