#include "puzzle/obstacles/ObstacleFactory.h"

#include <utility>

#include "engine/templates/Template.h"
#include "events/high_level/ZarUzuziDhield.h"
#include "puzzle/InGameManagerHandler.h"
#include "puzzle/obstacles/bubblewrap/BubbleWrap.h"
#include "puzzle/obstacles/bubblewrap/BubbleWrapData.h"
#include "puzzle/obstacles/bubblewrap/BubbleWrapEffect.h"
#include "puzzle/obstacles/locks/PretzelObject.h"
#include "puzzle/obstacles/locks/Stick.h"
#include "puzzle/obstacles/trams/TramTunnel.h"
#include "puzzle/stage/StageDataManager.h"

template <class T> static Ref<T> Make(const char* path, const Ref<Transform>& container) {
    const Ref<Template> original = Template::LoadFor<T>(path);
    return original ? original->Instantiate<T>(container.Get()) : nullptr;
}

template <class T> static Ref<T> Pop(std::vector<Ref<T>>& pool, const char* path, const Ref<Transform>& container) {
    while (!pool.empty()) {
        const Ref<T> object = pool.back();
        pool.pop_back();
        if (object) return object;
    }
    return Make<T>(path, container);
}

template <class T> static void Park(std::vector<Ref<T>>& pool, const Ref<T>& object, const Ref<Transform>& container) {
    if (!object) return;
    object->Clear();
    object->transform->SetParent(container.Get(), Transform::EKeep::LOCAL);
    object->gameObject->SetActive(false);
    pool.push_back(object);
}

// Those that a stage which is left for good doesn't need any more.
template <class T>
static void ParkOrDestroy(std::vector<Ref<T>>& pool, const Ref<T>& object, const Ref<Transform>& container) {
    if (!InGameManagerHandler::it().DestroyRequired()) Park(pool, object, container);
    else if (object) GameObject::Destroy(object->gameObject);
}

template <class T>
static void Preload(std::vector<Ref<T>>& pool, int count, const char* path, const Ref<Transform>& container) {
    while (int(pool.size()) < count) {
        const Ref<T> object = Make<T>(path, container);
        if (!object) return;
        Park(pool, object, container);
    }
}

void ObstacleFactory::Init(Ref<Transform> container) {
    _container = container;
    const ObstacleData& data = StageDataManager::it().stageData.obstacleData;
    if (data.HasBubbleWrapData()) PreloadBubbleWraps(data.BubbleWrapDatas());
}

void ObstacleFactory::PreloadBubbleWraps(const std::vector<BubbleWrapData>& sheets) {
    int count = 0;
    for (const BubbleWrapData& sheet : sheets) count += sheet.Count();
    Preload(_bubbleWrap, count, BUBBLE_WRAP_PATH, _container);
    Preload(_bubbleWrapEffects, BUBBLE_WRAP_EFFCT_PRELOAD_COUNT, BUBBLE_WRAP_EFFECT_PATH, _container);
}

void ObstacleFactory::PreloadZarUzuziDhields(int count) {
    Preload(_zarUzuziDhields, count, ICY_NIGHT_SHIELD_PATH, _container);
}

Ref<Stick> ObstacleFactory::GetStick() {
    const Ref<Stick> stick = Pop(_stickPool, STICK_PATH, _container);
    if (!stick) return nullptr;
    stick->transform->SetLocalScale(1);
    stick->gameObject->SetActive(true);
    return stick;
}

Ref<PretzelObject> ObstacleFactory::GetPretzel() { return Pop(_pretzelPool, PRETZEL_PATH, _container); }
Ref<TramTunnel> ObstacleFactory::GetTunnel() { return Pop(_tramTunnel, TramTunnel::PREFAB_PATH, _container); }
Ref<BubbleWrap> ObstacleFactory::GetBubbleWrap() { return Pop(_bubbleWrap, BUBBLE_WRAP_PATH, _container); }
Ref<BubbleWrapEffect> ObstacleFactory::GetBubbleWrapEffect() {
    return Pop(_bubbleWrapEffects, BUBBLE_WRAP_EFFECT_PATH, _container);
}
Ref<ZarUzuziDhield> ObstacleFactory::GetZarUzuziDhield() {
    return Pop(_zarUzuziDhields, ICY_NIGHT_SHIELD_PATH, _container);
}

void ObstacleFactory::PushStick(Ref<Stick> stick) { ParkOrDestroy(_stickPool, stick, _container); }
void ObstacleFactory::PushPretzel(Ref<PretzelObject> pretzel) { ParkOrDestroy(_pretzelPool, pretzel, _container); }
void ObstacleFactory::PushTunnel(Ref<TramTunnel> tunnel) { ParkOrDestroy(_tramTunnel, tunnel, _container); }
void ObstacleFactory::PushBubbleWrap(Ref<BubbleWrap> wrap) { ParkOrDestroy(_bubbleWrap, wrap, _container); }
void ObstacleFactory::PushBubbleWrapEffect(Ref<BubbleWrapEffect> effect) {
    Park(_bubbleWrapEffects, effect, _container);
}
void ObstacleFactory::PushZarUzuziDhield(Ref<ZarUzuziDhield> shield) { Park(_zarUzuziDhields, shield, _container); }

void ObstacleFactory::ReleasePool() {
    const auto destroy = [](auto&... pools) {
        const auto empty = [](auto& pool) {
            for (const auto& object : std::exchange(pool, {}))
                if (object) GameObject::Destroy(object->gameObject);
        };
        (empty(pools), ...);
    };
    destroy(_stickPool, _pretzelPool, _tramTunnel, _bubbleWrap, _bubbleWrapEffects, _zarUzuziDhields);
}
