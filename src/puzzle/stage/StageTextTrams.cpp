/*
 * Follows the arrows of one tram line and turns them into a TramData, laying rails on the stage on
 * the way. The walk begins at the one arrow to which no other points and ends at the first cell
 * without an arrow. These two become the tunnels, and the cells between them the way. As the floor
 * changes during the walk, a later line meets the rails of earlier ones and may cross them.
 */
#include "puzzle/stage/StageTextTrams.h"

#include <algorithm>
#include <stdexcept>
#include <utility>
#include <vector>

#include "engine/values/Outline.h"
#include "engine/values/Text.h"
#include "puzzle/blocks/EBlockType.h"
#include "puzzle/board/EBoardTileType.h"
#include "puzzle/stage/StageData.h"

namespace {

class TramLineReader {
public:
    TramLineReader(const Outline& line, const std::string& arrows, StageData& stage)
        : _line(line), _arrows(arrows), _stage(stage) {}

    void Read() {
        TramData tram(FindSource());
        int cell = Target(tram.srcTunnelIndex);
        // Target is worked out before the exchange, so before becomes the cell just left. With
        // arrows right on 10 and 11 and none on 12, the way is 11 and the tunnels are 10 and 12.
        for (int before = tram.srcTunnelIndex; Arrow(cell) != '.'; before = std::exchange(cell, Target(cell))) {
            // Arrows can lead from the source into a circle; without this check the walk would
            // never end.
            Need(std::ranges::count(tram.way, cell) == 0, "runs in a ring");
            const bool turns = Arrow(cell) != Arrow(before);
            Need(!turns || (!tram.way.empty() && Arrow(Target(cell)) != '.'), "turns right beside one of its ends");
            LayRail(cell, turns);
            tram.way.push_back(cell);
        }
        tram.dstTunnelIndex = cell;
        for (size_t i = 1; i < _line.words.size(); ++i)
            tram.tramCount.push_back(Text::ParseInt(_line.words[i]).value_or(0));

        const std::string_view nonsense = tram.Nonsense(_stage);
        Need(nonsense.empty(), nonsense);
        _stage.obstacleData.AddTramData(std::move(tram));
    }

private:
    void Need(bool condition, std::string_view problem) const {
        // Adds the line number itself, since StageReader calls this outside the loop that does so
        // for other lines.
        if (!condition) throw std::runtime_error(Text::Format("line {0} {1}", _line.number, std::string(problem)));
    }

    // As size_t a negative cell is huge, so one comparison covers both ends of the board.
    char Arrow(int cell) const { return size_t(cell) < _arrows.size() ? _arrows[size_t(cell)] : '.'; }

    int Target(int cell) const {
        const char arrow = Arrow(cell);
        Need(std::string_view("^>v<").find(arrow) != std::string_view::npos, "has an unknown arrow");
        const int columns = _stage.ColumnCount();
        // With 9 columns, 'v' leads from cell 20 to 29 and '^' to 11.
        const int target = cell + (arrow == '>') - (arrow == '<') + columns * ((arrow == 'v') - (arrow == '^'));
        Need(size_t(target) < _arrows.size(), "leaves the board");
        return target;
    }

    // The one arrow at which no other points.
    int FindSource() const {
        std::vector<int> cells;
        for (int cell = 0; cell < int(_arrows.size()); ++cell)
            if (Arrow(cell) != '.') cells.push_back(cell);
        // Loops over a copy because cells shrinks meanwhile. A closed ring leaves no cell, and two
        // separate lines in one grid leave two; both are refused.
        for (const int cell : std::vector(cells)) std::erase(cells, Target(cell));
        Need(cells.size() == 1, "has no single beginning");
        return cells.front();
    }

    void LayRail(int cell, bool turns) {
        using namespace EBoardTileType;
        const int floor = _stage.GetBoardDataAt(cell);
        const int straight = Arrow(cell) == '<' || Arrow(cell) == '>' ? TRAM_RAIL_H : TRAM_RAIL_V;
        // Only a straight run over a straight rail of the other direction is a crossing. Turns and
        // cells that are already crossed fail the check below.
        const bool crosses = !turns && floor == (straight == TRAM_RAIL_H ? TRAM_RAIL_V : TRAM_RAIL_H);
        Need(floor == NORMAL || crosses, "has rails where there is no plain floor");

        if (turns) _stage.SetBoardDataAt(cell, TRAM_RAIL_CROSS);
        else _stage.SetBoardDataAt(cell, crosses ? int(TRAM_RAIL_CROSS_WITHOUT_TUNNEL) : straight);
        // A turn clears the block from its cell, unless that is a tram; straight rails leave
        // blocks as they are.
        if (turns && _stage.GetBlockDataAt(cell) != EBlockType::TRAM)
            _stage.SetBlockDataAt(cell, EBlockType::NOT_DEFINED);
    }

    const Outline& _line;
    const std::string& _arrows;
    StageData& _stage;
};

}  // namespace

void StageTextTrams::ReadLine(const Outline& line, const std::string& arrows, StageData& stage) {
    TramLineReader(line, arrows, stage).Read();
}
