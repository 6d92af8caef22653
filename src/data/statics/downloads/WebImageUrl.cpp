/*
 * Enters the table of web pictures, tests whether a row is for this client, and gives the
 * picture's address.
 */
#include "data/statics/downloads/WebImageUrl.h"

#include "assets/download/ContentNetwork.h"
#include "data/statics/RowFilter.h"
#include "data/statics/TableReader.h"
#include "engine/values/Text.h"

static const bool readsWebImageUrl = TableReader::Add("web_image_url", &StaticTables::web_image_url);

namespace ServerStatics {

void WebImageUrl::Describe(Fields& field) {
    FIELDS(field, id, group, deploy, language, _url, market, min_version, max_version);
}

// All four tests must hold. This row has a language but no columns for countries, so the tests are
// named one by one.
bool WebImageUrl::CheckEnabled() const {
    return RowFilter::IsForMarket(market) && RowFilter::IsForDeploy(deploy) &&
           RowFilter::IsForVersion(min_version, max_version) && RowFilter::IsForLanguage(language);
}

// Some rows have a whole address behind other text.
std::string WebImageUrl::url() const {
    // Such text is returned unchanged, with whatever stands before the address.
    const bool isWhole = Text::Contains(_url, "http://") || Text::Contains(_url, "https://");
    return isWhole ? _url : ContentNetwork::AddressOf(_url);
}

}  // namespace ServerStatics
