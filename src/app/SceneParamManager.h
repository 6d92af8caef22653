#pragma once

#include <optional>
#include <string>

#include "core/GameConfig.h"
#include "engine/Single.h"

// What the scene that is left tells the next one.
struct SceneParam {
    enum EValue { STAGE_CLEARED = 1, STAGE_FAILED = 2, STAGE_START = 3 };

    int defaultParam = 0;
    std::string from, to;
};

class SceneParamManager {
public:
    static SceneParamManager& Instance() { return Single<SceneParamManager>(); }

    const std::optional<SceneParam>& GetParam() const { return _param; }
    void SetParam(SceneParam param) { _param = std::move(param); }
    void Clear() { _param.reset(); }

    void SetStageStartParam() {
        SetParam({SceneParam::STAGE_START, GameConfig::INGAME_TESTER ? "InGameTester" : "WorldMap", "GameMain"});
    }
    void SetStageEndParam(bool isStageCleared) {
        SetParam({isStageCleared ? SceneParam::STAGE_CLEARED : SceneParam::STAGE_FAILED, "GameMain", "WorldMap"});
    }

private:
    std::optional<SceneParam> _param;
};
