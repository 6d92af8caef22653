/*
 * Keeps a list of sprite sheets, each with a test, and names those whose test a stage passes, in
 * the order they were added.
 */
#include "puzzle/stage/StageSheets.h"

#include <utility>

#include "puzzle/stage/StageData.h"

namespace {

struct StageSheet {
    std::string name;
    std::function<bool(const StageData&)> isNeeded;
};

// Filled while the program starts.
std::vector<StageSheet>& KnownStageSheets() {
    // Built at the first call, so Add works from static initialisers of other source files, in
    // whatever order those run.
    static std::vector<StageSheet> sheets;
    return sheets;
}

}  // namespace

bool StageSheets::Add(std::string sheet, int firstBlockType, int lastBlockType) {
    // The test outlives this call, so it copies both bounds.
    return Add(std::move(sheet),
               [=](const StageData& stage) { return stage.HasBlockBetween(firstBlockType, lastBlockType); });
}

bool StageSheets::Add(std::string sheet, std::function<bool(const StageData&)> isNeeded) {
    KnownStageSheets().push_back({std::move(sheet), std::move(isNeeded)});
    return true;
}

std::vector<std::string> StageSheets::Of(const StageData& stage) {
    std::vector<std::string> names;
    for (const StageSheet& sheet : KnownStageSheets())
        if (sheet.isNeeded(stage)) names.push_back(sheet.name);
    return names;
}
