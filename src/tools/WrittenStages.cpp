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

// Who has failed three times gets more of a colour: one that the stage asks for, if it does.
static std::string SupportBlock(const StageData& stage) {
    const std::vector<int>& colours = stage.GetPossibleBlockTypes();
    const auto goals = stage.missionData.MissionTypes();
    const auto wanted = std::ranges::find_first_of(colours, goals);
    return colours.empty() ? "" : Text::Format("{0},3", wanted != colours.end() ? *wanted : colours.front());
}

static std::string TutorialOf(int stage) {
    return Files::ReadContent(InGameTutorialSceneImporter::ResourcePath(stage, 1), {".json"}).value_or("");
}

static std::string PackWrittenStages(bool& areAllRead) {
    const int rowsBefore = BoardSize::rows, columnsBefore = BoardSize::columns;  // reading a stage sets them
    std::map<int, Json> rows;
    for (const std::string& path : Files::ListContent("stages")) {
        const auto stage = StageText::Read(Files::ReadContent(path).value_or(""));
        if (!stage) {
            Log::Error(path + " is left out of the stages");
            areAllRead = false;
            continue;
        }
        const int number = ExtensionMethod::IntValue(Text::Split(stage->stageName, '_').back());
        rows[number].Set("number", number).Set("id", stage->stageName);
        rows[number].Set("support_block", SupportBlock(*stage));
        if (number < FIRST_STAGE_WITH_AX) rows[number].Set("not_allowed_item", "3011");
        if (std::ranges::count(HARD_STAGES, number) > 0) rows[number].Set("ui_mode", 1);
        rows[number].Set("data", StageFileExporter::ToText(*stage, true));
        if (const Json tutorial = Json::Parse(TutorialOf(number)))
            rows[number].Set("tutorial_data", InGameTutorialSceneImporter::Compress(tutorial));
    }
    BoardSize::Set(rowsBefore, columnsBefore);

    Json table = Json::Array();
    for (const auto& [number, row] : rows) table.Add(row);
    return table.WriteCompact();
}

// A table that lacks a stage is not kept, so that every start names the broken file.
std::string WrittenStages::Rows() {
    std::string texts, packed;
    for (const char* folder : {"stages", "Json/InGameTutorial"})
        for (const std::string& path : Files::ListContent(folder))
            texts += path + Files::ReadContent(path).value_or("");
    const std::string kept = BuildCache::Get("stages", texts, [&] {
        bool areAllRead = true;
        packed = PackWrittenStages(areAllRead);
        return areAllRead ? packed : "";
    });
    return kept.empty() ? packed : kept;
}
