#pragma once

#include <functional>
#include <memory>

#include "events/EventBase.h"

namespace ServerDatas {
struct Ranking;
}

namespace EventHelper {

// The ranking of players who have cleared all stages; each round is a season. PopupHighLevel leads to its stages, and
// InGameMissionFinisher_Clear sends what they bring.
class HighLevel : public EventBaseSingleton<HighLevel> {
public:
    static constexpr int EVENT_ID = PermanentEventExtension::HIGH_LEVEL;
    static constexpr EventFacts FACTS{E_EventCategory::Unclassified, "high_level", "high_level_reward_time", 72};

    Rounds Get(bool uiOutOrEndTime) const { return EventBase::Get(uiOutOrEndTime, false); }
    bool IsActive() const override { return !Get(true).empty(); }

    // On the map: the last season's reward, a season that the player hasn't seen yet, and more stages after one.
    bool WorldMapKickCondition_EndReward() const override;
    bool WorldMapKickCondition_Intro() const override;
    bool WorldMapKickCondition_RankUpOrEtc() const override;
    Routine Co_CheckEvent(FlowStatus reason, std::function<bool()> skipProcess) override;

    static std::shared_ptr<ServerDatas::Ranking>
    MyRanking();  // null until the player has cleared a stage of the season

    void ShowVideo(std::function<void()> callback);  // the film that opens a season; it is then seen

    void UpdateClear(Json&, bool) override {}
    void UpdateFail(Json&, bool) override {}
    void UpdateExit(Json&) override {}
    std::optional<ServerDatas::Batch> ServerBatch_ChangeNickName(int) override { return std::nullopt; }

private:
    static Routine ShowVideoProcess(std::function<void()> callback);
};

}  // namespace EventHelper
