#include "data/statics/texts/Language.h"

#include "core/ExtensionMethod.h"
#include "data/statics/RowFilter.h"
#include "data/statics/TableReader.h"
#include "engine/values/Text.h"

static const bool readsLanguage = TableReader::Add("language", &StaticTables::language);
static const bool readsLanguageV2 = TableReader::Add("language_v2", &StaticTables::language_v2);

namespace ServerStatics {

void Language::Describe(Fields& field) {
    field("country_name", country_name);
    field("country_key", country_key);
    field("country_iso", country_iso);
    field("assetbundle_path", assetbundle_path);
    field("terms_of_service", terms_of_service);
    field("privacy_policy", privacy_policy);
    field("service_policy", service_policy);
    field("gdpr", gdpr);
    field("parlo_terms_of_service", parlo_terms_of_service);
    field("parlo_privacy_policy", parlo_privacy_policy);
    field("title_bi", title_bi);
}

void LanguageV2::Describe(Fields& field) {
    Language::Describe(field);
    field("customer_service_url", customer_service_url);
    field("cs_dom_id_for_pid", cs_dom_id_for_pid);
    field("cs_dom_id_for_device_model", cs_dom_id_for_device_model);
    field("cs_dom_id_for_device_client_version", cs_dom_id_for_device_client_version);
    field("customer_service_url_eu", customer_service_url_eu);
    field("cs_dom_id_for_pid_eu", cs_dom_id_for_pid_eu);
    field("cs_dom_id_for_device_model_eu", cs_dom_id_for_device_model_eu);
    field("cs_dom_id_for_device_client_version_eu", cs_dom_id_for_device_client_version_eu);
}

bool Language::ContainsCountryIso(std::string_view country) const {
    return !ExtensionMethod::IsNullOrEmpty(country) &&
           RowFilter::Holds(Text::ToUpper(country_iso), Text::ToUpper(country));
}

}  // namespace ServerStatics
