#pragma once

#include <string>

#include "data/Tables.h"
#include "engine/files/Files.h"
#include "engine/values/Text.h"
#include "server/Server.h"
#include "server/offline/OfflineValidationDataManager.h"

// A signed-in player without a server, whose pending changes the test can take out.
class Changes : public Tables {
protected:
    Changes() {
        Table("offline_action", Files::ReadContent("tables/offline_action.json").value());
        At("2026-01-05 12:00");  // as the device's clock
        State(R"({"user_info": {"id": "7"}, "user_attr": {"cash": 100, "star": 5, "heart": 3}})");
        offline.Init();
    }

    // The entries that were saved since the last call, without their times. Their records are in `records` then.
    std::string Saved() {
        offline.Init();
        const auto upload = offline.GetOfflineVaildateData();
        offline.DeleteLatestOfflineData();
        records = upload ? upload->data.data : Json();
        std::string entries;
        for (const std::string& entry : Text::Split(upload ? upload->data.offlineLog : "", ';'))
            if (!entry.empty()) entries += (entries.empty() ? "" : " ") + entry.substr(0, entry.rfind(':'));
        return entries;
    }

    Server& server = Server::Instance();
    OfflineValidationDataManager& offline = OfflineValidationDataManager::Instance();
    Json records;
    std::string answers;
    const Server::Callback note = [this](bool isSuccess) { answers += isSuccess ? "+" : "-"; };
};
