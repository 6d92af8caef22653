/*
 * Reads the optional settings of a build once and hands out the same constant object from then on.
 * Describe() ties the fields to their JSON names, and the getters for country and language put a
 * default in place of an empty text.
 */
#include "storage/LocalDataConfig.h"

#include "core/ExtensionMethod.h"
#include "engine/files/Resources.h"
#include "engine/values/FieldsJson.h"

namespace {

constexpr const char* CONFIG_PATH = "settings/LocalDataConfig";

std::string TextOr(const std::string& text, const char* otherwise) {
    return ExtensionMethod::IsNullOrEmpty(text) ? otherwise : text;
}

}  // namespace

const LocalDataConfig& LocalDataConfig::Instance() {
    static const LocalDataConfig config = [] {
        LocalDataConfig read;
        // Without the file, the initial values in the class stand.
        if (Resources::Has(CONFIG_PATH)) FromJson(Json::Parse(Resources::Text(CONFIG_PATH)), read);
        return read;
    }();
    return config;
}

// The default is chosen on reading, so a key that is there but empty counts as not set.
std::string LocalDataConfig::VXCountryISO() const { return TextOr(_vxCountryIso, "US"); }
std::string LocalDataConfig::CDNCountryISO() const { return TextOr(_cdnCountryIso, "US"); }
std::string LocalDataConfig::Language() const { return TextOr(_language, "English"); }

void LocalDataConfig::Describe(Fields& field) {
    // These names are the keys in the JSON, leading underscore included; renaming one makes
    // existing settings ignored.
    field("_localDataList", _localDataList);
    field("_downloadAssetBundleFromCDN", _downloadAssetBundleFromCDN);
    field("_downloadAssetBundleFromCDN_Completely", _downloadAssetBundleFromCDN_Completely);
    field("_luaLogEnable", _luaLogEnable);
    field("_gmt", _gmt);
    field("_vxCountryIso", _vxCountryIso);
    field("_cdnCountryIso", _cdnCountryIso);
    field("_language", _language);
}

void LocalDataConfig::Data::Describe(Fields& field) {
    field("_group", _group);
    field("_localDataPath", _localDataPath);
    field("_enabled", _enabled);
}
