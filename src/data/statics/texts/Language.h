/*
 * Row types of two language tables, where the second extends the first and so shares its key and
 * its country test.
 */
#pragma once

#include <string>
#include <string_view>

class Fields;

namespace ServerStatics {

// The tables of languages for older clients. The game keeps them, and reads LanguageV3.
struct Language {
    std::string country_name, country_key, country_iso, assetbundle_path;
    std::string terms_of_service, privacy_policy, service_policy, gdpr, parlo_terms_of_service, parlo_privacy_policy,
        title_bi;

    bool ContainsCountryIso(std::string_view country) const;

    // Rows are keyed by the country's name, not by its ISO code. The reference points into the row
    // and is valid only as long as the row is.
    const std::string& GetKey() const { return country_name; }
    void Describe(Fields& field);
};

struct LanguageV2 : Language {
    std::string customer_service_url, cs_dom_id_for_pid, cs_dom_id_for_device_model,
        cs_dom_id_for_device_client_version;
    std::string customer_service_url_eu, cs_dom_id_for_pid_eu, cs_dom_id_for_device_model_eu,
        cs_dom_id_for_device_client_version_eu;

    // This hides Language::Describe and doesn't override it, as neither is virtual: a call through
    // a Language reference would leave out the columns above.
    void Describe(Fields& field);
};

}  // namespace ServerStatics
