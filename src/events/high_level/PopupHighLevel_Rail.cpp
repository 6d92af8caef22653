#include <algorithm>
#include <utility>

#include "core/ExtensionMethod.h"
#include "data/model/ServerModel.h"
#include "data/model/records/Ranking.h"
#include "data/model/records/messages/Reward.h"
#include "data/statics/Statics.h"
#include "engine/interface/RectTransform.h"
#include "engine/motion/Skeleton.h"
#include "engine/motion/Tween.h"
#include "events/high_level/HighLevel.h"
#include "events/high_level/PopupHighLevel.h"
#include "events/shared/races/RewardClaim.h"
#include "server/KeptCalls.h"
#include "server/Server.h"
#include "server/UnseenRewards.h"
#include "sound/SoundManager.h"

// Quenby and the rail of the coming stages

static constexpr float RAIL_STEP = 78;

static void PlayRailSound(const char* clip, unsigned delay = 0) { SoundManager::Instance().PlaySFX(clip, delay); }

static void Appear(Skeleton& figure, Skeleton::Handler onEnd = {}, Skeleton::Handler onEvent = {}) {
    figure.gameObject->SetActive(true);
    figure.Play("start1", false, std::move(onEnd), std::move(onEvent));
}

void PopupHighLevel::SetMissionIcons() {
    spine_bomb_fx->gameObject->SetActive(false);
    spine_icon_quenby->Play(ANIM_ICON_QUENBY_IDLE, true);
    spine_icon_quenby->timeScale = 0;  // until the popup has opened

    icon_type.fill(ANY_STAGE);
    const auto& levels = Statics::Instance().ranking_stage;
    int expected = _prevClearStage >= 1 ? _prevClearStage : _curStage, icon = 0;
    for (int id = 0; id < levels.Count() && icon < ICONS; ++id)
        if (const auto level = levels.Get(id); level && level->stage == expected) {
            icon_type[size_t(icon++)] = level->type;
            ++expected;
        }
    for (size_t i = 0; i < ICONS; ++i) {
        Skeleton& picture = *spine_icon_mission.at(i);
        picture.Play(icon_type[i] == TREASURE ? ANIM_ICON_REWARD_IDLE
                     : icon_type[i] == RESCUE ? ANIM_ICON_MIRAVEL_IDLE
                                              : ANIM_ICON_ROBOT_IDLE,
                     true);
        picture.timeScale = 0;
    }
    _depth = 0;
    curMissionType = MissionAt(0);
    for (const auto& figure : {spine_quenby, spine_robot, spine_reward, spine_miravel})
        figure->gameObject->SetActive(false);
    spine_quenby->RequireEvent("hit", "attack1");
    spine_miravel->RequireEvent("free", "start1");
}

// Nothing can be collected any more when the season is over.
int PopupHighLevel::MissionAt(int depth) const {
    return depth < ICONS && _curPhase == E_PHASE::playing ? icon_type[size_t(depth)] : int(ANY_STAGE);
}

void PopupHighLevel::SetSpineData(Callback inCallBack) {
    _endActionCallBack = std::move(inCallBack);
    Appear(*spine_quenby, [this](const std::string&) { OnQuenbyLanded(); });
    PlayRailSound("Char_Quenby_Landing");
    ShowNextSpineAction(false);
}

void PopupHighLevel::OnQuenbyLanded() {
    if (_prevClearStage < 1) {
        spine_quenby->Play(IsGift(curMissionType) ? "happy1" : "idle1", true);
        if (!IsGift(curMissionType)) EndAction();
        return;
    }
    const auto onHit = [this](const std::string&) {
        PlayRailSound("Char_Explosion");
        spine_robot->Play("hit1", false, [this](const std::string&) {
            ShowNextIconAction(_depth, [this] { ShowNextSpineAction(true); });
        });
    };
    spine_quenby->Play(
        "attack1", false, [this](const std::string&) { spine_quenby->Play("idle1", true); }, onHit);
    PlayRailSound("Char_Quenby_Punch");
}

// The first one comes into view while Quenby is still landing.
void PopupHighLevel::ShowNextSpineAction(bool isQuenbyActionNow) {
    for (const auto& figure : {spine_robot, spine_reward, spine_miravel}) figure->gameObject->SetActive(false);
    if (isQuenbyActionNow) spine_quenby->Play(IsGift(curMissionType) ? "happy1" : "idle1", true);
    _isGetReward = false;
    if (curMissionType == RESCUE) {
        PlayRailSound("Object_Miravel_Clear");
        Appear(*spine_miravel, {}, [this](const std::string&) { _isGetReward = true; });
        ClearGiftStage();
    } else if (curMissionType == TREASURE) {
        Appear(*spine_reward);
        PlayRailSound("Object_Treasure");
        ClearGiftStage();
    } else {
        Appear(*spine_robot, [this, isQuenbyActionNow](const std::string&) {
            spine_robot->Play("idle1", true);
            if (isQuenbyActionNow) EndAction();
        });
    }
}

// Treasures and rescues

static constexpr const char* GIFT = "ranking/gift";

