#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "data/model/ServerModelListeners.h"
#include "engine/Math.h"
#include "engine/Single.h"
#include "engine/values/OrderedMap.h"
#include "world/TileIndexer.h"

class Json;

// A cell near which the player's character may play an idle script.
struct PCActionPoint {
    TileIndexer Index;
    std::string ScriptName;
    bool Enabled = false;
};

// The lasting marks that the story has left on the present world's map. They are one of the player's flags: whoever
// books a mission's results stores them while Isdirty.
class WorldMapUserFlagDataManager : public Object, public IServerModelListener {
public:
    static WorldMapUserFlagDataManager& Instance() { return Single<WorldMapUserFlagDataManager>(); }
    WorldMapUserFlagDataManager();

    // Both drop unsent changes. Whatever the stored text lacks or garbles gets its default.
    void Init();
    void Parse(bool inEmptyNode);  // true: as if nothing were stored

    // A reply with user flags is read too, but unsent changes stay until the reply that brings them back.
    void ReceiveEvent(EEventListenerKey key) override;
    bool Isdirty() const { return _isDirty; }
    void Store() const;
    std::string ToJsonString() const;

    Vector2 CameraIndex() const { return _cameraIndex; }  // the cell that the camera shows when the map opens
    int OpeningAreaId() const { return _openingAreaId; }  // area1 up to the area of this number are open
    const std::string& WorldMapBGMClipAtGroup() const { return _bgm; }  // "" before the first Parse
    const std::string& Weather() const { return _weather; }             // fine, rain, fog, snow or flower
    const std::string& WorldMapTime() const { return _time; }           // day or night
    std::vector<std::string> GetEnableActionPointScriptNames(const Rect& cameraRect) const;

    void SetCameraIndex(Vector2 cell);
    void SetOpeningAreaId(int id);
    void SetBGM(std::string clipAtGroup);
    void SetWeather(std::string weather, std::string time);
    void SetActionPointData(TileIndexer cell, std::string scriptName, bool enabled);
    void RemoveActionPointData(TileIndexer cell);

private:
    static constexpr std::string_view WORLD_MAP_ACTION_POINT_DATA = "WORLD_MAP_ACTION_POINT_DATA";
    static constexpr std::string_view WORLD_MAP_ENTERANCE_CAMERA_INDEX = "WORLD_MAP_ENTERANCE_CAMERA_INDEX";
    static constexpr std::string_view WORLD_MAP_OPENING_AREA_ID = "WORLD_MAP_OPENING_AREA_ID";
    static constexpr std::string_view WORLD_MAP_BGM = "WORLD_MAP_BGM";
    static constexpr std::string_view WORLD_MAP_WEATHER = "WORLD_MAP_WEATHER";
    static constexpr std::string_view WORLD_MAP_TIME = "WORLD_MAP_TIME";
    static constexpr std::string_view ENABLED = "enabled";
    static constexpr std::string_view SCRIPT_NAME = "script_name";

    void Listen();
    void ReadActionPoints(const Json& points);
    void UseDefaultCameraIndex();

    OrderedMap<TileIndexer, PCActionPoint> _actionPointDataDic;
    Vector2 _cameraIndex;
    int _openingAreaId = 0;
    std::string _bgm, _weather, _time;
    bool _isDirty = false;
    std::string _flagKey;  // of the world that the values belong to
};
