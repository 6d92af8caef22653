/*
 * Finds the row of a data group and names, checks, stores and removes that group's file in the
 * save folder. The name joins a hash of the address to the group, so a changed address makes a new
 * file, while older ones are still found by their common ending. WriteFile doesn't call
 * IsReadable; checking the text first is up to the caller.
 */
#include "assets/DataUrlExtension.h"

#include "assets/NewestRow.h"
#include "core/GameConfig.h"
#include "data/statics/Statics.h"
#include "data/statics/downloads/DataUrl.h"
#include "engine/files/Crypto.h"
#include "engine/files/Files.h"
#include "engine/values/Json.h"
#include "engine/values/Text.h"
#include "world/script/HVNLuaStateManager.h"

namespace {

std::string DataFileName(const ServerStatics::DataUrl& row) {
    return Crypto::Md5Hex(row.url) + "." + Files::SafeName(row.group);
}

// The dot belongs to the ending, so that group "world" doesn't match a file that ends in
// ".myworld".
void RemoveDataFiles(const ServerStatics::DataUrl& row, std::string_view keptName) {
    const std::string ending = "." + Files::SafeName(row.group);
    for (const std::string& name : Files::List(Files::SaveFolder()))
        if (name.ends_with(ending) && name != keptName) Files::Remove(Files::SaveFolder() + "/" + name);
}

}  // namespace

std::string DataUrlExtension::TILED() {
    return GameConfig::GetAssetBundlePath(GameConfig::EAssetBundlePath::data_url_tiled);
}

std::string DataUrlExtension::LUA_SCRIPT() {
    return GameConfig::GetAssetBundlePath(GameConfig::EAssetBundlePath::data_url_lua);
}

DataUrlExtension::Row DataUrlExtension::Get(const Table& table, std::string_view group) {
    return NewestRow(table, [group](const ServerStatics::DataUrl& row) { return row.group == group; });
}

// Compares pointers, so of several versions only the row that Get picks passes, at its own place
// in the table.
std::vector<DataUrlExtension::Row> DataUrlExtension::GetList(const Table& table) {
    std::vector<Row> rows;
    for (const auto& [id, row] : table)
        if (Get(table, row->group) == row) rows.push_back(row);
    return rows;
}

std::string DataUrlExtension::GetFullPath(const ServerStatics::DataUrl& row) {
    return Files::SaveFolder() + "/" + DataFileName(row);
}

std::string DataUrlExtension::GetUrl(std::string_view group) {
    const Row row = Get(Statics::Instance().data_url, group);
    return row ? row->url : "";
}

std::string DataUrlExtension::GetFullPath(std::string_view group) {
    const Row row = Get(Statics::Instance().data_url, group);
    return row ? GetFullPath(*row) : "";
}

bool DataUrlExtension::IsMap(const ServerStatics::DataUrl& row) { return Text::Contains(row.group, "tiled"); }
bool DataUrlExtension::IsScript(const ServerStatics::DataUrl& row) { return Text::Contains(row.group, "lua"); }

// A map must decode and parse, a script must decrypt and contain its marker, and the sound
// catalogue must be a JSON object. Text of another group passes unread.
bool DataUrlExtension::IsReadable(const ServerStatics::DataUrl& row, std::string_view text) {
    if (IsMap(row)) {
        const auto bytes = Crypto::FromBase64(text);
        return bytes && Json::FromBinary(*bytes);
    }
    if (IsScript(row)) {
        const auto source = HVNLuaStateManager::Decrypt(text);
        return source && Text::Contains(*source, "ScriptSet");
    }
    return row.group != SOUND || Json::Parse(text).IsObject();
}

// The old file goes only after the new one is written. Both share the ending, so the new name is
// handed over as the one to keep.
bool DataUrlExtension::WriteFile(const ServerStatics::DataUrl& row, std::string_view text) {
    if (!Files::Write(GetFullPath(row), text)) return false;
    RemoveDataFiles(row, DataFileName(row));
    return true;
}

// Spares no file of the group, so copies from former addresses go too.
void DataUrlExtension::RemoveFilesWithGroup(const ServerStatics::DataUrl& row) { RemoveDataFiles(row, ""); }
