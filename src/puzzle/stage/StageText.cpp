/*
 * Turns the written text of a stage into a StageData. The board grid is cut out first, because it
 * sets the size of the stage; then the lines fill a table from letters to cells, along with the
 * plain settings. Only after that is the board filled letter by letter, and sticks, wraps, trams,
 * hiders and ways are laid over it. The result goes through JSON and the importer, and flow ends
 * and plants are worked out on the parsed stage. Problems travel up as exceptions to
 * StageText::Read, which logs them and returns nothing.
 */
#include "puzzle/stage/StageText.h"

#include <algorithm>
#include <exception>
#include <map>
#include <span>
#include <stdexcept>
#include <string>
#include <utility>
#include <vector>

#include "engine/Log.h"
#include "engine/values/FieldsJson.h"
#include "engine/values/Outline.h"
#include "engine/values/Text.h"
#include "puzzle/BoardConfig.h"
#include "puzzle/blocks/EBlockType.h"
#include "puzzle/board/EBoardTileType.h"
#include "puzzle/board/EDirection.h"
#include "puzzle/board/IndexUtil.h"
#include "puzzle/obstacles/warps/WarpController.h"
#include "puzzle/stage/StageFileImporter.h"
#include "puzzle/stage/StageTextCell.h"
#include "puzzle/stage/StageTextHiding.h"
#include "puzzle/stage/StageTextTrams.h"
#include "puzzle/stage/StageTextWays.h"

namespace {

using Cell = StageTextCell;
constexpr auto NumberIn = StageTextCell::NumberIn;

// Filled by position, floor and then block, so this relies on the order of the members in
// StageTextCell.
constexpr Cell NO_CELL{EBoardTileType::NOT_EXIST, EBlockType::NOT_DEFINED};
constexpr char OPENING = '+';  // no cell either, but new blocks come out of it

class StageReader {
public:
    // The stage never gets smaller than the default size, but grows with a larger board. The width
    // comes from the first row; ForEachLetter later rejects rows that differ from it.
    explicit StageReader(const Outline& text)
        : _text(text),
          _board(RowsBelow("board")),
          _gravity(RowsBelow("gravity")),
          _stage(std::max(GameConfig::DEFAULT_COL_BLOCK_COUNT, _board.empty() ? 0 : int(_board[0].size())),
                 std::max(GameConfig::DEFAULT_ROW_BLOCK_COUNT, int(_board.size()))) {
        // Digits stand for their own colour before any line is read, so '3' means block type 3. A
        // line of the stage that begins with the same letter replaces the entry.
        for (int type = EBlockType::NORMAL_BLOCK_START; type <= EBlockType::NORMAL_BLOCK_END; ++type)
            _letters[char('0' + type)].block = type;
    }

    std::optional<StageData> Read() {
        // All lines have to be read before the first Fill, since a letter may be explained below
        // the board that uses it, and Fill throws for a letter that isn't in the table.
        for (const Outline& line : _text.below) {
            try {
                ReadLine(line);
            } catch (const std::exception& error) {
                throw std::runtime_error(Text::Format("line {0} {1}", line.number, error.what()));
            }
        }
        _stage.SetDefaultBoard();
        // Cells that a small board doesn't cover keep this filling. Those under the grid are
        // filled again with their own letter in the next step.
        for (int cell = 0; cell < int(_stage.BoardDatas().size()); ++cell) Fill(cell, '.');
        ForEachLetter(_board, [this](int cell, char letter) { Fill(cell, letter); });
        ForEachLetter(_gravity, [this](int cell, char letter) { _stage.SetGravityDataAt(cell, FlowOf(letter)); });
        ForEachLetter(RowsBelow("sticks"), [this](int cell, char letter) { AddSticks(cell, letter); });
        // Added only now, when Fill has gathered the cells of each sheet.
        for (const auto& [number, sheet] : _wraps) _stage.obstacleData.AddBubbleWrapData(sheet);
        // Needs the filled floors, because rails may only lie on plain floor or cross rails of an
        // earlier line. So the order of these lines in the text matters too.
        for (const Outline& line : _text.below)
            if (line.Word(0) == "line") StageTextTrams::ReadLine(line, ByCell(RowsOf(line)), _stage);
        StageTextHiding::Read(_text, ByCell(_board), _stage);
        const auto gridBelow = [this](const Outline& line) { return ByCell(RowsOf(line)); };
        StageTextWays::Read(_text, ByCell(_board), gridBelow, _stage);

        // From here on the parsed copy counts: a change made to _stage after this step would not
        // reach the result.
        auto stage = StageFileImporter::Parse(ToJson(_stage));
        if (stage) {
            // Has to come before AddPlants. The cell that keeps its blocks then no longer counts
            // in IsFed as flowing into its neighbour, so that one can still get a plant.
            EndMeetingFlows(*stage);
            AddPlants(*stage);
        }
        return stage;
    }

private:
    using Rows = std::vector<std::string>;

