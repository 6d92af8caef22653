#pragma once

#include <span>
#include <string>
#include <vector>

#include "engine/values/Fields.h"
#include "puzzle/board/BoardSize.h"
#include "puzzle/obstacles/water/GullyData.h"
#include "puzzle/obstacles/water/WaterwayData.h"
#include "puzzle/obstacles/weather/WeatherData.h"
#include "puzzle/stage/BlockPlantData.h"
#include "puzzle/stage/CellType.h"
#include "puzzle/stage/FacilityData.h"
#include "puzzle/stage/ForeObjectData.h"
#include "puzzle/stage/GravityEffectData.h"
#include "puzzle/stage/HiddenObjData.h"
#include "puzzle/stage/MissionData.h"
#include "puzzle/stage/MissionObjectData.h"
#include "puzzle/stage/ObstacleData.h"

enum class EStageMode : int { TURN, TIME };  // what runs out

// A stage as its file describes it. StageDataManager has the one that is being played; the game only reads it.
//
// Nothing here is ever missing: a stage without drones has an empty list of them. Cells off the board read as
// the floor 0, and no block stands there.
class StageData {
public:
    explicit StageData(int columnCount = BoardSize::columns, int rowCount = BoardSize::rows)
        : _columnCount(columnCount), _rowCount(rowCount) {}

    std::string stageName;
    int tutorialId = -1;  // below 0 for none
    EStageMode stageMode = EStageMode::TURN;
    int turnCount = 0;
    int timeSec = 0;
    float robotCleanerMaxValue = 1;  // what fills its gauge

    // Features of the stage.
    MissionData missionData;
    WeatherData weatherData;
    ObstacleData obstacleData;
    ForeObjectData foreObjectData;
    MissionObjectData missionObjectData;
    FacilityData facilityData;
    HiddenObjData hiddenObjData;
    GravityEffectData gravityEffectData;

    // Each cell's floor (EBoardTileType), block (EBlockType; RANDOM for a colour of the stage, below that for none)
    // and gravity (EDirection).
    const std::vector<int>& BoardDatas() const { return _boardDatas; }
    const std::vector<int>& BlockDatas() const { return _blockDatas; }
    const std::vector<int>& GravityDatas() const { return _gravityDatas; }
    int GetBoardDataAt(int cell) const;
    int GetBlockDataAt(int cell) const;
    int GetGravityDataAt(int cell) const;
    void SetBoardDataAt(int cell, int type);
    void SetBlockDataAt(int cell, int type);
    void SetGravityDataAt(int cell, int direction);
    void SetDefaultBoard();       // plain cells, blocks fall down
    void SetEveryoneTubeBoard();  // the same without the first and last row and the last two columns
    int ColumnCount() const { return _columnCount; }
    int RowCount() const { return _rowCount; }

    // The colours that come in.
    const std::vector<int>& GetPossibleBlockTypes() const { return _possibleBlockTypes; }
    void AddPossibleBlockType(int type);
    void ClearPossibleBlockType() { _possibleBlockTypes.clear(); }
    // A colour that the stage did not use when this was first asked; -1 for none.
    int GetImpossibleBlockTypeByRandom();

    // Where blocks come in. Those of one place stand together.
    const std::vector<BlockPlantData>& BlockPlantDatas() const { return _blockPlantDatas; }
    bool HasBlockPlantData(int place) const { return !GetBlockPlantDataAt(place).empty(); }
    std::span<const BlockPlantData> GetBlockPlantDataAt(int place) const;
    const BlockPlantData* GetBlockPlantDataByGravityAt(int place, int gravity) const;
    void AddBlockPlantData(BlockPlantData plant);
    void RemoveBlockPlantDataAt(int place);

    // Where the robot cleaner comes to the board, and where neither it nor a booster may go.
    const std::vector<int>& GetIndiceToCreateCleaner() const { return _indiceToCreateCleaner; }
    const std::vector<int>& GetCleanerForbiddenIndice() const { return _cleanerForbiddenIndice; }
    void AddIndexToCreateCleaner(int cell);
    void AddCleanerForbiddenIndex(int cell);
    void ClearIndexToCreateCleaner() { _indiceToCreateCleaner.clear(); }
    void ClearCleanerForbiddenIndice() { _cleanerForbiddenIndice.clear(); }

    // The cells that a booster may choose; none means that it may choose any.
    const std::vector<int>& GetItemEnableIndice(int itemId) const;
    void SetItemEnableIndex(int itemId, std::vector<int> cells);

