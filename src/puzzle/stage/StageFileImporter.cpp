/*
 * Turns the text of a stage into a StageData, or refuses it as a whole with a line in the log. The
 * ways in lead to Parse, which makes a StageCheck from the board size in the JSON, fills the stage
 * and runs the checks over it. A check that fails throws, and Parse turns that into an empty
 * result. Numbers has to run first, because the later checks look up cells that it has already
 * held against the board size. The program's shared BoardSize changes only after the last check.
 */
#include "puzzle/stage/StageFileImporter.h"

#include <algorithm>
#include <exception>
#include <stdexcept>
#include <utility>

#include "engine/Log.h"
#include "engine/files/Compression.h"
#include "engine/files/Crypto.h"
#include "engine/files/Files.h"
#include "engine/values/FieldsJson.h"
#include "engine/values/Text.h"
#include "puzzle/blocks/BlockFactory.h"
#include "puzzle/blocks/EBlockType.h"
#include "puzzle/board/BoardSize.h"
#include "puzzle/board/EBoardTileType.h"
#include "puzzle/board/EDirection.h"
#include "puzzle/board/IndexUtil.h"
#include "puzzle/obstacles/EObstacleType.h"

namespace {

// 256 × 1024 = 262144. It limits the text as it comes in and is handed to the unpacking too, since
// a short packed text can unfold into a very long one.
constexpr std::size_t LONGEST_STAGE = 256 << 10;  // bytes; real ones have some ten thousand
// A place beside the board is a side times PLANT_INDEX_DELTA plus a cell. With more cells than
// that, side and cell could no longer be told apart.
constexpr int MOST_CELLS = IndexUtil::PLANT_INDEX_DELTA;
constexpr std::size_t FEWEST_COLOURS = 2;  // with one, every new block matches and no turn ends

// What may stand in a file

// Members of the file that hold cells, alone or in a list. Those of one kind of record stand before the general ones.
struct CellMember {
    // These are bits, so that one member can allow both, as the tram's dst does.
    enum EAlso { NOTHING, NO_CELL = 1, OUTSIDE = 2 };  // what else may stand there: -1, a place beside the board

