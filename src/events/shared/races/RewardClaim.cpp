#include "events/shared/races/RewardClaim.h"

#include <utility>

#include "core/platform/NetworkHelper.h"
#include "data/ItemIdsData.h"
#include "engine/values/Text.h"
#include "events/EventHelper.h"
#include "events/shared/RoundRequest.h"
#include "events/shared/StagePoints.h"
#include "locale/ProjectExtensions.h"
#include "server/KeptCalls.h"
#include "server/Server.h"
#include "server/UnseenRewards.h"
#include "social/PopupHeartBox.h"
#include "ui/SimpleLoading.h"
#include "ui/popup/OnOpened.h"
#include "ui/popup/PopupManager.h"
#include "ui/popup/SimplePopup.h"
#include "ui/rewards/PopupSubtitleMissionAllClear.h"
#include "ui/rewards/RewardShow.h"

static const KeptCalls CLAIMS("events/reward", [](const Json& claim, const KeptCalls::Answer& answer) {
    EventHelper::EventBase* event = EventHelper::GetEventBaseByEventId(claim["event"].AsInt());
    const auto race = dynamic_cast<EventHelper::GroupRace*>(event);
    if (answer && race)
        UnseenRewards::Add(race->PrizeSource(claim["round"].AsInt()),
                           UnseenRewards::PaidFor(answer.data, race->RewardReason(), claim["prize"].AsText()));
});

void RewardClaim::Start() const {
    if (SimpleLoading::IsShowing()) return;  // the answer to the last tap
    if (!NetworkHelper::IsOnline())
        return RoundRequest::TellOffline([self = *this] {
            if (self.popup) self.Start();
        });
    Json standing = Json::Array();
    race.AddRefreshCalls(standing, raceId);
    const auto onAnswered = [self = *this](bool isSuccess) {
        if (isSuccess && self.popup) self.Claim();
    };
    StagePoints::Send(SimpleLoading::ShowUntil(onAnswered, 0), standing);
}

// An earlier claim may have been answered only now, ahead of the standing.
void RewardClaim::Claim() const {
    const int rank = showRank();
    if (race.ClaimedRank() != 0) return ShowPaid();
    if (rank == 0) return;
    const auto onTried = [self = *this](bool) {
        if (self.race.ClaimedRank() != 0) self.ShowPaid();
        else KeptCalls::TellIfPutOff();
    };
    Json claim = Json::Object().Set("event", race.EventId()).Set("round", raceId);
    if (CLAIMS.IsUnanswered(claim)) return KeptCalls::SendAgain(SimpleLoading::ShowUntil(onTried, 0));
    claim.Set("prize", race.PrizeDue(rank));
    CLAIMS.Send(claim, race.ClaimOfReward(raceId, rank), SimpleLoading::ShowUntil(onTried, 0));
}

// Whoever leaves meanwhile sees their reward as well.
void RewardClaim::ShowPaid() const {
    const auto prize = UnseenRewards::Of(race.PrizeSource(raceId));
    if (popup) showReward(prize);
    else Show(prize, [] {});
}

void RewardClaim::ExplainEndlessHearts(const std::string& itemIds, std::function<void()> closed) {
    std::string name;
    for (const ItemIdsData& item : ItemIdsData::ParseItemIDs(itemIds))
        if (item.HasHeartInfiniteItem()) name = RewardShow::NameWithCount(item);
    if (name.empty()) return;
    const std::string text = ProjectExtensions::Locale("POPUP_EVENT_COLLECT_WAFFLE_REWARD_MESSAGE");
    SimplePopup::Alert(Text::Replace(text, "[item_name]", name), std::move(closed),
                       "POPUP_EVENT_COLLECT_WAFFLE_REWARD_TITLE");
}

void RewardClaim::Show(const UnseenRewards::Reward& reward, std::function<void()> closed, Vector3 from,
                       const char* title) {
    using enum PopupSubtitleMissionAllClear::EParam;
    if (!reward) return closed();
    Parameters shown{{S_REWARD_ITEM_IDS, reward.items},
                     {V_ITEM_APPEAR_POS, from},
                     {B_UPDATE_FROM_SERVER_DATA, true},
                     {ON_OPENED, reward.receipt}};
    if (title) shown.Set(S_TITLE, std::string(title));
    PopupManager::Instance().Show<PopupSubtitleMissionAllClear>(
        shown, [items = reward.items, closed](const Parameters&) {
            closed();
            ExplainEndlessHearts(items, [] {
                PopupManager::Instance().Reserve<PopupHeartBox>({{"type", PopupHeartBox::TabMenu::Message}});
            });
        });
}
