#pragma once

#include <memory>
#include <vector>

#include "data/PTEnums.h"
#include "engine/Math.h"
#include "engine/values/DateTime.h"
#include "ui/QORVerticalTableViewCell.h"

class Image;
class Label;
class PopupNormalMissionList;
class Skeleton;
class Sprite;
class Template;
namespace ServerStatics {
struct Mission;
}

// One row of the mission list: picture, name, and the one button that fits the mission now. The player's choice goes to
// the popup as one of its messages.
class TableViewNormalMissionListCell : public QORVerticalTableViewCell {
public:
    void Reset(std::shared_ptr<ServerStatics::Mission> inMission, PopupNormalMissionList& parent);
    const ServerStatics::Mission& mission() const { return *_mission; }
    void SetTutorialArrow();
    void DisableAllButtons();  // and the clocks

    // A group of missions shares a row, with a box for each. The candidate's last mark is still to be made.
    void SetCheckBox(bool isAnimationCandidate);
    bool IsGroupCheckType() const;
    bool IsGroupCheckAnimationTarget() const;
    bool IsGroupDone() const { return _completeGroupCount == _totalGroupCount; }  // also without a group
    Routine Co_StartGroupCheckAnimation();

    Routine Co_StartCheckAnimation();  // Pipwick stamps it

    void OnButtonEvent(Button& inButton) override;
    void Describe(Fields& field) override;

private:
    enum class EEventType { NORMAL, TIME_BEGIN, TIME_END, ADVERTISE };

    static constexpr double CHECK_TIME = 0.5, FLIGHT_TIME = 0.75, HIT_TIME = 0.45, FADE_TIME = 0.5;  // seconds
    static constexpr float FLIGHT_BULGE = 300, FLIGHT_TILT = 30, LANDING_SCALE = 0.75f;

    void UpdateUI();
    Routine UpdateTime(DateTime inCompleteTime);

    bool CanBegin() const;
    void OnClickStar();
    void OnClickCoin();
    void OnClickComplete();
    void OnClickAdvertise();
    Routine StartIconAnimation(PTEnums::EGoodType inGoodType);
    Routine Co_SendIcon(Ref<Transform> icon, Vector2 inStart, Vector2 inEnd);

    Ref<GameObject> OBJ_requireTime, OBJ_remainTime, OBJ_starIcon, OBJ_cashIcon, OBJ_particle_star, OBJ_particle_cash;
    Ref<GameObject> OBJ_starFadeOut, OBJ_cashFadeOut, OBJ_checkBoxSet, OBJ_tutorialArrow;
    Ref<Image> IMG_bg_normal, IMG_bg_special, IMG_missionIcon, IMG_clear;
    Ref<Button> BTN_missionStart, BTN_clearNowBuyTime, BTN_viewAdvertise, BTN_complete, BTN_getReward;
    Ref<Label> TXT_content, TXT_requireTime, TXT_remainTime, TXT_starCount, TXT_cash, TXT_star_fade, TXT_cash_fade;
    Ref<Sprite> adsMissionIcon;
    Ref<Template> _goodEffectTemplate;
    Ref<Skeleton> spine_pipwick;
    std::vector<Ref<GameObject>> _checkBoxList;

    Ref<PopupNormalMissionList> _parent;
    std::shared_ptr<ServerStatics::Mission> _mission;
    EEventType _eventType = EEventType::NORMAL;
    int _coinCount = 0;  // the price of finishing now, as it is shown
    RoutineHandle _countdown;
    int _totalGroupCount = 0, _completeGroupCount = 0;
    int _groupCheckBoxCount = 0;  // marks that are there when the list opens
    bool _isStamped = false;
};
