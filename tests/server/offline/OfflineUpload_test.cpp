/*
 * Plays against the tests' own server and disturbs the way of the offline log at its various
 * steps: the disk, the kill of the program, the request, the reply and the rejection. Changes go
 * to the state file first, GetOfflineVaildateData() moves them into an upload file, and that file
 * is deleted once the server has answered. A test usually notes Progress(), lets something go
 * wrong, restarts with Kill() and Start(), and expects the same progress again. ExpectServerHas()
 * goes further and deletes the cache, so that what it compares has to come from the server.
 */
#include <gmock/gmock.h>

#include <filesystem>

#include "Fuzz.h"
#include "PlayingOffline.h"
#include "app/LoadingManager.h"
#include "core/files/FileIOExtension.h"
#include "data/TimeManager.h"
#include "data/model/UserFlagExtension.h"
#include "data/model/records/UserAttr.h"
#include "data/model/records/world/MissionStat.h"
#include "engine/Time.h"
#include "engine/objects/GameObject.h"
#include "engine/values/Random.h"
#include "locale/ProjectExtensions.h"
#include "ui/popup/PopupManager.h"
#include "ui/popup/PopupSimple.h"

namespace {

using testing::ElementsAre;

class OfflineUploadTest : public PlayingOffline {
protected:
    OfflineUploadTest() {
        Start(true);
        statePath = Offline().FilePath();
        uploadPath = Offline().LatestOfflineDataPath();
    }

    // The cache may still be on its way to the disk, so its saving is finished first. A missing
    // file gives an empty optional, which PutBack() turns into a missing file again.
    static std::optional<std::string> Bytes(const std::string& path) {
        ServerModel::FinishSaving();
        return Files::Read(path);
    }
    static void PutBack(const std::string& path, const std::optional<std::string>& bytes) {
        // A save that is still running could otherwise overwrite what is put back.
        ServerModel::FinishSaving();
        if (bytes) Files::Write(path, *bytes);
        else Files::Remove(path);
    }
    // Nothing can be written there, as on a full disk.
    static void Jam(const std::string& path) { Files::MakeFolder(path + ".new"); }
    // Takes away the folder that stood in the way of the new file, so that the next save succeeds
    // again.
    static void Unjam(const std::string& path) { Files::RemoveFolder(path + ".new"); }

    // Changes hearts, a stage with its winnings, a purchase and a flag, so a loss or a double
    // booking shows in at least one value. The flag holds the current stage and thus differs from
    // one call to the next.
    static void Play() {
        Calls().userAttr_heart_decr({}, 2, true, false);
        ClearStage(900);
        Calls().payment_package({}, 30011, "test", 1, false);
        Calls().userflag_update({}, "SEEN", Text::From(Model().currentStage()), false);
    }

    // As on a new device: without the cache, all comes from the server.
    static void ExpectServerHas(const std::map<std::string, std::string>& progress) {
        // A caller's Progress() is taken before this kill, as arguments are evaluated before the
        // call.
        Kill();
        ServerModel::DeleteCacheFile();
        Start(true);
        EXPECT_EQ(Progress(), progress);
    }

