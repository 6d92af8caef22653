#pragma once

#include "engine/Single.h"
#include "puzzle/stage/StageData.h"

// The stage that is being played.
//
//   if (auto stage = StageFileImporter::ImportWithCompressedData(row.data))
//       StageDataManager::it().stageData = std::move(*stage);
class StageDataManager {
public:
    static StageDataManager& it() { return Single<StageDataManager>(); }

    StageData stageData;  // an empty stage until the first is loaded

    void Clear() { stageData.Clear(); }

    int GetBlockPlaceableIndiceCount() const;  // cells with a floor

    bool HasBlockPlantDataAt(int place) const { return stageData.HasBlockPlantData(place); }
    void AddBlockPlantDataAt(int place, int gravity);  // -1 leaves the gravity as it is in a new one
    void RemoveAllBlockPlantDataAt(int place) { stageData.RemoveBlockPlantDataAt(place); }
};
