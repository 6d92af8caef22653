/*
 * Does a fixed piece of work whose usual time is known, to tell how slow the machine is at the
 * moment. DoOnce() updates thousands of scattered objects and looks up names in a map, all in one
 * scene that is built at its first call. It runs both as a benchmark beside the others and in
 * Slowness(), which times it directly.
 */
#include "KnownWork.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <ctime>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "Figure.h"

namespace {

// As objects of a scene: scattered over the heap, each with a virtual call and some arithmetic.
struct Thing {
    explicit Thing(float x) : x(x) {}
    virtual ~Thing() = default;
    virtual void Update(float seconds) {
        // The pull is always towards zero and the speed fades, so things swing around it and the
        // numbers stay small however often this runs.
        speed = speed * 0.99f + (x > 0 ? -seconds : seconds);
        x += speed * seconds;
    }
    float x, speed = 0;
    std::array<char, 200> rest{};
};

struct HeavyThing : Thing {
    using Thing::Thing;
    void Update(float seconds) override {
        Thing::Update(seconds / 2);
        Thing::Update(seconds / 2);
    }
};

struct Scene {
    Scene() {
        for (int i = 0; i < 4000; ++i) {
            // Scrambles the order: things 0, 1 and 2 get 0, 919 and 838.
            const auto x = float(i * 7919 % 1000);
            things.push_back(i % 3 ? std::make_unique<Thing>(x) : std::make_unique<HeavyThing>(x));
            // 31 shares no factor with 4,000, so each number comes once and there are 4,000
            // different names. That is why at() in DoOnce() finds every name it asks for.
            names["thing" + std::to_string(i * 31 % 4000)] = i;
        }
        // Sorted by place, neighbours in the list are no longer neighbours in the order they were
        // allocated, so walking the list jumps around in memory.
        std::ranges::sort(things, {}, [](const auto& thing) { return thing->x; });
    }
    std::vector<std::unique_ptr<Thing>> things;
    std::map<std::string, int> names;
};

}  // namespace

static void DoOnce() {
    static Scene scene;
    for (const auto& thing : scene.things) thing->Update(0.01f);
    int sum = 0;
    for (int i = 0; i < 200; ++i) sum += scene.names.at("thing" + std::to_string(i * 17 % 4000));
    benchmark::DoNotOptimize(sum);
}

static void DoKnownWork(benchmark::State& state) {
    for (auto _ : state) DoOnce();
}
BENCHMARK(DoKnownWork);

// The fastest of some turns
double KnownWork::Slowness() {
    constexpr int TURNS = 20, TIMES = 100;
    double fastest = INFINITY;
    for (int turn = 0; turn < TURNS; ++turn) {
        const std::clock_t start = std::clock();
        for (int i = 0; i < TIMES; ++i) DoOnce();
        // The processor time of one DoOnce() in microseconds, averaged over 100. A first turn that
        // still has to build the scene is slower and drops out of the minimum. A fastest turn of
        // 100 against the usual 50 gives a slowness of 2.
        fastest = std::min(fastest, 1e6 * double(std::clock() - start) / CLOCKS_PER_SEC / TIMES);
    }
    return fastest / USUAL_MICROSECONDS;
}
