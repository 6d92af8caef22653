#pragma once

#include <string>

class StageData;

// Writes the files that StageFileImporter reads.
namespace StageFileExporter {

std::string ToText(const StageData& stage, bool compressed);
bool Export(const StageData& stage, const std::string& path, bool compressed);  // false when it can't be written

}  // namespace StageFileExporter
