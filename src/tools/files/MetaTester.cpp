/*
 * Reads a text file, lets a function change it line by line, and writes the result next to it
 * through WorkFolder::Write. Rewrite holds the loop, and the two click handlers differ only in the
 * function they pass.
 */
#include "tools/files/MetaTester.h"

#include <utility>

#include "core/ExtensionMethod.h"
#include "engine/Log.h"
#include "engine/files/Files.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "engine/values/Text.h"
#include "tools/files/WorkFolder.h"

COMPONENT(MetaTester);

void MetaTester::Describe(Fields& field) { FIELDS(field, _oldPath, _deltaX, _deltaY, _startId); }

void MetaTester::Rewrite(const std::function<void(std::string&)>& change) const {
    const auto text = Files::Read(_oldPath);
    if (!text) return Log::Error("There is no file " + _oldPath);
    std::string changed;
    // A "\r\n" turns into two line ends, and the empty line between them is skipped below, as are
    // the file's own blank lines.
    for (std::string& line : Text::Split(Text::Replace(*text, "\r", "\n"), '\n')) {
        if (ExtensionMethod::IsNullOrEmpty(line)) continue;
        change(line);
        changed += line + "\r\n";
    }
    WorkFolder::Write(_oldPath + ".txt", changed);
}

static void ShiftValue(std::string& line, std::string_view key, int delta) {
    const auto parts = Text::Split(line, ':');
    // Exactly one colon is wanted: "x: 12" with a delta of 5 becomes "x: 17", while "{x: 1, y: 2}"
    // has three parts and stays.
    if (delta == 0 || parts.size() != 2 || Text::Trim(parts[0]) != key) return;
    const auto value = std::int64_t(ExtensionMethod::IntValue(parts[1])) + delta;
    line = Text::Format("        {0}: {1}", key, value);
}

void MetaTester::OnClicked() {
    Rewrite([this](std::string& line) {
        ShiftValue(line, "x", _deltaX);
        ShiftValue(line, "y", _deltaY);
    });
}

void MetaTester::OnClicked2() {
    // The place is kept from line to line. Renumbering ends at the first "serializedVersion" after
    // the marker, and ids go up by two: 100, 102, 104.
    enum { BEFORE, WITHIN, BEHIND } place = BEFORE;
    Rewrite([&](std::string& line) {
        const bool isMarker = Text::Contains(line, "fileIDToRecycleName");
        if (place == BEFORE && isMarker) place = WITHIN;
        else if (place == WITHIN && Text::Contains(line, "serializedVersion")) place = BEHIND;
        const auto parts = Text::Split(line, ':');
        if (place != WITHIN || isMarker || parts.size() != 2) return;
        line = Text::Format("    {0}:{1}", _startId, parts[1]);
        _startId += 2;
    });
}
