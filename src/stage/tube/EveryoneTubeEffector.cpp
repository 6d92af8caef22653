/*
 * Shows the effects of a tube run from two views, made once and then switched on and off, and from
 * five pools. Each display method takes an effect from its pool, starts it and arranges its
 * return, by a timer or by a callback when it is done. Likes reach the race display only as the
 * small hearts land, so Co_WaitForFlyingSmallLikes lets a caller wait for the rest. Init may run
 * at each level without disturbing what is still in the air.
 */
#include "stage/tube/EveryoneTubeEffector.h"

#include <algorithm>

#include "data/ItemIdsData.h"
#include "engine/Time.h"
#include "engine/values/Random.h"
#include "puzzle/InGameManagerHandler.h"
#include "puzzle/board/Coordinate.h"
#include "sound/SoundManager.h"
#include "stage/display/InGameUI.h"
#include "stage/tube/EveryoneTubeManager.h"
#include "stage/tube/InGameEveryoneTubeUI.h"

static const Ref<InGameEveryoneTubeUI>& TubeRace() { return LayerManager::it().InGameUI()->EveryoneTubeUI(); }

template <class View> static Ref<View> CreateHidden() {
    // Loaded into the effect layer and switched off at once, so nothing shows until it is asked
    // for. IsCoveringBoard relies on this, as it takes an active object for a closed blind.
    const auto view = Template::LoadFor<View>(View::PREFAB_PATH)
                          ->template Instantiate<View>(LayerManager::it().EffectLayer()->transform);
    view->gameObject->SetActive(false);
    return view;
}

void EveryoneTubeEffector::Init() {
    // Tested first because Init runs again at each level, and a second blind would otherwise be
    // made while the first is in use.
    if (!_everyoneTubeLoadingEffect) _everyoneTubeLoadingEffect = CreateHidden<EveryoneTubeLoading>();
    if (!_hiddenLevelEffect) _hiddenLevelEffect = CreateHidden<EveryoneTubeInGameHiddenEffect>();
    _likeEffects.Preload(LIKE_EFFECT_PRELOAD_CNT);
    _likeChildEffects.Preload(LIKE_CHILD_EFFECT_PRELOAD_CNT);
    _normalItemEffects.Preload(NORMAL_ITEM_EFFECT_PRELOAD_CNT);
    _dotEffects.Preload(NORMAL_ITEM_EFFECT_PRELOAD_CNT);
    _bonusTurnEffects.Preload(NORMAL_ITEM_EFFECT_PRELOAD_CNT);
}

void EveryoneTubeEffector::Clear() {
    if (InGameManagerHandler::it().RemoveAll()) DestroyAll();
}

// The timers and callbacks of the effects hold a bare pointer to this object, so they must not
// outlive it; the destructor therefore comes here as well. The two views are empty if Init never
// ran.
void EveryoneTubeEffector::DestroyAll() {
    _likeEffects.DestroyAll();
    _likeChildEffects.DestroyAll();
    _normalItemEffects.DestroyAll();
    _dotEffects.DestroyAll();
    _bonusTurnEffects.DestroyAll();
    if (_everyoneTubeLoadingEffect) GameObject::Destroy(_everyoneTubeLoadingEffect->gameObject);
    if (_hiddenLevelEffect) GameObject::Destroy(_hiddenLevelEffect->gameObject);
}

// Between two levels, and in a hidden one

void EveryoneTubeEffector::DisplayEveryoneTubeLoading() {
    using enum EveryoneTubeLoading::EType;
    if (_everyoneTubeLoadingEffect)
        _everyoneTubeLoadingEffect->Show(EveryoneTubeManager::it().IsHiddenLevel() ? HIDDEN : NORMAL);
}

void EveryoneTubeEffector::HideEveryoneTubeLoading() {
    if (_everyoneTubeLoadingEffect) _everyoneTubeLoadingEffect->Hide();
}

bool EveryoneTubeEffector::IsCoveringBoard() const {
    return _everyoneTubeLoadingEffect && _everyoneTubeLoadingEffect->gameObject->IsActive();
}

void EveryoneTubeEffector::DisplayHiddenLevelEffect() {
    if (_hiddenLevelEffect) _hiddenLevelEffect->Display();
}

void EveryoneTubeEffector::HideHiddenLevelEffect() {
    if (_hiddenLevelEffect) _hiddenLevelEffect->Hide();
}

// Likes

void EveryoneTubeEffector::DisplayTubeRewardLikeEffect(int cell, int count) {
    const auto effect = _likeEffects.Take(Coordinate::ToBlockPosition(cell));
    effect->Show(count);
    effect->Invoke(SECONDS_SHOWN, [this, effect] { _likeEffects.Return(effect); });
    FlySmallLikes(cell, count);
    // Refreshes the table at once, while the like count waits for the hearts.
    TubeRace()->UpdateTable();
}