    // An empty record fits a member of this name in any record.
    std::string_view record, name;
    int also = NOTHING;
};
// The search stops at the first row that fits. If the general "index" came first, a plant's place
// beside the board would be refused.
constexpr CellMember CELL_MEMBERS[] = {
    {"plant_data", "index", CellMember::OUTSIDE},
    {"tram", "index", CellMember::OUTSIDE},
    {"tram", "src", CellMember::OUTSIDE},
    {"tram", "dst", CellMember::OUTSIDE | CellMember::NO_CELL},
    {"warp_data", "srcIndex"},
    {"warp_data", "dstIndex", CellMember::OUTSIDE},
    {"drone_data", "drop_index", CellMember::NO_CELL},
    {"drone_data", "drop_Indice"},
    {"stick_data", "inLhs", CellMember::OUTSIDE},
    {"stick_data", "inRhs", CellMember::OUTSIDE},
    {"a_to_b_indice", "a"},
    {"a_to_b_indice", "b"},
    {"", "index"},
    {"", "indice"},
    {"", "way"},
    {"", "group_list"},
    {"", "bunnyIndice"},
    {"", "starting_indice"},
    {"", "auto_setting_unable_to_put"},
    {"", "indice_to_create_cleaner", CellMember::NO_CELL},
    {"", "cleaner_forbidden_indice"},
};

// Asks the factory itself, so a new block is accepted here as soon as it can be made.
bool IsBlockType(int type) { return type == EBlockType::NOT_DEFINED || BlockFactory::CanMake(type); }

// Both ends of a family belong to it, and numbers in the gaps between families are refused. A new
// floor outside these ranges needs an entry here, or stages that use it won't load.
bool IsFloorType(int type) {
    using namespace EBoardTileType;
    constexpr std::pair<int, int> FAMILIES[] = {{NOT_EXIST, NORMAL},
                                                {ICE_LV_1, ICE_LV_5},
                                                {WATER_WAY_START, WATER_EDGE_POINT},
                                                {GULLY_START, GULLY_EDGE_POINT},
                                                {WATER_GULLY_START, WATER_GULLY_END},
                                                {SEAL_SEA_START, SEAL_SEA_END},
                                                {SEAL_SHORELINE, PAINT_END},
                                                {BREAD_LV_1, BREAD_LV_2},
                                                {TRAM_RAIL_ENUM_START, TRAM_RAIL_ENUM_END},
                                                {SPECIAL_BLOCK_ATTACKER, SPECIAL_BLOCK_ATTACKER}};
    return std::ranges::any_of(FAMILIES, [type](auto family) { return type >= family.first && type <= family.second; });
}

// From END_POINT_START on, a value is a direction plus END_POINT_DELTA, and only the four straight
// directions may have such an end point. Below that, the whole range from NONE to END is accepted.
bool IsGravity(int direction) {
    if (direction < EDirection::END_POINT_START) return direction >= EDirection::NONE && direction <= EDirection::END;
    return EDirectionUtil::IsTopRightBottomLeft(direction - EDirection::END_POINT_DELTA);
}

// NOT_DEFINED passes here. Ways asks more of warps, whose sides must be 0 or above.
bool IsCellSide(int direction) { return direction >= EDirection4::NOT_DEFINED && direction <= EDirection4::LEFT; }

// Members of the file that hold values of an enumeration, alone or in a list.
struct TypeMember {
    // kind is only the word for the message when isKnown says no.
    std::string_view record, name, kind;
    bool (*isKnown)(int value);
};
// A new member that holds a type needs a row here, or Numbers accepts whatever value it has.
constexpr TypeMember TYPE_MEMBERS[] = {
    {"", "possible_block_types", "colour", EBlockTypeUtil::IsNormalBlock},
    {"", "board_data", "floor", IsFloorType},
    {"", "block_data", "block", IsBlockType},
    {"", "gravity_data", "direction", IsGravity},
    {"plant_data", "gravity", "direction", IsGravity},
    {"plant_data", "list", "block", IsBlockType},
    {"mission_data", "trigger_type", "block", IsBlockType},
    {"stick_data", "type", "stick", EObstacleTypeUtil::IsStickType},
    {"delivery_box", "types", "block", IsBlockType},
    {"ice_box", "types", "block", IsBlockType},
    {"book", "direction", "side", IsCellSide},
    {"drone_data", "block_type", "block", IsBlockType},
    {"drone_data", "drop_block_type", "block", IsBlockType},
    {"drone_data", "drop_block_types", "block", IsBlockType},
    {"warp_data", "srcDirection", "side", IsCellSide},
    {"warp_data", "dstDirection", "side", IsCellSide},
    {"rc_sender_data", "direction", "side", IsCellSide},
};

// What makes a stage playable

// Follows the blocks of a stage as far as they can fall, also when others are in their way.
class Fall {
public:
    // Answers for one warp only: the marks and the open cells are not reset, so Ways makes a new
    // Fall for each warp.
    explicit Fall(const StageData& stage)
        : _stage(stage), _isSeen(size_t(stage.ColumnCount()) * size_t(stage.RowCount())) {}

    // Searches from the cell where the warp lets blocks out, until it reaches the warp's own
    // entrance or has no cells left. With 9 columns, gravity down and an exit into cell 13, the
    // way runs 22, 31, 40 and on to 76; a warp that takes blocks at the bottom of 76 feeds itself.
    bool FeedsItself(const WarpData& warp) {
        if (!Takes(warp, warp.srcIndex)) return false;
        Visit(CradleOf(warp));
        while (!_left.empty() && !_isSeen[size_t(warp.srcIndex)]) {
            const int cell = _left.back();
            _left.pop_back();
            FollowFrom(cell);
        }
        return _isSeen[size_t(warp.srcIndex)];
    }

private:
    // Quietly drops the -1 that Neighbour gives off the board. A cell is marked when it is put on
    // the list, not when it is taken off, so none is listed twice and the search ends even where
    // ways run in circles.
    void Visit(int cell) {
        if (cell < 0 || _stage.GetBoardDataAt(cell) == EBoardTileType::NOT_EXIST || _isSeen[size_t(cell)]) return;
        _isSeen[size_t(cell)] = true;
        _left.push_back(cell);
    }

