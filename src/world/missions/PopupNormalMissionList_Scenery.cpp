#include "assets/WorldMapAssetBundleManager.h"
#include "core/GameConfig.h"
#include "data/statics/Statics.h"
#include "data/statics/world/Mission.h"
#include "engine/files/Resources.h"
#include "engine/interface/Button.h"
#include "engine/interface/Image.h"
#include "engine/motion/Animator.h"
#include "engine/motion/Skeleton.h"
#include "engine/objects/MessageBroker.h"
#include "engine/values/Random.h"
#include "engine/values/Text.h"
#include "server/MissionRewards.h"
#include "sound/SoundManager.h"
#include "ui/popup/OnOpened.h"
#include "ui/popup/PopupManager.h"
#include "ui/rewards/PopupSubtitleMissionAllClear.h"
#include "world/missions/PopupNormalMissionList.h"
#include "world/travel/PopupSeasonMove.h"

// The table, the window and the prop

static const char* PropOf(int world, int area) {
    if (world != GameConfig::world_2) return "UI_MISSIONLIST_PROP_SkeletonData";
    return area > 2 ? "UI_MISSIONLIST_PROP_3_SkeletonData" : "UI_MISSIONLIST_PROP_2_SkeletonData";
}

// Nothing moves until the popup has opened.
void PopupNormalMissionList::FreezeScenery() {
    const auto bundle = GetParam<std::string>(EParam::ASSETBUNDLE_URL);
    m_spine_prob->SetData(WorldMapAssetBundleManager::GetObject<SkeletonData>(bundle, PropOf(m_world_id, _areaId)));
    m_spine_prob->SetSkin("default");
    m_spine_prob->Reinitialize();
    m_mission_animator->Play("idle");
    m_spine_reward->Play("hide1");
    m_spine_crab->gameObject->SetActive(false);
    for (const auto& figure : {m_spine_pibbo, m_spine_tobble, m_spine_crab, m_spine_pipwick, m_spine_reward,
                               m_spine_prob, m_spine_congratulation})
        figure->timeScale = 0;
}

// A chapter without pictures or motions of its own keeps those of the one before.
void PopupNormalMissionList::DressScenery() {
    const auto bundle = GetParam<std::string>(EParam::ASSETBUNDLE_URL);
    const auto dress = [&](Image& image, const char* name) {
        Ref<Sprite> picture;
        for (int area = _areaId; area >= 1 && !picture; --area)
            picture = WorldMapAssetBundleManager::GetObject<Sprite>(bundle, Text::Format(name, m_world_id, area));
        if (picture) image.sprite = picture;
    };
    PlayProp("idle");
    dress(*IMG_missionBG, "UI_MISSIONLIST_BG_{0}_{1}");
    dress(*IMG_table, "UI_MISSIONLIST_TABLE_{0}_{1}");

    const std::string sign = "TexturePack/NormalMissionList/img_watch_" + GameConfig::GetUserLanguageString();
    IMG_LumerlineDesc->sprite = Resources::Has(sign) ? Resources::Load<Sprite>(sign) : nullptr;
    IMG_LumerlineDesc->gameObject->SetActive(bool(IMG_LumerlineDesc->sprite));
    if (IMG_LumerlineDesc->sprite) IMG_LumerlineDesc->SetNativeSize();
}

void PopupNormalMissionList::PlayProp(const std::string& motion) {
    for (int area = _areaId; area >= 1; --area)
        if (const std::string name = motion + Text::From(area); m_spine_prob->HasAnimation(name))
            return m_spine_prob->Play(name, true);
}

void PopupNormalMissionList::WakeScenery() {
    for (const auto& figure :
         {m_spine_pibbo, m_spine_tobble, m_spine_crab, m_spine_pipwick, m_spine_reward, m_spine_prob})
        figure->timeScale = 1;
    if (!alreadyAnimationPlay) PlayThenIdle("idle1");
}

// Pibbo and Tobble. At most one of them does something special at a time, and never the same twice running.

void PopupNormalMissionList::PlayThenIdle(const char* animation) {
    m_spine_pibbo->Play(animation, false, [this](const std::string&) { AnimationState_Complete_Pibbo(); });
    m_spine_tobble->Play(animation, false, [this](const std::string&) { AnimationState_Complete_Tobble(); });
}

void PopupNormalMissionList::PlayThenLoop(const char* animation, const char* loop) {
    for (const auto& figure : {m_spine_pibbo, m_spine_tobble}) {
        figure->Play(animation);
        figure->Queue(loop, true);
    }
}

