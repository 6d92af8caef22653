#pragma once

#include <algorithm>
#include <string>

#include "engine/Math.h"
#include "engine/values/Json.h"

// The records of UserDataManager

struct UserWorldCharacter {
    static constexpr const char *kCHARACTER_ID = "charId", *kPOS = "pos";

    std::string characterId;
    Vector3 pos;  // isometric

    Json GetGridNode() const { return Json::Object().Set("x", pos.x).Set("y", pos.y).Set("z", pos.z); }
    Json GetNode() const { return Json::Object().Set(kCHARACTER_ID, characterId).Set(kPOS, GetGridNode()); }
    std::string ToString() const { return GetNode().Write(); }
};

struct UserWorldObject {
    static constexpr const char* kOBJECT_ID = "objectId";

    std::string objectId;

    Json GetNode() const { return Json::Object().Set(kOBJECT_ID, objectId); }
    std::string ToString() const { return GetNode().Write(); }
};

struct UserGroupSkin {
    std::string groupId;
    int skinIdx = -1;

    Json GetNode() const { return Json::Object().Set(groupId, std::to_string(skinIdx)); }
    std::string ToString() const { return GetNode().Write(); }
};

class UserCurrentStage {
public:
    static constexpr const char* kSTAGE_LEVEL_KEY = "stageLevel";

    explicit UserCurrentStage(int stageLevel) : _stageLevel(std::max(1, stageLevel)) {}
    explicit UserCurrentStage(const Json& node) : UserCurrentStage(node[kSTAGE_LEVEL_KEY].AsInt()) {}

    int StageLevel() const { return _stageLevel; }
    Json GetNode() const { return Json::Object().Set(kSTAGE_LEVEL_KEY, _stageLevel); }
    std::string ToString() const { return GetNode().Write(); }

private:
    int _stageLevel;
};
