#include "puzzle/stage/StageFileImporter.h"

#include <algorithm>
#include <exception>
#include <stdexcept>

#include "engine/Log.h"
#include "engine/files/Compression.h"
#include "engine/files/Crypto.h"
#include "engine/files/Files.h"
#include "engine/values/FieldsJson.h"
#include "engine/values/Text.h"
#include "puzzle/blocks/EBlockType.h"
#include "puzzle/board/BoardSize.h"
#include "puzzle/board/IndexUtil.h"

namespace {

constexpr std::size_t LONGEST_STAGE = 256 << 10;  // bytes; real ones have some ten thousand
constexpr int MOST_CELLS = IndexUtil::PLANT_INDEX_DELTA;

// Members of the file that hold cells, alone or in a list. Those of one kind of record stand before the general ones.
struct CellMember {
    enum EAlso { NOTHING, NO_CELL = 1, OUTSIDE = 2 };  // what else may stand there: -1, a place beside the board

    std::string_view record, name;
    int also = NOTHING;
};
constexpr CellMember CELL_MEMBERS[] = {
    {"plant_data", "index", CellMember::OUTSIDE},
    {"tram", "index", CellMember::OUTSIDE},
    {"tram", "src", CellMember::OUTSIDE},
    {"tram", "dst", CellMember::OUTSIDE | CellMember::NO_CELL},
    {"warp_data", "srcIndex"},
    {"warp_data", "dstIndex", CellMember::OUTSIDE},
    {"drone_data", "drop_index", CellMember::NO_CELL},
    {"drone_data", "drop_Indice"},
    {"stick_data", "inLhs"},
    {"stick_data", "inRhs"},
    {"a_to_b_indice", "a"},
    {"a_to_b_indice", "b"},
    {"", "index"},
    {"", "indice"},
    {"", "way"},
    {"", "group_list"},
    {"", "bunnyIndice"},
    {"", "starting_indice"},
    {"", "auto_setting_unable_to_put"},
    {"", "indice_to_create_cleaner"},
    {"", "cleaner_forbidden_indice"},
};

// Says what is wrong with a stage by raising it.
class StageCheck {
public:
    StageCheck(int columns, int rows) : _columns(columns), _rows(rows) {
        Need(columns > 0 && rows > 0 && std::int64_t(columns) * rows <= MOST_CELLS,
             Text::Format("a board of {0} × {1} cells", columns, rows));
    }

    void Cells(const Json& json, std::string_view record = "", std::string_view name = "") const {
        for (const auto& [key, value] : json.Members()) Cells(value, name, key);
        for (const Json item : json.Items()) Cells(item, record, name);
        if (!json.IsText()) return;
        const auto* member = std::ranges::find_if(CELL_MEMBERS, [&](const CellMember& known) {
            return known.name == name && (known.record.empty() || known.record == record);
        });
        if (member != std::end(CELL_MEMBERS))
            Need(IsPlace(json.AsInt(), member->also), Text::Format("no cell {0} for \"{1}\"", json.AsInt(), name));
    }

    // Objects below the board cover all of their rectangle, and there is no room for more than one in each cell.
    void HiddenObjects(const HiddenObjData& hidden) const {
        for (const HiddenObjData::Kind& kind : hidden.kinds) {
            bool fits = kind.count <= _columns * _rows;
            for (const auto [width, height] : kind.sizes) fits = fits && Fits(0, width, height);
            for (const HiddenObjInfo& object : kind.predefined)
                fits = fits && Fits(object.index, object.width, object.height);
            Need(fits, Text::Format("no room for the hidden objects {0}", kind.type));
        }
    }

    // An open book lies on its own cell and on the one to the left.
    void Books(const std::vector<int>& blocks) const {
        for (size_t cell = 0; cell < blocks.size(); cell += size_t(_columns))
            Need(blocks[cell] != EBlockType::BOOK_LV_1, Text::Format("no room for the open book in cell {0}", cell));
    }

private:
    static void Need(bool condition, const std::string& problem) {
        if (!condition) throw std::runtime_error(problem);
    }

    bool IsPlace(int place, int also) const {
        const int side = place / IndexUtil::PLANT_INDEX_DELTA;
        if (place < 0) return place == -1 && also & CellMember::NO_CELL;
        if (side > 0 && !(also & CellMember::OUTSIDE && side <= IndexUtil::SIDE_LEFT)) return false;
        return place % IndexUtil::PLANT_INDEX_DELTA < _columns * _rows;
    }

    bool Fits(int cell, int width, int height) const {
        return width >= 0 && height >= 0 && width <= _columns - cell % _columns && height <= _rows - cell / _columns;
    }

    int _columns, _rows;
};

std::optional<StageData> Refuse(std::string_view problem) {
    Log::Error("A stage was refused: " + std::string(problem));
    return std::nullopt;
}

}  // namespace

std::optional<StageData> StageFileImporter::Import(const std::string& path) {
    const auto text = Files::Read(path);
    return text ? ImportWithData(*text, Text::Contains(path, "Compressed")) : Refuse("there is no file " + path);
}

std::optional<StageData> StageFileImporter::ImportWithData(std::string_view text, bool compressed) {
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
        const StageCheck check(json["board_size_h"].AsInt(), json["board_size_v"].AsInt());
        check.Cells(json);
        StageData stage;
        FromJson(json, stage);
        check.HiddenObjects(stage.hiddenObjData);
        check.Books(stage.BlockDatas());

        BoardSize::Set(stage.RowCount(), stage.ColumnCount());
        stage.obstacleData.SeparateBubbleWraps();
        return stage;
    } catch (const std::exception& error) {
        return Refuse(error.what());
    }
}
