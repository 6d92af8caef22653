#pragma once

#include <functional>
#include <memory>

#include "data/statics/Setting.h"
#include "events/EventBase.h"

namespace ServerDatas {
struct Ranking;
}

namespace EventHelper {

// The ranking of players who have cleared all stages; each round is a season. PopupHighLevel leads to its stages, and
// ClearBooks sends what they bring.
class HighLevel : public EventBaseSingleton<HighLevel> {
public:
    static constexpr int EVENT_ID = PermanentEventExtension::HIGH_LEVEL;
    static constexpr EventFacts FACTS{.category = E_EventCategory::Unclassified,
                                      .bundle = "high_level",
                                      .rewardHours = Setting{"high_level_reward_time", 72},
                                      .atOpening = 5};

    bool IsAnnounced() const override;

    Routine Co_Pull() override;                                     // the game starts also without the ranking
    void DressMap(::WorldMapUI& bars, UIBanner& banners) override;  // with the button that leads to it
    bool LeadsBeyondLastStage() override;

    // On the map: the last season's reward, a season that the player hasn't seen yet, and more stages after one.
    bool WorldMapKickCondition_EndReward() const override;
    bool WorldMapKickCondition_Intro() const override;
    bool WorldMapKickCondition_RankUpOrEtc() const override;
    Routine Co_CheckEvent(FlowStatus reason, std::function<bool()> skipProcess) override;

    // The season that the player may take part in: all stages are cleared, or they have joined it. Null for none.
    std::shared_ptr<ServerStatics::PermanentEvent> OpenSeason(bool uiOutOrEndTime) const;
    // The same; and what the player does in the ranking from now on belongs to the present season.
    std::shared_ptr<ServerStatics::PermanentEvent> EnterSeason(bool uiOutOrEndTime);
    // The standing of a season that owes nothing any more says nothing about the present one. True when there was one.
    bool ForgetOtherSeason();
    // The server has answered about the season. True when it is over and owes nothing, and the next one runs.
    bool MovesOn();
    void RenewButton();  // on the map: it tells which season is open, and how long
    // Null until the player has cleared a stage of the season.
    static std::shared_ptr<ServerDatas::Ranking> MyRanking();

    void ShowVideo(std::function<void()> callback);  // the film that opens a season; it is then seen

    // Around its stages (HighLevel_Stage.cpp)
    void OnStartPopupLeft() override;  // it leads back to the ranking
    int StageBackground() const override;
    Routine Co_OpenStage(Ref<InGameInitialMotionHandler> opening) override;

    std::optional<ServerDatas::Batch> ServerBatch_ChangeNickName(int) override { return std::nullopt; }

protected:
    bool Owes(const ServerStatics::PermanentEvent& season) const override;

private:
    Routine Co_PullSeason(int season);
    static Routine ShowVideoProcess(std::function<void()> callback);
};

}  // namespace EventHelper
