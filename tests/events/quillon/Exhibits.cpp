/*
 * Puts the Quillon popups into the gallery by registering map exhibits during static
 * initialisation. The lambdas open the event in Schedule, bring up a popup and hand it CloseRound,
 * so that closing the popup also closes the event. GoToStage then swaps in made-up records and has
 * the bookmark refresh itself, while Explain leaves the tutorial pending and walks through its
 * steps.
 */
#include "data/model/ServerModel.h"
#include "data/model/UserFlagExtension.h"
#include "data/model/records/events/QuestInfo.h"
#include "data/model/records/events/QuillonInfo.h"
#include "events/quillon/PopupQuillon.h"
#include "events/quillon/PopupQuillonQuestRefresh.h"
#include "events/quillon/Quillon.h"
#include "events/quillon/UIBookmarkQuillon.h"
#include "gallery/Exhibit.h"
#include "gallery/Schedule.h"
#include "server/Server.h"
#include "stage/popups/PopupInGameStart.h"

namespace {

using EventHelper::Quillon;

// The parameter is there only to fit the closed callbacks of the popups.
void CloseRound(const Parameters&) { Schedule::Close(Quillon::EVENT_ID); }

void ShowInfo(Parameters parameters = nullptr) {
    Schedule::Open(Quillon::EVENT_ID);
    PopupManager::Instance().Show<PopupQuillon>(std::move(parameters), CloseRound);
}

// The server knows nothing of this round, so the player's state comes after its answer.
void GoToStage(const char* quest, int tier, int goal, int point, int gauge) {
    Schedule::Open(Quillon::EVENT_ID);
    ServerModel& model = ServerModel::Instance();
    // Has to be set before the start popup opens. Explain sets the same flag to "0" at this point
    // to get the lesson instead.
    Server::Instance().userflag_update({}, UserFlagExtension::QUILLON_TUTORIAL, "1", false);
    PopupInGameStart::GoStage([](bool) {}, {}, {}, true);
    const auto popup = Visitor::AwaitPopup(typeid(PopupInGameStart));
    popup->AddClosedCallback(CloseRound);
    Visitor::Wait(2);

    // New objects rather than edits, so nothing from an earlier answer or exhibit stays in fields
    // that aren't set here.
    model.quillon_info = std::make_shared<ServerDatas::QuillonInfo>();
    model.quillon_info->race_id = "7";
    model.quillon_info->gauge = gauge;
    model.quest_info = std::make_shared<ServerDatas::QuestInfo>();
    model.quest_info->id = quest;
    model.quest_info->tier = std::to_string(tier);
    model.quest_info->goal = goal;
    model.quest_info->point = point;
    // The popup is already open with the old state, so the bookmark must be told to read the
    // records again.
    const auto bookmark = GameObject::FindComponent<UIBookmarkQuillon>();
    bookmark->StartRoutine(bookmark->Co_RefreshInfo(true));
}

// Two steps: what an errand is, and how it is changed
void Explain(int step) {
    Schedule::Open(Quillon::EVENT_ID);
    Server::Instance().userflag_update({}, UserFlagExtension::QUILLON_TUTORIAL, "0", false);
    PopupInGameStart::GoStage([](bool) {}, {}, {}, true);
    Visitor::AwaitPopup(typeid(PopupInGameStart))->AddClosedCallback(CloseRound);
    Visitor::Wait(4);
    // Step 1 stops at the first explanation; only step 2 presses on to the next.
    if (step == 2) Visitor::Press("BTN_quillonTutoDimmed");
}

// The numbers are tier, goal, points and gauge: "quillon" shows 84 of 220 points, and
// "quillon_ready" the same quest with all 220.
const bool hasQuillon = Exhibit::Add(
    ERoom::MAP, {
                    Exhibit::Popup<PopupQuillon>("", [] { ShowInfo(); }).After(8),
                    Exhibit::Popup<PopupQuillon>("rules",
                                                 [] {
                                                     ShowInfo({{PopupQuillon::HIDE_START_BUTTON, true}});
                                                 })
                        .After(8),
                    Exhibit::Popup<PopupQuillonQuestRefresh>(),
                    Exhibit::Popup<PopupInGameStart>("quillon", [] { GoToStage("12", 2, 220, 84, 2); }).After(5),
                    Exhibit::Popup<PopupInGameStart>("quillon_none", [] { GoToStage("0", 1, 0, 0, 0); }).After(2),
                    Exhibit::Popup<PopupInGameStart>("quillon_clear", [] { GoToStage("21", 3, 6, 4, 4); }).After(5),
                    Exhibit::Popup<PopupInGameStart>("quillon_lesson", [] { Explain(1); }),
                    Exhibit::Popup<PopupInGameStart>("quillon_lesson_2", [] { Explain(2); }),
                    Exhibit::Popup<PopupInGameStart>("quillon_ready", [] { GoToStage("12", 2, 220, 220, 5); }).After(4),
                });

}  // namespace