static const KeptCalls GIFTS(GIFT, [](const Json&, const KeptCalls::Answer& answer) {
    if (answer) UnseenRewards::Add(GIFT, UnseenRewards::PaidFor(answer.data, "ranking_stage"));
});

// The server's answer to the last try may have come since.
void PopupHighLevel::ClearGiftStage() {
    if (ServerDatas::Ranking::GetMyLevel() > _curStage) return OnGiftStageCleared();
    ServerModel& player = ServerModel::Instance();
    Server& server = Server::Instance();
    Json calls = Json::Array();
    calls.Add(server.ranking_stageClear({}, player.highLevelSeason, _curStage, 0, true, true));
    calls.Add(server.ranking({}, player.highLevelSeason, true));
    const auto onTried = WhileThere(*this, [this](bool) { OnGiftStageCleared(); });
    GIFTS.SendOnce(_curStage, calls, onTried);
}

// Without a reward the player goes on; the button asks for it again as long as it is due.
void PopupHighLevel::OnGiftStageCleared() {
    const auto gift = UnseenRewards::Of(GIFT);
    if (const auto ranking = EventHelper::HighLevel::MyRanking()) _curStage = ExtensionMethod::IntValue(ranking->stage);
    if (!gift) return EndAction();
    if (curMissionType == TREASURE) _isGetReward = true;
    StartRoutine(Co_ShowRewardPopup(gift, false));
}

Routine PopupHighLevel::Co_ShowRewardPopup(UnseenRewards::Reward reward, bool isFinalReward) {
    co_await Until([this] { return _isGetReward; });
    const auto onClosed = WhileThere(*this, [this, isFinalReward] {
        if (isFinalReward) return DoorControl(isDoorOpend, false);
        ShowNextIconAction(_depth, WhileThere(*this, [this] { ShowNextSpineAction(true); }));
    });
    RewardClaim::Show(reward, onClosed);
}

// The rail

void PopupHighLevel::ShowNextIconAction(int depth, Callback endCallBack) {
    // A gift that was asked for with the button may lie behind the last icon.
    if (depth >= ICONS) return EndAction();
    const int type = icon_type[size_t(depth)];
    Skeleton& icon = *spine_icon_mission.at(size_t(depth));
    spine_icon_quenby->Play(IsGift(type) ? ANIM_ICON_QUENBY_HAPPY : ANIM_ICON_QUENBY_ATTACK, true);
    const auto onHidden = [this, depth, endCallBack](const std::string&) { MoveRail(depth, endCallBack); };
    const auto explode = [this, &icon](const std::string&) {
        spine_bomb_fx->transform->SetParent(icon.transform);
        spine_bomb_fx->transform->SetLocalPosition({0, 30, 0});
        spine_bomb_fx->transform->SetLocalScale(0.4f);
        spine_bomb_fx->gameObject->SetActive(true);
        spine_bomb_fx->Play("hit");
    };
    if (type == TREASURE) {
        icon.Play(ANIM_ICON_REWARD_HIDE, false, onHidden);
        PlayRailSound("Object_Reward_Treasure");
    } else if (type == RESCUE) {
        icon.Play(ANIM_ICON_MIRAVEL_HIDE, false, onHidden);
        PlayRailSound("Object_Miravel_Rescue");
    } else {
        icon.Play(ANIM_ICON_ROBOT_HIDE, false, onHidden, explode);
        PlayRailSound("Object_Phone_Explosion");
    }
    _depth = depth + 1;
    curMissionType = MissionAt(_depth);
}

void PopupHighLevel::MoveRail(int depth, Callback endCallBack) {
    static constexpr double PAUSE = 0.5, JOURNEY = 0.5;
    spine_icon_quenby->Play(ANIM_ICON_QUENBY_IDLE, true);
    PlayRailSound("Object_Conveyor", unsigned(PAUSE * 1000));
    Tween::MoveLocalX(*RT_rail->transform, -RAIL_STEP * float(depth + 1), JOURNEY)
        .Delay(PAUSE)
        .OnComplete(std::move(endCallBack));
}

void PopupHighLevel::EndAction() {
    if (const auto action = std::exchange(_endActionCallBack, nullptr)) action();
    else Release();
}

// The door hides the rail when nothing is left to play.
void PopupHighLevel::DoorControl(bool firstStatus, bool nextStatus, Callback inCallBack) {
    static constexpr float CLOSED = 102, OPEN = 400;
    static constexpr double SECONDS = 1;
    const auto place = [](RectTransform& half, float x) { half.SetAnchoredPosition({x, 0}); };
    const float before = firstStatus ? OPEN : CLOSED, after = nextStatus ? OPEN : CLOSED;
    const auto end = [this, nextStatus, inCallBack = std::move(inCallBack)] {
        if (inCallBack) inCallBack();
        if (nextStatus) OBJ_door->SetActive(false);
    };
    isDoorOpend = nextStatus;
    OBJ_door->SetActive(true);
    place(*RT_door_left, -before);
    place(*RT_door_right, before);
    if (firstStatus == nextStatus) return end();
    Tween::MoveAnchored(*RT_door_left, {-after, 0}, SECONDS);
    Tween::MoveAnchored(*RT_door_right, {after, 0}, SECONDS).OnComplete(end);
}
