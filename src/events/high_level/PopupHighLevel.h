#pragma once

#include <array>
#include <functional>
#include <string>
#include <vector>

#include "core/routines/CoroutineStarter.h"
#include "engine/values/TimeSpan.h"
#include "server/UnseenRewards.h"
#include "ui/popup/QorPopup.h"

class Button;
class HighLevelTableView;
class HighLevelTotalTableView;
class Image;
class Label;
class RectTransform;
class Skeleton;
namespace ServerStatics {
struct PermanentEvent;
}

// The ranking of the players who have cleared all stages. On the right stand this season's players and the player's
// earlier seasons. On the left Quenby follows a rail of the coming stages: a robot is a stage to play, and she collects
// treasures and frees friends by herself. The button leads to the next stage; after the season it claims the reward.
class PopupHighLevel : public QorPopup {
public:
    // What the player saw the last time, and what they have cleared since; numbers, and a flag.
    enum class E_PARAM { prev_rank, prev_point, prev_clear_stage, cur_rank, auto_get_reward };
    enum class E_TAB_TYPE { curRank, prevRank, none };
    enum class E_PHASE { playing, reward, end };

    void OnButtonEvent(Button& button) override;
    void OnAndroidBackbutton() override;
    void Describe(Fields& field) override;

protected:
    void PrevOpen() override;
    void PostOpen() override;
    void PostClose() override;

private:
    using Callback = std::function<void()>;

    // The columns "type" of ranking_stage. All others are stages to play too.
    enum EMissionType { FIXED_STAGE = 1, TREASURE = 101, RESCUE = 102, ANY_STAGE = 999 };
    static bool IsGift(int type) { return type == TREASURE || type == RESCUE; }

    // The time, and what the button does
    Routine Co_EventTimer();
    TimeSpan TimeToClaim() const;
    void ChangePhase(E_PHASE phase);
    void OnMainButton();
    void ClaimFinalReward();
    void ShowFinalReward();
    void ShowRules();
    void Release();  // the opening is over, and the player may touch

    // The rankings
    void SetRankTable(E_TAB_TYPE type);
    void ShowCurrentSeason();
    void ShowEarlierSeasons();
    void ShowMessage(const std::string& text);
    std::string MessageWithoutRank() const;
    void SetWinsBadge();

    // The way to the next stage (PopupHighLevel_Start.cpp)
    void StartStage();
    bool MayPlay() const;
    std::string ChooseStage() const;
    std::string ChooseAmong(const std::string& range) const;
    static std::string CheckPlayableStage(std::vector<std::string> played, const std::vector<std::string>& playable);
    int MinutesToDeadline() const;  // 0 while there is time enough
    void GoToStage();

    // The rail (PopupHighLevel_Rail.cpp)
    void SetMissionIcons();
    int MissionAt(int depth) const;
    void SetSpineData(Callback inCallBack);  // from the landing to the next stage to play, which ends it
    void OnQuenbyLanded();
    void ShowNextSpineAction(bool isQuenbyActionNow);
    void ShowNextIconAction(int depth, Callback endCallBack);
    void MoveRail(int depth, Callback endCallBack);
    void ClearGiftStage();
    void OnGiftStageCleared();
    Routine Co_ShowRewardPopup(UnseenRewards::Reward reward, bool isFinalReward);
    void EndAction();
    void DoorControl(bool firstStatus, bool nextStatus, Callback inCallBack = {});

    static constexpr int ICONS = 6;
    static constexpr const char *ANIM_ICON_QUENBY_IDLE = "QUENBY_idle", *ANIM_ICON_QUENBY_ATTACK = "QUENBY_attack",
                                *ANIM_ICON_QUENBY_HAPPY = "QUENBY_happy";
    static constexpr const char *ANIM_ICON_ROBOT_IDLE = "ROBOT_idle", *ANIM_ICON_ROBOT_HIDE = "ROBOT_hide";
    static constexpr const char *ANIM_ICON_REWARD_IDLE = "REWARD_idle", *ANIM_ICON_REWARD_HIDE = "REWARD_hide";
    static constexpr const char *ANIM_ICON_MIRAVEL_IDLE = "MIRAVEL_idle", *ANIM_ICON_MIRAVEL_HIDE = "MIRAVEL_hide";

    Ref<GameObject> OBJ_tab_curRank_On, OBJ_tab_curRank_Off, OBJ_tab_prevRank_On, OBJ_tab_prevRank_Off;
    Ref<GameObject> OBJ_door, OBJ_collider;  // that one keeps touches away
    Ref<Image> IMG_right_bg, IMG_wins;
    Ref<Button> BTN_close, BTN_startGame, BTN_tab_curRank, BTN_tab_prevRank, BTN_info;
    Ref<Label> TXT_startGame, TXT_loading, TXT_title, TXT_title_info, TXT_detail, TXT_wins;
    Ref<RectTransform> RT_loading, RT_rail, RT_door_left, RT_door_right;
    Ref<HighLevelTableView> _tableView;
    Ref<HighLevelTotalTableView> _tableViewTotal;
    std::vector<Ref<Skeleton>> spine_icon_mission;                         // on the rail
    Ref<Skeleton> spine_icon_quenby, spine_bomb_fx;                        // beside the first, and on it
    Ref<Skeleton> spine_quenby, spine_robot, spine_reward, spine_miravel;  // the same large
    std::vector<std::string> spr_bg_list, spr_wins_badge;                  // by tab; by streak
    std::vector<Color> fontColor;                                          // by streak

    bool _isActing = false;  // the opening runs
    int curMissionType = ANY_STAGE;
    E_TAB_TYPE curTabStatus = E_TAB_TYPE::none;
    int _curStage = 1, _prevClearStage = 0;  // the next one, and the one that was cleared since the last time, or 0
    int _depth = 0;                          // of the icons, the first that is still there
    std::shared_ptr<const ServerStatics::PermanentEvent> _event;  // null without a season
    E_PHASE _curPhase = E_PHASE::playing;
    Callback _endActionCallBack;
    bool _isGetReward = false;  // the moment has come to show one
    bool isDoorOpend = true;
    std::array<int, ICONS> icon_type{};
    bool endThemaBGM = true;  // false on the way into a stage, which has the same music
    CoroutineStarter _timer;
};