    // Water, and what floats on it (EFloatingObjectType).
    const std::vector<WaterwayData>& WaterwayDataList() const { return _waterwayDatas; }
    const std::vector<GullyData>& GullyDataList() const { return _gullyDatas; }
    const std::vector<CellType>& FloatingData() const { return _floatingDatas; }
    int GetWaterwaySetCount() const { return int(_waterwayDatas.size()); }
    const WaterwayData* GetWaterwayData(int cell) const;
    const GullyData* GetGullyData(int cell) const;
    const GullyData* GetGullyData(const std::vector<int>& cells) const;  // the one of exactly these, in any order
    int GetFloatingObjectDataAt(int cell) const;
    void AddWaterwayData(WaterwayData waterway) { _waterwayDatas.push_back(std::move(waterway)); }
    void AddGullyData(GullyData gully) { _gullyDatas.push_back(std::move(gully)); }
    GullyData& AddGullyIndice(std::vector<int> cells);  // in place of all that share a cell with it
    void RemoveWaterwayData(int cell);
    void RemoveGullyData(int cell);
    void SetFloatingObjectAt(int cell, int type);

    // What this stage needs. Blocks count when they are on the board from the start.
    bool HasTutorial() const { return tutorialId >= 0; }
    bool HasWaterway() const { return !_waterwayDatas.empty(); }
    bool HasGully() const { return !_gullyDatas.empty(); }
    bool HasStaticWay() const;  // a gully, dry or filled
    bool HasTramTile() const;
    bool HasIceTile() const;
    bool HasSealSeaTile() const;
    bool HasPaintTile() const;
    bool HasRemoteCtrl() const;
    int GetRCReceiverCount() const;
    bool HasRCReceiverBlockAt(int cell) const;
    bool HasDroneBlock() const;
    bool HasBlenderBlock() const;
    bool HasBlenderBlockbyType(int colour) const;  // one that takes this colour

    // Also when a box holds it or something brings it in later.
    bool HasBlockByType(int type) const;
    bool HasBlockBetween(int firstType, int lastType) const;
    bool HasJellyBlock() const;
    bool HasCheeseBall() const;

    void Clear();  // an empty stage of 30 turns; mode and tutorial stay

    // The whole stage file.
    void Describe(Fields& field) {
        field("stage_name", stageName);
        field("turn", turnCount);
        field("stage_mode", stageMode);
        field("time", timeSec);
        FIELDS(field, tutorialId);
        field("robot_cleaner_max_value", robotCleanerMaxValue);
        field("possible_block_types", _possibleBlockTypes);
        field("indice_to_create_cleaner", _indiceToCreateCleaner, Fields::UNLESS_EMPTY);
        field("cleaner_forbidden_indice", _cleanerForbiddenIndice, Fields::UNLESS_EMPTY);
        field("board_size_h", _columnCount);
        field("board_size_v", _rowCount);
        field("board_data", _boardDatas);
        field("block_data", _blockDatas);
        field("gravity_data", _gravityDatas);
        field("mission_data", missionData);
        field("weather_data", weatherData, Fields::UNLESS_EMPTY);
        field("water_way_data", _waterwayDatas, Fields::UNLESS_EMPTY);
        field("gully_data", _gullyDatas, Fields::UNLESS_EMPTY);
        field("plant_data", _blockPlantDatas, Fields::UNLESS_EMPTY);
        field("item_enable_indice_data", _itemEnableIndice, Fields::UNLESS_EMPTY);
        field("floating_data", _floatingDatas, Fields::UNLESS_EMPTY);
        field("obstacle_data", obstacleData, Fields::UNLESS_EMPTY);
        field("trigger_data", foreObjectData, Fields::UNLESS_EMPTY);
        field("mission_object_data", missionObjectData, Fields::UNLESS_EMPTY);
        field("facility_data", facilityData, Fields::UNLESS_EMPTY);
        field("hidden_obj", hiddenObjData.kinds, Fields::UNLESS_EMPTY);
        field("gravity_effect", gravityEffectData, Fields::UNLESS_EMPTY);
    }
    void DecodeFromCustomData(const Json& json);

private:
    struct ItemCells {
        int itemId = 0;
        std::vector<int> cells;

        void Describe(Fields& field) {
            field("item_id", itemId);
            field("indice", cells);
        }
    };

    int _columnCount, _rowCount;
    std::vector<int> _boardDatas, _blockDatas, _gravityDatas;
    std::vector<int> _possibleBlockTypes, _impossibleBlockTypes;
    std::vector<int> _indiceToCreateCleaner, _cleanerForbiddenIndice;
    std::vector<BlockPlantData> _blockPlantDatas;
    std::vector<ItemCells> _itemEnableIndice;
    std::vector<WaterwayData> _waterwayDatas;
    std::vector<GullyData> _gullyDatas;
    std::vector<CellType> _floatingDatas;
};
