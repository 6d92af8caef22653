#include <utility>

#include "core/ExtensionMethod.h"
#include "core/lists/StringHelper.h"
#include "data/model/ServerModel.h"
#include "data/model/UserFlagExtension.h"
#include "data/model/records/messages/Reward.h"
#include "data/model/records/tube/TubeInfo.h"
#include "data/statics/Statics.h"
#include "engine/interface/Button.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/motion/Animator.h"
#include "engine/motion/Skeleton.h"
#include "engine/values/Text.h"
#include "events/rewards/PopupAngelReward.h"
#include "events/shared/races/RaceResult.h"
#include "events/tube/EveryoneTube.h"
#include "events/tube/PopupEveryoneTube.h"
#include "events/tube/TubeResult.h"
#include "locale/ProjectExtensions.h"
#include "server/KeptCalls.h"
#include "server/Server.h"
#include "server/ServerFailure.h"
#include "server/UnseenRewards.h"
#include "ui/SimpleLoading.h"

// The result of a season: the place, its reward, and the next tier.

using EventHelper::EveryoneTube;
using ExtensionMethod::IntValue;
using ProjectExtensions::Locale;

// "8,2": the season that comes next, and the tier that the player expects there.
using UserFlagExtension::TUBE_DATA_SET;

static void Expect(int race, int tier) { TUBE_DATA_SET.Set(Text::Format("{0},{1}", race, tier)); }

static std::string NameOfTier(int tier) { return Locale("POPUP_EVERYONETUBE_TITILE_TIER_" + Text::From(tier)); }

static constexpr const char* PRIZE = "tube/reward";  // in UnseenRewards

// How the window looks then

void PopupEveryoneTube::ShowSeasonEnd() {
    finalRank = EveryoneTube::GetRaceRank();
    const bool hasResult = TubeResult::IsWaiting(RaceId()) || UnseenRewards::Of(PRIZE);
    TXT_reward->SetText(Locale(hasResult ? "POPUP_TUBE_RESULT_VIEW" : "BT_CLOSE"));
    if (!hasResult) CloseWindow();
    OBJ_tutorial->SetActive(false);  // its only way on has gone
    RaceResult::ShowPlace(*TXT_prev_league, 0);
    BTN_play->gameObject->SetActive(false);
    BTN_play_ads->gameObject->SetActive(false);
    BTN_reward->gameObject->SetActive(true);
}

void PopupEveryoneTube::CloseWindow() {
    for (const auto& figure : {m_spine, m_spine_tobble, m_spine_quenby}) {
        figure->Clear();
        figure->gameObject->SetActive(false);
    }
    IMG_bg->color = Color(0, 0, 0);
    for (const auto& picture : {IMG_table, IMG_computer}) picture->SetEnabled(false);
    OBJ_loading360->SetActive(true);
    OBJ_loading360->GetComponent<Animator>()->Play("turn");
}

// The claim. The server works the place out itself, and what it says is shown.

void PopupEveryoneTube::OnReward() {
    SEEN.Forget(RaceId());
    const auto entry = Entry();
    if (!entry) return Close();
    if (entry->rank != 0) return UnseenRewards::Of(PRIZE) ? ShowResult() : Close();
    if (finalRank != 0) return ClaimReward();
    const auto onRefreshed = WhileThere(*this, [this](bool) {
        finalRank = EveryoneTube::GetRaceRank();
        if (finalRank != 0) ClaimReward();
        else OnClaimFailed();
    });
    EveryoneTube::Refresh(RaceId(), onRefreshed);
}

static const KeptCalls CLAIMS(PRIZE, [](const Json&, const KeptCalls::Answer& answer) {
    if (answer) UnseenRewards::Add(PRIZE, UnseenRewards::PaidFor(answer.data, "reward/tube"));
});

void PopupEveryoneTube::ClaimReward() {
    const auto onTried = SimpleLoading::ShowUntil(WhileThere(*this, [this](bool isSuccess) {
        const auto entry = Entry();
        if (isSuccess && entry && entry->rank != 0) ShowResult();
        else OnClaimFailed();
    }));
    CLAIMS.SendOnce(RaceId(), Server::Instance().tube_reward({}, RaceId(), finalRank, true), onTried);
}

void PopupEveryoneTube::ShowResult() {
    const auto entry = Entry();
    finalRank = entry->rank;
    const int tier = IntValue(entry->tier), next = EveryoneTube::GetNextTier(entry->rank);
    const auto leave = WhileThere(*this, [this] {
        ChangePhase(E_PHASE::end);
        Close();
    });
    ShowRewardPopup(leave, tier, next);
    Expect(RaceId() + 1, next);
}

void PopupEveryoneTube::OnClaimFailed() {
    _hasClaimFailed = true;
    ServerFailure::Alert();
}

void PopupEveryoneTube::ShowRewardPopup(std::function<void()> endCallBack, int inCurTier, int inNextTier) {
    using enum PopupAngelReward::EParam;
    const auto prize = UnseenRewards::Of(PRIZE);
    std::vector<Parameters> pages;
    if (prize) {
        Parameters& page = pages.emplace_back(PopupAngelReward::Paid(prize));
        page.Set(S_TITLE, NameOfTier(inCurTier));
        page.Set(S_SUB_TITLE, Text::Replace(Locale("TUBE_REWARD_RANK"), "[rank]", Text::From(finalRank)));
    }
    if (inCurTier != inNextTier) {
        const std::string way = inNextTier < inCurTier ? "UP" : "DOWN";
        const std::string title = Locale("TUBE_FIANL_REWARD_TITLE_" + way);
        pages.push_back({{S_SUB_TITLE, Text::Replace(title, "[tier]", NameOfTier(inNextTier))},
                         {S_SUB_TITLE_CONTENT, Locale("TUBE_FIANL_REWARD_CONTENT_" + way)},
                         {B_UPDATE_FROM_SERVER_DATA, true},
                         {E_TUBE_REWARD, Text::Format("tube_common,dt_{0},dt_{1},tube_{2}", inCurTier, inNextTier,
                                                      Text::ToLower(way))},
                         {S_SKELETON_NAME, std::string("TUBE")}});
    }
    if (!pages.empty()) PopupAngelReward::Show(std::move(endCallBack), true, std::move(pages));
    else if (endCallBack) endCallBack();
}

// Whoever didn't look at their last result has moved all the same, and hears of it before a season's first likes.
void PopupEveryoneTube::TellOfTierChange() {
    const int race = RaceId(), tier = CurrentTier();
    if (race < 1 || tier < 1) return;
    const std::string expected = TUBE_DATA_SET.Get();
    if (ExtensionMethod::IsNullOrEmpty(expected)) return Expect(race, tier);
    const auto entry = Entry();
    if ((entry && entry->Points() != 0) || !EveryoneTube::IsTutorialComplete()) return;
    auto parts = StringHelper::StringToList(expected, ',').value_or(std::vector<int>());
    parts.resize(2);
    const int prevRace = parts[0], prevTier = parts[1];
    if (race == prevRace && tier == prevTier) return;
    if (race != prevRace && tier != prevTier && prevRace > 0 && prevTier > 0) ShowRewardPopup({}, prevTier, tier);
    Expect(race, tier);
}