    // Gravity may turn where a block falls straight on, but not where it slips past another one.
    void FollowFrom(int cell) {
        const int gravity = _stage.GetGravityDataAt(cell);
        // Blocks don't move on from a cell without a straight gravity, such as an end point.
        if (!EDirectionUtil::IsTopRightBottomLeft(gravity)) return;
        // A warp that takes the block is its only way on, so the neighbours are not tried. Looking
        // at all warps, not just the one in question, also finds two warps that feed each other.
        for (const WarpData& warp : _stage.facilityData.WarpDatas())
            if (Takes(warp, cell)) return Visit(CradleOf(warp));
        // Straight on, then the diagonals on both sides. COUNT - 1 is one step back without going
        // below 0: with eight directions, gravity 4 gives 4, 5 and (4 + 7) % 8 = 3.
        for (const int turn : {0, 1, EDirection::COUNT - 1}) {
            const int next = Neighbour(cell, (gravity + turn) % EDirection::COUNT);
            const bool isOpen = next >= 0 && !_stage.obstacleData.HasStickDataAt(cell, next);
            if (isOpen && (turn == 0 || _stage.GetGravityDataAt(next) == gravity)) Visit(next);
        }
    }

    // The entrance must lie on the side that gravity pushes towards. A warp at the right of a cell
    // whose blocks fall down takes nothing.
    bool Takes(const WarpData& warp, int cell) const {
        return warp.srcIndex == cell &&
               EDirection4Util::ConvertEDirection4ToEDirection(warp.srcDirection) == _stage.GetGravityDataAt(cell);
    }

    // The cell in which blocks leave the warp, or -1 when it is off the board. For a place beside
    // the board the remainder is that cell itself; otherwise it is the next cell in dstDirection.
    int CradleOf(const WarpData& warp) const {
        if (warp.dstIndex >= IndexUtil::PLANT_INDEX_DELTA) return warp.dstIndex % IndexUtil::PLANT_INDEX_DELTA;
        return Neighbour(warp.dstIndex, EDirection4Util::ConvertEDirection4ToEDirection(warp.dstDirection));
    }

    // The board in play may have another size, so IndexUtil can't tell.
    int Neighbour(int cell, int direction) const {
        // Index 0 is up, and the rest follow clockwise, so direction must be 0 to 7. With 9
        // columns, cell 13 is column 4 of row 1, and direction 4 leads to row 2, cell 22. Column
        // and row are tested apart: from cell 8 to the right is column 9, which gives -1 and not
        // cell 9.
        static constexpr int X[] = {0, 1, 1, 1, 0, -1, -1, -1}, Y[] = {-1, -1, 0, 1, 1, 1, 0, -1};
        const int columns = _stage.ColumnCount(), column = cell % columns + X[direction],
                  row = cell / columns + Y[direction];
        return column >= 0 && column < columns && row >= 0 && row < _stage.RowCount() ? row * columns + column : -1;
    }

    // Only a reference, so the stage must outlive the search.
    const StageData& _stage;
    std::vector<bool> _isSeen;
    std::vector<int> _left;  // cells whose ways on are still to follow
};

// Says what is wrong with a stage by raising it.
class StageCheck {
public:
    // Refuses a bad size before anything is read into a stage, and lets the other checks divide by
    // _columns. The product is taken in 64 bits because 65536 × 65536 doesn't fit into an int.
    StageCheck(int columns, int rows) : _columns(columns), _rows(rows) {
        Need(columns > 0 && rows > 0 && std::int64_t(columns) * rows <= MOST_CELLS,
             Text::Format("a board of {0} × {1} cells", columns, rows));
    }

