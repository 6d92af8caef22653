#include "puzzle/stage/ForeObjectData.h"

#include <utility>

#include "puzzle/obstacles/foreobjects/EForeObjType.h"
#include "puzzle/stage/StageLists.h"

void ForeObjectData::SetForeObjectType(int cell, int type) {
    if (type == EForeObjType::EMPTY) StageLists::RemoveAt(foreObjectTypes, cell);
    else CellType::Set(foreObjectTypes, cell, type);
}

void ForeObjectData::DecodeFromCustomData(const Json&) {
    for (const auto [cell, type] : std::exchange(foreObjectTypes, {})) SetForeObjectType(cell, type);
}
