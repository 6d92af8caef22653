#pragma once

#include <memory>
#include <string>

#include "events/burrito/BurritoBar.h"
#include "ui/popup/QorPopup.h"

class Button;
class Image;
class Label;
class PopupTeamBurritoTable;
class Skeleton;
namespace ServerStatics {
struct PermanentEvent;
}

// The team's burrito: how far it has grown since the player last looked, who has brought what, and at the goal the
// reward, which has been paid already.
class PopupTeamBurrito : public QorPopup {
public:
    enum class PARAM_KEY {
        IS_FIRST_TIME_IN_THIS_RACE,
        LAST_POINT,  // of the team, as the player saw it last
        HAS_REWARD,  // item ids
    };
    static constexpr BurritoBar BAR{.full = 450, .almostFull = 430, .smallest = 20};

    void OnButtonEvent(Button& button) override;
    void Describe(Fields& field) override;

protected:
    void PrevOpen() override;
    void PostOpen() override;
    void PostClose() override;

private:
    void ShowTeam();
    void SetGauge(int points);
    void ShowCount(int points);
    void Play(const char* animation);  // and then the one of rest
    void Rest();
    void ShowBadge(bool isNew);
    void ShowReward();

    Routine Co_Update();
    Routine Co_Eat(int from, int to);
    Routine Co_EatingSounds();
    Routine Co_RemainTime();

    Ref<Image> IMG_emblem, IMG_gauge;
    Ref<Label> TXT_teamName, TXT_gaugeCurrent, TXT_gaugeTotal, TXT_remainTime;
    Ref<Button> BTN_info, BTN_close;
    Ref<PopupTeamBurritoTable> _table;
    Ref<Skeleton> _skeletonMainCharacter, _skeletonCompleteBadge;

    std::shared_ptr<const ServerStatics::PermanentEvent> _event;  // null when there is no race any more
    std::string _reward;                                          // still to be shown
};
