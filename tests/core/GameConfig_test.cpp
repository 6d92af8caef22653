#include "core/GameConfig.h"

#include "Headless.h"
#include "core/ResourceName.h"
#include "data/model/ServerModel.h"
#include "data/model/UserFlagExtension.h"
#include "data/statics/Statics.h"
#include "stage/InGameStarter.h"

namespace {

class GameConfiguration : public Headless {
protected:
    GameConfiguration() { Reset(); }
    ~GameConfiguration() override { Reset(); }

    static void Reset() {
        ServerModel::Instance().user_flag_set.Clear();
        GameConfig::ResetWorldInfo();
    }
    static void SetFlag(const char* key, const char* value) {
        UserFlagExtension::Set(ServerModel::Instance().user_flag_set, key, value);
    }
};

TEST_F(GameConfiguration, TheServerKnowsThePlayersWorld) {
    using namespace GameConfig;
    EXPECT_EQ(GetWorldInfo(), world_1);
    SetFlag("PREV_WORLD_INFO", "2");
    SetFlag("CURRENT_SEASON", "734");
    EXPECT_EQ(NameOf(GetWorldInfo()), "summer_19");
    EXPECT_TRUE(IsEventWorld());
    EXPECT_EQ(PrevWorldMapInfo(), world_2);
    EXPECT_EQ(GetAssetBundlePath(EAssetBundlePath::data_url_lua), "summer_lua");
    EXPECT_EQ(GetAssetBundlePath(EAssetBundlePath::landscape), "");
    SetFlag("PREV_WORLD_INFO", "5");
    EXPECT_EQ(PrevWorldMapInfo(), world_1);

    SetFlag("CURRENT_SEASON", "3");  // the last known one counts
    EXPECT_EQ(GetWorldInfo(), summer_19);
    ExpectLog(ELog::ERROR, "No cachedWorldInfo : 3");

    SetFlag("CURRENT_SEASON", "2");
    EXPECT_EQ(PrevWorldMapInfo(), world_2);
    EXPECT_EQ(GetAssetBundlePath(EAssetBundlePath::tile), "tiles2");

    bool isAnswered = false;
    SetWorldMapInfo(halloween_19, [&] { isAnswered = true; });
    Frames(2);
    EXPECT_TRUE(isAnswered);
}

TEST_F(GameConfiguration, ThePlayerChoosesALanguage) {
    using namespace GameConfig;
    Statics::Instance().GetLocalSavedVersions();
    EXPECT_EQ(GetUserLanguageString(), "English");
    EXPECT_FALSE(HasUserSystemLanguage());
    SetUserLanguage(23, 0);
    EXPECT_EQ(GetUserLanguageString(), "Korean");
    EXPECT_EQ(GetLanguageCountryKey(), "ko");
    SetUserLanguage("Malay");  // which devices don't know
    EXPECT_EQ(GetUserSystemLanguage(), 42);
    EXPECT_EQ(GetUserLanguageString(), "Malay");
    EXPECT_EQ(GetLanguageCountryKey(), "en");
    SetUserLanguage(14, 0);  // no such texts
    EXPECT_EQ(GetUserLanguageString(), "English");
    EXPECT_EQ(GetUserLanguageString(42, 0), "English");
    EXPECT_EQ(GetUserLanguageString(23, 1), "Korean");
    Statics::Instance().stage.Clear();
    Statics::Instance().systems.Clear();
    Statics::Instance().language_v3.Clear();
}

TEST_F(GameConfiguration, StagesAreNamedByTheirNumber) {
    EXPECT_EQ(ResourceName::GetStageID(7), "STAGE_7");
    EXPECT_EQ(ResourceName::GetReverseStageID("STAGE_7"), 7);
    EXPECT_EQ(ResourceName::GetReverseStageID("7"), 0);
    InGameStarter::SetHighLevel(true);
    EXPECT_EQ(ResourceName::GetReverseStageID("STAGE_7"), 100001);
    InGameStarter::SetHighLevel(false);
}

}  // namespace
