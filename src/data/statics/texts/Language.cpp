/*
 * Hooks the tables "language" and "language_v2" up to their containers while the program's static
 * variables are set up, and names the columns of their rows. Country lookups then go through
 * ContainsCountryIso, which both row types share.
 */
#include "data/statics/texts/Language.h"

#include "core/ExtensionMethod.h"
#include "data/statics/RowFilter.h"
#include "data/statics/TableReader.h"
#include "engine/values/Text.h"

static const bool readsLanguage = TableReader::Add("language", &StaticTables::language);
static const bool readsLanguageV2 = TableReader::Add("language_v2", &StaticTables::language_v2);

namespace ServerStatics {

void Language::Describe(Fields& field) {
    FIELDS(field, country_name, country_key, country_iso, assetbundle_path, terms_of_service, privacy_policy,
           service_policy, gdpr, parlo_terms_of_service, parlo_privacy_policy, title_bi);
}

void LanguageV2::Describe(Fields& field) {
    // The base columns are described here too, so a column added to Language::Describe reaches
    // both tables.
    Language::Describe(field);
    FIELDS(field, customer_service_url, cs_dom_id_for_pid, cs_dom_id_for_device_model,
           cs_dom_id_for_device_client_version, customer_service_url_eu, cs_dom_id_for_pid_eu,
           cs_dom_id_for_device_model_eu, cs_dom_id_for_device_client_version_eu);
}

// An empty country matches no row. Both sides are put in upper case first, so "kr" and "KR" give
// the same answer.
bool Language::ContainsCountryIso(std::string_view country) const {
    return !ExtensionMethod::IsNullOrEmpty(country) &&
           RowFilter::Holds(Text::ToUpper(country_iso), Text::ToUpper(country));
}

}  // namespace ServerStatics
