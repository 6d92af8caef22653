#pragma once

#include <utility>
#include <vector>

#include "engine/Json.h"

// The turns in which it rains, counted by the turns that remain: from the first of a pair down to the second.
class WeatherData {
public:
    bool HasRainyTurn() const { return !_rainyTurns.empty(); }
    bool IsRainingFromFirst() const { return false; }

    void Import(const Json& json) {
        const Json turns = json["rainy_turn"];
        for (int i = 0; i + 1 < turns.Count(); i += 2) _rainyTurns.emplace_back(turns[i].AsInt(), turns[i + 1].AsInt());
    }
    Json Export() const {
        Json json = Json::Object();
        Json turns = Json::Array();
        for (auto [from, to] : _rainyTurns) turns.Add(from).Add(to);
        if (HasRainyTurn()) json.Set("rainy_turn", turns);
        return json;
    }

private:
    std::vector<std::pair<int, int>> _rainyTurns;
};