// The last one carries what is left after an even division.
void EveryoneTubeEffector::FlySmallLikes(int cell, int count) {
    const int level = EveryoneTubeManager::it().GetEffectLevel(count);
    // The upper ends are not included: 1 or 2 hearts at level 0, 4 or 5 at level 1, and 10 to 12
    // above.
    const int hearts = level == 0 ? Random::Int(1, 3) : level == 1 ? Random::Int(4, 6) : Random::Int(10, 13);
    SoundManager::Instance().PlaySFX(level <= 1 ? "Good_up_1" : "Good_up_2");
    const Ref<Transform> destination = TubeRace()->GetUserProfileTransform();
    // 23 likes on 5 hearts make a share of 4: four hearts carry 16 and the last one 7. With 3
    // likes on 4 hearts the share is 0 and the last carries all 3. The sum stays exact either way.
    const int share = count / hearts;
    for (int i = 1; i < hearts; ++i) FlySmallLike(cell, destination, share, level);
    FlySmallLike(cell, destination, count - (hearts - 1) * share, level);
}

void EveryoneTubeEffector::FlySmallLike(int cell, Ref<Transform> destination, int likes, int level) {
    static constexpr float SPEED = 900;  // units a second
    const Vector2 place = Coordinate::ToBlockPosition(cell);
    // Measured flat, without depth, and turned into a flight time: 450 units take half a second.
    // Without a destination the distance and the time are 0.
    const float distance = destination ? (Vector2(destination->Position()) - place).Length() : 0;
    // Drawn anew for each heart, so that those from one box spread out instead of moving as one.
    const float riseTime = Random::Float(0.3f, 0.5f);
    _likeChildEffects.Take(place)->Display(cell, destination, likes, level, riseTime, distance / SPEED,
                                           [this](const Ref<EveryoneTubeLikeChildEffect>& heart, int landed) {
                                               _likeChildEffects.Return(heart);
                                               // The race display may be gone by the time a heart
                                               // lands, so it is looked up again and tested here.
                                               if (TubeRace()) TubeRace()->UpdateLikeCount(landed);
                                           });
}

// Hearts that no longer get anywhere are given up.
Routine EveryoneTubeEffector::Co_WaitForFlyingSmallLikes() {
    static constexpr float STEP = 0.2f, LONGEST_STANDSTILL = 5;  // seconds
    double since = Time::scene;
    for (std::size_t flying = ActiveSmallLikeList().size(); flying > 0;) {
        co_await Seconds(STEP);
        const std::size_t now = ActiveSmallLikeList().size();
        // Any change in the number starts the 5 seconds again, so a long stream of hearts isn't
        // cut off. Only when the number has stood still that long are the rest destroyed; the
        // count read next is then 0 and ends the loop.
        if (now != flying) since = Time::scene;
        else if (Time::scene - since >= LONGEST_STANDSTILL) _likeChildEffects.DestroyShown();
        flying = ActiveSmallLikeList().size();
    }
}

// Turns

void EveryoneTubeEffector::DisplayTubeRewardTurnEffect(int cell, int count) {
    static constexpr Vector2 ABOVE{0, 60};
    _bonusTurnEffects.Take(Coordinate::ToBlockPosition(cell) + ABOVE)
        ->Display(count, [this](const Ref<InGameBonusTurnEffect>& effect) { _bonusTurnEffects.Return(effect); });
}

// Those that have arrived may be used up already, and then the level is lost.
bool EveryoneTubeEffector::HasActiveBonusTurnEffect() const {
    // An effect may still be shown after it has handed over its turns, so asking whether the pool
    // is empty would say yes for too long. With nothing shown the answer is false.
    return !std::ranges::all_of(_bonusTurnEffects.Shown(), [](const auto& effect) { return effect->HasGivenTurns(); });
}

// Things

void EveryoneTubeEffector::DisplayTubeRewardNormalItemEffect(int cell, const ItemIdsData& item) {
    static constexpr Vector2 BESIDE{110, 15};
    const Vector2 place = Coordinate::ToBlockPosition(cell);
    const auto effect = _normalItemEffects.Take(place);
    effect->Show(item);
    // The thing stays at its box for a second, then jumps, and goes back to its pool only after
    // the jump. The dot beside it has its own pool and timer and doesn't follow.
    effect->Invoke(SECONDS_SHOWN, [this, effect] { JumpToBaker(effect); });
    DisplayDot(place + BESIDE);
}

void EveryoneTubeEffector::DisplayDot(Vector2 place) {
    const auto dot = _dotEffects.Take(place);
    dot->transform->SetLocalScale(0.8f);
    dot->Display();
    dot->Invoke(EveryoneTubeItemDotEffect::SHOW_TIME, [this, dot] { _dotEffects.Return(dot); });
}

void EveryoneTubeEffector::JumpToBaker(const Ref<EveryoneTubeNormalItemEffect>& effect) {
    static constexpr float SPEED = 1000;  // units a second
    // Read when the jump begins, not when the thing appeared, so it aims at where the baker is
    // now.
    Vector3 baker = TubeRace()->GetPibboSpinePosition();
    baker.z = TubeEffectPool<EveryoneTubeNormalItemEffect>::DEPTH;
    const float seconds =
        (baker - effect->transform->Position()).Length() / SPEED;  // depth counts: the near ones hop too
    effect->JumpTo(baker, seconds);
    // Uses the same seconds as the jump, so the effect isn't taken back in mid-air. A path of 500
    // units takes half a second.
    effect->Invoke(seconds, [this, effect] { _normalItemEffects.Return(effect); });
}
