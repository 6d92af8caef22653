/*
 * Turns the warp, gully, rain, bare and waterway lines of a written stage into data of a
 * StageData. Read builds one WayReader, which first gathers the letters of all bare lines, and
 * then passes it each line in turn. Letters are looked up in the board's text, whose positions are
 * the stage's cell indices. The stage must therefore have its size, floor and gravity before Read
 * is called. Water replaces plain floor as it is laid, so later lines see what earlier ones have
 * changed.
 */
#include "puzzle/stage/StageTextWays.h"

#include <algorithm>
#include <stdexcept>
#include <vector>

#include "engine/values/Outline.h"
#include "engine/values/Text.h"
#include "puzzle/board/EBoardTileType.h"
#include "puzzle/board/EDirection.h"
#include "puzzle/board/IndexUtil.h"
#include "puzzle/obstacles/water/EFloatingObjectType.h"
#include "puzzle/stage/StageData.h"

namespace {

class WayReader {
public:
    // Bare letters are gathered before any water is laid, so a bare line also counts for gullies
    // and waterways written above it.
    WayReader(const Outline& text, const std::string& board, StageData& stage) : _board(board), _stage(stage) {
        for (const Outline& line : text.below)
            if (line.Word(0) == "bare") _bareLetters += line.Word(1);
    }

    void ReadWarps(const Outline& line) {
        // Both lists are in board order, whatever the order of the letters in the words, and that
        // order makes the pairs: the second A on the board leads to the second a.
        const std::vector<int> entrances = CellsOf(line.Word(1)), cradles = CellsOf(line.Word(2));
        Need(entrances.size() == cradles.size(), "has more entrances than exits, or fewer");
        for (size_t i = 0; i < entrances.size(); ++i) {
            const int onwards = EdgeOf(line.Word(4), cradles[i]), back = EDirection4Util::GetOppositeDirection(onwards);
            const int before = Neighbour(cradles[i], back);
            _stage.facilityData.AddWarpData(
                {.srcIndex = entrances[i],
                 .srcDirection = EdgeOf(line.Word(3), entrances[i]),
                 .dstIndex = before >= 0 ? before : (back + 1) * IndexUtil::PLANT_INDEX_DELTA + cradles[i],
                 .dstDirection = onwards});
        }
    }

    void ReadGully(const Outline& line) {
        // All cells of the line make one gully, even where they don't touch.
        GullyData& gully = _stage.AddGullyIndice(CellsOf(line.Word(1)));
        gully.startWithWater = Says(line.Word(2), "full");
        for (const int cell : gully.indice) Flood(cell, EBoardTileType::GULLY_START);
    }

    void ReadRain(const Outline& line) {
        const auto from = Text::ParseInt(line.Word(1)), to = Text::ParseInt(line.Word(2));
        Need(from && to, "wants two turns");
        // The showers are copied, extended and set as a whole, so each rain line adds to those
        // before it.
        auto showers = _stage.weatherData.RainyTurn();
        showers.emplace_back(*from, *to);
        _stage.weatherData.SetRainyTurn(std::move(showers));
    }

    // Ways begin where no arrow leads; what is left after them are rings.
    void ReadWaterways(const Outline& line, std::string arrows) {
        // Where each arrow leads is worked out before the walk below blanks any of them, and -1
        // means off the board.
        std::vector<int> next(arrows.size(), -1);
        for (size_t cell = 0; cell < arrows.size(); ++cell)
            if (arrows[cell] != '.') next[cell] = Neighbour(int(cell), EdgeOf(arrows[cell]));

        // In the header's example with 9 columns, the first pass starts at 6, where no arrow
        // leads, and takes 6, 7, 8. It skips 1, since the arrow at 10 leads there. The second pass
        // starts at 1 and takes the ring 1, 2, 3, 12, 11, 10. The passes can't be swapped, or a
        // way could be taken for a ring.
        for (const bool isCircular : {false, true})
            for (int first = 0; first < int(arrows.size()); ++first) {
                if (arrows[size_t(first)] == '.' || (!isCircular && std::ranges::count(next, first) > 0)) continue;
                // The count so far becomes the new waterway's number, so each one must be added
                // before the next is made.
                WaterwayData waterway(_stage.GetWaterwaySetCount());
                waterway.isCircular = isCircular;
                waterway.isDependentOnRain = Says(line.Word(1), "rain");
                for (int cell = first; cell >= 0 && arrows[size_t(cell)] != '.'; cell = next[size_t(cell)]) {
                    // Blanking a visited cell ends the walk of a ring when it comes back to its
                    // first cell, and keeps later starts from taking the cell again.
                    arrows[size_t(cell)] = '.';
                    waterway.way.push_back(cell);
                    // Stays in step with way: the entry at a position tells what floats on the
                    // cell at the same position.
                    waterway.floatingTypes.push_back(Flood(cell, EBoardTileType::WATER_WAY_START));
                }
                _stage.AddWaterwayData(std::move(waterway));
            }
    }

private:
    static void Need(bool condition, const std::string& problem) {
        if (!condition) throw std::runtime_error(problem);
    }

