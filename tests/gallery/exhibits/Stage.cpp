/*
 * Shows the popups around a stage, then the stage itself up to its end and the loading screens
 * that follow. Entries for the start of a stage belong to the map, the others to a running stage.
 * The views of the stage are steps of one course: the stage is cleared, its rewards and boosters
 * are awaited, and the world map is loaded twice. Some of them do nothing but wait, so they depend
 * on what the entry before them has left, and their order matters.
 */
#include "app/LoadingManager.h"
#include "data/PTEnums.h"
#include "data/model/ServerModel.h"
#include "data/statics/Statics.h"
#include "data/statics/offers/FailItemOffer.h"
#include "gallery/Exhibit.h"
#include "puzzle/board/LayerManager.h"
#include "stage/InGameController.h"
#include "stage/InGameFlowController.h"
#include "stage/InGameMissionFinisher.h"
#include "stage/display/InGameSettingPanel.h"
#include "stage/display/InGameUI.h"
#include "stage/items/InGameItemManager.h"
#include "stage/popups/PopupInGameExit.h"
#include "stage/popups/PopupInGameFail.h"
#include "stage/popups/PopupInGameInduce.h"
#include "stage/popups/PopupInGameLoseFerrow.h"
#include "stage/popups/PopupInGameStart.h"
#include "stage/records/Attempt.h"
#include "stage/tutorials/InGameTutoManager.h"
#include "stage/tutorials/PopupInGameImageTuto.h"
#include "ui/rewards/PopupSubtitleMissionAllClear.h"

namespace {

void PressLeave() { LayerManager::it().InGameUI()->SettingPanel()->OnEndBtnClicked(); }

// Loses by way of the mission finisher, where Fail() puts the same popup up by itself with its own
// parameter.
void RunOutOfMoves() {
    InGameController::Instance().Flow()->SetCurrentStatus(EInGameFlowState::NORMAL);  // it may have been lost before
    InGameController::Instance().MissionFinisher()->FailGame(true);
}

void Fail() { Visitor::Show<PopupInGameFail>({{PopupInGameFail::EParam::B_KEY_KEEP_PLAYABLE, true}}); }

// Ferrow comes along for free, and they leave the stage that he would help with.
void LoseFerrow() {
    InGameItemManager::it().EquipPassiveItem(PTEnums::INGAME_FERROW,
                                             InGameItemManager::EEquippedBy::FREE_ITEM_BY_POPUP_INDUCE);
    PopupInGameStart::GoStage([](bool) {}, {}, {}, true);
    // A failed ASSERT returns from this function, so the button isn't pressed when the popup never
    // came.
    ASSERT_TRUE(Visitor::AwaitPopup(typeid(PopupInGameStart)));
    Visitor::Press("BTN_close");
}

void OfferHelp() {
    // A copy of entry 2 of the statics, so the new package id changes this offer alone and not the
    // shared table.
    const auto offer = std::make_shared<ServerStatics::FailItemOffer>(*Statics::Instance().fail_item_offer.Get(2));
    offer->item_package_id = 30022;  // with a discount
    Visitor::Show<PopupInGameInduce>({{PopupInGameInduce::EParam::TARGET, offer}});
}

void Clear() {
    Visitor::Press("btnSetting");
    // The finisher is told to clear the stage directly; no moves are played for it.
    InGameController::Instance().MissionFinisher()->ClearGame();
}

void AwaitRewards() {
    // The wait ends as soon as the attempt is over, with 90 as its limit. EXPECT notes a timeout
    // and lets the walk go on.
    EXPECT_TRUE(Visitor::WaitUntil([] { return !Attempt::IsOn(); }, 90));  // once all is booked
}

void AwaitBoosters() { EXPECT_TRUE(Visitor::AwaitPopup(typeid(PopupSubtitleMissionAllClear))); }

void Load() { LoadingManager::Instance().LoadScene("WorldMap", LoadingManager::ELoadingType::DAILY_PICTURE); }

void LoadInTheDark() {
    // The load that "Loading" began has to arrive first; then the same scene is asked for again
    // with the other transition.
    Visitor::AwaitScene("WorldMap");
    LoadingManager::Instance().LoadScene("WorldMap", LoadingManager::ELoadingType::CENTER_TRANSITION);
}

const bool hasStart = Exhibit::Add(
    ERoom::MAP, {
                    Exhibit::Popup<PopupInGameStart>([] { PopupInGameStart::GoStage([](bool) {}, {}, {}, true); }),
                    Exhibit::Popup<PopupInGameLoseFerrow>(LoseFerrow),
                });

const bool hasStage = Exhibit::Add(
    ERoom::STAGE, {
                      Exhibit::Popup<PopupInGameExit>(PressLeave),
                      Exhibit::Popup<PopupInGameFail>(Fail),
                      Exhibit::Popup<PopupInGameFail>("lost", RunOutOfMoves).WithoutPicture(),
                      Exhibit::Popup<PopupInGameInduce>(OfferHelp),
                      Exhibit::Popup<PopupInGameImageTuto>([] { InGameTutoManager::it().ShowCleanerImageTutorial(); }),

                      Exhibit::View("GameMain", [] {}),
                      Exhibit::View("GameMain_settings", [] { Visitor::Press("btnSetting"); }),
                      Exhibit::View("GameMain_clear", Clear).After(1.2),
                      Exhibit::View("GameMain_bonus", [] {}).After(3),
                      Exhibit::View("GameMain_rewards", AwaitRewards).After(3),
                      Exhibit::View("GameMain_boosters", AwaitBoosters).After(3),
                      Exhibit::View("Loading", Load).After(0.7),
                      Exhibit::View("Loading_dark", LoadInTheDark).After(0.7),
                  });

}  // namespace
