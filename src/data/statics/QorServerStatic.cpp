/*
 * Keeps the static tables in step with the server and caches them encrypted on this device. At the
 * start GetLocalSavedVersions loads the cache, or the bundled tables, fills the members and gives
 * the versions for the sign-in. Parse then takes the tables of an answer, fills them in the same
 * way and merges them into the cache file.
 */
#include "data/statics/QorServerStatic.h"

#include <utility>

#include "core/files/FileIOExtension.h"
#include "data/statics/TableReader.h"
#include "engine/Log.h"
#include "engine/files/Crypto.h"
#include "engine/files/Files.h"
#include "engine/files/Resources.h"
#include "engine/values/FieldsJson.h"
#include "storage/AES.h"
#include "storage/KeySettings.h"

static std::string CachePath() { return Files::SaveFolder() + "/" + Crypto::Md5Hex("Statics") + ".dat"; }
static std::string PassPhrase() { return KeySettings::Get("STATICS"); }

std::string QorServerStatic::GetLocalSavedVersions() {
    _document = LoadFromLocal();
    if (!_document.IsObject()) return NO_VERSIONS;
    Fill(_document);
    return ToJson(versions).Write();
}

void QorServerStatic::DeleteCacheFile() { Files::Remove(CachePath()); }

bool QorServerStatic::Parse(const Json& tables) {
    if (!tables.IsObject()) return false;
    // Fill comes before the test for an empty answer, so such an answer still clears versions.
    const bool isKnown = Fill(tables);
    if (tables.Count() == 0) return false;
    // Tables that this client doesn't know are saved too, so their versions are among those given
    // at the next start.
    SaveToLocal(tables);
    return isKnown;
}

bool QorServerStatic::Fill(const Json& tables) {
    bool isKnown = true;
    versions.Clear();
    for (const auto& [name, table] : tables.Members()) {
        if (!table.IsObject()) continue;
        // Noted before the rows are looked at, so a table with no rows or an unknown name has its
        // version listed too.
        versions[name] = table["version"].AsInt();
        const Json data = table["data"];
        if (name == "locale" && data.IsObject()) locale.emplace().DecodeFromJson(data);
        // An empty list leaves the rows from before in place. The addresses of "locale" are an
        // object and also stop here, as they were taken above.
        if (!data.IsArray() || data.Count() == 0) continue;
        if (!TableReader::Read(*this, name, data)) isKnown = false;
    }
    return isKnown;
}

// The file has every table in the form in which it came last. Nobody waits for it: when it can't be written, the next
// start asks the server again.
void QorServerStatic::SaveToLocal(const Json& tables) {
    // The document from the start is used for the first answer and then let go. Later answers read
    // the file again, so that tables they don't bring are kept when it is rewritten.
    Json document = std::exchange(_document, Json());
    if (!document) document = LoadFromLocal();
    for (const auto& [name, table] : tables.Members())
        if (table["data"].IsArray() || (name == "locale" && table["data"].IsObject())) document.Set(name, table);
    Log::Info("SaveToLocal " + std::to_string(tables.Count()));
    FileIOExtension::SaveAsFile(document.Write(), CachePath(), PassPhrase());
}

Json QorServerStatic::LoadFromLocal() {
    Json document;
    if (Files::Exists(CachePath()))
        document = Json::Parse(FileIOExtension::LoadFromFile<std::string>(CachePath(), PassPhrase()).value_or(""));
    // Reached when the cache is missing, can't be decrypted or holds no object; the bundled tables
    // take its place.
    if (!document.IsObject())
        document = Json::Parse(AES::Decrypt(Resources::Text("Statics/EncryptedStatics"), PassPhrase()).value_or(""));
    return document;
}