    // For an optional word: false when it is empty, true when it is the option, and an error for
    // anything else, so a misspelt "full" isn't passed over.
    static bool Says(const std::string& word, std::string_view option) {
        Need(word.empty() || word == option, "has the unknown word \"" + word + "\"");
        return !word.empty();
    }

    // Cells under any of the letters, in ascending order. Never empty, since a letter that isn't
    // on the board is taken for a mistake.
    std::vector<int> CellsOf(const std::string& letters) const {
        std::vector<int> cells;
        for (size_t cell = 0; cell < _board.size(); ++cell)
            if (letters.find(_board[cell]) != letters.npos) cells.push_back(int(cell));
        Need(!cells.empty(), "names no cell of the board");
        return cells;
    }

    // The position in this string is used as an EDirection4 value, so the order must stay that of
    // the enum.
    static int EdgeOf(char arrow) {
        const size_t edge = std::string_view("^>v<").find(arrow);
        Need(edge != std::string_view::npos, std::string("has the unknown arrow ") + arrow);
        return int(edge);
    }

    // Without an arrow, the edge follows the gravity of the given cell, so entrance and exit of
    // one warp may differ.
    int EdgeOf(const std::string& arrow, int cell) const {
        if (!arrow.empty()) return EdgeOf(arrow[0]);
        return EDirection4Util::ConvertEDirectionToEDirection4(_stage.GetGravityDataAt(cell));
    }

    // The size of this stage is not yet that of the board in play, so IndexUtil can't tell.
    int Neighbour(int cell, int edge) const {
        const int columns = _stage.ColumnCount();
        // Column and row are checked apart from each other. With 7 columns, a step right from cell
        // 6 gives column 7 and so -1, while 6 + 1 alone would be the first cell of the next row.
        const int column = cell % columns + (edge == EDirection4::RIGHT) - (edge == EDirection4::LEFT);
        const int row = cell / columns + (edge == EDirection4::BOTTOM) - (edge == EDirection4::TOP);
        return column >= 0 && column < columns && row >= 0 && row < _stage.RowCount() ? row * columns + column : -1;
    }

    // Gives what floats there.
    int Flood(int cell, int floor) {
        // The floor is changed right after this check, so a cell named by two gullies or waterways
        // is refused the second time.
        Need(_stage.GetBoardDataAt(cell) == EBoardTileType::NORMAL, "has water where there is no plain floor");
        _stage.SetBoardDataAt(cell, floor);
        if (_bareLetters.find(_board[size_t(cell)]) != _bareLetters.npos) return EFloatingObjectType::NOT_DEFINED;
        _stage.SetFloatingObjectAt(cell, EFloatingObjectType::WATER_LEAF);
        return EFloatingObjectType::WATER_LEAF;
    }

    // References to what Read was given, so a reader must not outlive that call.
    const std::string& _board;
    StageData& _stage;
    std::string _bareLetters;
};

}  // namespace

bool StageTextWays::IsWayLine(const Outline& line) {
    constexpr std::string_view NAMES[] = {"warp", "gully", "rain", "bare", "waterway"};
    return std::ranges::count(NAMES, line.Word(0)) > 0;
}

// Lets the reader of the board know which letters are explained by these lines. Rain and waterway
// lines name none.
std::string StageTextWays::LettersOf(const Outline& line) {
    if (line.Word(0) == "warp") return line.Word(1) + line.Word(2);
    return line.Word(0) == "gully" || line.Word(0) == "bare" ? line.Word(1) : "";
}

void StageTextWays::Read(const Outline& text, const std::string& board,
                         const std::function<std::string(const Outline&)>& gridBelow, StageData& stage) {
    // A bare line has no branch below, as this constructor has already dealt with it. Lines of
    // other kinds are passed over.
    WayReader reader(text, board, stage);
    for (const Outline& line : text.below) {
        try {
            if (line.Word(0) == "warp") reader.ReadWarps(line);
            if (line.Word(0) == "gully") reader.ReadGully(line);
            if (line.Word(0) == "rain") reader.ReadRain(line);
            // Only a waterway has a grid, so gridBelow is asked for no other line, and its errors
            // get the line's number too.
            if (line.Word(0) == "waterway") reader.ReadWaterways(line, gridBelow(line));
        } catch (const std::exception& error) {
            throw std::runtime_error(Text::Format("line {0} {1}", line.number, error.what()));
        }
    }
}
