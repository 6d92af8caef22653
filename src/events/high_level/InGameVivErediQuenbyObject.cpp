#include "events/high_level/InGameVivErediQuenbyObject.h"

#include <algorithm>
#include <utility>

#include "core/GameConfig.h"
#include "core/routines/WaitForSignal.h"
#include "data/model/ServerModel.h"
#include "data/statics/Setting.h"
#include "engine/Log.h"
#include "engine/motion/Skeleton.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/templates/Template.h"
#include "engine/values/Fields.h"
#include "engine/values/Random.h"
#include "engine/values/Text.h"
#include "events/high_level/InGameVivErediAxEffect.h"
#include "events/high_level/InGameVivErediAxTargetFinder.h"
#include "events/pizza/Pizza.h"
#include "events/pizza/PizzaDrone.h"
#include "puzzle/BoardConfig.h"
#include "puzzle/blocks/EBlockType.h"
#include "puzzle/blocks/effects/EffectLayer.h"
#include "puzzle/board/Coordinate.h"
#include "puzzle/board/LayerManager.h"
#include "sound/SoundManager.h"
#include "stage/InGameInitialMotionHandler.h"
#include "stage/events/InGameSupportBlockTargeter.h"
#include "stage/items/InGameItemManager.h"
#include "stage/records/InGameDataManager.h"

COMPONENT(InGameVivErediQuenbyObject);

void InGameVivErediQuenbyObject::Describe(Fields& field) { FIELDS(field, _skeleton); }

Ref<InGameVivErediQuenbyObject> InGameVivErediQuenbyObject::Create() {
    return Template::LoadFor<InGameVivErediQuenbyObject>(PREFAB_PATH)->Instantiate<InGameVivErediQuenbyObject>();
}

Routine InGameVivErediQuenbyObject::Co_Act(Ref<InGameInitialMotionHandler> opening, EAction action) {
    const auto quenby = Create();
    opening->Keep(quenby->gameObject);
    quenby->Init();
    WaitForSignal shown;
    float secondsLeft = 0;
    quenby->Show(action, [shown, &secondsLeft](float seconds) {
        secondsLeft = seconds;
        shown.Signal();
    });
    co_await shown.Wait();
    co_await Seconds(secondsLeft);
}

void InGameVivErediQuenbyObject::Init() {
    transform->SetParent(LayerManager::it().EffectLayer()->CanvasEffectLayerRB().Get(), Transform::EKeep::LOCAL);
    _skeleton->gameObject->SetActive(false);
    _skeleton->RequireEvent("throw");
}

void InGameVivErediQuenbyObject::Show(EAction action, std::function<void(float)> onShown) {
    const bool isPizza = action == EAction::pizza;
    transform->SetLocalPosition({-110, -10, 0});
    _skeleton->gameObject->SetActive(true);
    _skeleton->Play(
        isPizza ? "pizza" : "axe", false,
        [this, onShown = std::move(onShown)](const std::string&) { EndShow(onShown); },
        [this, isPizza](const std::string&) {
            if (isPizza) StartRoutine(ThrowPizzaDrone());
            else ThrowAx();
        });
    if (isPizza) SoundManager::Instance().PlaySFX("pizza_iceremote");
}

// Only her figure is hidden: the object still has things in the air.
void InGameVivErediQuenbyObject::EndShow(std::function<void(float)> onShown) {
    _skeleton->Clear();
    _skeleton->gameObject->SetActive(false);
    onShown(SECONDS_AFTER_ACTION);
}

void InGameVivErediQuenbyObject::OnDestroy() {
    for (const auto& ax : std::exchange(_axeList, {}))
        if (ax) GameObject::Destroy(ax->gameObject);
    for (const auto& drone : std::exchange(_pizzaList, {}))
        if (drone) GameObject::Destroy(drone->gameObject);
}

float InGameVivErediQuenbyObject::FlightTime(Vector2 from, Vector2 to) {
    constexpr float CELLS_A_SECOND = 10, SHORTEST = 0.2f, LONGEST = 0.7f;
    return std::clamp((to - from).Length() / GameConfig::BLOCK_WIDTH / CELLS_A_SECOND, SHORTEST, LONGEST);
}

// Hammers

// The hammers that Quenby throws after one win, two in a row, and so on
static constexpr Setting ICY_NIGHT_WIN_BONUS_AX_COUNT{"icy_night_win_bonus_ax_count", "1,2,3,4,5"};

int InGameVivErediQuenbyObject::GetAxCount() {
    constexpr int UNREADABLE = 3;
    const auto counts = Text::Split(ICY_NIGHT_WIN_BONUS_AX_COUNT(), ',');
    const int wins = std::clamp(InGameDataManager::it().GetWinningStreakCount(), 1, int(counts.size()));
    return Text::ParseInt(counts[size_t(wins - 1)]).value_or(UNREADABLE);
}

void InGameVivErediQuenbyObject::ThrowAx() {
    const std::vector<int> cells = InGameVivErediAxTargetFinder().Find(GetAxCount());
    if (cells.empty()) return;
    const Vector2 from = Vector2(transform->Position()) + Vector2(-170, 120);
    for (const int cell : cells) {
        const Vector2 to =
            Coordinate::ToBlockPosition(cell) + Vector2(GameConfig::BLOCK_WIDTH, GameConfig::BLOCK_HEIGHT);
        const float seconds = FlightTime(from, to);
        if (const auto ax = InGameVivErediAxEffect::Create()) {
            _axeList.push_back(ax);
            ax->Display(from, to, seconds);
        }
        StartRoutine(Co_WaitAndAttack(cell, seconds));
    }
    SoundManager::Instance().PlaySFX("Ingame_AxeThrowing");
}

// An earlier hammer may have moved something into the cell that no hammer hits.
Routine InGameVivErediQuenbyObject::Co_WaitAndAttack(int cell, float seconds) {
    constexpr float SWING_BEGINS = 0.05f;  // seconds before the hammer arrives
    co_await Seconds(seconds - SWING_BEGINS);
    if (InGameItemManager::CheckRemovableByRemoveAtItem(cell)) InGameItemManager::it().DisplayAxItem(cell, 1, true);
}

// Drones

Routine InGameVivErediQuenbyObject::ThrowPizzaDrone() {
    constexpr float SECONDS_BETWEEN_DRONES = 0.1f;
    const EventHelper::Pizza::Load load =
        GameConfig::IsTester() ? EventHelper::Pizza::Load{3, 3} : EventHelper::Pizza::It().GetLoad();
    const std::vector<int> cells = InGameSupportBlockTargeter().Find(load.pizzas + load.propellers);
    if (cells.empty()) {
        if (load.pizzas + load.propellers > 0)
            Log::Error(
                Text::Format("There is no place to install PizzaDrone : {0}", ServerModel::Instance().currentStage()));
        co_return;
    }

    const Vector2 from = Vector2(transform->Position()) + Vector2(300, float(Random::Int(400, 600)));
    for (int i = 0; i < int(cells.size()); ++i) {
        const int cell = cells[size_t(i)];
        if (const auto drone = PizzaDrone::Create()) {
            const Vector2 to = Coordinate::ToBlockPosition(cell) + Vector2(0, GameConfig::BLOCK_HEIGHT);
            _pizzaList.push_back(drone);
            drone->SetItem(cell, i < load.pizzas ? EBlockType::SPECIAL_PIZZA : EBlockType::SPECIAL_CROSS);
            drone->Display(from, to, FlightTime(from, to));
        }
        co_await Seconds(SECONDS_BETWEEN_DRONES);
    }
}