    // Cells and types, wherever they stand.
    void Numbers(const Json& json, std::string_view record = "", std::string_view name = "") const {
        // A member's name becomes the record of what lies inside it, while items of a list keep
        // the names of their list. So the index of an entry in plant_data arrives with record
        // "plant_data" and name "index", and each number in a list is tested like a single one.
        for (const auto& [key, value] : json.Members()) Numbers(value, name, key);
        for (const Json item : json.Items()) Numbers(item, record, name);
        if (!json.IsText()) return;

        const auto isHere = [&](const auto& known) {
            return known.name == name && (known.record.empty() || known.record == record);
        };
        const int number = json.AsInt();
        const auto refuse = [&](std::string_view kind) {
            Need(false, Text::Format("no {0} {1} for \"{2}\"", kind, number, name));
        };
        const auto* place = std::ranges::find_if(CELL_MEMBERS, isHere);
        if (place != std::end(CELL_MEMBERS) && !IsPlace(number, place->also)) refuse("cell");
        const auto* type = std::ranges::find_if(TYPE_MEMBERS, isHere);
        if (type != std::end(TYPE_MEMBERS) && !type->isKnown(number)) refuse(type->kind);
    }

    void Colours(const std::vector<int>& colours) const { Need(colours.size() >= FEWEST_COLOURS, "too few colours"); }

    // Objects below the board cover all of their rectangle, and there is no room for more than one in each cell.
    void HiddenObjects(const HiddenObjData& hidden) const {
        for (const HiddenObjData::Kind& kind : hidden.kinds) {
            bool fits = kind.count <= _columns * _rows;
            // Sizes have no cell yet, so they are measured from cell 0, which asks only whether
            // the board is large enough. Predefined objects are measured from their own cell.
            for (const auto [width, height] : kind.sizes) fits = fits && Fits(0, width, height);
            for (const HiddenObjInfo& object : kind.predefined)
                fits = fits && Fits(object.index, object.width, object.height);
            Need(fits, Text::Format("no room for the hidden objects {0}", kind.type));
        }
    }

    // An open book lies on its own cell and on the one to the left.
    void Books(const std::vector<int>& blocks) const {
        // Steps through the first column only, where there is no cell to the left: 0, 9, 18 and so
        // on with 9 columns.
        for (size_t cell = 0; cell < blocks.size(); cell += size_t(_columns))
            Need(blocks[cell] != EBlockType::BOOK_LV_1, Text::Format("no room for the open book in cell {0}", cell));
    }

    // Water flows only in a bed, and no cell is water twice. Blocks pass a warp over an edge.
    void Ways(const StageData& stage) const {
        // Both loops below share these marks, so a gully can't cross a waterway, and no way may
        // name a cell twice.
        std::vector<bool> isWater(stage.BoardDatas().size());
        const auto flood = [&isWater](int cell, bool hasBed) {
            Need(hasBed && !isWater[size_t(cell)], Text::Format("no room for water in cell {0}", cell));
            isWater[size_t(cell)] = true;
        };
        for (const WaterwayData& waterway : stage.WaterwayDataList()) {
            Need(!waterway.way.empty(), "a waterway without cells");
            for (const int cell : waterway.way) flood(cell, EBoardTileTypeUtil::IsWaterway(stage.GetBoardDataAt(cell)));
        }
        for (const GullyData& gully : stage.GullyDataList())
            for (const int cell : gully.indice) {
                const int floor = stage.GetBoardDataAt(cell);
                // Gullies are less strict than waterways: any floor up to NORMAL will do, besides
                // the gully floors.
                flood(cell, floor <= EBoardTileType::NORMAL || EBoardTileTypeUtil::IsGully(floor) ||
                                EBoardTileTypeUtil::IsWaterGully(floor));
            }
        // This loop must finish before the next one starts. Fall follows every warp of the stage,
        // not just the one it is asked about, and needs a real direction from each.
        for (const WarpData& warp : stage.facilityData.WarpDatas())
            Need(warp.srcDirection >= 0 && warp.dstDirection >= 0, "a warp without a direction");
        for (const WarpData& warp : stage.facilityData.WarpDatas())
            Need(!Fall(stage).FeedsItself(warp),
                 Text::Format("the warp in cell {0} feeds itself, and its blocks would never rest", warp.srcIndex));
    }

private:
    // The text reaches the log by way of the catch in Parse.
    static void Need(bool condition, const std::string& problem) {
        if (!condition) throw std::runtime_error(problem);
    }

