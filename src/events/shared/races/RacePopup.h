#pragma once

#include <memory>
#include <string>
#include <typeinfo>

#include "core/routines/CoroutineStarter.h"
#include "events/shared/NextStage.h"
#include "events/shared/races/GroupRace.h"
#include "ui/popup/QorPopup.h"

class Button;
class Label;
class RaceLeaders;
class RaceTableView;

// The popup of a race in a group: the time that is left, the leaders, and the list of the others. Its button leads to
// the next stage; when the race is over it claims the reward, and then it closes. Touches wait until the player has
// seen what has changed since they last looked. Its template begins like Prefabs/UI/Event/RoundPopup.
class RacePopup : public QorPopup {
public:
    enum class E_PHASE { playing, reward, end };

    void OnButtonEvent(Button& button) override;
    void Describe(Fields& field) override;

protected:
    struct Texts {
        const char* goToStage;
        std::string remainTime;  // with 1 while the race runs, 2 while its reward waits, and 3 afterwards
    };
    virtual EventHelper::GroupRace& Race() const = 0;
    virtual Texts TextKeys() const = 0;
    virtual const std::type_info& Rules() const = 0;       // a popup
    virtual const char* Music() const { return nullptr; }  // null for none of its own

    // Its own pictures and buttons. None of these is called without a race.
    virtual void PrepareRace() {}
    virtual void OnOwnButton(Button&) {}
    virtual void OnStandingShown() {}
    virtual void ChangePhase(E_PHASE phase);  // but this one is, with the end

    // What the player saw when they last looked. It is forgotten with the reward.
    virtual EventHelper::Standing ReplaceSeen(EventHelper::Standing now) = 0;
    virtual void ForgetSeen() const = 0;

    virtual void ShowReward();  // and finishes
    void Finish();

    void PrevOpen() override;
    void PostOpen() override;
    void PostClose() override;

    Ref<RaceTableView> tableView;
    Ref<RaceLeaders> leaders;
    std::shared_ptr<const ServerStatics::PermanentEvent> e;  // null when there is no race any more
    E_PHASE curPhase = E_PHASE::playing;

private:
    Routine Co_Timer();
    void OnMainButton();
    void ShowRules();
    void ClaimReward();
    void ShowStanding();
    Routine Co_ShowLeaders();
    int ShowFinalStanding();

    Ref<GameObject> OBJ_block;  // keeps touches away while players move
    Ref<Button> BTN_close, BTN_info, BTN_gameStart;
    Ref<Label> TXT_remainTime, TXT_gameStart, TXT_detail;
    CoroutineStarter _timer;
    NextStage _nextStage;
    bool isClickable = false;  // all players have their places
};
