/*
 * Turns missing content into warnings, and remembers the reported texts so that a repeated one
 * stays silent.
 */
#include "engine/files/MissingContent.h"

#include <unordered_set>

#include "engine/Log.h"
#include "engine/Single.h"

namespace {

struct ReportedContent {
    std::unordered_set<std::string> texts;
};

}  // namespace

void MissingContent::Report(const std::string& what) {
    if (Single<ReportedContent>().texts.insert(what).second) Log::Warning(std::string(WARNING) + what);
}