    // Side 0 is the board itself, and 1 to SIDE_LEFT lie beside it. On 81 cells, 80 is a place and
    // 81 is not; PLANT_INDEX_DELTA + 80 is one only for members that allow OUTSIDE.
    bool IsPlace(int place, int also) const {
        const int side = place / IndexUtil::PLANT_INDEX_DELTA;
        // Negative numbers must be settled first: -1 would give side 0 and a remainder below the
        // cell count, and so pass as a cell.
        if (place < 0) return place == -1 && also & CellMember::NO_CELL;
        if (side > 0 && !(also & CellMember::OUTSIDE && side <= IndexUtil::SIDE_LEFT)) return false;
        return place % IndexUtil::PLANT_INDEX_DELTA < _columns * _rows;
    }

    bool Fits(int cell, int width, int height) const {
        // cell is the top left corner. On 9 × 9, cell 16 is column 7 of row 1, which leaves 2
        // columns and 8 rows. Comparing with the room left, instead of adding to the column, keeps
        // a huge width from overflowing.
        return width > 0 && height > 0 && width <= _columns - cell % _columns && height <= _rows - cell / _columns;
    }

    int _columns, _rows;
};

// Returns the empty result so that callers can log and leave in one statement.
std::optional<StageData> Refuse(std::string_view problem) {
    Log::Error("A stage was refused: " + std::string(problem));
    return std::nullopt;
}

}  // namespace

// Reading

std::optional<StageData> StageFileImporter::Import(const std::string& path) {
    const auto text = Files::Read(path);
    return text ? ImportWithData(*text, Text::Contains(path, "Compressed")) : Refuse("there is no file " + path);
}

std::optional<StageData> StageFileImporter::ImportWithData(std::string_view text, bool compressed) {
    // Comes before any decoding, so an overlong text costs no work.
    if (text.size() > LONGEST_STAGE) return Refuse("it is too long");
    if (!compressed) return Parse(Json::Parse(text));
    const auto packed = Crypto::FromBase64(text);
    const auto bytes = packed ? Compression::FromBZip2(*packed, LONGEST_STAGE) : std::nullopt;
    if (!bytes) return Refuse("its compressed form is damaged");
    const Json json = Json::FromBinary(*bytes);
    return json ? Parse(json) : std::nullopt;  // what is wrong with it is in the log already
}

std::optional<StageData> StageFileImporter::ImportWithCompressedData(std::string_view text) {
    return ImportWithData(text, true);
}

std::optional<StageData> StageFileImporter::Parse(const Json& json) {
    if (!json.IsObject()) return Refuse("it is no stage file");
    try {
        // Reads the size from the JSON itself, as the stage is only filled once the size is
        // accepted.
        const StageCheck check(json["board_size_h"].AsInt(), json["board_size_v"].AsInt());
        StageData stage;
        FromJson(json, stage);
        check.Numbers(ToJson(stage));  // of what was read: other members are none of our business
        check.HiddenObjects(stage.hiddenObjData);
        check.Books(stage.BlockDatas());
        check.Ways(stage);
        check.Colours(stage.GetPossibleBlockTypes());

        // Waits until nothing can be refused by a check any more, so a bad stage leaves the board
        // in play alone. Set takes the rows first, the other way round from StageCheck.
        BoardSize::Set(stage.RowCount(), stage.ColumnCount());
        stage.obstacleData.SeparateBubbleWraps();
        return stage;
    } catch (const std::exception& error) {
        // Also catches standard exceptions from reading the members, not just those of the checks.
        return Refuse(error.what());
    }
}
