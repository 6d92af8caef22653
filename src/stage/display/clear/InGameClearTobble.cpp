#include "stage/display/clear/InGameClearTobble.h"

#include "engine/drawing/ParticleSystem.h"
#include "engine/interface/RectTransform.h"
#include "engine/motion/Skeleton.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/templates/Template.h"
#include "engine/values/Fields.h"
#include "events/EventHelper.h"
#include "sound/SoundManager.h"
#include "stage/display/clear/InGameClearSubReward.h"
#include "stage/records/InGameDataManager.h"

COMPONENT(InGameClearTobble);

static std::vector<ClearReward> EventRewardsOfThisClear() {
    std::vector<ClearReward> rewards;
    for (const auto* event : EventHelper::EventsInOrder(&EventHelper::EventFacts::inStage))
        if (const auto reward = InGameDataManager::it().GetClearReward(event->EventId())) rewards.push_back(*reward);
    return rewards;
}

static const char* CostumeForEvent() {
    for (const auto* event : EventHelper::EventInstances())
        if (const char* costume = event->TobbleAtClear()) return costume;
    return nullptr;
}

void InGameClearTobble::Describe(Fields& field) {
    InGameClearCharacter::Describe(field);
    FIELDS(field, _billParticle);
}

void InGameClearTobble::Init() {
    constexpr const char* PREFAB_PATH_NORMAL = "Prefabs/Ingame/UI/ClearScene/Skeleton/InGameClearTobbleSkeleton";
    InGameClearCharacter::Init();
    const char* costume = CostumeForEvent();
    _isDressed = costume;
    if (_isDressed) _place.x += DRESSED_SHIFT;
    _billParticle->SetActive(false);
    _skeleton = Template::Load(costume ? costume : PREFAB_PATH_NORMAL)->Instantiate<Skeleton>(RT_root->transform);
    _skeleton->transform->SetAsFirstSibling();
}

void InGameClearTobble::Clear() { SoundManager::Instance().StopSFX("Result_Bill"); }

void InGameClearTobble::OnArrived() {
    ShowSubRewards(EventRewardsOfThisClear());
    _throwing = StartRoutine(Co_ThrowBills());
}

Routine InGameClearTobble::Co_ThrowBills() {
    co_await Seconds(BILL_PARTICLE_APEAR_TIME);
    _billParticle->SetActive(!_isDressed);
    SoundManager::Instance().PlaySFX("Result_Bill");
}

// The coins in the air still fall.
void InGameClearTobble::DisplayDisappear(float tweenTime) {
    InGameClearCharacter::DisplayDisappear(tweenTime);
    _throwing.Stop();
    if (const auto coins = _billParticle->GetComponent<ParticleSystem>()) coins->Stop();
    SoundManager::Instance().StopSFX("Result_Bill");
}

void InGameClearTobble::ShowSubRewards(const std::vector<ClearReward>& rewards) {
    constexpr size_t MOST_PLACED = 3;
    constexpr float X[MOST_PLACED][MOST_PLACED] = {{-60}, {-200, 0}, {-210, -87, 35}};  // by their number
    constexpr float Y = 330, SCALE_OF_SEVERAL = 0.7f;
    const float shift = _isDressed ? -DRESSED_SHIFT : 0;  // they stay clear of the star
    for (size_t i = 0; i < rewards.size(); ++i) {
        const auto panel = Template::Load("Prefabs/Ingame/UI/ClearScene/InGameClearSubReward")
                               ->Instantiate<InGameClearSubReward>(RT_root->transform);
        if (rewards.size() <= MOST_PLACED) {
            panel->GetComponent<RectTransform>()->SetAnchoredPosition({X[rewards.size() - 1][i] + shift, Y});
            panel->transform->SetLocalScale(rewards.size() == 1 ? 1 : SCALE_OF_SEVERAL);
        }
        panel->SetData(rewards[i]);
    }
}
