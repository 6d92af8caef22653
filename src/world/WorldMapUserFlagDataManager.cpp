#include "world/WorldMapUserFlagDataManager.h"

#include "core/ExtensionMethod.h"
#include "core/GameConfig.h"
#include "data/model/ServerModel.h"
#include "data/model/UserFlagExtension.h"
#include "data/statics/Setting.h"
#include "engine/Log.h"
#include "engine/values/Json.h"
#include "engine/values/Text.h"
#include "world/TilePlaces.h"

WorldMapUserFlagDataManager::WorldMapUserFlagDataManager() : _flagKey(UserFlagExtension::WORLD_MAP_DATA()) { Listen(); }

void WorldMapUserFlagDataManager::Init() {
    Listen();  // the model forgets all listeners on the way back to the title
    Parse(false);
}

void WorldMapUserFlagDataManager::Listen() {
    ServerModel::Instance().RemoveEventListener(*this);
    ServerModel::Instance().AddEventListener(*this, EEventListenerKey::user_flag_set);
}

void WorldMapUserFlagDataManager::ReceiveEvent(EEventListenerKey key) {
    if (key != EEventListenerKey::user_flag_set) return;
    const bool hasUnsentChanges = _isDirty && _flagKey == UserFlagExtension::WORLD_MAP_DATA() &&
                                  UserFlagExtension::GetText(_flagKey) != ToJsonString();
    if (!hasUnsentChanges) Parse(false);
}

void WorldMapUserFlagDataManager::Parse(bool inEmptyNode) {
    _flagKey = UserFlagExtension::WORLD_MAP_DATA();
    const std::string text = inEmptyNode ? "" : UserFlagExtension::GetText(_flagKey);
    const Json stored = Json::Parse(text.empty() ? "{}" : text);
    if (!stored.IsObject()) Log::Warning("The user flag " + _flagKey + " can't be read");
    const auto member = [&](std::string_view key, Json otherwise) {
        return stored[key].IsText() ? stored[key] : otherwise;
    };

    ReadActionPoints(stored[WORLD_MAP_ACTION_POINT_DATA]);
    if (const Json cell = member(WORLD_MAP_ENTERANCE_CAMERA_INDEX, {}))
        _cameraIndex = ExtensionMethod::ConvertToVector2(cell.View());
    else UseDefaultCameraIndex();
    _openingAreaId = member(WORLD_MAP_OPENING_AREA_ID, 1).AsInt();
    _bgm = member(WORLD_MAP_BGM, "BGM_Town@bgm").AsText();
    _weather = member(WORLD_MAP_WEATHER, "fine").AsText();
    _time = member(WORLD_MAP_TIME, "day").AsText();
    _isDirty = false;
}

void WorldMapUserFlagDataManager::ReadActionPoints(const Json& points) {
    _actionPointDataDic.Clear();
    for (const auto [name, point] : points.Members()) {
        const auto parts = Text::Split(name, ',');
        const auto x = parts.size() >= 2 ? Text::ParseInt(parts[0]) : std::nullopt;
        const auto y = x ? Text::ParseInt(parts[1]) : std::nullopt;
        if (y) _actionPointDataDic.Set({*x, *y}, {{*x, *y}, point[SCRIPT_NAME].AsText(), point[ENABLED].AsBool()});
        else Log::Warning(Text::Format("The action point \"{0}\" of {1} is at no cell", name, _flagKey));
    }
}

// The cell that the second town shows first
static constexpr Setting WORLD_CAMERA_INIT_INDEX_2{"world_camera_init_index_2", "52,99"};
// The cell that the first town shows first
static constexpr Setting WORLD_CAMERA_INIT_INDEX{"world_camera_init_index", ""};

// The event worlds have none, and keep the cell as it was.
void WorldMapUserFlagDataManager::UseDefaultCameraIndex() {
    if (GameConfig::GetWorldInfo() == GameConfig::world_2) {
        const std::string cell = WORLD_CAMERA_INIT_INDEX_2();
        _cameraIndex = ExtensionMethod::ConvertToVector2(cell);
    } else if (GameConfig::GetWorldInfo() == GameConfig::world_1) {
        const std::string cell = WORLD_CAMERA_INIT_INDEX();
        if (cell.empty()) Log::Warning(Text::Format("The table systems lacks {0}", WORLD_CAMERA_INIT_INDEX.Name()));
        _cameraIndex = ExtensionMethod::ConvertToVector2(cell);
    }
}

std::string WorldMapUserFlagDataManager::ToJsonString() const {
    Json points = Json::Object();
    for (const auto& [cell, point] : _actionPointDataDic)
        points.Set(Text::Format("{0},{1}", cell.x, cell.y),
                   Json::Object().Set(ENABLED, point.Enabled).Set(SCRIPT_NAME, point.ScriptName));

    Json flag = Json::Object();
    if (points.Count() > 0) flag.Set(WORLD_MAP_ACTION_POINT_DATA, points);
    flag.Set(WORLD_MAP_ENTERANCE_CAMERA_INDEX, Text::Format("{0},{1}", _cameraIndex.x, _cameraIndex.y));
    flag.Set(WORLD_MAP_OPENING_AREA_ID, _openingAreaId);
    flag.Set(WORLD_MAP_BGM, _bgm);
    flag.Set(WORLD_MAP_WEATHER, _weather);
    flag.Set(WORLD_MAP_TIME, _time);
    return flag.Write();
}

std::vector<std::string> WorldMapUserFlagDataManager::GetEnableActionPointScriptNames(const Rect& cameraRect) const {
    std::vector<std::string> names;
    for (const auto& [cell, point] : _actionPointDataDic)
        if (point.Enabled && cameraRect.Contains(ExtensionMethod::ConvertToWorldPosition(cell)))
            names.push_back(point.ScriptName);
    return names;
}

void WorldMapUserFlagDataManager::SetCameraIndex(Vector2 cell) {
    _cameraIndex = cell;
    _isDirty = true;
}

void WorldMapUserFlagDataManager::SetOpeningAreaId(int id) {
    _openingAreaId = id;
    _isDirty = true;
}

void WorldMapUserFlagDataManager::SetBGM(std::string clipAtGroup) {
    _bgm = std::move(clipAtGroup);
    _isDirty = true;
}

void WorldMapUserFlagDataManager::SetWeather(std::string weather, std::string time) {
    _weather = std::move(weather);
    _time = std::move(time);
    _isDirty = true;
}

void WorldMapUserFlagDataManager::SetActionPointData(TileIndexer cell, std::string scriptName, bool enabled) {
    _actionPointDataDic.Set(cell, {cell, std::move(scriptName), enabled});
    _isDirty = true;
}

void WorldMapUserFlagDataManager::RemoveActionPointData(TileIndexer cell) {
    _actionPointDataDic.Remove(cell);
    _isDirty = true;
}
