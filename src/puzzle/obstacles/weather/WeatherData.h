#pragma once

#include <utility>
#include <vector>

#include "engine/values/Fields.h"

// The turns in which it rains. Turns are named by how many remain, so rain starts on the larger number of its pair
// and ends after the smaller one.
class WeatherData {
public:
    using Turns = std::pair<int, int>;

    bool HasRainyTurn() const { return !_rainyTurns.empty(); }
    const std::vector<Turns>& RainyTurn() const { return _rainyTurns; }
    void SetRainyTurn(std::vector<Turns> turns) { _rainyTurns = std::move(turns); }

    bool IsRainingOn(int turn) const;
    bool IsRainingFromFirst() const;  // on the first turn of the stage that is being played
    bool IsRainingNow() const;
    bool IsRainStartingTurn(int turn) const;
    bool IsRainEndingTurn(int turn) const;  // the first dry one
    bool IsChangingWeather(int turn) const { return IsRainStartingTurn(turn) || IsRainEndingTurn(turn); }

    void Describe(Fields&) {}
    void DecodeFromCustomData(const Json& json);
    void EncodeToCustomData(Json& json) const;

private:
    std::vector<Turns> _rainyTurns;
};
