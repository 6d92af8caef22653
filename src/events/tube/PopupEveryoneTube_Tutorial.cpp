#include "engine/interface/Button.h"
#include "engine/interface/Canvas.h"
#include "engine/values/Text.h"
#include "events/tube/PopupEveryoneTube.h"
#include "ui/Fading.h"
#include "ui/popup/PopupManager.h"
#include "world/talk/PopupTalkBox.h"

// The first visit: Pibbo has nobody to bake for, and Quenby an idea. Then only the way on can be pressed, and
// the cross: the first run stays free for later.

void PopupEveryoneTube::PlayTutorial() {
    Fading::Show(*OBJ_tutorial);
    const auto canvas = OBJ_tutorial->GetComponent<Canvas>();
    canvas->SetSortingLayer(sortingLayerName());
    canvas->sortingOrder = sortingOrder() + 10;
    OBJ_tutorial_mask->SetActive(false);
    const PopupTalkBox::OpenedCallback begin = [self = Ref(this)](PopupTalkBox& talkBox) {
        if (!self) return talkBox.Exit();
        self->Say("CHAR_PIBBO", "sad1", 0, 1, "Char_Pibbo_Eww@sfx_ui");
        talkBox.OnEndDialogue.Add(*self, &PopupEveryoneTube::TalkBox_OnEndDialogue2);
    };
    const auto end = WhileThere(*this, [this](const Parameters&) { PointAtPlay(); });
    PopupManager::Instance().Show<PopupTalkBox>(
        {{PopupTalkBox::EParam::C_OPENED_CALLBACK, begin},
         {PopupTalkBox::EParam::TALK_BUBBLE_SIZE, 0.f},
         {PopupTalkBox::EParam::B_SHOW_BLACK_BG, false}},  // the darkness is there already, and stays for the hand
        end);
}

// Also for whoever has cut the talk short.
void PopupEveryoneTube::PointAtPlay() {
    OBJ_tutorial_mask->transform->SetPosition(BTN_play->transform->Position());
    Fading::Show(*OBJ_tutorial_mask);
}

void PopupEveryoneTube::Say(const char* speaker, const char* animation, int place, int line, const char* sound) {
    const auto talkBox = PopupManager::Instance().GetPopup<PopupTalkBox>();
    if (!talkBox) return;
    PopupTalkBox::Characters cast;
    cast.Set(speaker, {.CharacterName = speaker, .AnimationName = animation, .Focusing = true, .PoistionIndex = place});
    talkBox->PlayScript(cast, {}, speaker, "", Text::Format("POPUP_EVERYONETUBE_TALKBOX_{0}", line), sound, 0, 1);
}

void PopupEveryoneTube::TalkBox_OnEndDialogue2() {
    const auto talkBox = PopupManager::Instance().GetPopup<PopupTalkBox>();
    talkBox->OnEndDialogue.Remove(*this, &PopupEveryoneTube::TalkBox_OnEndDialogue2);
    Say("CHAR_QUENBY", "talk1", 5, 2, "Char_Quenby_Common@sfx_ui");
    talkBox->OnEndDialogue.Add(*this, &PopupEveryoneTube::TalkBox_OnEndDialogue3);
}

void PopupEveryoneTube::TalkBox_OnEndDialogue3() {
    const auto talkBox = PopupManager::Instance().GetPopup<PopupTalkBox>();
    talkBox->OnEndDialogue.Remove(*this, &PopupEveryoneTube::TalkBox_OnEndDialogue3);
    Say("CHAR_QUENBY", "talk1", 5, 3, "");
    talkBox->OnEndDialogue.Add(*this, &PopupEveryoneTube::TalkBox_OnEndDialogue4);
}

void PopupEveryoneTube::TalkBox_OnEndDialogue4() {
    const auto talkBox = PopupManager::Instance().GetPopup<PopupTalkBox>();
    talkBox->OnEndDialogue.Remove(*this, &PopupEveryoneTube::TalkBox_OnEndDialogue4);
    talkBox->Exit();
}
