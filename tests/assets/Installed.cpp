/*
 * Puts built files where the game looks for its downloads and adds the table rows that name them.
 * The functions that take a name alone read the built file and pass its text to the ones that take
 * bytes. Those list the row first and then write the file; for a bundle, the row also gives the
 * path. InstallAllDownloads does this for the whole build, with symbolic links in place of copies.
 */
#include "assets/Installed.h"

#include <gtest/gtest.h>

#include <filesystem>

#include "assets/AssetbundleUrlExtension.h"
#include "assets/DataUrlExtension.h"
#include "assets/WorldMapAssetBundleManager.h"
#include "data/statics/Statics.h"
#include "data/statics/downloads/AssetbundleUrl.h"
#include "data/statics/downloads/DataUrl.h"
#include "engine/files/Files.h"
#include "engine/values/FieldsJson.h"

// A missing file fails the test, which then goes on with empty text.
static std::string BuiltFile(const std::string& path) {
    const auto bytes = Files::ReadContent(path);
    EXPECT_TRUE(bytes) << "The build has made no " << path;
    return bytes.value_or("");
}

// In "cdn/bundles/world1.bundle" the name starts at 12 and the last dot is at 18, which gives
// "world1".
static std::string NameWithoutEnding(const std::string& path) {
    const size_t start = path.rfind('/') + 1;
    return path.substr(start, path.rfind('.') - start);
}

std::string ListBundle(const std::string& id, int order, int version) {
    auto& table = Statics::Instance().assetbundle_url;
    // Listing an id again replaces its row, so a test can change the order or version.
    table.RemoveIf([&](int, const auto& row) { return row->id == id; });
    const auto row = std::make_shared<ServerStatics::AssetbundleUrl>();
    FromJson(Json::Object().Set("id", id).Set("path", id).Set("cdn_version", version).Set("order", order), *row);
    // One past the last key that is left, or 1 in an empty table.
    row->index = table.IsEmpty() ? 1 : table.Last().key + 1;
    return table.Set(row->index, row)->path();
}

void ListDataFile(const std::string& group, const std::string& url) {
    auto& table = Statics::Instance().data_url;
    table.RemoveIf([&](int, const auto& row) { return row->group == group; });
    const auto row = std::make_shared<ServerStatics::DataUrl>();
    row->id = table.IsEmpty() ? 1 : table.Last().key + 1;
    row->group = group;
    row->url = url;
    table.Set(row->id, row);
}

std::string InstallBundle(const std::string& id, const std::string& bytes) {
    const std::string path = ListBundle(id);
    WorldMapAssetBundleManager::RemoveAssetBundle(path);
    EXPECT_TRUE(WorldMapAssetBundleManager::SaveFile(path, bytes));
    return path;
}

void InstallDataFile(const std::string& group, const std::string& text) {
    ListDataFile(group, "data/" + group);
    EXPECT_TRUE(Files::Write(DataUrlExtension::GetFullPath(group), text));
}

std::string InstallBundle(const std::string& id) {
    return InstallBundle(id, BuiltFile("cdn/bundles/" + id + ".bundle"));
}
void InstallDataFile(const std::string& group) { InstallDataFile(group, BuiltFile("cdn/data/" + group + ".txt")); }

void InstallAllDownloads() {
    const auto link = [](const std::string& builtFile, const std::string& installed) {
        // create_symlink throws if the name is taken, so an earlier file or link has to go first.
        Files::Remove(installed);
        std::filesystem::create_symlink(Files::FindContent(builtFile).value(), installed);
    };
    for (const std::string& built : Files::ListContent("cdn/bundles")) {
        // Other files beside the bundles get neither a row nor a link.
        if (!built.ends_with(".bundle")) continue;
        const std::string path = ListBundle(NameWithoutEnding(built));
        WorldMapAssetBundleManager::RemoveAssetBundle(path);
        link(built, WorldMapAssetBundleManager::GetFilePath(path));
    }
    for (const std::string& built : Files::ListContent("cdn/data")) {
        const std::string group = NameWithoutEnding(built);
        ListDataFile(group, "data/" + group);
        link(built, DataUrlExtension::GetFullPath(group));
    }
}
