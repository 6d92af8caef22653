/*
 * Checks a picked map file against the world structure table and writes each mismatch as a line on
 * the screen. LoadFile asks for the file, Validate parses it and builds a temporary map, and Check
 * compares the names both ways. Check takes matched names out of the map's layers as it goes, so
 * its later loops deal with the leftovers, and the map can't be used for another comparison
 * afterwards.
 */
#include "tools/maptool/TiledValidation.h"

#include <exception>
#include <filesystem>

#include "app/AppManager.h"
#include "core/GameConfig.h"
#include "data/statics/Statics.h"
#include "data/statics/world/WorldStructure.h"
#include "engine/Log.h"
#include "engine/files/Files.h"
#include "engine/interface/Button.h"
#include "engine/interface/Label.h"
#include "engine/interface/RectTransform.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "engine/values/Json.h"
#include "tools/files/FileBrowserPanel.h"
#include "tools/maptool/TiledLoadDataUI.h"
#include "tools/maptool/TiledMap.h"
#include "world/UserDataManager.h"

COMPONENT(TiledValidation);

void TiledValidation::Describe(Fields& field) { FIELDS(field, log, load, deleteData); }

// Opened by itself, the scene has no tables yet.
void TiledValidation::Start() {
    // Tables that are already loaded are kept.
    if (Statics::Instance().world_structure.IsEmpty()) Statics::Instance().GetLocalSavedVersions();
}

void TiledValidation::OnButtonEvent(Button& button) {
    if (load == &button) LoadFile();
    if (deleteData == &button) DeleteData();
}

// Begins in the folder of the map that was chosen to be worked on.
void TiledValidation::LoadFile() {
    const std::string chosen = TiledLoadDataUI::savedFilePath().value_or("");
    // "maps/town.json" gives "maps/". Without a slash, rfind gives npos, which wraps to 0 when 1
    // is added, and the folder is empty.
    FileBrowserPanel::OpenFile({.startFolder = chosen.substr(0, chosen.rfind('/') + 1),
                                .pattern = "*.json",
                                .onPicked = WhileThere(*this, [this](const std::string& path) { Validate(path); })});
}

void TiledValidation::DeleteData() {
    UserDataManager::Instance().ResetData();
    AppManager::GoToTitle(false);
}

void TiledValidation::Report(const std::string& line) {
    _report += line + "\n";
    log->SetText(Label::Plain(_report));
    // The width stays and the height follows the text, so this has to come after SetText.
    log->GetRect().SetSize({log->GetRect().Size().x, log->PreferredSize().y});  // it scrolls
}

void TiledValidation::Validate(const std::string& path) {
    // Each file starts a report of its own.
    _report.clear();
    log->SetText("");
    // A file that can't be read is treated like one with no text.
    const Json file = Json::Parse(Files::Read(path).value_or(""));
    if (!file) return Report("지원하지 않는 파일입니다.");
    try {
        Tiled::TiledMap map;
        // This also sets the world and tile sizes in GameConfig, and they stay so after the map is
        // gone.
        map.Initialize(file);
        // The stem of "maps/town.json" is "town", which Check compares with the world ids.
        Check(map, std::filesystem::path(path).stem().string());
    } catch (const std::exception& fault) {
        Log::Error(path + ": " + fault.what());
        Report(path + ": " + fault.what());
    }
}

void TiledValidation::Check(Tiled::TiledMap& map, std::string_view fileName) {
    using EType = ServerStatics::WorldStructure::EType;
    Tiled::MapObjectLayer *building = map.BuildingLayer(), *size = map.SizeLayer();
    if (!building) Report("\"building\" Layer가 존재하지 않습니다..");
    if (!size) Report("\"building size\" Layer가 존재하지 않습니다..");
    if (!map.AreaLayer()) Report("\"Area\" Layer가 존재하지 않습니다..");
    if (!map.DefaultTileLayer()) Report("\"Default\" Layer가 존재하지 않습니다..");
    // The comparison needs both layers. A missing "Area" or "Default" is reported but doesn't end
    // the check.
    if (!building || !size) return;

    // A copy, so that RemoveIf below leaves the shared table whole.
    auto structures = Statics::Instance().world_structure;
    // A file name that is no world's keeps the rows of all worlds in the comparison.
    if (FindEnum<GameConfig::EWorldInfo>(fileName))
        structures.RemoveIf([&](const auto&, const auto& row) { return row->world_id != fileName; });
    for (const auto& [key, row] : structures) {
        if (row->type() == EType::TileCover && !map.LayerList().Has(key))
            Report(key + "가 TileLayer로 존재하지 않습니다.(From Static)");
        if (row->type() != EType::Structure) continue;
        const bool stands = building->NamedObjects.Has(key), hasSize = size->NamedObjects.Has(key);
        if (!stands) Report(key + "가 building layer에 존재하지 않습니다.(From Static)");
        if (!hasSize) Report(key + "가 building size layer에 존재하지 않습니다.(From Static)");
        // A structure with just one of its two objects stays in that layer, so the loops below
        // report the missing partner once more, from the layer's side.
        if (!stands || !hasSize) continue;
        building->NamedObjects.Remove(key);
        size->NamedObjects.Remove(key);
    }
    // What is left has no row of type Structure or lacks its partner. A name in both layers but
    // not in the table is reported by this loop and by the next.
    for (const auto& [name, objects] : building->NamedObjects) {
        if (!structures.Has(name)) Report(name + "가 Static에 존재하지 않습니다.(From building)");
        if (!size->NamedObjects.Has(name)) Report(name + "가 building size layer에 존재하지 않습니다.(From building)");
    }
    for (const auto& [name, objects] : size->NamedObjects) {
        if (!structures.Has(name)) Report(name + "가 Static에 존재하지 않습니다.(From size)");
        if (!building->NamedObjects.Has(name)) Report(name + "가 building layer에 존재하지 않습니다.(From size)");
    }
    // The other direction of the TileCover check above: a tile layer that isn't one of the
    // reserved names needs a row, of whatever type.
    for (const auto& [name, layer] : map.LayerList())
        if (Tiled::TiledMap::IsTileObject(*layer) && !structures.Has(name))
            Report(name + "가 Static에 존재하지 않습니다.(From TileLayer)");
}
