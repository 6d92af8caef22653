#include "puzzle/stage/GravityEffectData.h"

#include <utility>

#include "puzzle/stage/StageLists.h"

void GravityEffectData::AddStartingIndex(int cell) { StageLists::AddOnce(_startingIndice, cell); }

void GravityEffectData::AddAtoBIndex(int from, int to) {
    Jump* jump = StageLists::FindFirst(_aToBIndice, [from](const Jump& known) { return known.from == from; });
    if (!jump) jump = &_aToBIndice.emplace_back(Jump{from, {}});
    StageLists::AddOnce(jump->to, to);
}

void GravityEffectData::DecodeFromCustomData(const Json&) {
    for (const int cell : std::exchange(_startingIndice, {})) AddStartingIndex(cell);
    for (const Jump& jump : std::exchange(_aToBIndice, {}))
        for (const int to : jump.to) AddAtoBIndex(jump.from, to);
}

// Jumps alone show nothing.
void GravityEffectData::EncodeToCustomData(Json& json) const {
    if (!HasEffectData()) json = Json::Object();
}
