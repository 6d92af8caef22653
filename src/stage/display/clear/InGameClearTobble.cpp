#include "stage/display/clear/InGameClearTobble.h"

#include "engine/interface/RectTransform.h"
#include "engine/motion/Skeleton.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/templates/Template.h"
#include "engine/values/Fields.h"
#include "events/burrito/Burrito.h"
#include "events/coffee_cave/CoffeeCave.h"
#include "events/mission_event/Halloween19.h"
#include "events/mission_event/Summer19.h"
#include "events/punch/Punch.h"
#include "events/royale/DiradAdizuz.h"
#include "puzzle/blocks/EBlockType.h"
#include "sound/SoundManager.h"
#include "stage/events/InGameEventManager.h"
#include "stage/records/InGameDataManager.h"

COMPONENT(InGameClearTobble);

static std::vector<InGameClearSubReward::RewardData> EventRewardsOfThisClear() {
    using namespace EventHelper;
    const InGameEventManager& events = InGameEventManager::it();
    const InGameDataManager& play = InGameDataManager::it();
    const auto runs = [](const EventBase& event) { return !event.Get(true, true).empty(); };
    std::vector<InGameClearSubReward::RewardData> rewards;
    const auto add = [&rewards](int count, const char* bundle, const char* sprite) {
        rewards.push_back({count, 0, bundle, sprite, ""});
    };

    const int pumpkins = play.GetCreatedSpecialBlockType(EBlockType::SPECIAL_DOUBLE_BOMB_LV_2);
    const int gifts = play.GetCreatedSpecialBlockType(EBlockType::SPECIAL_POINT_ATTACKER);
    if (events.IsHalloweenEventRunning() && pumpkins > 0) add(pumpkins, "halloween", "pumpkin_reward");
    if (events.IsChristmasEventRunning() && gifts > 0) add(gifts, "christmas", "reward_icon");
    if (events.IsSpringEventRunning() && gifts > 0) add(gifts, "spring", "reward_icon");
    if (runs(DiradAdizuz::It())) add(DiradAdizuz::StagePoints(true), "lazer_royale", "reward_icon");
    if (runs(CoffeeCave::It())) add(CoffeeCave::It().GetClearBeanCount(), "coffee", "icon_bean164x164");
    if (runs(Punch::It())) add(Punch::It().GetScoreTable(Punch::It().clearBeforePower), "punch", "icon_tobblecoin");
    if (const auto points = Summer19::It().GetClearPointInfo(); runs(Summer19::It()) && points.size() == 2)
        rewards.push_back(
            {points[0], points[1], "summer_19", "icon_coconut_XL", "UI_SUMMER_INGAME_BANNER_2_SkeletonData"});
    if (runs(Burrito::It()) && Burrito::It().IsCollectablePoint(false))
        add(Burrito::It().GetPoint(), "team_burrito", "icon_buritto_XL");
    if (const auto points = Halloween19::It().GetClearPointInfo(); runs(Halloween19::It()) && points.size() == 2)
        rewards.push_back(
            {points[0], points[1], "halloween_19", "icon_reward_XL", "UI_HALLOWEEN_BANNER_2_SkeletonData"});
    return rewards;
}

void InGameClearTobble::Describe(Fields& field) {
    InGameClearCharacter::Describe(field);
    FIELDS(field, _billParticle);
}

void InGameClearTobble::Init() {
    constexpr const char* PREFAB_PATH_NORMAL = "Prefabs/Ingame/UI/ClearScene/Skeleton/InGameClearTobbleSkeleton";
    constexpr const char* PREFAB_PATH_SMASH_HAND = "Prefabs/Ingame/UI/Event/SmashHands/SmashHandTobbleClearSkeleton";
    InGameClearCharacter::Init();
    const bool isPunching = !EventHelper::Punch::It().Get(true, false).empty();
    _tobbleType = isPunching ? ETobbleType::SMASH_HAND : ETobbleType::NORMAL;
    if (isPunching) _place.x = SMASH_HAND_X;
    _billParticle->SetActive(false);
    _skeleton = Template::Load(isPunching ? PREFAB_PATH_SMASH_HAND : PREFAB_PATH_NORMAL)
                    ->Instantiate<Skeleton>(RT_root->transform);
    _skeleton->transform->SetAsFirstSibling();
}

void InGameClearTobble::Clear() { SoundManager::Instance().StopSFX("Result_Bill"); }

void InGameClearTobble::OnArrived() {
    ShowSubRewards(EventRewardsOfThisClear());
    StartRoutine(Co_ThrowBills());
}

Routine InGameClearTobble::Co_ThrowBills() {
    co_await Seconds(BILL_PARTICLE_APEAR_TIME);
    _billParticle->SetActive(_tobbleType == ETobbleType::NORMAL);
    SoundManager::Instance().PlaySFX("Result_Bill");
}

void InGameClearTobble::ShowSubRewards(const std::vector<InGameClearSubReward::RewardData>& rewards) {
    constexpr size_t MOST_PLACED = 3;
    constexpr float X[MOST_PLACED][MOST_PLACED] = {{-60}, {-200, 0}, {-210, -87, 35}};  // by their number
    constexpr float Y = 330, SCALE_OF_SEVERAL = 0.7f;
    for (size_t i = 0; i < rewards.size(); ++i) {
        const auto panel = Template::Load("Prefabs/Ingame/UI/ClearScene/InGameClearSubReward")
                               ->Instantiate<InGameClearSubReward>(RT_root->transform);
        if (rewards.size() <= MOST_PLACED) {
            panel->GetComponent<RectTransform>()->SetAnchoredPosition({X[rewards.size() - 1][i], Y});
            panel->transform->SetLocalScale(rewards.size() == 1 ? 1 : SCALE_OF_SEVERAL);
        }
        panel->SetData(rewards[i]);
    }
}
