/*
 * Answers from pairs of remaining-turn counts whether a turn is wet and whether the weather
 * changes on it. The count falls as the stage goes on: with the pair 10 and 7, rain starts at 10,
 * still falls at 7 and has ended at 6. Either number may come first, since the checks sort them.
 */
#include "puzzle/obstacles/weather/WeatherData.h"

#include <algorithm>

#include "puzzle/stage/StageDataManager.h"
#include "stage/InGameController.h"
#include "stage/InGameTurnCounter.h"

bool WeatherData::IsRainingOn(int turn) const {
    return std::ranges::any_of(_rainyTurns, [turn](Turns rain) {
        return turn >= std::min(rain.first, rain.second) && turn <= std::max(rain.first, rain.second);
    });
}

bool WeatherData::IsRainingFromFirst() const { return IsRainingOn(StageDataManager::it().stageData.turnCount); }

bool WeatherData::IsRainingNow() const {
    const Ref<InGameTurnCounter>& turns = InGameController::Instance().TurnCounter();
    // While there is no turn counter, it counts as dry.
    return turns && IsRainingOn(turns->RemainTurn());
}

bool WeatherData::IsRainStartingTurn(int turn) const {
    return std::ranges::any_of(_rainyTurns, [turn](Turns rain) { return turn == std::max(rain.first, rain.second); });
}

bool WeatherData::IsRainEndingTurn(int turn) const {
    return std::ranges::any_of(_rainyTurns,
                               [turn](Turns rain) { return turn + 1 == std::min(rain.first, rain.second); });
}

// All pairs stand in one list.
void WeatherData::DecodeFromCustomData(const Json& json) {
    const Json turns = json["rainy_turn"];
    // A last number without a partner is left out: 10, 7, 3 gives only the pair 10 and 7.
    for (int i = 0; i + 1 < turns.Count(); i += 2) _rainyTurns.emplace_back(turns[i].AsInt(), turns[i + 1].AsInt());
}

void WeatherData::EncodeToCustomData(Json& json) const {
    Json turns = Json::Array();
    for (const auto& [from, to] : _rainyTurns) turns.Add(from).Add(to);
    if (HasRainyTurn()) json.Set("rainy_turn", turns);
}
