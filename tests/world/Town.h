#pragma once

#include <cstdlib>

#include "data/model/ServerModel.h"
#include "data/model/records/UserFlag.h"
#include "data/statics/TableReader.h"
#include "data/statics/world/WorldStructure.h"
#include "engine/drawing/Camera.h"
#include "engine/drawing/Screen.h"
#include "engine/files/Files.h"
#include "world/TilePlaces.h"
#include "world/WorldScene.h"
#include "world/map/MapData.h"
#include "world/objects/WorldObjectManager.h"
#include "world/script/HVNLuaStateManager.h"

// A world with its own rows of structures and skins. Set up the player's state, then call BuildTown.
class Town : public WorldScene {
protected:
    using enum WorldObject::EBuildingCreationType;

    explicit Town(GameConfig::EWorldInfo world = GameConfig::world_1) {
        if (world != GameConfig::world_1) MoveTo(world);
        for (const std::string table : {"world_structure", "world_structure_skin_v2"})
            TableReader::Read(Statics::Instance(), table,
                              Json::Parse(*Files::ReadContent("tables/" + table + ".json")));
        auto& rows = Statics::Instance().world_structure;
        rows.RemoveIf([world](auto&, auto& row) { return FindEnum<GameConfig::EWorldInfo>(row->world_id) != world; });
    }

    static void MoveTo(GameConfig::EWorldInfo world) {
        const auto season = std::make_shared<ServerDatas::UserFlag>();
        season->value = std::to_string(world);
        ServerModel::Instance().user_flag_set.Set("CURRENT_SEASON", season);
        SetSystem("world_camera_init_index_2", "33,33");
        WorldMapUserFlagDataManager::Instance().Init();
    }

    // Boots, and also builds what is far from the camera.
    void BuildTown() {
        ASSERT_TRUE(HVNLuaStateManager::Instance().Init());  // a tap may play one
        ASSERT_TRUE(Boot());
        objects = map->ObjectManager();
        for (const auto& [id, row] : Statics::Instance().world_structure)
            if (row->enable_from_start && !objects->GetObject(id))
                objects->CreateObject(row, row->default_animation_name, 0, {}, ASYNC);
        for (const auto& record : map->Map()->EnvStructureList()) objects->CreateEnvStructure(&record, ASYNC);
        for (const auto& record : map->Map()->EnvCarpetList()) objects->CreateEnvCarpet(&record, ASYNC);
        ASSERT_TRUE(WaitUntil([this] {
            return std::ranges::all_of(objects->ObjectList(), [](auto& entry) { return entry.value->HasBuilding(); });
        }));
    }

    Ref<WorldObject> Show(const std::string& id, const std::string& animation, int layer = 0) {
        objects->CreateObject(id, animation, layer, {}, SYNC);
        objects->GetObject(id)->ChangeAnimation(animation, layer, 0.f);
        return objects->GetObject(id);
    }

    void LookAt(TileIndexer cell, float size = 320) {
        map->mainCamera()->transform->SetPosition({Vector2(ExtensionMethod::ConvertToWorldPosition(cell)), -1000});
        map->mainCamera()->size = size;
    }

    // What the window shows there.
    struct Pixel {
        int red, blue;
    };
    static Pixel PixelAt(Vector2 place) {
        Frames(1);
        const auto picture = TakePicture();
        const Vector2 at = WindowPoint(place);
        const uint32_t pixel = picture->Pixels().at(int(at.y) * picture->Width() + int(at.x));
        return {int(pixel & 255), int(pixel >> 16 & 255)};
    }
    // Closed land lies in a bluish mist.
    static int Warmth(TileIndexer cell) {
        const Pixel ground = PixelAt(ExtensionMethod::ConvertToWorldPosition(cell));
        return ground.red - ground.blue;
    }

    static void Picture(std::string_view name) {
        Frames(1);
        Headless::Picture(name);
    }

    Ref<WorldObjectManager> objects;
};
