#pragma once

#include <array>
#include <vector>

#include "events/royale/PopupDiradAdizuzDetail.h"
#include "events/royale/SeenRoyale.h"
#include "events/shared/races/RacePopup.h"

class PrefabDiradAdizuzTeamCell;
class Sprite;

// The lantern show for a player who is in a team: beside its ranking the four teams stand on their columns. What the
// player has added since the last look flies to their team, and then the columns move. Once a day a button sends the
// team hearts. The rewards are for the team, and for whoever leads it.
class PopupDiradAdizuz : public RacePopup {
public:
    void Describe(Fields& field) override;

protected:
    EventHelper::GroupRace& Race() const override { return EventHelper::DiradAdizuz::It(); }
    Texts TextKeys() const override { return {"LAZER_ROYALE_GOSTAGE", "EVENT_POPUP_END_DATE_"}; }
    const std::type_info& Rules() const override { return typeid(PopupDiradAdizuzDetail); }
    const char* Music() const override { return "BGM_Ingame_DiradAdizuz"; }
    EventHelper::Standing ReplaceSeen(EventHelper::Standing now) override;
    void ForgetSeen(int race) const override { SeenRoyale::Forget(race); }

    void ChangePhase(E_PHASE phase) override;
    void OnOwnButton(Button& button) override;
    void OnStandingShown() override;
    void ShowReward(const UnseenRewards::Reward& prize) override;

private:
    static constexpr size_t TEAMS = EventHelper::DiradAdizuz::TEAMS;

    // The teams
    void TellOvertakenTeam(const EventHelper::DiradAdizuz::Teams& ranking, int prevTeamRank) const;
    void CreateTeamCells(const SeenRoyale& before);
    void SendLanterns(int count);
    void MoveTeams();

    // Hearts for the team
    Routine Co_HeartTimer();
    void ShowHeartButton(bool canSend);
    void DisableHearts();
    void SendHearts();

    Ref<Button> BTN_sendHeart, BTN_sendHeartDisable;
    Ref<Label> TXT_sendHeartTime;
    Ref<Transform> RT_team1, RT_team2, RT_team3, RT_team4;  // the player's team is the first
    Ref<PrefabDiradAdizuzTeamCell> teamCellPrefab, myTeamCellPrefab;
    std::vector<Ref<Sprite>> effectSprites;  // the lanterns

    EventHelper::DiradAdizuz::Teams teamInfos_sortByID;
    std::array<Ref<PrefabDiradAdizuzTeamCell>, TEAMS> teamCells;  // in the same order
    SeenRoyale _now;
    int _newLanterns = 0;  // points since the last look
    CoroutineStarter heartTimer;
};
