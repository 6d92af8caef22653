#include "world/UserDataManager.h"

#include "Headless.h"
#include "data/model/ServerModel.h"
#include "data/model/records/world/StructureStat.h"
#include "storage/Stored.h"
#include "world/characters/CharacterObject.h"

namespace {

class DeviceWorldData : public Headless {
protected:
    DeviceWorldData() { LocalDataManager::Instance().Init("player"); }
};

TEST_F(DeviceWorldData, SkinsAreStoredWhateverWasThereBefore) {
    constexpr PlayerValue<std::string> SKINS{"SKIN"};
    const std::pair<const char*, const char*> cases[] = {
        {"", R"([{"ROOF":"2"}])"},
        {"None", R"([{"ROOF":"2"}])"},
        {"[{\"RO", R"([{"ROOF":"2"}])"},
        {R"({"FRONT": "1"})", R"([{"ROOF":"2"}])"},
        {R"([{"ROOF": "0"}, {"X": "5", "FRONT": "1"}, {"ROOF": "1"}, {}])",
         R"([{"ROOF":"2"},{"FRONT":"1"},{"ROOF":"2"},{"":"-1"}])"},
    };
    for (const auto& [before, after] : cases) {
        SKINS.Set(before);
        UserDataManager::Instance().ResetData();
        UserDataManager::Instance().SetSkinData("ROOF", 1);
        UserDataManager::Instance().SetSkinData("ROOF", 2);
        EXPECT_EQ(Json::Parse(SKINS.Get()).WriteCompact(), after) << before;
    }
}

TEST_F(DeviceWorldData, ListsFollowTheMapUntilTheyAreReset) {
    ServerModel& model = ServerModel::Instance();
    OrderedMap<std::string, Ref<CharacterObject>> characters;
    for (const char* id : {"CHAR_PIBBO", "CHAR_TOBBLE"}) {
        model.character_set[id];
        const auto object = GameObject::Create(id);
        object->AddComponent<IsoTransform>()->SetPosition({100, 0, 50});
        characters[id] = object->AddComponent<CharacterObject>();
    }
    for (const std::string id : {"WOOD", "BAKERY"})
        (model.structure_stat_set[id] = std::make_shared<ServerDatas::StructureStat>())->enable = id == "BAKERY";
    ASSERT_EQ(UserDataManager::Instance().UserObjectList().size(), 1u);
    EXPECT_EQ(UserDataManager::Instance().UserObjectList()[0].objectId, "BAKERY");

    characters["CHAR_PIBBO"]->gameObject->SetActive(false);
    UserDataManager::Instance().SetCharacterList(characters);
    ASSERT_EQ(UserDataManager::Instance().UserCharacterList().size(), 1u);
    EXPECT_EQ(UserDataManager::Instance().UserCharacterList()[0].pos, Vector3(100, 0, 50));

    UserDataManager::Instance().ResetData();
    ASSERT_EQ(UserDataManager::Instance().UserCharacterList().size(), 2u);
    EXPECT_EQ(UserDataManager::Instance().UserCharacterList()[1].pos, Vector3());
}

}  // namespace
