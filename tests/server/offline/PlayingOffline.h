#pragma once

#include <map>
#include <string>

#include "Online.h"
#include "account/QorVXP.h"
#include "data/model/ServerModel.h"
#include "data/statics/Statics.h"
#include "engine/files/Files.h"
#include "engine/platform/Device.h"
#include "engine/values/FieldsJson.h"
#include "engine/values/Text.h"
#include "server/Screens.h"
#include "server/Server.h"
#include "server/ServerRequestManager.h"
#include "server/offline/OfflineValidationDataManager.h"
#include "server/offline/UploadOfflineLog.h"

// A player of the local server, whose game can be killed and started again. A kill ends every single instance, so they
// are fetched each time.
class PlayingOffline : public WithScreens<Online> {
protected:
    static ServerModel& Model() { return ServerModel::Instance(); }
    static Server& Calls() { return Server::Instance(); }
    static OfflineValidationDataManager& Offline() { return OfflineValidationDataManager::Instance(); }

    // The steps of the title that touch the player's state.
    static void Start(bool isOnline) {
        LogIn(isOnline);
        if (isOnline) Pull();
        Model().SetUpdateComplete();
    }
    static void LogIn(bool isOnline) {
        Device::SetNetworkStatus(isOnline ? "WIFI" : "NOT_CONNECTED");
        if (QorVXP::SERVER_PID().empty()) QorVXP::SetSERVER_PID("55");
        const std::string versions = Statics::Instance().GetLocalSavedVersions();
        if (Model().LoadFromFile()) Model().UpdateStm();
        else ASSERT_TRUE(isOnline) << "no cache to play from";
        Model().AutoSave = false;
        ServerRequestManager::Instance().Initialize(Model(), "DEV");
        if (isOnline) Calls().init({}, versions, false);
        Drain();
        Offline().Init();
    }
    static void BeginPull() {
        Model().item_set.Clear();
        Model().mission_stat_set.Clear();
        Model().structure_skins_set.Clear();
        Model().structure_stat_set.Clear();
        Model().character_set.Clear();
        Model().user_flag_set.Clear();
        Model().ev_mission_stat_set.Clear();
        Json calls = Json::Array();
        for (const Server::Batch& call :
             {Calls().userAttr({}, true), Calls().item({}, true), Calls().mission({}, true),
              Calls().eventworld_mission({}, true), Calls().stage_info({}, true), Calls().structure({}, {}, true),
              Calls().skin({}, {}, true), Calls().character({}, {}, true), Calls().userflag({}, true)})
            calls.Add(call);
        Calls().batch([](bool isSuccess) { EXPECT_TRUE(isSuccess); }, calls);
    }
    static void Pull() {
        BeginPull();
        Drain();
        Offline().PutBackUnseenRecords();
    }
    static void Drain() {
        EXPECT_TRUE(WaitUntil([] { return !ServerRequestManager::Instance().IsWaitingForServerResponse(); }, 2));
    }

    static void Kill() {
        ServerModel::FinishSaving();
        Engine::Reset();
    }

    // As the start of a stage does it; a failure shows nothing.
    static void BeginUpload() { UploadOfflineLog(); }
    static void Upload() {
        BeginUpload();
        Drain();
    }

    static void ClearStage(int cash = 30) {
        const OfflineValidationDataManager::OneChange change;
        const int stage = Model().currentStage();
        Calls().stage_attr_set({}, stage, Json::Object().Set("cash", cash).Set("star_cnt", 1), true);
        Calls().stage_info_set({}, stage + 1, 1, false, true);
        Calls().stage_reward_clear({}, stage, "normal", false, true);
    }

    // All that a pull brings, a line for each value. The server times an item by its entry, which has whole seconds.
    static std::map<std::string, std::string> Progress() {
        const Json model = ToJson<QorServerModel>(Model(), EEmptyTexts::LEFT_OUT);
        std::map<std::string, std::string> values;
        for (const char* key : {"cash", "star", "heart", "heart_last_changed"})
            values[key] = model["user_attr"][key].AsText();
        values["stage_info"] = model["stage_info"].Write();
        for (const std::string set : {"mission_stat_set", "ev_mission_stat_set", "structure_stat_set",
                                      "structure_skins_set", "character_set", "user_flag_set"})
            for (const auto& [id, record] : model[set].Members()) values[set + " " + std::string(id)] = record.Write();
        for (const auto& [id, item] : model["item_set"].Members())
            values[Text::Format("item {0}", id)] =
                Text::Format("{0} until minute {1}", item["count"].AsInt(), item["expire_at"].AsLong() / 60'000);
        return values;
    }
};
