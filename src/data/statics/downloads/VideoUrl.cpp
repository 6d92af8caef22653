/*
 * Enters the table of films, tests whether a film is for this client, and has ContentNetwork make
 * its whole address, so the row's own url needn't be one.
 */
#include "data/statics/downloads/VideoUrl.h"

#include "assets/download/ContentNetwork.h"
#include "data/statics/RowFilter.h"
#include "data/statics/TableReader.h"

static const bool readsVideoUrl = TableReader::Add("video_url", &StaticTables::video_url);

namespace ServerStatics {

void VideoUrl::Describe(Fields& field) {
    FIELDS(field, id, name, deploy, url, market, min_version, max_version, inc_country, dec_country);
}

bool VideoUrl::CheckEnabled() const { return RowFilter::IsForClient(*this); }

std::string VideoUrl::GetUrlPath() const { return ContentNetwork::AddressOf(url); }

}  // namespace ServerStatics
