/*
 * Reads the stage files of the content folder and builds the same Json that a server's stage table
 * would have, skipping files that StageText can't read.
 */
#include "data/statics/WrittenStages.h"

#include <map>

#include "core/ExtensionMethod.h"
#include "data/statics/Stage.h"
#include "engine/files/Files.h"
#include "engine/values/FieldsJson.h"
#include "engine/values/Text.h"
#include "puzzle/stage/StageFileExporter.h"
#include "puzzle/stage/StageText.h"

Json WrittenStages::Table() {
    // Sorts the rows by number, as the files may be listed in another order. Of two files with one
    // number the later listed stays.
    std::map<int, Json> rows;
    for (const std::string& path : Files::ListContent("stages")) {
        const auto stage = StageText::Read(Files::ReadContent(path).value_or(""));
        if (!stage) continue;
        ServerStatics::Stage row;
        row.id = stage->stageName;
        // "STAGE_12" gives 12, from the part after the last underscore.
        row.number = ExtensionMethod::IntValue(Text::Split(row.id, '_').back());
        row.data = StageFileExporter::ToText(*stage, true);
        row.deploy = "DEV,STAGE,SERVICE";
        row.market = row.inc_country = "all";
        row.max_version = "999.999.999";
        rows[row.number] = ToJson(row);
    }
    if (rows.empty()) return {};
    Json data = Json::Array();
    for (const auto& [number, row] : rows) data.Add(row);
    return Json::Object().Set("version", 0).Set("data", data);
}