    // Takes the first line with this name and ignores further ones. Without such a line the rows
    // are empty, and ForEachLetter does nothing with them.
    Rows RowsBelow(std::string_view name) const {
        for (const Outline& line : _text.below)
            if (line.Word(0) == name) return RowsOf(line);
        return {};
    }

    static Rows RowsOf(const Outline& line) {
        Rows rows;
        // Blanks between letters carry no meaning: "o o W" and "ooW" both become "ooW".
        for (const Outline& row : line.below) rows.push_back(Text::Join(row.words, ""));
        return rows;
    }

    // The lines of a stage

    void ReadLine(const Outline& line) {
        const std::string& name = line.Word(0);
        // These hold grids, which Read takes up by name once the letters are known.
        if (name == "board" || name == "gravity" || name == "sticks" || name == "line") return;
        if (StageTextWays::IsWayLine(line)) {
            // A letter used by a way needs no line of its own. try_emplace gives it an ordinary
            // cell but leaves an existing entry alone, and a later line for the letter still
            // replaces it.
            for (const char letter : StageTextWays::LettersOf(line)) _letters.try_emplace(letter);
            return;
        }
        if (StageTextHiding::IsHidingLine(line)) return;
        // Also guarantees that values has at least one word, which values[0] and values.back()
        // below rely on.
        if (line.words.size() < 2) throw std::runtime_error("is too short");
        const auto values = std::span(line.words).subspan(1);
        const auto thing = values.first(values.size() - 1);  // of "crate 5"

        if (name.size() == 1) {
            // A name of one character is taken as a letter before the known words are tried. The
            // cell keeps a pointer to its line, so that Fill can turn the lines below it into a
            // record for each place where the letter stands.
            Cell& cell = _letters[name[0]] = Cell::Read(values);
            cell.record = &line;
        } else if (name == "name") {
            _stage.stageName = values[0];
        } else if (name == "turns") {
            _stage.turnCount = NumberIn(values[0]);
        } else if (name == "seconds") {
            _stage.stageMode = EStageMode::TIME;
            _stage.timeSec = NumberIn(values[0]);
        } else if (name == "colours") {
            // Each word is read as a cell of its own; read together, the last colour would replace
            // the others.
            for (const std::string& colour : values) _stage.AddPossibleBlockType(Cell::Read({&colour, 1}).block);
        } else if (name == "goal") {
            _stage.missionData.SetCollectItem(Cell::Read(thing).Goal(), NumberIn(values.back()));
        } else if (name == "limit") {
            _stage.missionData.SetMaxBlockCount(Cell::Read(thing).block, NumberIn(values.back()));
        } else if (name == "tutorial") {
            _stage.tutorialId = NumberIn(values[0]);
        } else if (name == "cleaner") {
            ReadCleaner(line);
        } else {
            throw std::runtime_error("begins with an unknown word");
        }
    }

    void ReadCleaner(const Outline& line) {
        // A word that is no number becomes 0 and fails the same check as a number that isn't above
        // 0.
        _stage.robotCleanerMaxValue = Text::ParseFloat(line.Word(1)).value_or(0);
        if (_stage.robotCleanerMaxValue <= 0) throw std::runtime_error("needs a number above 0");
        for (const Outline& below : line.below) {
            const bool forbids = below.Word(0) == "forbidden";
            if (!forbids && below.Word(0) != "indice") throw std::runtime_error("has an unknown word below it");
            std::vector<int> cells;
            FromJson(CellsIn(std::span(below.words).subspan(1)), cells);
            for (const int cell : cells) {
                if (forbids) _stage.AddCleanerForbiddenIndex(cell);
                else _stage.AddIndexToCreateCleaner(cell);
            }
        }
    }

