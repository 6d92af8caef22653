/*
 * Turns folders of stage files into JSON tables, one row for each stage number. Rows and Runs
 * differ only in their folder and in the function that builds a row; both go through Table, which
 * asks the build cache first and lets Pack read the files when it has to. Pack logs broken or
 * incomplete stages and reports them through a flag, which decides whether the result may be kept.
 */
#include "tools/WrittenStages.h"

#include <algorithm>
#include <map>

#include "core/ExtensionMethod.h"
#include "engine/Log.h"
#include "engine/files/BuildCache.h"
#include "engine/files/Files.h"
#include "engine/values/Json.h"
#include "engine/values/Text.h"
#include "puzzle/board/BoardSize.h"
#include "puzzle/stage/StageFileExporter.h"
#include "puzzle/stage/StageText.h"
#include "stage/tutorials/InGameTutorialSceneImporter.h"

static constexpr int FIRST_STAGE_WITH_AX = 4;                   // before it, its button shows a lock
static constexpr int HARD_STAGES[] = {18, 28, 35, 49, 55, 60};  // announced in purple, and worth more coins

static constexpr int HIDDEN_RUNS[] = {204, 304};  // of the tube: a surprise between the others

// Whoever has failed three times gets more of a colour: one that the stage asks for, if it does. A blender would turn
// its own colour into juice before the first move.
static std::string SupportBlock(const StageData& stage) {
    std::vector<int> colours = stage.GetPossibleBlockTypes();
    std::erase_if(colours, [&stage](int colour) { return stage.HasBlenderBlockbyType(colour); });
    const auto goals = stage.missionData.MissionTypes();
    const auto wanted = std::ranges::find_first_of(colours, goals);
    // With colours 1, 2 and 3, a blender of colour 1 and a goal of 3 this gives "3,3"; without a
    // matching goal it gives "2,3". The test for emptiness must stay in front, as front() needs an
    // element.
    return colours.empty() ? "" : Text::Format("{0},3", wanted != colours.end() ? *wanted : colours.front());
}

static std::string TutorialOf(int stage) {
    // A stage without a tutorial file gives an empty text, and its row then gets no
    // "tutorial_data".
    return Files::ReadContent(InGameTutorialSceneImporter::ResourcePath(stage, 1), {".json"}).value_or("");
}

static Json RowOfStage(int number, const StageData& stage) {
    Json row = Json::Object().Set("number", number).Set("id", stage.stageName);
    row.Set("support_block", SupportBlock(stage));
    if (number < FIRST_STAGE_WITH_AX) row.Set("not_allowed_item", "3011");
    if (std::ranges::count(HARD_STAGES, number) > 0) row.Set("ui_mode", 1);
    row.Set("data", StageFileExporter::ToText(stage, true));
    if (const Json tutorial = Json::Parse(TutorialOf(number)))
        row.Set("tutorial_data", InGameTutorialSceneImporter::Compress(tutorial));
    return row;
}

static Json RowOfRun(int number, const StageData& stage) {
    // The hundreds of the number are the tier: 304 / 100 is 3 in whole numbers.
    Json row = Json::Object().Set("number", number).Set("id", stage.stageName).Set("tier", number / 100);
    if (std::ranges::count(HIDDEN_RUNS, number) > 0) row.Set("type", 1);
    return row.Set("data", StageFileExporter::ToText(stage, true));
}

using RowOf = Json (*)(int number, const StageData& stage);

// Returns nullptr for a stage that can be played. A timed stage is measured by its seconds, any
// other by its turns, and "moves" is the answer for both when the value is not above 0.
static const char* WhatLacks(const StageData& stage) {
    if (stage.missionData.MissionTypes().empty()) return "a goal";
    const bool isTimed = stage.stageMode == EStageMode::TIME;
    return (isTimed ? stage.timeSec : stage.turnCount) > 0 ? nullptr : "moves";
}

static std::string Pack(const char* folder, RowOf rowOf, bool& areAllRead) {
    const int rowsBefore = BoardSize::rows, columnsBefore = BoardSize::columns;  // reading a stage sets them
    // The map puts the rows in order of their numbers, whatever order the files come in. Of two
    // files with the same number, the one read later replaces the other.
    std::map<int, Json> rows;
    for (const std::string& path : Files::ListContent(folder)) {
        const auto stage = StageText::Read(Files::ReadContent(path).value_or(""));
        if (!stage) {
            Log::Error(path + " is left out of the stages");
            areAllRead = false;
            continue;
        }
        if (const char* missing = WhatLacks(*stage)) {
            // Unlike an unreadable file, such a stage still gets its row below; it only keeps the
            // table out of the cache.
            Log::Error(Text::Format("{0} lacks {1}", path, missing));
            areAllRead = false;
        }
        // The number is what follows the last underscore: "TUBE_204" gives 204.
        const int number = ExtensionMethod::IntValue(Text::Split(stage->stageName, '_').back());
        rows[number] = rowOf(number, *stage);
    }
    BoardSize::Set(rowsBefore, columnsBefore);

    Json table = Json::Array();
    for (const auto& [number, row] : rows) table.Add(row);
    return table.WriteCompact();
}

// A table that lacks a stage is not kept, so that every start names the broken file.
static std::string Table(const char* folder, RowOf rowOf) {
    std::string texts, packed;
    // Paths are part of the text as well as contents, so a renamed file also makes a new table.
    for (const char* part : {folder, "Json/InGameTutorial"})
        for (const std::string& path : Files::ListContent(part)) texts += path + Files::ReadContent(path).value_or("");
    const std::string kept = BuildCache::Get(folder, texts, [&] {
        bool areAllRead = true;
        packed = Pack(folder, rowOf, areAllRead);
        return areAllRead ? packed : "";
    });
    // A table with errors comes back empty from the cache, and the stages that could be read are
    // handed out from packed instead. When the builder did not have to run, packed is empty and
    // kept holds the table.
    return kept.empty() ? packed : kept;
}

std::string WrittenStages::Rows() { return Table("stages", RowOfStage); }

std::string WrittenStages::Runs() { return Table("runs", RowOfRun); }
