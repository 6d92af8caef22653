/*
 * Turns a stage into text, either packed or with one line for each top-level member, and writes it
 * to a file. The packed form goes from JSON to binary, BZip2 and Base64; the importer undoes these
 * steps backwards, so both must change together.
 */
#include "puzzle/stage/StageFileExporter.h"

#include "engine/files/Compression.h"
#include "engine/files/Crypto.h"
#include "engine/files/Files.h"
#include "engine/values/FieldsJson.h"
#include "puzzle/stage/StageData.h"

// A line for each member, so that two versions of a stage can be compared.
static std::string ToLines(const Json& json) {
    std::string text;
    // text is empty only before the first member, which therefore brings the opening brace.
    for (const auto& [key, value] : json.Members())
        text += (text.empty() ? "{\n    " : ",\n    ") + Json(key).Write() + ": " + value.Write();
    return text + "\n}\n";
}

std::string StageFileExporter::ToText(const StageData& stage, bool compressed) {
    const Json json = ToJson(stage);
    return compressed ? Crypto::ToBase64(Compression::ToBZip2(json.ToBinary())) : ToLines(json);
}

bool StageFileExporter::Export(const StageData& stage, const std::string& path, bool compressed) {
    return Files::Write(path, ToText(stage, compressed));
}
