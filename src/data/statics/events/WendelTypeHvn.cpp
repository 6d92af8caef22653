/*
 * Registers the wendel_type_hvn table and turns a picture's size and data texts into a Shape.
 * ShapeOfSize checks the measures first, then GetShape fills in the cells; Find and Nonsense build
 * on them, so the texts are parsed anew at each call.
 */
#include "data/statics/events/WendelTypeHvn.h"

#include "core/ExtensionMethod.h"
#include "data/statics/RowFilter.h"
#include "data/statics/Statics.h"
#include "data/statics/TableReader.h"
#include "engine/values/Text.h"

static const bool readsWendelTypeHvn = TableReader::Add("wendel_type_hvn", &StaticTables::wendel_type_hvn);

namespace ServerStatics {

void WendelTypeHvn::Describe(Fields& field) { FIELDS(field, id, img_name, size, data); }

// A shape without cells; none unless it fits the board.
static std::optional<WendelTypeHvn::Shape> ShapeOfSize(std::string_view size) {
    // Lower case first, so "3X2" is read like "3x2".
    const std::vector<std::string> sides = Text::Split(Text::ToLower(size), 'x');
    if (sides.size() != 2) return std::nullopt;
    const int width = ExtensionMethod::IntValue(sides[0]), height = ExtensionMethod::IntValue(sides[1]);
    // These bounds also keep width times height at 54 or less, which GetShape relies on for its
    // cell count.
    if (width < 1 || width > WendelTypeHvn::BOARD_COLUMNS || height < 1 || height > WendelTypeHvn::BOARD_ROWS)
        return std::nullopt;
    return WendelTypeHvn::Shape{width, height, {}};
}

std::shared_ptr<WendelTypeHvn> WendelTypeHvn::Find(std::string_view wendel) {
    return RowFilter::First(Statics::Instance().wendel_type_hvn, [&](const WendelTypeHvn& picture) {
        return Text::Contains(picture.img_name, wendel) && picture.GetShape();
    });
}

std::optional<WendelTypeHvn::Shape> WendelTypeHvn::GetShape() const {
    auto shape = ShapeOfSize(size);
    if (!shape) return std::nullopt;
    const size_t count = size_t(shape->width * shape->height);
    // Line breaks are removed, not turned into separators, so a comma must still stand between the
    // cells on either side of one.
    const std::vector<std::string> cells = Text::Split(Text::Replace(Text::Replace(data, "\r", ""), "\n", ""), ',');
    // A "3x2" picture needs six cells; surplus ones are ignored.
    if (cells.size() < count) return std::nullopt;
    for (size_t i = 0; i < count; ++i) shape->covers.push_back(cells[i] == "1");
    return shape;
}

const char* WendelTypeHvn::Nonsense() const {
    // Checked on its own first, so that a failure of GetShape afterwards can only come from data.
    if (!ShapeOfSize(size)) return "size";
    return GetShape() ? nullptr : "data";
}

}  // namespace ServerStatics
