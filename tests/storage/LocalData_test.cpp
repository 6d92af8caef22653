#include "Headless.h"
#include "core/files/FileIOExtension.h"
#include "engine/files/Files.h"
#include "engine/values/FieldsJson.h"
#include "engine/values/Text.h"
#include "storage/CachedEssenstialInfo.h"
#include "storage/ELOCAL_DATA_KEY.h"
#include "storage/LocalDataConfig.h"
#include "storage/LocalDataManager.h"

namespace {

using Texts = std::vector<std::string>;

class LocalData : public Headless {
protected:
    LocalDataManager& data = LocalDataManager::Instance();
};

TEST_F(LocalData, TypesHaveTheirOwnValuesAndAllComeBackFromTheFile) {
    FileMap map;
    map.Set<int>("a", 1);
    map.Set<int>("a", 2);
    map.Set<std::string>("a", "text");
    map.Set<Texts>("rewards", {"start", "3_1"});
    map.Set<double>("time", 1.5);
    EXPECT_FALSE(map.Has<std::int64_t>("a"));
    EXPECT_EQ(map.Get<std::int64_t>("a"), 0);

    const std::string path = Files::SaveFolder() + "/new/folder/map";
    EXPECT_EQ(FileIOExtension::SaveAsFile(map, path, "key"), FileIOExtension::EReturn::SUCCESS);
    EXPECT_FALSE(Text::Contains(*Files::Read(path), "start"));
    EXPECT_FALSE(FileIOExtension::LoadFromFile<FileMap>(path, "other key"));

    auto loaded = FileIOExtension::LoadFromFile<FileMap>(path, "key");
    ASSERT_TRUE(loaded);
    loaded->Set<int>("b", 3);  // what nobody has asked for yet stays as it is
    EXPECT_EQ(FileIOExtension::SaveAsFile(*loaded, path, "key"), FileIOExtension::EReturn::SUCCESS);
    loaded = FileIOExtension::LoadFromFile<FileMap>(path, "key");
    EXPECT_EQ(loaded->Get<int>("a"), 2);
    EXPECT_EQ(loaded->Get<int>("b"), 3);
    EXPECT_EQ(loaded->Get<std::string>("a"), "text");
    EXPECT_EQ(loaded->Get<Texts>("rewards"), (Texts{"start", "3_1"}));
    EXPECT_EQ(loaded->Get<double>("time"), 1.5);

    loaded->Clear<int>();
    EXPECT_EQ(loaded->GetDictionary<int>().Count(), 0);
    EXPECT_TRUE(loaded->Has<std::string>("a"));
}

TEST_F(LocalData, EachPlayerFindsWhatWasSaved) {
    data.Init("123");
    data.SetUserData<int>(ELOCAL_DATA_KEY::TUBE_PREV_RANK, 5, true);
    data.SetUserData<int>(ELOCAL_DATA_KEY::TUBE_PREV_RANK, 6, false);
    data.Init("456");
    EXPECT_EQ(data.GetUserData<int>(ELOCAL_DATA_KEY::TUBE_PREV_RANK), 0);
    data.Init("123");
    EXPECT_EQ(data.GetUserData<int>(ELOCAL_DATA_KEY::TUBE_PREV_RANK), 5);
    data.ResetUserData<int>(ELOCAL_DATA_KEY::TUBE_PREV_RANK);
    data.Init("123");
    EXPECT_EQ(data.GetUserData<int>(ELOCAL_DATA_KEY::TUBE_PREV_RANK), 0);
}

TEST_F(LocalData, OnAFullDiskTheReturnToTheTitleKeepsWhatWasSet) {
    data.Init("123");
    const std::string file = Files::SaveFolder() + "/" + Files::List(Files::SaveFolder()).at(0);
    Files::MakeFolder(file + ".new");  // nothing can be written there
    data.SetUserData<int>(ELOCAL_DATA_KEY::TUBE_PREV_RANK, 5, true);
    data.Init("123");
    ExpectLog(ELog::ERROR, "can't be saved");
    Files::RemoveFolder(file + ".new");
    EXPECT_EQ(data.GetUserData<int>(ELOCAL_DATA_KEY::TUBE_PREV_RANK), 5);
    data.Init("123");
    data.Init("123");
    EXPECT_EQ(data.GetUserData<int>(ELOCAL_DATA_KEY::TUBE_PREV_RANK), 5) << "saved since";
}

TEST_F(LocalData, ADamagedFileIsSetAside) {
    data.Init("123");
    data.SetUserData<int>("rank", 5, true);
    const std::string path = Files::SaveFolder() + "/" + Files::List(Files::SaveFolder()).at(0);
    const std::string damaged = Files::Read(path)->substr(0, 20);
    Files::Write(path, damaged);

    data.Init("123");
    EXPECT_EQ(data.GetUserData<int>("rank"), 0);
    data.SetUserData<int>("rank", 7, true);
    data.Init("123");
    EXPECT_EQ(data.GetUserData<int>("rank"), 7);
    EXPECT_EQ(Files::Read(path + ".damaged"), damaged);
}

TEST_F(LocalData, ThePlayersLanguageIsSavedWithTheNextValue) {
    data.Init("789");
    EXPECT_EQ(data.GetUserId(), "789");
    EXPECT_EQ(data.GetLanguage(), "ko");
    data.SetLanguage("en");
    EXPECT_EQ(data.GetLanguage(), "en");
    data.Init("789");
    EXPECT_EQ(data.GetLanguage(), "ko");
    data.SetLanguage("en");
    data.SetUserData<int>("rank", 5, true);
    data.Init("789");
    EXPECT_EQ(data.GetLanguage(), "en");
}

TEST_F(LocalData, TheSignInIsRemembered) {
    CachedEssenstialInfo info;
    EXPECT_EQ(info.pushToken(), "");
    EXPECT_EQ(info.ageAuthCIHash(), 0u);
    info.SetPushToken("token");
    info.SetAgeAuthCIHash(4000000000);
    info.SetPushTokenVersion(2);

    const std::string path = Files::SaveFolder() + "/info";
    FileIOExtension::SaveAsFile(info, path, "key");
    const auto loaded = FileIOExtension::LoadFromFile<CachedEssenstialInfo>(path, "key");
    ASSERT_TRUE(loaded);
    EXPECT_EQ(loaded->pushToken(), "token");
    EXPECT_EQ(loaded->ageAuthCIHash(), 4000000000);
    EXPECT_EQ(loaded->pushTokenVersion(), 2);
}

TEST_F(LocalData, ABuildSaysOnlyWhatItDoesOtherwise) {
    const LocalDataConfig& config = LocalDataConfig::Instance();
    EXPECT_EQ(config.VXCountryISO(), "US");
    EXPECT_TRUE(config.LuaLogEnable());

    LocalDataConfig other;
    FromJson(Json::Parse(R"({"_localDataList":[{"_group":"sound","_enabled":true}],"_gmt":9,"_language":"None",
                             "_vxCountryIso":"KR","_cdnCountryIso":" none"})"),
             other);
    ASSERT_EQ(other.LocalDataList().size(), 1u);
    EXPECT_EQ(other.LocalDataList()[0].group(), "sound");
    EXPECT_TRUE(other.LocalDataList()[0].Enabled());
    EXPECT_EQ(other.GMT(), 9);
    EXPECT_EQ(other.Language(), "English");
    EXPECT_EQ(other.VXCountryISO(), "KR");
    EXPECT_EQ(other.CDNCountryISO(), " none");
}

}  // namespace
