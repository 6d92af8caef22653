/*
 * Puts the gauge beside the popup before a stage and, for a round not yet explained, lets Tamsin
 * speak twice. The talk is a chain on OnEndDialogue: BeginTalk says the first line, its end calls
 * ShowPresents, which lines up the presents and says the second, and the end of that sets
 * _hasSpoken, which the line-up polls.
 */
#include "data/model/UserFlagExtension.h"
#include "data/statics/events/PermanentEvent.h"
#include "engine/values/Text.h"
#include "events/levelup/LevelUp.h"
#include "events/levelup/PanelLevelUp.h"
#include "server/Server.h"
#include "stage/popups/PopupInGameStart.h"
#include "stage/popups/PrefabIngameObject.h"
#include "ui/popup/PopupManager.h"
#include "world/talk/PopupTalkBox.h"

// Tamsin's gauge beside the popup before a stage, and how she explains it

namespace EventHelper {

void LevelUp::OnStartPopupShown(PopupInGameStart& popup) {
    constexpr int MOST_INTRODUCTIONS = 3;
    const auto runs = Get(false);
    if (runs.empty()) return;
    PanelBase::Create<PanelLevelUp>(popup)->Setup(runs.front()->subevent_id);

    const std::string run = Text::From(runs.front()->subevent_id);
    if (popup.IsRestartPopup() || UserFlagExtension::LEVELUP_EVENT_INTRO.Get() == run) return;
    const int views = UserFlagExtension::LEVELUP_EVENT_INTRO_VIEW.Get();
    // Views of 0, 1 and 2 lead to a talk, which stores 1, 2 and 3. From 3 on the round is just
    // noted as explained.
    if (views >= MOST_INTRODUCTIONS) return UserFlagExtension::LEVELUP_EVENT_INTRO.Set(run);
    popup.Introduce(
        {},
        [this, &popup](PopupTalkBox& talkBox) {
            popup.ShowGoals(false);  // the presents stand there
            BeginTalk(talkBox);
        },
        [views, run] {
            UserFlagExtension::LEVELUP_EVENT_INTRO_VIEW.Set(views + 1);
            UserFlagExtension::LEVELUP_EVENT_INTRO.Set(run);
        });
}

void LevelUp::BeginTalk(PopupTalkBox& talkBox) {
    talkBox.Say("NPC_TAMSIN", "LEVEL_UP_TUTORIAL_READY_1", "Char_Tamsin_Hmm@sfx_ui");
    talkBox.OnEndDialogue.Add(*this, &LevelUp::ShowPresents);
}

void LevelUp::ShowPresents() {
    // The event object outlives the talk, so the value from an earlier one must be cleared before
    // Co_LineUp polls it.
    _hasSpoken = false;
    const auto talkBox = PopupManager::Instance().GetPopup<PopupTalkBox>();
    if (!talkBox) return;
    talkBox->StartRoutine(PrefabIngameObject::Co_LineUp(talkBox, [this] { return _hasSpoken; }));
    // Taken off before the second line, or the end of that line would start ShowPresents again.
    talkBox->OnEndDialogue.Remove(*this, &LevelUp::ShowPresents);
    talkBox->Say("NPC_TAMSIN", "LEVEL_UP_TUTORIAL_READY_2", "Char_Tamsin_Wow@sfx_ui");
    talkBox->OnEndDialogue.Add(*this, &LevelUp::OnTalkEnd);
}

}  // namespace EventHelper
