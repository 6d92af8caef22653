#pragma once

#include <string>

#include "engine/values/Fields.h"

namespace ServerStatics {

// A language that the game can be played in: its font, its logo, and the pages that the player can open. A language
// may have several rows, for clients of different versions.
struct LanguageV3 {
    int index = 0;
    std::string country_name;      // "Korean", as GameConfig::GetUserLanguageString names it
    std::string country_key;       // "ko"
    std::string country_iso;       // where it is spoken: "KR,US"
    std::string assetbundle_path;  // of its font
    std::string min_version, max_version;
    std::string terms_of_service, privacy_policy, service_policy, gdpr, parlo_terms_of_service, parlo_privacy_policy;
    std::string title_bi;  // the logo of the title

    // The page of the customer service, and the fields of its form that the game fills in.
    std::string customer_service_url, cs_dom_id_for_pid, cs_dom_id_for_device_model,
        cs_dom_id_for_device_client_version;
    std::string customer_service_url_eu, cs_dom_id_for_pid_eu, cs_dom_id_for_device_model_eu,
        cs_dom_id_for_device_client_version_eu;

    bool CheckClientVersion() const;  // whether it is for this client
    bool ContainsCountryIso(std::string_view country) const;

    int GetKey() const { return index; }
    void Describe(Fields& field);
};

}  // namespace ServerStatics
