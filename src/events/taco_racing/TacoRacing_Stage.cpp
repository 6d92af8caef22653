/*
 * Connects the race with the stage: it lends the controller that makes tacos and tells on the fail
 * popup what a loss would cost. The sign, the warning and the overtaking test share one count,
 * TacosOfThisStage.
 */
#include "engine/interface/Label.h"
#include "engine/values/Text.h"
#include "events/taco_racing/InGameSpecialTacoController.h"
#include "events/taco_racing/TacoRacing.h"
#include "locale/ProjectExtensions.h"
#include "stage/popups/PopupInGameFail.h"
#include "stage/records/InGameDataManager.h"

// The taco race around a stage

namespace EventHelper {

Owned<InGameEventController> TacoRacing::MakeStageController() const {
    return MakeOwned<InGameSpecialTacoController>();
}

// A lost stage

static int TacosOfThisStage() { return InGameDataManager::it().GetCreatedTacoCount(true); }

// The player's rank when the tacos of this stage would take them past the one ahead, else -1.
static int GetOvertakingLevel() {
    const auto racers = TacoRacing::It().GetSortedUsers();
    const int rank = RankOfPlayer(racers);
    // The first has nobody ahead, and without a rank there is no row to read; both would reach in
    // front of the list.
    if (rank <= 1) return -1;
    // Ranks count from 1, the list from 0: rank 3 is at index 2, the one ahead at index 1. With 20
    // points, 6 tacos and 25 ahead, 26 > 25 gives 3. A tie gives -1.
    const int mine = racers.at(size_t(rank - 1))->Points(), ahead = racers.at(size_t(rank - 2))->Points();
    return mine + TacosOfThisStage() > ahead ? rank : -1;
}

static void ShowTacos(const GameObject& sign, const char* format) {
    sign.transform->Find("Count")->GetComponent<Label>()->SetText(Text::Format(format, TacosOfThisStage()));
}

bool TacoRacing::IsStageAtStake() const { return RoundOfStage() && TacosOfThisStage() >= 1; }

void TacoRacing::OnFailPopup(PopupInGameFail& popup) {
    if (IsStageAtStake()) ShowTacos(*popup.ShowBeside("Prefabs/UI/Event/TacosOfStage"), "{0}");
}

bool TacoRacing::WarnAfterLosing(PopupInGameFail& popup) {
    using ProjectExtensions::Locale;
    // False tells the caller that no warning was put up.
    if (!RoundOfStage()) return false;
    const int rank = GetOvertakingLevel();
    const std::string text = rank >= 1 ? Locale("POPUP_INGAME_STAGE_FAIL_DESC_ON_EVENT_COLLECT_TACO_OVERTAKE", rank)
                                       : Locale("POPUP_INGAME_STAGE_FAIL_DESC_ON_EVENT_COLLECT_TACO");
    ShowTacos(*popup.Warn("Prefabs/UI/Event/StakeTacos", text), "+{0}");
    return true;
}

}  // namespace EventHelper
