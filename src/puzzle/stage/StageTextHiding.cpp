/*
 * Puts bunnies and Wendels into the data of a stage that already has its board. Each line of the
 * text goes to one HidingReader, which acts on four first words and passes over all others.
 * Letters become cells through the board string, where the position of a letter is the number of
 * its cell. An error gets its line number on the way out, because the caller adds none here.
 */
#include "puzzle/stage/StageTextHiding.h"

#include <algorithm>
#include <stdexcept>

#include "engine/values/Outline.h"
#include "engine/values/Text.h"
#include "puzzle/obstacles/hidden/EHiddenObjectType.h"
#include "puzzle/stage/StageData.h"

namespace {

class HidingReader {
public:
    HidingReader(const std::string& board, StageData& stage) : _board(board), _stage(stage) {}

    void Read(const Outline& line) {
        BushBunnyData& bunnies = _stage.missionObjectData.bushBunnyData;
        const std::string& name = line.Word(0);
        if (name == "bunny")
            for (const int cell : CellsOf(line.Word(1))) bunnies.SetExistenceAt(cell, true);
        if (name == "bunnies") bunnies.SetRandomSettingValue(CountIn(line.Word(1)));
        if (name == "wendel") ReadWendel(line);
        if (name == "wendels") ReadWendels(line);
    }

private:
    void ReadWendel(const Outline& line) {
        // CellsOf gives at least one cell, in rising order, so front and back exist and are the
        // top left and bottom right corners if the cells form a rectangle.
        const std::vector<int> cells = CellsOf(line.Word(1));
        const int columns = _stage.ColumnCount(), first = cells.front(), last = cells.back();
        // With 9 columns, cells 20, 21, 29 and 30 run from column 2, row 2 to column 3, row 3:
        // width 2, height 2, and 2 * 2 matches the four cells.
        const int width = last % columns - first % columns + 1, height = last / columns - first / columns + 1;
        const auto isInside = [&](int cell) {
            return cell % columns >= first % columns && cell % columns <= last % columns;
        };
        // The count alone isn't enough: 20, 22, 29 and 30 are four cells too, but 22 lies in
        // column 4. Rows need no check, as the cells are sorted.
        if (width * height != int(cells.size()) || !std::ranges::all_of(cells, isInside))
            throw std::runtime_error("names no rectangle");
        _stage.hiddenObjData.AddPredefinedObj({first, EHiddenObjectType::WENDEL, width, height});
    }

    void ReadWendels(const Outline& line) {
        HiddenObjData& hidden = _stage.hiddenObjData;
        hidden.Of(EHiddenObjectType::WENDEL).count = CountIn(line.Word(1));
        // The name and the count come first, so sizes begin at the third word. "2x4" is split at
        // the x into width 2 and height 4.
        for (const std::string& size : std::span(line.words).subspan(2)) {
            const size_t times = size.find('x');
            if (times == size.npos) throw std::runtime_error("has the unknown size " + size);
            hidden.AddAutoObjectSize(EHiddenObjectType::WENDEL, CountIn(size.substr(0, times)),
                                     CountIn(size.substr(times + 1)), 1);
        }
        for (const Outline& exception : line.below) {
            if (exception.Word(0) != "not") throw std::runtime_error("has an unknown line below it");
            for (const int cell : CellsOf(exception.Word(1)))
                hidden.AddIndexUnableToPut(EHiddenObjectType::WENDEL, cell);
        }
    }

    static int CountIn(const std::string& word) {
        // A word that is no number becomes 0 and is refused together with 0 and negative numbers.
        const int count = Text::ParseInt(word).value_or(0);
        if (count < 1) throw std::runtime_error("wants a number in place of \"" + word + "\"");
        return count;
    }

    std::vector<int> CellsOf(const std::string& letters) const {
        std::vector<int> cells;
        // Goes through the board rather than the letters, so each cell comes up once and in rising
        // order, which ReadWendel needs.
        for (size_t cell = 0; cell < _board.size(); ++cell)
            if (letters.find(_board[cell]) != letters.npos) cells.push_back(int(cell));
        if (cells.empty()) throw std::runtime_error("names no cell of the board");
        return cells;
    }

    const std::string& _board;
    StageData& _stage;
};

}  // namespace

bool StageTextHiding::IsHidingLine(const Outline& line) {
    // Has to name the same words as HidingReader::Read. StageReader skips lines with these words
    // and would call any other an unknown word.
    constexpr std::string_view NAMES[] = {"bunny", "bunnies", "wendel", "wendels"};
    return std::ranges::count(NAMES, line.Word(0)) > 0;
}

void StageTextHiding::Read(const Outline& text, const std::string& board, StageData& stage) {
    HidingReader reader(board, stage);
    for (const Outline& line : text.below) {
        try {
            reader.Read(line);
        } catch (const std::exception& error) {
            throw std::runtime_error(Text::Format("line {0} {1}", line.number, error.what()));
        }
    }
}
