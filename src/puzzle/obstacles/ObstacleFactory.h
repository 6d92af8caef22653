#pragma once

#include <vector>

#include "puzzle/StagePool.h"

class BubbleWrap;
class BubbleWrapEffect;
class PretzelObject;
class Stick;
class TramTunnel;
class ZarUzuziDhield;
struct BubbleWrapData;

// Makes what the obstacle layer shows, and keeps it for the next time. Whoever takes an object sets it up.
class ObstacleFactory {
public:
    void Init(Ref<Transform> container);  // for the stage at hand; what is pooled waits in the container
    void PreloadBubbleWraps(const std::vector<BubbleWrapData>& sheets);
    void PreloadZarUzuziDhields(int count);

    Ref<Stick> GetStick();
    Ref<PretzelObject> GetPretzel();
    Ref<TramTunnel> GetTunnel();
    Ref<BubbleWrap> GetBubbleWrap();
    Ref<BubbleWrapEffect> GetBubbleWrapEffect();
    Ref<ZarUzuziDhield> GetZarUzuziDhield();

    void PushStick(Ref<Stick> stick);
    void PushPretzel(Ref<PretzelObject> pretzel);
    void PushTunnel(Ref<TramTunnel> tunnel);
    void PushBubbleWrap(Ref<BubbleWrap> wrap);
    void PushBubbleWrapEffect(Ref<BubbleWrapEffect> effect);
    void PushZarUzuziDhield(Ref<ZarUzuziDhield> shield);

    void ReleasePool();  // destroys what is pooled

    static constexpr size_t BUBBLE_WRAP_EFFCT_PRELOAD_COUNT = 5;

private:
    StagePool<Stick> _stickPool{"Prefabs/Ingame/Stick"};
    StagePool<PretzelObject> _pretzelPool{"Prefabs/Effects/InGame/MissionObjects/PretzelObject/PretzelObject"};
    StagePool<TramTunnel> _tramTunnel{"Prefabs/Effects/InGame/MissionObjects/TramObject/TramTunnel"};
    StagePool<BubbleWrap> _bubbleWrap{"Prefabs/Effects/InGame/MissionObjects/BubbleWrapObject/BubbleWrap"};
    StagePool<BubbleWrapEffect> _bubbleWrapEffects{
        "Prefabs/Effects/InGame/MissionObjects/BubbleWrapObject/BubbleWrapEffect"};
    StagePool<ZarUzuziDhield> _zarUzuziDhields{
        "Prefabs/Effects/InGame/MissionObjects/ZarUzuziDhieldObject/ZarUzuziDhield"};
};