    // Sharks and drones

    void AddReceiver(int index, const Outline& letter) {
        const Json record = RecordOf(letter, index);
        if (!record.Has("direction")) throw std::runtime_error("a shark lacks its direction");
        RCReceiverData receiver;
        FromJson(record, receiver);
        _stage.facilityData.AddRCReceiverData(receiver);
    }

    void AddDrone(int index, const Outline& letter) {
        DroneData drone(index);
        for (const Outline& line : letter.below) {
            const std::string& name = line.Word(0);
            const auto words = std::span(line.words).subspan(1);
            // With any other count of words, "collects" falls through to the error at the end,
            // like an unknown word.
            if (name == "collects" && words.size() == 2) {
                drone.blockType = Cell::Read(words.first(1)).block;
                drone.blockCount = NumberIn(words[1]);
            } else if (name == "drops") {
                FromJson(TypesIn(words), drone.dropBlockTypes);
            } else if (name == "indice") {
                FromJson(CellsIn(words), drone.dropIndice);
            } else if (name == "order") {
                drone.order = NumberIn(line.Word(1));
            } else {
                throw std::runtime_error("no drone knows the word " + name);
            }
        }
        // A new DroneData is only complete with all three. The two front() calls below also depend
        // on lists that aren't empty.
        if (drone.blockCount < 1 || drone.dropBlockTypes.empty() || drone.dropIndice.empty())
            throw std::runtime_error("a drone lacks what it collects, what it drops, or where");
        drone.dropIndex = drone.dropIndice.front();
        drone.dropBlockType = drone.dropBlockTypes.front();
        _stage.facilityData.SetDroneBlockData(std::move(drone));
    }

    // The board

    // All grids stand in the middle of the board.
    template <class Use> void ForEachLetter(const Rows& rows, Use use) const {
        // What is left over is halved and rounded down, so an odd rest goes to the right and the
        // bottom. With 9 columns, a row of 6 letters begins at column (9 - 6) / 2 = 1; with top at
        // 2, its second row begins at cell (2 + 1) * 9 + 1 = 28.
        const int top = (_stage.RowCount() - int(_board.size())) / 2;
        for (size_t row = 0; row < rows.size(); ++row) {
            // Each grid must have the shape of the board, or its letters would land on the wrong
            // cells. The check sits inside the loop so that a grid left out, with no rows, passes.
            if (rows.size() != _board.size() || rows[row].size() != _board[0].size())
                throw std::runtime_error("the rows of its board, gravity or sticks differ");
            const int left = (_stage.ColumnCount() - int(rows[row].size())) / 2;
            const int first = (top + int(row)) * _stage.ColumnCount() + left;
            for (size_t column = 0; column < rows[row].size(); ++column) use(first + int(column), rows[row][column]);
        }
    }

    std::string ByCell(const Rows& rows) const {
        // One letter for each cell of the whole stage, not just of the written grid, so that a
        // position in the string is a cell number. Uncovered cells read '.'.
        std::string letters(_stage.BoardDatas().size(), '.');
        ForEachLetter(rows, [&letters](int cell, char letter) { letters[size_t(cell)] = letter; });
        return letters;
    }

    void Fill(int index, char letter) {
        const auto known = _letters.find(letter);
        if (known == _letters.end()) throw std::runtime_error(std::string("nothing says what ") + letter + " is");
        const Cell& cell = known->second;
        _stage.SetBoardDataAt(index, cell.floor);
        _stage.SetBlockDataAt(index, cell.block);
        // Numbered sheets use their number, at most 10000. A sheet without a number gets a key
        // above these: 10000 + 87 = 10087 for the letter W, so the two kinds never mix.
        if (cell.wrap != Cell::NO_WRAP)
            _wraps[cell.wrap == Cell::WRAP_OF_LETTER ? Cell::HIGHEST_NUMBER + letter : cell.wrap].Add(index);
        _stage.obstacleData.AddObstacle(index, cell.obstacle);
        _stage.foreObjectData.SetForeObjectType(index, cell.fore);
        // The block and what it is packed with both read the same lines below the letter, each
        // through its own function. For most plain letters both are null.
        for (const BlockWord::AddRecord add : {cell.addRecord, cell.addPackedRecord})
            if (add) add(_stage.missionObjectData, RecordOf(*cell.record, index));
        if (EBlockTypeUtil::IsRCReceiverBlock(cell.block)) AddReceiver(index, *cell.record);
        if (EBlockTypeUtil::IsDroneBlock(cell.block)) AddDrone(index, *cell.record);
        if (letter == OPENING) _openings.push_back(index);
    }

