/*
 * Keeps finished effects in one stack for each template path and hands them out again, so that a
 * new one is made only when the stack has none left. Play takes an effect from its stack or
 * creates it, sets it up and lists it in _activeEffects. ReturnPool goes the other way: off that
 * list, cleared, marked as pooled and pushed under its own prefabPath. Clear sends back what is
 * still active at the end of a stage, or destroys the idle ones when the manager asks for
 * destruction.
 */
#include "puzzle/blocks/effects/EffectPool.h"

#include <string>
#include <utility>

#include "engine/Log.h"
#include "engine/Single.h"
#include "engine/files/Resources.h"
#include "puzzle/InGameManagerHandler.h"
#include "puzzle/InGameObjectPoolManager.h"
#include "puzzle/blocks/StandInFigure.h"

EffectPool& EffectPool::it() { return Single<EffectPool>(); }

// Entries whose object is gone are erased first, or they would count as stock. With a count of 10
// and 4 idle, 6 are made: five go straight to the stack and, for caching, the sixth is shown at
// OFF_SCREEN first. With enough in stock nothing is made or shown.
void EffectPool::Preload(PlayableEffect kind, int count, bool displayForCaching, float secondsToPool) {
    auto& idle = _effects[std::string(kind.path)];
    std::erase(idle, nullptr);
    const Ref<InGameObjectPool>& pool = InGameObjectPoolManager::it().Pool();
    for (int missing = count - int(idle.size()); missing > 0; --missing) {
        const Ref<EffectAnimation> effect = CreateEffect(kind, pool ? pool->Effects().Get() : nullptr);
        if (!effect) return;
        if (missing > 1 || !displayForCaching) {
            Push(*effect);
        } else {
            effect->transform->SetLocalPosition(OFF_SCREEN);
            effect->SetStateName("");
            effect->StartRoutine(Co_WaitAndPushPool(effect, secondsToPool));
        }
    }
}

// The effect comes by value, because the routine goes on after its caller has returned and a
// reference could dangle by then.
Routine EffectPool::Co_WaitAndPushPool(Ref<EffectAnimation> effect, float seconds) {
    co_await Seconds(seconds);
    effect->EndFrame();
}

Ref<EffectAnimation> EffectPool::Play(PlayableEffect kind, Transform& parent, Vector3 position, std::string_view state,
                                      int degrees, Callback onEnd, OnEvent onEvent) {
    Ref<EffectAnimation> effect = Pop(kind);
    if (!effect) effect = CreateEffect(kind, &parent);
    if (!effect) return nullptr;

    // The parent changes before the position is set, since the position is meant within the new
    // parent.
    effect->transform->SetParent(&parent, Transform::EKeep::LOCAL);
    effect->transform->SetLocalPosition(position);
    // Neither 0 nor UPRIGHT (-1) touches the rotation; 90 sets it. zRotation then records the
    // angle in both cases.
    effect->isRotate = degrees != 0 && degrees != UPRIGHT;
    if (effect->isRotate) effect->transform->SetLocalRotation(float(degrees));
    effect->zRotation = effect->transform->LocalRotation();
    effect->callback = std::move(onEnd);
    effect->onEvent = std::move(onEvent);
    // Trails are cleared after the move, otherwise a reused effect could draw a streak from its
    // last place to this one.
    effect->ClearTrails();
    effect->SetStateName(state);
    _activeEffects.push_back(effect);
    return effect;
}

Ref<EffectAnimation> EffectPool::Play(PlayableEffect kind, int maxLoopCount, Transform& parent, Vector3 position,
                                      std::string_view state, int degrees, Callback onEnd, OnEvent onEvent) {
    const auto effect = Play(kind, parent, position, state, degrees, std::move(onEnd), std::move(onEvent));
    if (effect) effect->maxLoopCount = maxLoopCount;
    return effect;
}

// This one isn't entered in _activeEffects, so Clear doesn't send it back; the caller has to.
Ref<EffectAnimation> EffectPool::GetEffect(PlayableEffect kind) {
    const Ref<EffectAnimation> effect = Pop(kind);
    return effect ? effect : CreateEffect(kind, nullptr);
}

// What was destroyed with its scene is skipped.
Ref<EffectAnimation> EffectPool::Pop(PlayableEffect kind) {
    // The map compares with std::less<>, so the path is looked up without building a string, and
    // an unknown kind leaves no empty stack behind.
    const auto found = _effects.find(kind.path);
    if (found == _effects.end()) return nullptr;
    for (auto& idle = found->second; !idle.empty();) {
        const Ref<EffectAnimation> effect = idle.back();
        idle.pop_back();
        if (!effect) continue;
        effect->BeginUse();
        return effect;
    }
    return nullptr;
}

Ref<EffectAnimation> EffectPool::CreateEffect(PlayableEffect kind, Transform* parent) {
    if (kind.path.empty()) {
        Log::Info("Not defined type");
        return nullptr;
    }
    const auto object = StandInFigure::LoadOrMake(kind.path, "EffectAnimation")->Instantiate(parent);
    const auto effect = object ? object->GetComponent<EffectAnimation>() : nullptr;
    if (!effect) {
        Log::Error("Effect doesn't have EffectAnimation - prefab path : " + std::string(kind.path));
        // An instance without the component can't be used or pooled, so it doesn't stay in the
        // scene.
        GameObject::Destroy(object);
        return nullptr;
    }
    effect->SetType(kind.type);
    // Push files the effect under this path, so it must be the same key that Pop looks up.
    effect->prefabPath = kind.path;
    return effect;
}

void EffectPool::ReturnPool(Ref<EffectAnimation> effect) {
    // Pushed twice, one effect would lie in its stack twice and be given to two callers at once.
    if (!effect || effect->_isPooled) return;
    RemoveActiveEffect(effect);
    effect->Clear();
    Push(*effect);
    InGameObjectPoolManager::it().SetContainer(*effect->gameObject, InGameObjectPoolManager::EFFECTS);
}

void EffectPool::Push(EffectAnimation& effect) {
    effect._isPooled = true;
    effect.gameObject->SetActive(false);
    _effects[effect.prefabPath].push_back(&effect);
}

void EffectPool::DestroyEffect(Ref<EffectAnimation> effect) {
    if (!effect) return;
    RemoveActiveEffect(effect);
    // Both callbacks are emptied before the object goes, so its end is reported to nobody.
    effect->callback = effect->onEvent = {};
    if (effect->isRemovingCashingData) Resources::Unload(Template::Load(effect->prefabPath));
    GameObject::Destroy(effect->gameObject);
}

void EffectPool::DestroyAll(bool removesCachedData) {
    // Each stack is swapped for an empty one before its effects are destroyed, so nothing can
    // change the list while it is walked.
    for (auto& [path, idle] : _effects)
        for (const Ref<EffectAnimation>& effect : std::exchange(idle, {})) {
            if (!effect) continue;
            effect->isRemovingCashingData = removesCachedData;
            DestroyEffect(effect);
        }
}

void EffectPool::Clear() {
    std::erase(_activeEffects, nullptr);
    if (InGameManagerHandler::it().DestroyRequired()) return DestroyAll(false);
    // ReturnPool erases from _activeEffects, so the loop runs over a list taken out of the member.
    for (const Ref<EffectAnimation>& effect : std::exchange(_activeEffects, {})) ReturnPool(effect);
}
