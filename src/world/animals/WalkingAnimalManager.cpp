/*
 * Loads a pool for each kind in the map data, then lets a timer pick one of them at random and try
 * to bring out an animal. The timer starts anew before the attempt, so a pick that comes to
 * nothing costs a whole wait. As _idleTime begins at 0, the first step of more than 0 seconds
 * already tries.
 */
#include "world/animals/WalkingAnimalManager.h"

#include "assets/AssetbundleUrlExtension.h"
#include "assets/WorldMapAssetBundleManager.h"
#include "engine/Log.h"
#include "engine/values/Random.h"
#include "world/animals/walking/WalkingAnimal.h"
#include "world/map/MapData.h"

WalkingAnimalManager::WalkingAnimalManager(Ref<Transform> container, Ref<Transform> /*poolContainer*/,
                                           Ref<MapData> data) {
    for (const auto& [type, places] : data->AnimalData()) Load(type, container);
}

void WalkingAnimalManager::Load(EWalkingAnimalType type, Ref<Transform> container) {
    // The names must follow the order of EWalkingAnimalType. UNKNOWN has no entry, so it has to be
    // turned away before the lookup.
    static constexpr const char* TEMPLATES[] = {"Deer1", "Raccoon1", "Mouse1", "Fish1", "Hedgehog1", "Frog1"};
    if (type == EWalkingAnimalType::UNKNOWN) return Log::Error("UNKNOWN NOT EXIST1 (Asset Bundle, File)");
    const std::string name = TEMPLATES[int(type)];
    const auto plan =
        WorldMapAssetBundleManager::GetObject<Template>(AssetbundleUrlExtension::GetPath("world_object"), name);
    if (!plan) return Log::Warning("The bundle world_object has no animal " + name);
    _animalPool.push_back({type, {plan, container}});
}

void WalkingAnimalManager::AdvanceTime(float seconds) {
    if (_animalPool.empty()) return;
    _timeSinceLastAppearance += seconds;
    if (_timeSinceLastAppearance <= _idleTime) return;
    _timeSinceLastAppearance = 0;
    _idleTime = Random::Float(SHORTEST_WAIT, LONGEST_WAIT);

    // This stays inside the list only because Random::Int leaves out its upper bound; an empty
    // list has returned above.
    const auto kind = _animalPool.begin() + Random::Int(0, int(_animalPool.size()));
    if (kind->animals.ActiveCount() >= ACTIVE_COUNT) return;
    const AnimalData::Position place = AnimalData::GetRandomPosition(kind->type);
    // A default position means that the kind has no place to appear. None of its animals is out
    // here, as the count was checked above, so erasing the pool strands nobody.
    if (place == AnimalData::Position()) {
        kind->animals.Clear();
        _animalPool.erase(kind);
    } else if (const auto animal = kind->animals.CreateObject()) {
        animal->Init(kind->type, this);
        animal->Show(place);
    }
}

void WalkingAnimalManager::Release(WalkingAnimal& animal) {
    for (Kind& kind : _animalPool)
        if (kind.type == animal.GetAnimalType()) kind.animals.Release(animal);
}