    // Records

    // The lines below a letter as a record of the stage file.
    Json RecordOf(const Outline& letter, int cell) const {
        // Lines below a letter are set under their own first word, so the words in the text have
        // to be the field names of the record. Only types, cells and directions are translated.
        Json record = Json::Object().Set("index", cell);
        for (const Outline& line : letter.below) {
            const std::string& name = line.Word(0);
            const auto words = std::span(line.words).subspan(1);
            if (name == "types") record.Set(name, TypesIn(words));
            else if (name == "indice") record.Set(name, CellsIn(words));
            else if (name == "direction") record.Set(name, SideIn(line.Word(1)));
            else record.Set(name, Json(line.Word(1)));
        }
        return record;
    }

    static Json TypesIn(std::span<const std::string> words) {
        Json types = Json::Array();
        for (const std::string& word : words) types.Add(Cell::Read({&word, 1}).block);
        return types;
    }

    // Numbers of cells, or letters, which stand for all cells that have them.
    Json CellsIn(std::span<const std::string> words) const {
        Json cells = Json::Array();
        for (const std::string& word : words) {
            // A single digit is a cell number, even where the board uses it as a colour: "4" means
            // cell 4, while "i" means all cells with that letter. A letter that the board lacks
            // adds nothing.
            if (word.size() > 1 || Text::ParseInt(word)) cells.Add(NumberIn(word));
            else
                ForEachLetter(_board, [&](int cell, char letter) {
                    if (letter == word[0]) cells.Add(cell);
                });
        }
        return cells;
    }

    static int SideIn(const std::string& word) {
        constexpr std::string_view SIDES[] = {"top", "right", "bottom", "left"};
        // The position in the list is the value, so "bottom" gives 2. Any other word must be a
        // number, or NumberIn throws.
        const auto* side = std::ranges::find(SIDES, word);
        return side == std::end(SIDES) ? NumberIn(word) : int(side - SIDES);
    }

    // Sticks and flows

    // At the rim of the board the other side is a place outside, and the stick is only to be seen.
    void AddSticks(int cell, char letter) {
        // The dot is accepted here and matches none of the cases below, so it adds no stick.
        if (std::string_view(".|_J<^").find(letter) == std::string_view::npos)
            throw std::runtime_error(std::string("no stick looks like ") + letter);

        // With 9 columns, cell 20 lies in column 2 and row 2.
        const int columns = _stage.ColumnCount(), column = cell % columns, row = cell / columns;
        const auto add = [&](bool isAtRim, int side, int step) {
            // The rim needs its own formula: one step right of the last column would give the
            // first cell of the next row, and the stick would stand between two cells that don't
            // touch.
            const int other = isAtRim ? side * IndexUtil::PLANT_INDEX_DELTA + cell : cell + step;
            _stage.obstacleData.AddStickData({cell, other, EObstacleType::DEFAULT_STICK});
        };
        if (letter == '|' || letter == 'J') add(column == columns - 1, IndexUtil::SIDE_RIGHT, 1);
        if (letter == '_' || letter == 'J') add(row == _stage.RowCount() - 1, IndexUtil::SIDE_BOTTOM, columns);
        if (letter == '<') add(column == 0, IndexUtil::SIDE_LEFT, -1);
        if (letter == '^') add(row == 0, IndexUtil::SIDE_TOP, -columns);
    }

    static int FlowOf(char letter) {
        constexpr std::string_view FLOWS = "^>v<";
        // The place in "^>v<" is the four-way direction, so 'v' gives 2 before it is converted. A
        // dot throws, which means that a gravity grid needs an arrow even where the board has no
        // cell.
        const auto place = FLOWS.find(letter);
        if (place == FLOWS.npos) throw std::runtime_error(std::string("nothing flows towards ") + letter);
        return EDirection4Util::ConvertEDirection4ToEDirection(int(place));
    }

