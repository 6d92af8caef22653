/*
 * Carries out the event's part on the map and in a stage. On the map Co_CheckEvent leads to the
 * letter at the start of a round or to the payment after it; in a stage a clear raises the round's
 * progress and a controller takes one turn of its own. That progress is what Flags() reads, and it
 * decides whether there is anything to pay. The prize itself travels through CLAIMS and
 * UnseenRewards, so that it outlives the routine that asked for it.
 */
#include "events/Regatta.h"

#include "core/routines/WaitForAnswer.h"
#include "core/routines/WaitForSignal.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/templates/Template.h"
#include "engine/values/Fields.h"
#include "engine/values/Text.h"
#include "events/rewards/PopupAngelReward.h"
#include "events/rewards/PopupLetter.h"
#include "events/shared/RoundBanner.h"
#include "events/shared/RoundBookmark.h"
#include "puzzle/blocks/BlockLayer.h"
#include "puzzle/blocks/effects/EffectLayer.h"
#include "puzzle/board/LayerManager.h"
#include "server/KeptCalls.h"
#include "server/Server.h"
#include "server/UnseenRewards.h"
#include "stage/InGameController.h"
#include "stage/InGameTurnCounter.h"
#include "stage/events/InGameEventController.h"
#include "stage/events/InGameSupportBlockTargeter.h"
#include "stage/popups/PopupInGameExit.h"
#include "ui/popup/OnOpened.h"
#include "world/entry/ArrivalPopups.h"

namespace {

class UIBannerRegatta : public RoundBanner {
    EventHelper::EventBase& Event() const override { return Regatta::It(); }
    // The co_return makes this a coroutine that ends at once; with an empty body no Routine would
    // be returned.
    Routine Co_Visit(int) override { co_return; }
};
COMPONENT(UIBannerRegatta);

class UIBookmarkRegatta : public RoundBookmark {
    EventHelper::EventBase& Event() const override { return Regatta::It(); }
    bool Draw() override { return true; }
};
COMPONENT(UIBookmarkRegatta);

// After the first move Captain Ferrow comes aboard, and leaves a cross block.
class InGameRegattaController : public InGameEventController {
    // With no move used IsNextTurn is true, and from the first move on IsTurn is. The comparison
    // is >= 1 so that the turn isn't lost if the count has gone past 1 when it is asked. After the
    // turn both stay false.
    bool IsTurn() const override { return !_hasActed && UsedTurn() >= 1; }
    bool IsNextTurn() const override { return !_hasActed && UsedTurn() == 0; }
    Routine Co_TakeTurn() override {
        // Set before the first co_await, because IsTurn may be asked again while this routine is
        // suspended and would otherwise start a second turn.
        _hasActed = true;
        _captain = Template::Load("Prefabs/Ingame/UI/Event/Captain")
                       ->Instantiate(LayerManager::it().EffectLayer()->CanvasEffectLayerRB().Get());
        co_await Seconds(0.5);
        for (const int cell : InGameSupportBlockTargeter().Find(1))
            LayerManager::it().BlockLayer()->ChangeBlock(cell, EBlockType::SPECIAL_CROSS);
        co_await Seconds(0.5);
        Clear();
    }
    // Also the last step of the turn itself. It leaves _hasActed set, so the captain doesn't
    // return afterwards.
    void Clear() override { GameObject::Destroy(_captain); }

    static int UsedTurn() { return InGameController::Instance().TurnCounter()->UsedTurn(); }

    Ref<GameObject> _captain;
    bool _hasActed = false;
};

}  // namespace

static EventHelper::EventBase& TheRegatta() { return Regatta::It(); }

// The list holds the function, not the event, so the instance isn't asked for until the list is
// used. The assignment replaces whatever the list held before.
void Regatta::Enter() { EventHelper::GuestEvents = {TheRegatta}; }

void Regatta::Leave() { EventHelper::GuestEvents.clear(); }

void Regatta::AddPullCalls(Json& calls) {
    calls.Add(Server::Instance().logs_stats({}, "event/regatta", Json::Object(), true));
}

// The map

bool Regatta::WorldMapKickCondition_EndReward() const {
    // Pays between the end of the round and the end of its reward time, and only a player with at
    // least one flag.
    return !IsActive() && !RunningOrInRewardTime().empty() && Flags() > 0;
}

Routine Regatta::Co_CheckEvent(FlowStatus reason, std::function<bool()> skipProcess) {
    if (skipProcess()) co_return;
    if (reason == FlowStatus::Intro) co_await Co_Invite();
    if (reason == FlowStatus::EndReward) co_await Co_Pay();
}

Routine Regatta::Co_Invite() {
    // Stored before the letter is shown: WorldMapKickCondition_Intro is false from here on, so a
    // letter that is interrupted doesn't come again in the same round.
    SetDateData(Round(), RoundTime(DateTime::UtcNow()));
    const Parameters letter{{PopupLetter::EParam::LetterPicture, GetDefaultMyPhoto()},
                            {PopupLetter::EParam::LetterText,
                             std::string("Dear Pibbo,\nthe wind is fair, and the regatta begins. Each stage that "
                                         "you clear hoists a flag.\nYours, Captain Ferrow")}};
    co_await ArrivalPopups::Co_Show<PopupLetter>(letter);
}

// The server has paid, and says so at once or days later. What nobody has shown by then, the next arrival shows.
static const KeptCalls CLAIMS("regatta/prize", [](const Json&, bool isCarriedOut) {
    // A call that wasn't carried out leaves no prize behind, and Co_Pay then ends without a popup.
    if (isCarriedOut) UnseenRewards::Add("regatta", Regatta::PRIZE);
});

Routine Regatta::Co_Pay() {
    const WaitForAnswer tried;
    // For round 7 the name becomes "regatta_7", which has to match the campaign on the server.
    CLAIMS.Send(Round(), Server::Instance().event_update({}, Text::Format("regatta_{0}", Round()), PRIZE, {}, true),
                tried.Receiver());
    // This waits for the attempt and not for success. Whether there is something to show is read
    // from UnseenRewards, which may also hold a prize from an earlier attempt.
    co_await tried.Wait();
    const auto prize = UnseenRewards::Of("regatta");
    if (!prize) co_return;

    using enum PopupAngelReward::EParam;
    // The receipt is tied to the opening of the popup, so a prize whose popup never opened remains
    // unseen and can be shown later.
    const Parameters page{{S_REWARD_ITEM_IDS, prize.items},
                          {B_UPDATE_FROM_SERVER_DATA, true},
                          {S_TITLE, "POPUP_WIN_EVENT_TITLE"},
                          {ON_OPENED, prize.receipt}};
    WaitForSignal closed;
    PopupAngelReward::Show(closed, true, {page});
    co_await closed.Wait();
}

// A stage

Owned<InGameEventController> Regatta::MakeStageController() const { return MakeOwned<InGameRegattaController>(); }

std::optional<ClearReward> Regatta::UpdateClear(Json& calls, bool afterUpdated) {
    const auto round = RoundOfStage(afterUpdated);
    if (!round) return std::nullopt;
    // Counts on the round the stage belongs to: with 0 flags stored, 1 is written, and the call
    // for it joins the batch of the clear.
    calls.Add(SetProgressData(*round, GetProgressData(*round) + 1, true));
    return ClearReward{1, 0, "", "", ""};
}

bool Regatta::WarnBeforeLeaving(PopupInGameExit& popup) {
    if (IsActive()) popup.Warn("Prefabs/UI/Event/StakeFlag");
    return IsActive();
}
