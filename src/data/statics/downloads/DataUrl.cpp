/*
 * Enters the table of files to download and tells which rows this client may use.
 */
#include "data/statics/downloads/DataUrl.h"

#include "core/platform/QorBuildSettings.h"
#include "data/statics/RowFilter.h"
#include "data/statics/TableReader.h"
#include "engine/values/Text.h"

static const bool readsDataUrl = TableReader::Add("data_url", &StaticTables::data_url);

namespace ServerStatics {

void DataUrl::Describe(Fields& field) {
    FIELDS(field, id, group, deploy, url, market, kbytes_size, min_version, max_version, inc_country, dec_country);
}

bool DataUrl::CheckEnabled() const {
    return RowFilter::IsForClient(*this) && RowFilter::IsForDeploy(deploy) && !Nonsense();
}

const char* DataUrl::Nonsense() const {
    const bool isPlain = Text::ToLower(Text::Trim(url)).starts_with("http://");
    return isPlain && !QorBuildSettings::IsDev() ? "url" : nullptr;
}

}  // namespace ServerStatics
