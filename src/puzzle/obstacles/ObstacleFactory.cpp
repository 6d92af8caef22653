/*
 * Keeps one pool per kind of object that the obstacle layer shows, and hands objects out and takes
 * them back by thin forwarding calls. Init gives the pools their container and fills those for
 * bubble wrap in advance when the stage has such data; ReleasePool empties them.
 */
#include "puzzle/obstacles/ObstacleFactory.h"

#include "events/high_level/ZarUzuziDhield.h"
#include "puzzle/obstacles/bubblewrap/BubbleWrap.h"
#include "puzzle/obstacles/bubblewrap/BubbleWrapData.h"
#include "puzzle/obstacles/bubblewrap/BubbleWrapEffect.h"
#include "puzzle/obstacles/locks/PretzelObject.h"
#include "puzzle/obstacles/locks/Stick.h"
#include "puzzle/obstacles/trams/TramTunnel.h"
#include "puzzle/stage/StageDataManager.h"

void ObstacleFactory::Init(Ref<Transform> container) {
    // The pools are of different types, so a fold over a parameter pack stands in for a loop. A
    // new pool has to be named both here and in ReleasePool.
    const auto init = [&container](auto&... pools) { (pools.Init(*container), ...); };
    init(_stickPool, _pretzelPool, _tramTunnel, _bubbleWrap, _bubbleWrapEffects, _zarUzuziDhields);
    const ObstacleData& data = StageDataManager::it().stageData.obstacleData;
    // Comes after the pools have their container, since preloading already makes objects.
    if (data.HasBubbleWrapData()) PreloadBubbleWraps(data.BubbleWrapDatas());
}

// One preload covers the whole stage: sheets with counts of 4 and 6 ask for 10 wraps at once. The
// number of effects is fixed and doesn't grow with the sheets.
void ObstacleFactory::PreloadBubbleWraps(const std::vector<BubbleWrapData>& sheets) {
    int count = 0;
    for (const BubbleWrapData& sheet : sheets) count += sheet.Count();
    _bubbleWrap.Preload(size_t(count));
    _bubbleWrapEffects.Preload(BUBBLE_WRAP_EFFCT_PRELOAD_COUNT);
}

void ObstacleFactory::PreloadZarUzuziDhields(int count) { _zarUzuziDhields.Preload(size_t(count)); }

Ref<Stick> ObstacleFactory::GetStick() { return _stickPool.GetObject(); }
Ref<PretzelObject> ObstacleFactory::GetPretzel() { return _pretzelPool.GetObject(); }
Ref<TramTunnel> ObstacleFactory::GetTunnel() { return _tramTunnel.GetObject(); }
Ref<BubbleWrap> ObstacleFactory::GetBubbleWrap() { return _bubbleWrap.GetObject(); }
Ref<BubbleWrapEffect> ObstacleFactory::GetBubbleWrapEffect() { return _bubbleWrapEffects.GetObject(); }
Ref<ZarUzuziDhield> ObstacleFactory::GetZarUzuziDhield() { return _zarUzuziDhields.GetObject(); }

void ObstacleFactory::PushStick(Ref<Stick> stick) { _stickPool.Push(stick); }
void ObstacleFactory::PushPretzel(Ref<PretzelObject> pretzel) { _pretzelPool.Push(pretzel); }
void ObstacleFactory::PushTunnel(Ref<TramTunnel> tunnel) { _tramTunnel.Push(tunnel); }
void ObstacleFactory::PushBubbleWrap(Ref<BubbleWrap> wrap) { _bubbleWrap.Push(wrap); }
void ObstacleFactory::PushBubbleWrapEffect(Ref<BubbleWrapEffect> effect) { _bubbleWrapEffects.Keep(effect); }
void ObstacleFactory::PushZarUzuziDhield(Ref<ZarUzuziDhield> shield) { _zarUzuziDhields.Keep(shield); }

void ObstacleFactory::ReleasePool() {
    const auto release = [](auto&... pools) { (pools.ReleasePool(), ...); };
    release(_stickPool, _pretzelPool, _tramTunnel, _bubbleWrap, _bubbleWrapEffects, _zarUzuziDhields);
}
