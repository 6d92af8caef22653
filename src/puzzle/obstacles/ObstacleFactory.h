#pragma once

#include <vector>

#include "engine/objects/Component.h"

class BubbleWrap;
class BubbleWrapEffect;
class PretzelObject;
class Stick;
class TramTunnel;
class ZarUzuziDhield;
struct BubbleWrapData;

// Makes what the obstacle layer shows, and keeps it for the next time. Nothing is switched on or placed but sticks: who
// takes an object sets it up.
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

    static constexpr int BUBBLE_WRAP_EFFCT_PRELOAD_COUNT = 5;
    static constexpr const char* STICK_PATH = "Prefabs/Ingame/Stick";
    static constexpr const char* PRETZEL_PATH = "Prefabs/Effects/InGame/MissionObjects/PretzelObject/PretzelObject";
    static constexpr const char* BUBBLE_WRAP_PATH = "Prefabs/Effects/InGame/MissionObjects/BubbleWrapObject/BubbleWrap";
    static constexpr const char* BUBBLE_WRAP_EFFECT_PATH =
        "Prefabs/Effects/InGame/MissionObjects/BubbleWrapObject/BubbleWrapEffect";
    static constexpr const char* ICY_NIGHT_SHIELD_PATH =
        "Prefabs/Effects/InGame/MissionObjects/ZarUzuziDhieldObject/ZarUzuziDhield";

private:
    template <class T> using Pool = std::vector<Ref<T>>;  // a stack

    Ref<Transform> _container;
    Pool<Stick> _stickPool;
    Pool<PretzelObject> _pretzelPool;
    Pool<TramTunnel> _tramTunnel;
    Pool<BubbleWrap> _bubbleWrap;
    Pool<BubbleWrapEffect> _bubbleWrapEffects;
    Pool<ZarUzuziDhield> _zarUzuziDhields;
};
