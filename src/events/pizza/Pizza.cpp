#include "events/pizza/Pizza.h"

#include <algorithm>

#include "assets/loaders/BundleAsset.h"
#include "core/ExtensionMethod.h"
#include "data/model/UserFlagExtension.h"
#include "data/statics/Setting.h"
#include "data/statics/events/PermanentEvent.h"
#include "engine/drawing/Sprite.h"
#include "engine/values/Text.h"

namespace EventHelper {

static constexpr PlayerFlag<int> ROUND_OF_STAGE{"pizza_dirty"};  // in which the player is; -1 for none

int Pizza::GetGauge() const {
    const auto round = RoundOfStage();
    return round ? GetBackupData(*round) : 0;
}

// What the drone brings with each power, as pizzas:propellers: "{1:0},{1:2}"
static constexpr Setting PIZZA_DRON_SET{"pizza_dron_set", "{1:0},{1:2},{2:2},{2:4},{3:4}"};

std::vector<Pizza::Load> Pizza::Loads() {
    using ExtensionMethod::IntValue;
    const std::string setting = PIZZA_DRON_SET();
    std::vector<Load> loads;
    for (const std::string& entry : Text::Split(setting, ',')) {
        const auto parts = Text::Split(Text::Trim(Text::Trim(entry), "{}"), ':');
        loads.push_back({std::max(0, IntValue(parts[0])), parts.size() < 2 ? 0 : std::max(0, IntValue(parts[1]))});
    }
    return loads;
}

int Pizza::LevelOf(int gauge) {
    constexpr int LAST_LEVEL = 4;  // the drone has no more looks
    return std::clamp(gauge, 0, std::min(LAST_LEVEL, int(Loads().size()) - 1));
}

Ref<Sprite> Pizza::DronePicture(int level) {
    return BundleAsset<Sprite>(FACTS.bundle, Text::Format("drone_{0}", level + 1));
}

bool Pizza::IsPowerDirty(int round) const { return ROUND_OF_STAGE.Get(-1) == round; }

void Pizza::SetPowerDirty(int round) { ROUND_OF_STAGE.Set(round); }

// A stage that began before the round doesn't count.
std::optional<ClearReward> Pizza::UpdateClear(Json&, bool) {
    const auto round = RoundOfStage();
    if (!round || !IsPowerDirty(*round)) return std::nullopt;
    SetBackupData(*round, GetBackupData(*round) + 1);
    SetPowerDirty(-1);
    return std::nullopt;
}

void Pizza::UpdateFail(Json&, bool) {
    const auto round = RoundOfStage();
    if (!round) return;
    SetBackupData(*round, 0);
    SetPowerDirty(-1);
}

// The game has ended in the middle of a stage: that one is lost. The flags find their way to the server by themselves.
Routine Pizza::Co_CheckEvent(FlowStatus, std::function<bool()>) {
    const auto rounds = Running();
    if (rounds.empty() || !IsPowerDirty(rounds.front()->subevent_id)) co_return;
    Json flagsOnly = Json::Array();
    UpdateFail(flagsOnly, true);
}

}  // namespace EventHelper