    // Between two flows that meet head on, a block would fall to and fro for ever. So the first of both cells keeps it.
    static void EndMeetingFlows(StageData& stage) {
        // If cell 10 flows right and cell 11 left, each is the other's next cell. Cell 10 comes
        // first and gets the end mark, while 11 goes on flowing into it.
        for (int cell = 0; cell < int(stage.BoardDatas().size()); ++cell)
            if (const int next = CellAfter(stage, cell); next >= 0 && CellAfter(stage, next) == cell)
                stage.SetGravityDataAt(cell, stage.GetGravityDataAt(cell) + EDirection::END_POINT_DELTA);
    }

    // -1 where a flow ends, or a warp takes its blocks.
    static int CellAfter(const StageData& stage, int cell) {
        // Warps keep a four-way direction, so it is converted before it is compared. A warp that
        // starts at this cell but faces another way doesn't interrupt the flow.
        const int flow = stage.GetGravityDataAt(cell), next = IndexUtil::GetIndexByDirection(cell, flow);
        for (const WarpData& warp : stage.facilityData.WarpDatas())
            if (warp.srcIndex == cell && EDirection4Util::ConvertEDirection4ToEDirection(warp.srcDirection) == flow)
                return -1;
        return stage.GetBoardDataAt(next) == EBoardTileType::NOT_EXIST ? -1 : next;
    }

    // New blocks come in where no cell lies before the first one of a flow, and out of the openings.
    void AddPlants(StageData& stage) const {
        for (int cell = 0; cell < int(stage.BoardDatas().size()); ++cell) {
            if (stage.GetBoardDataAt(cell) == EBoardTileType::NOT_EXIST) continue;
            BlockPlantData plant;
            // Takes off the mark that EndMeetingFlows may have added, so that the plain direction
            // is left for finding the place before the cell.
            plant.gravity = stage.GetGravityDataAt(cell) % EDirection::END_POINT_DELTA;
            plant.index = IndexUtil::GetPlantIndexByDirection(cell, plant.gravity);
            if (stage.obstacleData.HasTunnelAt(plant.index)) continue;  // only trams come out there
            int before = plant.index;
            // Walks back against the flow over places without a cell. It stops at a real cell,
            // which rules out a plant at the rim, or leaves the board.
            while (IndexUtil::IsCell(before) && stage.GetBoardDataAt(before) == EBoardTileType::NOT_EXIST)
                before = IndexUtil::GetPlantIndexByDirection(before, plant.gravity);
            // An opening must lie directly before the cell. It gives a plant even if there are
            // cells further back or another flow feeds this one.
            const bool isOpening = std::ranges::find(_openings, plant.index) != _openings.end();
            if (isOpening || (!IndexUtil::IsCell(before) && !IsFed(stage, cell)))
                stage.AddBlockPlantData(std::move(plant));
        }
    }

    // Another flow turns into the cell, or a warp ends there.
    static bool IsFed(const StageData& stage, int cell) {
        for (const WarpData& warp : stage.facilityData.WarpDatas())
            if (WarpLinkInfo{warp.dstIndex, warp.dstDirection}.Cradle() == cell) return true;
        for (const int side : {EDirection::TOP, EDirection::RIGHT, EDirection::BOTTOM, EDirection::LEFT}) {
            const int neighbour = IndexUtil::GetIndexByDirection(cell, side);
            // The neighbour on the right feeds this cell when it flows left, and so on. A
            // neighbour with an end mark doesn't match, as its value is larger by the delta.
            if (stage.GetBoardDataAt(neighbour) != EBoardTileType::NOT_EXIST &&
                stage.GetGravityDataAt(neighbour) == EDirectionUtil::GetOppositeDirection(side))
                return true;
        }
        return false;
    }

    // Only a reference, and the cells in _letters point into it as well, so the outline must
    // outlive the reader.
    const Outline& _text;
    Rows _board, _gravity;
    std::map<char, Cell> _letters = {{'.', NO_CELL}, {OPENING, NO_CELL}, {'o', {}}};
    std::map<int, BubbleWrapData> _wraps;
    std::vector<int> _openings;
    // Must stay declared after _text and _board: members are initialised in this order, and the
    // size of the stage is taken from _board.
    StageData _stage;
};

}  // namespace

std::optional<StageData> StageText::Read(std::string_view text) {
    const Outline outline = Outline::Read(text);
    try {
        return StageReader(outline).Read();
    } catch (const std::exception& error) {
        Log::Error("A stage can't be read: " + std::string(error.what()));
        return std::nullopt;
    }
}
