#include "events/shared/RewardClaim.h"

#include <algorithm>

#include "core/ExtensionMethod.h"
#include "core/NetworkHelper.h"
#include "data/ItemIdsData.h"
#include "engine/values/Text.h"
#include "events/shared/RoundRequest.h"
#include "locale/ProjectExtensions.h"
#include "server/Server.h"
#include "social/PopupHeartBox.h"
#include "ui/SimpleLoading.h"
#include "ui/popup/PopupManager.h"
#include "ui/popup/SimplePopup.h"
#include "ui/rewards/PopupSubtitleMissionAllClear.h"

void RewardClaim::Start() const {
    if (SimpleLoading::IsShowing()) return;  // the answer to the last tap
    if (!NetworkHelper::IsOnline()) return RoundRequest::TellOffline();
    SimpleLoading::Show(0);
    const EventHelper::GroupRace::KeptGroup group(race);
    Json standing = Json::Array();
    race.AddStandingCalls(standing, raceId);
    Server::Instance().batch(
        [self = *this, group](bool isSuccess) {
            if (isSuccess && self.popup) return self.Claim();
            if (!isSuccess) group.PutBack();
            SimpleLoading::Hide();
        },
        standing);
}

// Who leaves meanwhile sees their reward as well.
void RewardClaim::Claim() const {
    const int rank = showRank();
    if (rank == 0) return SimpleLoading::Hide();
    race.ClaimReward(raceId, rank, [self = *this](bool isSuccess) {
        SimpleLoading::Hide();
        if (!isSuccess || self.race.ClaimedRank() == 0) return;
        if (self.popup) self.showReward();
        else Show(self.race.PaidPrize(), [] {});
    });
}

static void ExplainEndlessHearts(const ItemIdsData& hearts) {
    const std::string text = ProjectExtensions::Locale("POPUP_EVENT_COLLECT_WAFFLE_REWARD_MESSAGE");
    const auto openMessages = [] {
        PopupManager::Instance().Reserve<PopupHeartBox>({{"type", PopupHeartBox::TabMenu::Message}});
    };
    SimplePopup::Alert(Text::Replace(text, "[item_name]", hearts.name()), openMessages,
                       "POPUP_EVENT_COLLECT_WAFFLE_REWARD_TITLE");
}

void RewardClaim::Show(const std::string& itemIds, std::function<void()> closed, Vector3 from) {
    using enum PopupSubtitleMissionAllClear::EParam;
    if (ExtensionMethod::IsNullOrEmpty(itemIds)) return closed();
    PopupManager::Instance().Show<PopupSubtitleMissionAllClear>(
        {{S_REWARD_ITEM_IDS, itemIds}, {V_ITEM_APPEAR_POS, from}, {B_UPDATE_FROM_SERVER_DATA, true}},
        [itemIds, closed](const Parameters&) {
            closed();
            const auto items = ItemIdsData::ParseItemIDs(itemIds);
            const auto hearts = std::ranges::find_if(items, &ItemIdsData::HasHeartInfiniteItem);
            if (hearts != items.end()) ExplainEndlessHearts(*hearts);
        });
}