void PopupNormalMissionList::AnimationState_Complete_Tobble() {
    constexpr int LOTS = 11, MOTIONS = 3;
    const int drawn = Random::Int(1, LOTS + 1);
    animation_tobble = drawn <= MOTIONS && animation_pibbo == 1 && drawn != animation_tobble ? drawn : 1;
    m_spine_tobble->Play("idle" + Text::From(animation_tobble), false,
                         [this](const std::string&) { AnimationState_Complete_Tobble(); });
}

void PopupNormalMissionList::AnimationState_Complete_Pibbo() {
    constexpr int LOTS = 14, WITH_CRAB = 5, NEW_IN_THE_ORCHARD = 6;
    const int motions = m_world_id == GameConfig::world_2 && _areaId == 1 ? NEW_IN_THE_ORCHARD : WITH_CRAB;
    const int drawn = Random::Int(1, LOTS + 1);
    animation_pibbo = drawn <= motions && animation_tobble == 1 && drawn != animation_pibbo ? drawn : 1;
    m_spine_pibbo->Play("idle" + Text::From(animation_pibbo), false,
                        [this](const std::string&) { AnimationState_Complete_Pibbo(); });
    if (animation_pibbo != WITH_CRAB) return;
    m_spine_crab->gameObject->SetActive(true);
    m_spine_crab->Play("start1", false, [this](const std::string&) { m_spine_crab->gameObject->SetActive(false); });
}

void PopupNormalMissionList::PipwickMissionClearAnimation(bool bShow) {
    if (alreadyAnimationPlay) return;
    PlayProp(bShow ? "clear" : "idle");
    if (!bShow) return;
    SoundManager::Instance().PlaySFX("UI_Mission_Character");
    PlayThenIdle("clear1");
}

void PopupNormalMissionList::PlayComingSoon() {
    alreadyAnimationPlay = true;
    m_mission_animator->Play("cleared");
    m_spine_congratulation->timeScale = 1;
    m_spine_pibbo->Play("comingsoon", true);
    m_spine_tobble->Play("open1", true);
    m_spine_reward->Play("hide1");
    m_spine_pipwick->gameObject->SetActive(true);
}

// The chest

void PopupNormalMissionList::OnMissionClearShowGift(bool showNow) {
    isGetableReward = showNow;
    BTN_spine_reward->gameObject->SetActive(true);
    if (!showNow) {
        _giftBox = StartRoutine(Co_GiftBox());
        return;
    }
    alreadyAnimationPlay = true;
    m_mission_animator->Play("cleared");
    m_spine_congratulation->timeScale = 1;
    PlayThenLoop("idle_to_reward", "reward1");
    m_spine_reward->Play("idle1", true);
    PlayProp("clear");
}

Routine PopupNormalMissionList::Co_GiftBox() {
    co_await Until([this] { return progressMoveEnd; });
    OBJ_giftIcon->GetComponent<Animator>()->Play("shake");
    co_await Seconds(0.5);
    m_mission_animator->Play("clear");
    m_spine_congratulation->timeScale = 1;
    co_await Seconds(0.5);
    PlayThenLoop("idle_to_reward", "reward1");
    PlayProp("clear");
    m_spine_reward->Play("create1", false, [this](const std::string&) {
        isGetableReward = true;
        m_spine_reward->Play("idle1", true);
    });
}

void PopupNormalMissionList::GetMissionReward() {
    _giftBox.Stop();  // a quick player takes the reward from its cell before the chest has arrived
    isGetableReward = false;
    PlayThenLoop("reward_to_open", "open1");
    m_spine_reward->Play("open1");
}

void PopupNormalMissionList::OpenChest(const std::string& missionId) {
    using enum PopupSubtitleMissionAllClear::EParam;
    if (GameConfig::IsEventWorld()) return PopupManager::Instance().Show<PopupSeasonMove>();  // its story is elsewhere
    GetMissionReward();
    SetInteraction(false);  // the back key reaches every open popup, and the mission must not be lost with this one
    const auto mission = Statics::Instance().mission.Get(missionId);
    const std::function<void()> onSeen = [missionId] { MissionRewards::NoteSeen(missionId); };
    PopupManager::Instance().Show<PopupSubtitleMissionAllClear>(
        {{S_REWARD_ITEM_IDS, mission ? mission->item_ids : std::string()},
         {V_ITEM_APPEAR_POS, RT_rewardAppearPos->transform->Position()},
         {ON_OPENED, onSeen}},
        [missionId](const Parameters&) { MessageBroker::Publish(StartMission{missionId}); });
}
