#pragma once

#include "core/GameConfig.h"
#include "engine/Single.h"

// Starts and ends the managers of a stage, and knows how much of its objects the end leaves for the next one.
class InGameManagerHandler {
public:
    enum class EClearType { NONE, REMOVE_ALL, REMAIN_MIN_COUNT, REMAIN_ALL };

    static InGameManagerHandler& it() { return Single<InGameManagerHandler>(); }

    void Init() { _clearType = EClearType::NONE; }
    void InitManagers();  // between the two steps of the stage's layers
    void Clear(EClearType type);

    EClearType ClearType() const { return _clearType; }
    bool RemoveAll() const { return _clearType == EClearType::REMOVE_ALL; }
    bool RemainMinCount() const { return _clearType == EClearType::REMAIN_MIN_COUNT; }
    bool DestroyRequired() const {
        return _clearType != EClearType::NONE && (GameConfig::INGAME_MAP_EDITOR || RemoveAll() || RemainMinCount());
    }

private:
    EClearType _clearType = EClearType::NONE;
};
