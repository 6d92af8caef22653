#pragma once

#include <functional>
#include <string>
#include <vector>

#include "core/GameConfig.h"
#include "events/shared/SheetRewardEvent.h"
#include "storage/Stored.h"

namespace EventHelper {

// A live event with a world of its own. Cleared stages earn points, twice as many while its hot time runs, and the
// points buy that world's missions. Whatever is built there stays, and the next round goes on from it.
class MissionEvent : public SheetRewardEvent {
public:
    // What tells one from another. Its pictures are in the bundle of the event, ASSETBUNDLE_KEY.
    struct Season {
        GameConfig::EWorldInfo world;
        const char* texts;               // what its text keys begin with
        const char* introFlag;           // a user flag: the player was invited
        const char* lastStructure;       // it stands once the story is told
        const char* returnScript;        // greets the player in a later round, once all is built
        PlayerValue<std::string> gauge;  // how far the popup has shown it: "1/340", for round 1
        const char* friends;             // who hands over the rewards: S_SKELETON_NAME of PopupAngelReward
        const char *finalBundle, *finalReward, *finalPicture;  // the picture of all that was built, small and large
        const char *startBanner, *clearPicture, *clearBanner;  // before a stage, and with the points of a clear
    };
    virtual const Season& GetSeason() const = 0;
    std::string Text(std::string_view key) const;  // "EVENT_MOVE_TITLE", in the player's language

    void AskToRide() const;  // to its world

    int GetRaceID() const;   // of the round that runs; 0 without one
    int TotalScore() const;  // the player's points
    void AddPoints(int raceId, const std::string& reason, int gain);
    void CreditPoints(int raceId, const std::string& reason, int gain) override { AddPoints(raceId, reason, gain); }
    void OnMissionBought(int raceId, const std::string& missionId, int price) override {
        LogMission(raceId, missionId, -price, true);
    }
    bool IsHotTimeEvent() const { return HotTimeLeftTime() > TimeSpan(); }
    TimeSpan HotTimeLeftTime() const;

    int GetClearPoint() const;                   // for a stage that is cleared now
    std::vector<int> GetClearPointInfo() const;  // the same, and the bonus in it

    // Plays the end of the story, unless it was told. The callback may be empty.
    void GetFinalReward(const std::string& luaScript, std::function<void()> callback);

    void LogPoint(int raceId, const std::string& reason, int diff, int total, bool sendingDirect) const;
    void LogMission(int raceId, const std::string& missionId, int diff, bool sendingDirect) const;
    void LogReward(int raceId, const std::string& reward, bool sendingDirect) const;

    bool OnTownPopup(const std::type_info& popup, const std::string& picture) override;  // what was built, large
    void OnStartPopup(PopupInGameStart& popup) override;

    bool WorldMapKickCondition_Intro() const override;
    Routine Co_CheckEvent(FlowStatus reason, std::function<bool()> skipProcess) override;
    std::optional<ClearReward> UpdateClear(Json& outJson, bool afterUpdated) override;

protected:
    virtual void DressButtons() const {}  // at each arrival while it runs
    virtual Routine Co_Invite() = 0;      // from another world into its own

private:
    bool IsInvitationDue() const;
    Routine Co_Return(ServerStatics::PermanentEvent round);
};

}  // namespace EventHelper
