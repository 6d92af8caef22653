#include "events/coffee_cave/QuenbyTalk.h"

#include "ui/popup/PopupManager.h"
#include "world/talk/PopupTalkBox.h"

void QuenbyTalk::Say(const char* textKey, std::function<void()> onEnd) {
    using enum PopupTalkBox::EParam;
    const PopupTalkBox::OpenedCallback onOpened = [textKey](PopupTalkBox& box) {
        static constexpr const char* QUENBY = "CHAR_QUENBY";
        PopupTalkBox::Characters cast;
        cast.Set(QUENBY, {.CharacterName = QUENBY, .AnimationName = "greedy1", .Focusing = true, .PoistionIndex = 0});
        box.OnEndDialogue.Add(box, &PopupTalkBox::Exit);
        box.PlayScript(cast, {}, QUENBY, "", textKey, "Char_Quenby_Common@sfx_ui", 0, 1);
    };
    PopupManager::Instance().Show<PopupTalkBox>(
        {{C_OPENED_CALLBACK, onOpened}, {TALK_BUBBLE_SIZE, 0.0f}, {B_SHOW_BLACK_BG, false}},
        [onEnd = std::move(onEnd)](const Parameters&) { onEnd(); });
}
