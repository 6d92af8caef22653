/*
 * Registers the language table and tests a row against the client's version and against a country.
 * Both tests rest on RowFilter, so an empty country list matches no country.
 */
#include "data/statics/LanguageV3.h"

#include "core/ExtensionMethod.h"
#include "data/statics/RowFilter.h"
#include "data/statics/TableReader.h"
#include "engine/values/Text.h"

static const bool readsLanguageV3 = TableReader::Add("language_v3", &StaticTables::language_v3);

void ServerStatics::LanguageV3::Describe(Fields& field) {
    FIELDS(field, index, country_name, country_key, country_iso, assetbundle_path, min_version, max_version,
           terms_of_service, privacy_policy, service_policy, gdpr, parlo_terms_of_service, parlo_privacy_policy,
           title_bi, customer_service_url, cs_dom_id_for_pid, cs_dom_id_for_device_model,
           cs_dom_id_for_device_client_version, customer_service_url_eu, cs_dom_id_for_pid_eu,
           cs_dom_id_for_device_model_eu, cs_dom_id_for_device_client_version_eu);
}

bool ServerStatics::LanguageV3::CheckClientVersion() const { return RowFilter::IsForVersion(min_version, max_version); }

// Holds compares exactly, so both sides go to upper case: "kr" is found in "KR,US". An empty
// country is turned away first, as it would match a list with a stray comma such as "KR,".
bool ServerStatics::LanguageV3::ContainsCountryIso(std::string_view country) const {
    return !ExtensionMethod::IsNullOrEmpty(country) &&
           RowFilter::Holds(Text::ToUpper(country_iso), Text::ToUpper(country));
}