    std::string statePath, uploadPath;
};

TEST_F(OfflineUploadTest, TenMinutesWithoutANetworkThenTheUpload) {
    std::string missions, skins;
    for (int i = 0; i < 20; ++i) {
        // Doubled braces are literal ones for Format. Every fourth mission, M3, M7 and so on,
        // takes 20 seconds, and the rewards go round the items 20001 to 20003.
        missions += Text::Format(R"({2}{{"id": "M{0}", "star": 1, "duration": {1}, "item_ids": "3:2000{3}:1,1:0:5"}})",
                                 i, i % 4 == 3 ? 20 : 0, i ? "," : "[", i % 3 + 1);
        skins += Text::Format(R"({1}{{"id": "S{0}", "target_group_id": "ROOF", "price": "1:0:10"}})", i, i ? "," : "[");
    }
    ServeTable("mission", missions + "]");
    ServeTable("world_structure_skin_v2", skins + "]");
    // Makes the log go out compressed, in the argument c_data that is looked for below.
    ServeTable("systems", R"([{"key": "use_upload_bzip2_compress", "value": "1"}])");
    Kill();
    Start(true);
    // From here on there is no server, and the player starts again from the files alone.
    gameServer.reset();
    Kill();
    Start(false);

    // 20 rounds of 30 frames of one second make the ten minutes.
    for (int round = 0; round < 20; ++round) {
        const std::string mission = Text::Format("M{0}", round);
        // The clock of the hearts starts when the first one is taken from a full set of 5, and
        // runs on otherwise.
        Calls().userAttr_heart_decr({}, 1, Model().user_attr->heart == 5, false);
        if (round > 0) Calls().item_use({}, 1, Json::Object().Set("3001", 1), false);
        Frames(30, 1);
        if (round % 5 == 4) Calls().userAttr_heart_sync({}, 3, std::int64_t(TimeManager::GetUnixTimeStampNow()), false);
        ClearStage(800);
        Calls().payment_package({}, 30011, "test", 1, false);
        // These are the rounds with a timed mission, which is started before it is cleared.
        if (round % 4 == 3) Calls().mission_set({}, mission, Json::Object().Set("count", 1), false);
        Calls().mission_clear({}, mission, false, false);
        Calls().skin_buySkin({}, Text::Format("S{0}", round), false, false);
        Calls().structure_set({}, Json::Object().Set(mission, Json::Object().Set("enable", true)), false);
        Calls().character_set({}, Json::Parse(R"({"pibbo": {"world_id": "world_1", "index": "3,4"}})"), false);
        // Letters beyond ASCII, quotes and the separators of a form have to survive both the file
        // and the request. The last round leaves an empty text, which must arrive as such.
        Calls().userflag_update({}, "NOTE", round == 19 ? "" : "가 \"b\" &=", false);
        // After rounds 6 and 13 the program is killed, so later changes build on a state that was
        // read from the disk.
        if (round % 7 != 6) continue;
        const auto before = Progress();
        Kill();
        Start(false);
        EXPECT_EQ(Progress(), before);
    }
    const auto played = Progress();
    // One clear a round, starting from stage 1.
    EXPECT_EQ(Model().currentStage(), 21);
    // The star that a round wins is spent on its mission.
    EXPECT_EQ(Model().user_attr->star, 0);

    RestartServer();
    Device::SetNetworkStatus("WIFI");
    Pull();
    // The upload goes ahead of the pull, or the answer would bring the state from before the ten
    // minutes.
    EXPECT_EQ(Paths().at(0), "offline/validate/log");
    EXPECT_TRUE(LastArguments("offline/validate/log").Has("c_data"));
    EXPECT_EQ(Progress(), played);
    ExpectServerHas(played);
}

TEST_F(OfflineUploadTest, AKillOrALostReplyAtAnyStepLosesNothingAndBooksNothingTwice) {
    const std::string cachePath = ServerModel::FilePath();
    // Each mishap leaves files and server as they would be at that moment. They run one after
    // another on the same player, so what one of them spoils would also show in the next.
    const std::pair<const char*, std::function<void()>> mishaps[] = {
        {"before the cache is written", [] {}},
        {"while the cache is written",
         [&] {
             // Putting the old cache back after a frame has written the new one leaves a state
             // file that is ahead of the cache.
             const auto old = Bytes(cachePath);
             Frames(1);
             PutBack(cachePath, old);
         }},
        {"after the cache is written", [] { Frames(1); }},
        {"between the upload's file and the emptied log",
         [&] {
             // The same entries are now both in the upload's file and in the log, and must count
             // once.
             const auto old = Bytes(statePath);
             Offline().GetOfflineVaildateData();
             PutBack(statePath, old);
         }},
        {"before the request", [] { Offline().GetOfflineVaildateData(); }},
        {"the request is lost",
         [&] {
             // The server never sees this request, so the upload has to be sent again.
             Order("offline/hb/log", {Fault::DROP});
             Upload();
         }},
        {"the reply is lost",
         [&] {
             // Here the server has booked the upload and the device can't know it. Sending it
             // again must not book it twice.
             Order("offline/hb/log", {Fault::LOSE_REPLY});
             Upload();
         }},
        {"the reply is lost, and play goes on",
         [&] {
             Order("offline/hb/log", {Fault::LOSE_REPLY});
             Upload();
             // These changes aren't part of the upload that was booked, and have to go out with a
             // later one.
             Play();
         }},
        {"the request goes out twice, and play goes on meanwhile",
         [&] {
             Order("offline/hb/log", {Fault::HANG_UP});
             // Doesn't wait for the answer, so the play that follows falls into the time of the
             // request. Drain() then waits for it.
             BeginUpload();
             Play();
             Drain();
         }},
        {"before the upload's file is deleted",
         [&] {
             Offline().GetOfflineVaildateData();
             // The upload's file is kept aside and put back after the answer, as if the program
             // had ended just before deleting it.
             const auto sent = Bytes(uploadPath);
             Upload();
             PutBack(uploadPath, sent);
         }},
        {"after the answer", [] { Upload(); }},
        {"the upload's file can't be written",
         [&] {
             Jam(uploadPath);
             Upload();
             Unjam(uploadPath);
         }},
        {"the state can't be written from the upload on",
         [&] {
             // The server books the upload while the state file still holds what it held before.
             Jam(statePath);
             Upload();
             Unjam(statePath);
         }},
    };

    for (const bool restartsOffline : {true, false})
        for (const auto& [name, mishap] : mishaps) {
            SCOPED_TRACE(std::string(name) + (restartsOffline ? ", offline" : ", online"));
            // Refills the hearts, as each round takes at least 2 of them.
            Calls().userAttr_heart_sync({}, 5, std::int64_t(TimeManager::GetUnixTimeStampNow()), false);
            // Gives the refill its frame to reach the cache, so that the play below is what the
            // mishap hits.
            Frames(1);
            Device::SetNetworkStatus("NOT_CONNECTED");  // or the purchase's report would take the log along
            Play();
            mishap();
            // Taken after the mishap, because some of them play on.
            auto played = Progress();
            Kill();
            Start(!restartsOffline);
            EXPECT_EQ(Progress(), played);

            // One more clear shows that the log still works after the mishap, and that its next
            // upload is accepted.
            ClearStage();
            ExpectServerHas(Progress());
            // Everything is booked, so there is nothing left to prepare.
            EXPECT_FALSE(Offline().GetOfflineVaildateData());
        }
    ExpectLog(ELog::ERROR, "The offline log can't be written");
}

TEST_F(OfflineUploadTest, AFullDiskIsToldAtOnceAndAfterEachStage) {
    Device::SetNetworkStatus("NOT_CONNECTED");
    const auto isTold = [] {
        // The popup needs a moment to appear. It is closed afterwards and given a second to go, or
        // the next check would find the old one.
        Frames(2);
        const bool isShown = bool(GameObject::FindComponent<PopupSimple>());
        PopupManager::Instance().CloseAll();
        Wait(1);
        return isShown;
    };
    // The frame number makes it a new value each time, so that there is something to save.
    const auto spend = [] { Calls().userflag_update({}, "SEEN", Text::From(Time::frame), false); };
    spend();
    EXPECT_FALSE(isTold());
    Jam(statePath);
    spend();
    EXPECT_TRUE(isTold());
    spend();
    EXPECT_FALSE(isTold()) << "nothing was cleared since";
    // A cleared stage brings the warning back even though the disk was full all along.
    ClearStage(900);
    EXPECT_TRUE(isTold());

    Unjam(statePath);
    // A save that succeeds ends the trouble, so the next failure is told at once and doesn't wait
    // for a clear.
    spend();
    EXPECT_FALSE(isTold());
    Jam(statePath);
    spend();
    EXPECT_TRUE(isTold()) << "full again";
    ExpectLog(ELog::ERROR, "The offline log can't be written");
}

TEST_F(OfflineUploadTest, OnAFullDiskTheReturnToTheTitleKeepsWhatWasPlayed) {
    ServerModel::FinishSaving();
    // With all three files blocked, the progress exists in memory alone.
    for (const std::string& path : {statePath, uploadPath, ServerModel::FilePath()}) Jam(path);
    std::map<std::string, std::string> played;
    for (const bool isOnline : {false, true, true}) {
        Device::SetNetworkStatus("NOT_CONNECTED");
        Play();
        played = Progress();
        Start(isOnline);  // no kill: the program runs on
        EXPECT_EQ(Progress(), played);
    }
    // The two online starts each sent the log once.
    EXPECT_EQ(std::ranges::count(Paths(), "offline/validate/log"), 2);
    // This does kill the program. It can succeed because the last start has brought everything to
    // the server.
    ExpectServerHas(played);
    ExpectLog(ELog::ERROR, "The offline log can't be written");
    ExpectLog(ELog::ERROR, "can't be written");
}

TEST_F(OfflineUploadTest, AKillInsideAClearOrAPullLeavesAWholeState) {
    const auto before = Progress();
    const auto old = Bytes(statePath);
    {
        // While this object lives, the state file isn't written. A kill before the closing brace
        // finds the state from before the clear, and not the cash without the stage.
        const OfflineValidationDataManager::OneChange change;
        ClearStage();
        EXPECT_EQ(Bytes(statePath), old);
    }
    Calls().userflag_update({}, "SEEN", "1", false);
    const auto played = Progress();
    EXPECT_NE(played, before);

    Kill();
    LogIn(true);
    EXPECT_EQ(UserFlagExtension::GetText("SEEN"), "1");
    BeginPull();
    Frames(1);  // the upload is answered, the pull is not
    // This is the worst moment: the upload is gone from the disk and the tables are emptied, but
    // the new records haven't come yet. The offline start below has to find everything in the
    // files.
    ASSERT_FALSE(Files::Exists(uploadPath));
    ASSERT_TRUE(Model().user_flag_set.IsEmpty());
    Kill();
    Start(false);
    EXPECT_EQ(Progress(), played);
}

// The events report their points to the server while a clear is being booked.
TEST_F(OfflineUploadTest, ACallFromTheMiddleOfAChangeTakesNoHalfOfItAlong) {
    {
        const OfflineValidationDataManager::OneChange change;
        ClearStage();
        // This call would take the pending log along to the server. Inside a change it has to
        // wait, so no upload is prepared before the closing brace.
        Calls().userAttr({}, false);
        Calls().userflag_update({}, "SEEN", "1", false);
        EXPECT_FALSE(Files::Exists(uploadPath));
    }
    const auto played = Progress();
    Drain();
    // Both halves went out together in a single upload.
    EXPECT_EQ(std::ranges::count(Paths(), "offline/validate/log"), 1);
    ExpectServerHas(played);
}

TEST_F(OfflineUploadTest, WhatAReplyBroughtLaterIsNotUndoneByTheNextStart) {
    const int before = Model().user_attr->cash;
    ClearStage();
    const int won = Model().user_attr->cash - before;
    // The server's cash doesn't include the clear, which is still in the log, so its winnings are
    // added on top of the 5000.
    ASSERT_TRUE(Model().ParseServerResponse(R"({"data": {"user_attr": {"cash": "5000"}}})"));
    Wait(0.5);  // until it is in the cache
    Kill();
    Start(false);
    // The log was written before the reply came. Its older amount must not replace the newer one
    // in the cache.
    EXPECT_EQ(Model().user_attr->cash, 5000 + won);
}

TEST_F(OfflineUploadTest, TheIndexMovesByTwoAndAnUploadStaysAsItWasPrepared) {
    // An empty log gives neither an upload nor a file.
    EXPECT_FALSE(Offline().GetOfflineVaildateData());
    EXPECT_FALSE(Files::Exists(uploadPath));
    for (const int index : {1, 3}) {
        ClearStage();
        const std::string first = Offline().GetOfflineVaildateData()->data.ToJson().Write();
        // Neither the later time nor the new flag may change an upload that is prepared already,
        // since the server could have received it. The flag waits for the next one.
        Later(TimeSpan::FromSeconds(5));
        Calls().userflag_update({}, "LATER", "1", false);
        EXPECT_EQ(Offline().GetOfflineVaildateData()->data.ToJson().Write(), first);
        Upload();
        EXPECT_EQ(LastArguments("offline/hb/log").Get("log_idx"), Text::From(index));
        // The index sent is 1 and the player's number is 2 after the answer, then 3 and 4. An
        // upload moves it on by two.
        EXPECT_EQ(Model().user_attr->tie, index + 1);
        EXPECT_FALSE(Files::Exists(uploadPath));
    }
}

// Both machines are one device to the server, and each counts its own uploads.
TEST_F(OfflineUploadTest, WhoPlaysOnACopyOfTheSavesAndComesBackKeepsBoth) {
    const std::string own = Files::SaveFolder(), copy = Files::TemporaryFolder() + "/copy";
    ClearStage();
    Upload();
    Kill();
    // Copied after the first upload, so both folders start from the same count.
    std::filesystem::copy(own, copy, std::filesystem::copy_options::recursive);
    // The copy uploads three times, so the server has booked four when the own folder comes back
    // knowing of one. Then the copy returns and has missed one in turn.
    for (const auto& [folder, clears] : {std::pair(copy, 3), std::pair(own, 1), std::pair(copy, 1)}) {
        SCOPED_TRACE(folder);
        // The folder is changed while the program is down, and the start reads from the new one.
        Files::UseSaveFolder(folder);
        Start(true);
        for (int clear = 0; clear < clears; ++clear) {
            ClearStage();
            Upload();
        }
        ExpectServerHas(Progress());
        Kill();
    }
}

TEST_F(OfflineUploadTest, ARejectionDropsTheProgressAndSaysWhy) {
    // The progress from before the clears. Each rejection has to lead back to exactly this.
    const auto saved = Progress();
    AllowMissing("Title");
    // Three reasons are given by the server on order, and one it doesn't explain further falls
    // back to the general text. The last case is a real one: the log spends 9999 cash that the
    // player doesn't have.
    const std::pair<std::function<void()>, const char*> cases[] = {
        {[&] {
             Order("offline/validate/log", {Fault::REJECT, 0, "invalid_timestamp"});
         },
         "INVALID_TIMESTAMP"},
        {[&] {
             Order("offline/validate/log", {Fault::REJECT, 0, "invalid_log_index"});
         },
         "INVALID_LOG_INDEX"},
        {[&] {
             Order("offline/validate/log", {Fault::REJECT, 0, "something new"});
         },
         "INVALID_VALIDATION_FAILED"},
        {[] { Offline().UpdateOfflineLog(2006, 1, 0, -9999, true); }, "INVALID_VALIDATION_FAILED"},
    };
    for (const auto& [cause, textKey] : cases) {
        SCOPED_TRACE(textKey);
        ClearStage();
        cause();
        // A call that needs the server sends the pending log first. That the log is the last path
        // seen shows that the call itself wasn't sent after the rejection.
        Calls().item({}, false);
        Drain();
        EXPECT_EQ(Paths().back(), "offline/validate/log");
        // With one of the files left, the rejected progress would come back at the next start.
        for (const std::string& path : {statePath, uploadPath, ServerModel::FilePath()}) EXPECT_FALSE(Bytes(path));

        EXPECT_TRUE(WaitUntil([] { return Scene::Active().Name() == "Title"; }));
        Scene::Load("Controls");  // before the title logs in
        LoadingManager::Instance().Hiding();
        Wait(3);
        std::string answers;
        const auto note = [&](bool wasShown) { answers += wasShown ? "+" : "-"; };
        Offline().ShowErrorPopup(note);
        EXPECT_EQ(Shown(), ProjectExtensions::Locale(textKey));
        Picture(textKey);
        Press("BTN_confirm");
        // The reason is shown once. The second call finds nothing to tell and answers with a
        // minus.
        Offline().ShowErrorPopup(note);
        EXPECT_EQ(answers, "+-");
        ExpectServerHas(saved);
    }
    ExpectLog(ELog::ERROR, "Offline validation data is invalid");
}

TEST_F(OfflineUploadTest, AnErrorKeepsTheUploadForTheNextLogin) {
    AllowMissing("Title");
    ClearStage();
    const auto played = Progress();
    Order("offline/hb/log", {Fault::ERROR, 77});
    Upload();
    // The state and the cache are dropped, but the upload's file stays. The cash of the clear
    // comes back from it after the next login.
    EXPECT_FALSE(Bytes(statePath));
    EXPECT_FALSE(Bytes(ServerModel::FilePath()));
    Kill();
    LogIn(true);
    // A change between the login and the pull must not push out the upload that is still waiting.
    Calls().userflag_update({}, "AT_LOGIN", "1", false);
    Kill();
    Start(true);
    EXPECT_EQ(Progress().at("cash"), played.at("cash"));
    EXPECT_EQ(UserFlagExtension::GetText("AT_LOGIN"), "1");
    ExpectLog(ELog::ERROR, "Offline validation data sending is failed.");
}

TEST_F(OfflineUploadTest, AskingForTheUploadWhileThePlayerIsAskedToRetryLosesNothing) {
    ClearStage();
    Order("offline/validate/log", {Fault::DROP});
    // The lost request leaves a popup on the screen, and the upload is still under way while it is
    // open.
    Calls().item([](bool) {}, false);
    EXPECT_NE(Shown(), "");
    ClearStage();
    // Asks for the upload a second time with a newer change in the log. Neither the first clear
    // nor this one may get lost.
    Offline().GetOfflineVaildateData();
    Press("BTN_close");
    ExpectServerHas(Progress());
    // Stage 1 and two clears.
    EXPECT_EQ(Model().currentStage(), 3);
}

TEST_F(OfflineUploadTest, TheLogBelongsToItsPlayer) {
    ClearStage();
    auto played = Progress();
    // Takes the player out of the model, as on the way to the title. Without one there is no
    // upload to prepare.
    Model().Clear();
    Frames(1);
    EXPECT_FALSE(Offline().GetOfflineVaildateData());

    // What still changes on the way to the title doesn't know what they own.
    EXPECT_FALSE(Offline().UpdateOfflineLog(2007, 8, 0, -1, true)) << "a debt would cost them all that isn't uploaded";
    EXPECT_TRUE(Offline().UpdateOfflineLog(1012, 1, 0, 1, true));
    Start(false);
    EXPECT_EQ(Progress(), played);
    // The 1 cash that was won without a player doesn't show after the offline start, but it is in
    // the log, so the server will have it in the end.
    played["cash"] = std::to_string(std::stoi(played["cash"]) + 1);
    Model().Clear();
    Frames(1);

    // Another player starts at stage 1 and sees nothing of the first one's log.
    QorVXP::SetSERVER_PID("56");
    Start(true);
    EXPECT_EQ(Model().currentStage(), 1);
    ClearStage();
    const std::string otherPath = Offline().FilePath();
    ASSERT_TRUE(Files::Exists(otherPath));
    // The file can still be deleted after its player has left the model.
    Model().Clear();
    Offline().DeleteData(true);
    EXPECT_FALSE(Files::Exists(otherPath));

    // The first player's log has waited untouched meanwhile and is uploaded at this login.
    QorVXP::SetSERVER_PID("55");
    ExpectServerHas(played);
}

// Minutes without an upload
static int LongestPause() {
    // The length comes from the server's table. A missing row or a text that isn't a number ends
    // the test here.
    const auto row = Statics::Instance().systems.Get("UPDATE_TIME_INTERVAL_MIN_TO_SERVER");
    return Text::ParseInt(row->value).value();
}

TEST_F(OfflineUploadTest, AnUploadIsDueAfterTwoWeeksOrWhenTheLogIsLong) {
    Calls().userflag_update({}, "SEEN", "1", false);
    Later(TimeSpan::FromMinutes(LongestPause()));
    // The time is up, but a flag alone doesn't make an upload due. The clear after it does.
    EXPECT_FALSE(Offline().NeedServerUpdate());
    ClearStage();
    EXPECT_TRUE(Offline().NeedServerUpdate());
    Upload();
    ClearStage();
    Later(TimeSpan::FromMinutes(LongestPause() - 1));
    // The time of the last upload survives the restart, as the single minute that is missing then
    // makes the upload due.
    Kill();
    Start(false);
    EXPECT_FALSE(Offline().NeedServerUpdate());
    Later(TimeSpan::FromMinutes(1));
    EXPECT_TRUE(Offline().NeedServerUpdate());

    Upload();
    for (int i = 0; i < 400; ++i) {
        // 300 entries are in the log at this point, which isn't long enough. After 400 the upload
        // is due without waiting.
        if (i == 300) EXPECT_FALSE(Offline().NeedServerUpdate());
        Offline().UpdateOfflineLog(1012, 1, 0, 1, false);
    }
    EXPECT_TRUE(Offline().NeedServerUpdate());
}

// The title asks for a network before it lets a player on whose upload is due.
TEST_F(OfflineUploadTest, AClockThatWasSetBackMakesNoUploadDue) {
    ClearStage();
    Upload();
    ClearStage();
    Kill();
    // The last upload now lies 30 days in the future.
    Later(TimeSpan::FromDays(-30));
    Start(false);
    EXPECT_FALSE(Offline().NeedServerUpdate());
    // The pause is counted from the clock as it was set, so the upload becomes due after one full
    // pause and not a month later.
    Later(TimeSpan::FromMinutes(LongestPause() + 1));
    EXPECT_TRUE(Offline().NeedServerUpdate());
}

TEST_F(OfflineUploadTest, AnEditedLogIsDroppedWithTheCacheAndADamagedUploadBlocksNothing) {
    const auto saved = Progress();
    ClearStage();
    const std::string player = Model().user_id();
    // The file is read and written with the player's id, so the edited text loads as a proper file
    // and has to be noticed by what it says.
    const std::string text = FileIOExtension::LoadFromFile<std::string>(statePath, player).value();
    // The stage is in the same file as the entries, here 2 after one clear.
    EXPECT_EQ(Json::Parse(text)["DATA"]["stage_info"]["EMPTY_STRING"]["current_stage"].AsInt(), 2);
    // The entry claims 99 cash where the clear gave 30, and nothing else in the file is changed to
    // match.
    FileIOExtension::SaveAsFile(Text::Replace(text, "1012:1:0:30:30", "1012:1:0:99:99"), statePath, player);
    Files::Write(uploadPath, "nonsense");
    // Reads both files again. The damaged upload is put aside with an error and the edited log
    // takes the cache along, so the next login brings the server's state.
    Offline().Init();
    for (const std::string& path : {statePath, uploadPath, ServerModel::FilePath()}) EXPECT_FALSE(Bytes(path));
    ExpectServerHas(saved);
    ExpectLog(ELog::ERROR, "upload of the offline log is damaged");
}

// Both the encrypted bytes and the text inside them.
TEST_F(OfflineUploadTest, FuzzTheFiles) {
    Device::SetNetworkStatus("NOT_CONNECTED");
    Play();
    // Play before and after this gives both files something to hold: the upload the first part,
    // the state the second.
    Offline().GetOfflineVaildateData();
    Play();
    const std::string player = Model().user_id();
    std::vector<std::string> samples;
    for (const std::string& path : {statePath, uploadPath}) {
        samples.push_back(*Bytes(path));
        samples.push_back(*FileIOExtension::LoadFromFile<std::string>(path, player));
    }

    const Log::Recorder quiet;
    Fuzz(samples, [&](const std::string& input) {
        bool wasTaken = false;
        for (const std::string& path : {statePath, uploadPath}) {
            // Starts from nothing each time, or the file of the round before would take part.
            Offline().DeleteData(true);
            // Text that looks like JSON is written the regular way, so that it gets past the
            // decryption and tests the reading behind it. Other input becomes the file's bytes as
            // it is.
            if (input.starts_with('{')) FileIOExtension::SaveAsFile(input, path, player);
            else Files::Write(path, input);
            Model().offlineSaveNumber = 0;
            Offline().Init();
            Offline().NeedServerUpdate();
            // Whether the input was accepted as an upload from either path is what Fuzz() gets to
            // know.
            wasTaken |= Offline().GetOfflineVaildateData().has_value();

            // Play goes on, and its changes get their turn.
            Offline().SetUserFlag("AFTER", "1", true);
            // An upload that came out of the input would be returned again instead of a new one,
            // so it goes first. The next has to contain the flag, whatever the files held.
            Offline().DeleteLatestOfflineData();
            const auto next = Offline().GetOfflineVaildateData();
            EXPECT_TRUE(next && next->data.data["user_flag_set"].Has("AFTER"));
        }
        return wasTaken;
    });
}

}  // namespace
