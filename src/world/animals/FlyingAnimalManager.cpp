/*
 * Fills the map with flying animals once, in the constructor, and then moves them. Each kind gets
 * a pool only if it has enough landing points and its template loads; the other entries of _pools
 * stay empty, which every method has to allow for. The points must be registered before the
 * construction, since the counts are not taken again. Each animal gets a pointer to this manager,
 * and its way out is Release.
 */
#include "world/animals/FlyingAnimalManager.h"

#include <algorithm>

#include "assets/AssetbundleUrlExtension.h"
#include "assets/WorldMapAssetBundleManager.h"
#include "data/statics/Setting.h"
#include "engine/Log.h"
#include "world/WorldMapManager.h"
#include "world/animals/LandingPointManager.h"
#include "world/animals/flying/FlyingAnimal.h"

namespace {

constexpr Setting BIRD_COUNT{"max_bird_count_worldmap", 5};            // birds over the map
constexpr Setting BUTTERFLY_COUNT{"max_butterfly_count_worldmap", 5};  // butterflies over the map
constexpr Setting SPARROW_COUNT{"max_sparrow_count_worldmap", 3};      // sparrows over the map

struct FlyingKind {
    EFlyingAnimalType type;
    const char* templateName;
    Setting<int> count;
};
constexpr FlyingKind FLYING_KINDS[] = {{EFlyingAnimalType::BIRD, "Bird1", BIRD_COUNT},
                                       {EFlyingAnimalType::BUTTERFLY, "Butterfly1", BUTTERFLY_COUNT},
                                       {EFlyingAnimalType::SPARROW, "Sparrow1", SPARROW_COUNT}};

int CountOf(const FlyingKind& kind) {
    const auto* points = WorldMapManager::Instance()->landingPointManager()->GetLandingPoints(kind.type);
    // With 4 points and a setting of 5 this gives 3, with one point 0, and with an empty list -1,
    // which the constructor skips like 0. The size becomes an int before the subtraction, as an
    // unsigned 0 would wrap round to a huge number.
    return points ? std::min(kind.count(), int(points->size()) - 1) : 0;
}

}  // namespace

FlyingAnimalManager::FlyingAnimalManager(Ref<Transform> container, Ref<Transform> /*poolContainer*/) {
    const std::string bundle = AssetbundleUrlExtension::GetPath("world_object");
    for (const FlyingKind& kind : FLYING_KINDS) {
        const int count = CountOf(kind);
        if (count <= 0) continue;
        const auto plan = WorldMapAssetBundleManager::GetObject<Template>(bundle, kind.templateName);
        if (!plan) continue;
        auto& pool = _pools[size_t(kind.type)].emplace(plan, container);
        for (int i = 0; i < count; ++i) {
            const auto animal = pool.CreateObject();
            if (!animal) {
                Log::Warning(std::string("The template ") + kind.templateName + " is no flying animal");
                // Another copy of the same template would fail too. CreateObject has already
                // destroyed this one.
                break;
            }
            animal->Init(kind.type, this);
        }
    }
}

void FlyingAnimalManager::AdvanceTime(float seconds) {
    for (const auto& pool : _pools)
        for (int i = 0; pool && i < pool->ActiveCount();) {
            // An animal may release itself during its own step, which shortens the list being
            // walked. If the second of three leaves, the third moves to index 1, so i must stay at
            // 1 or that animal would miss this frame.
            const int before = pool->ActiveCount();
            if (const auto animal = pool->Active()[size_t(i)]) animal->AdvanceTime(seconds);
            if (pool->ActiveCount() == before) ++i;  // else it has left, and the next one is in its place
        }
}

void FlyingAnimalManager::Release(FlyingAnimal& animal) {
    if (auto& pool = _pools[size_t(animal.GetAnimalType())]) pool->Release(animal);
}

void FlyingAnimalManager::Clear() {
    for (auto& pool : _pools) {
        if (pool) pool->Clear();
        pool.reset();
    }
}
