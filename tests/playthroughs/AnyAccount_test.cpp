// Whoever plays, and on whichever device, comes to the map and finds the right town there: also when a request on the
// way is refused or loses its answer, or when the game ends with it.
#include <algorithm>
#include <atomic>
#include <cstdlib>
#include <filesystem>
#include <iterator>

#include "WireClient.h"
#include "account/OnOwnMap.h"
#include "account/QorVXP.h"
#include "account/agegate/AgeGateManager.h"
#include "app/LoadingManager.h"
#include "data/model/ServerModel.h"
#include "engine/Application.h"
#include "engine/DrivenDate.h"
#include "engine/files/Files.h"
#include "engine/objects/Scene.h"
#include "engine/platform/ParloSDK.h"
#include "engine/values/Text.h"
#include "localserver/Refusal.h"
#include "tools/journey/Sight.h"
#include "ui/popup/PopupManager.h"
#include "ui/popup/QorPopup.h"

namespace {

using namespace std::string_view_literals;
using Account = QorVXP::AccountType;

// The towns, by the stage that is next there.
constexpr int NEW = 1, OWN = 5, SAMS = 7;

struct Way {
    const char* name;
    const char* world;  // what has happened before: a routine of AnyAccount
    const char* taps;   // in order; "POPUP/BUTTON" waits for that popup. Plain alerts are read without being named here
    int town;
    Account account;
    const char* birthYear = "1990";
    bool deletesForGood = false;  // when the title asks whether to keep an account that is about to go
};
// GoogleTest finds this by the argument's type and names the way in its messages, where it would
// otherwise print the bytes of the struct.
void PrintTo(const Way& way, std::ostream* out) { *out << way.name; }

// Town and account are what must hold at the end. TakesTheAccountsTown, for example, begins as a
// guest at stage 5, signs in as Sam, agrees, and ends at stage 7 with Sam's account;
// KeepsTheirTown closes the last popup instead and stays at 5 as a guest.
constexpr Way WAYS[] = {
    {"BeginsAsAGuest", "Nobody", "", NEW, Account::guest},
    {"ComesBackAsAGuest", "Guest", "", OWN, Account::guest},
    {"LinksAnAccount", "Guest", "BTN_setting btnFacebook Robin btnAgreeAll", OWN, Account::facebook},
    {"IsAChild", "Guest", "BTN_setting btnParlo", OWN, Account::guest, "2022"},
    {"TakesTheAccountsTown", "Guest", "BTN_setting btnGMail Sam btnAgreeAll", SAMS, Account::google_plus},
    {"KeepsTheirTown", "Guest", "BTN_setting btnGMail Sam PopupPolicyAgree/BTN_close", OWN, Account::guest},
    {"SwitchesAccounts", "Linked", "BTN_setting btnGMail Sam btnAgreeAll", SAMS, Account::google_plus},
    {"LooksAtAnotherAccount", "Linked", "BTN_setting btnGMail PretendSignIn/BTN_close", OWN, Account::facebook},
    {"ComesBackFromAnotherDevice", "Elsewhere", "", OWN, Account::facebook},
    {"SignsOut", "Linked", "BTN_setting BTN_Logout BTN_yes", NEW, Account::guest},
    {"Disconnects", "Linked", "BTN_setting btnFacebook BTN_yes", NEW, Account::guest},
    {"SignsInAgain", "SignedOut", "BTN_setting btnFacebook Robin btnAgreeAll", OWN, Account::facebook},
    {"DeletesTheAccount", "Linked", "BTN_setting BTN_Unregister BTN_yes BTN_yes", NEW, Account::guest, "1990", true},
    {"KeepsTheAccountAfterAll", "Deleted", "BTN_yes", OWN, Account::facebook},
    {"LooksIntoADeletedAccount", "SamDeleted", "BTN_setting btnGMail Sam btnAgreeAll BTN_no", OWN, Account::guest,
     "1990", true},
};

// Requests that settle who plays here, and whose town it is.
bool Decides(std::string_view path) {
    // Compared by their beginning, so "init" covers "init/re" as well. Requests outside these
    // families are not counted and never struck.
    for (const char* family :
         {"vxp/platform", "vxp/server", "init", "register/", "useragree/", "parloapi/", "offline/", "batch"})
        if (path.starts_with(family)) return true;
    return false;
}

// A way without taps: the game starts, and alerts are read until the map is at rest.
constexpr Way NOTHING{"", "", "", OWN, Account::guest};

// NameOfCase uses these values as an index, so its list of names must keep the same order.
enum class EMishap {
    NONE,
    KILL,
    REFUSAL,
    LOST_ANSWER,
    LATE_SIGN_IN,  // of the start: the platform answers it when the player is choosing in the settings. Then a kill
};

}  // namespace

// Runs one way through the real start and settings screens, with at most one mishap at a chosen
// request. Try restores the world, Walk repeats the way until its goal is reached, and Follow does
// the tapping. The server's hook and Follow meet in _hasStruck: the hook reports the blow, and
// Follow carries out the kill.
class AnyAccount : public OnOwnMap, public testing::WithParamInterface<std::tuple<Way, EMishap>> {
protected:
    AnyAccount() {
        serverOptions.misfortune = [this](const Local::GameServer::Visit& visit) -> std::optional<Fault> {
            // The order of the conditions matters: the counter moves only for deciding requests
            // while counting is on. With _fatalRequest 2, requests 0 and 1 pass and the third is
            // struck. As the counter runs on, nothing is struck a second time, and -1 strikes
            // none.
            if (!_counts || !Decides(visit.path) || _requests++ != _fatalRequest) return std::nullopt;
            _hasStruck = true;
            if (Kills()) {  // the server has carried it out, and the game hears nothing any more
                Engine::waitsForAnswers = false;
                return Fault{Fault::HOLD};
            }
            if (_mishap == EMishap::REFUSAL) return Fault{Fault::ERROR, Local::Refusal::NOT_SIGNED_IN};
            return Fault{Fault::LOSE_REPLY};
        };
        // Remembers the first path, where new worlds are made; UseWorld points the server to a
        // copy later.
        _database = serverOptions.database;
        for (const char* table : {"events", "permanent_event"}) serverOptions.tables.Set(table, "[]");
    }

    // The worlds

    void Begin() {
        Launch();
        PretendSignIn::Install();
    }

    void Prepare(const std::string& world) {
        // Each save folder stands for a device. The tablet gives Sam a town at stage 7, and the
        // phone gets the player's own at stage 5.
        const std::string phone = _folder + "/phone", tablet = _folder + "/tablet";
        if (world == "Nobody") return Files::UseSaveFolder(phone);
        Files::UseSaveFolder(tablet);
        StartOnTheMap(SAMS);
        Walk({"", "", "BTN_setting btnGMail Sam btnAgreeAll", SAMS, Account::google_plus});
        // Read while Sam is still signed in here; after the change of folder the id would be the
        // phone player's.
        const std::string sam = QorVXP::SERVER_PID();
        if (world == "SamDeleted") {
            Server::Instance().register_un({}, sam, false);
            Wait(1);
        }

        Files::UseSaveFolder(phone);
        StartOnTheMap(OWN);
        if (world == "Guest" || world == "SamDeleted") return;
        Walk({"", "", "BTN_setting btnFacebook Robin btnAgreeAll", OWN, Account::facebook});
        if (world == "Deleted") {
            Server::Instance().register_un({}, QorVXP::SERVER_PID(), false);
            Wait(1);
        }
        if (world == "Elsewhere") {
            // A second client signs in to the same account, so that the server has last seen the
            // player on another device.
            WireClient other("other device");
            other.Call("vxp/platform", {{"platform", "FACEBOOK"}, {"platform_id", QorVXP::PARLO_MEMBER_NO()}});
            other.Call("init/re", {{"platform_id", QorVXP::SERVER_PID()}});
        }
        if (world == "SignedOut") {
            Walk({"", "", "BTN_setting BTN_Logout BTN_yes", NEW, Account::guest});
            // Gives the phone a new guest town at stage 2, which cannot be mistaken for the
            // account's town at stage 5 when the player signs in again.
            StartOnTheMap(2);
        }
    }

    // Made once for all tests that begin in it.
    void UseWorld(const std::string& world) {
        // Sets the clock back to the same moment for each try, as earlier tries have moved it on.
        DrivenDate::Start(_begin);
        const char* shared = std::getenv("SHARED_BY_TESTS");
        const std::string kept = (shared ? shared : testing::TempDir()) + std::string("/accounts-") + world;
        if (!Files::FolderExists(kept)) {
            _folder = Files::TemporaryFolder() + "/new world";
            Prepare(world);
            // Saving is finished, and the game and the server are stopped, before their files are
            // copied; otherwise the copy could be half written.
            ServerModel::FinishSaving();
            Engine::Reset();
            gameServer.reset();
            // The process id keeps test processes that run side by side apart. The folder gets its
            // final name only when complete and without a failure, so others do not find half a
            // world.
            const std::string own = kept + "." + std::to_string(getpid());
            std::filesystem::create_directories(own);
            if (Files::FolderExists(_folder)) std::filesystem::copy(_folder, own + "/devices", RECURSIVE);
            std::filesystem::copy(_database, own + "/world.db");
            if (!HasFailure()) Files::Move(own, kept);
        }
        // Another path than before, since the game remembers what it has read from the old one.
        _folder = Files::TemporaryFolder() + "/" + std::to_string(++_worlds);
        std::filesystem::create_directories(_folder);
        if (Files::FolderExists(kept + "/devices")) std::filesystem::copy(kept + "/devices", _folder, RECURSIVE);
        // The server is stopped before its database is exchanged, and starts again on the copy.
        // The kept world itself stays unchanged for later tries.
        gameServer.reset();
        serverOptions.database = _folder + "/world.db";
        std::filesystem::copy(kept + "/world.db", serverOptions.database);
        RestartServer();
        Files::UseSaveFolder(_folder + "/phone");
        Later(TimeSpan::FromDays(1));  // whoever has friends reports them again
    }

    // The player

    static bool IsAtRest() {
        const std::string scene = Scene::Active().Name();
        return scene != "Title" && !LoadingManager::Instance().IsShowing() && Sight::TopPopup().empty();
    }
    // Gives false without tapping while a popup is still moving, when another popup than the named
    // one is on top, or when the button is not there; Follow then tries again.
    // "PopupPolicyAgree/BTN_close" waits for PopupPolicyAgree and taps its BTN_close.
    static bool Press(const std::string& tap) {
        const auto popup = PopupManager::Instance().topPopup();
        if (popup && (!popup->IsOpened() || popup->IsAnimating())) return false;
        const size_t slash = tap.find('/');
        if (slash != std::string::npos && Sight::TopPopup() != tap.substr(0, slash)) return false;
        const auto place = Sight::Find(Sight::Buttons(), slash == std::string::npos ? tap : tap.substr(slash + 1));
        if (place) Tap(*place);
        return place.has_value();
    }

    // Until nothing is left to read. What fails is tried again, and a game that closes is opened again. True when the
    // player could choose all that they wanted to.
    bool Follow(const Way& way, bool isSignInLate = false) {
        if (isSignInLate) ParloSDK::AnswerLate(ParloSDK::ParloAPI::LOGIN);
        std::vector<std::string> taps = Text::Split(way.taps, ' ');
        std::erase(taps, "");
        size_t next = 0;
        bool isCutShort = false;
        // Goes in steps of a quarter of a second. Each tap or restart sets idle back, so the loop
        // ends after 1.5 quiet seconds with the map at rest.
        for (double idle = 0, all = 0; idle < 1.5 || !IsAtRest(); idle += 0.25, all += 0.25) {
            if (all > 200) {
                ADD_FAILURE() << "stuck: " << Sight::Describe() << " " << TitleStatus();
                return false;
            }
            // A late sign-in outlasts the call that ordered it. It is answered in the next one,
            // when the sign-in popup opens or no taps are left. The call that ordered it must not
            // do so, since without taps it would release the answer at once.
            if (!isSignInLate && (Sight::TopPopup() == "PretendSignIn" || next == taps.size()))
                ParloSDK::AnswerAsUsual(ParloSDK::ParloAPI::LOGIN);
            Wait(0.25);
            // Reading the flag also clears it, so one blow leads to one kill.
            const bool isKilled = Kills() && _hasStruck.exchange(false);
            if (isKilled) {
                // The game goes first and the held request is released afterwards, so that the
                // answer finds nobody to hear it.
                Engine::Reset();
                ReleaseHeld();
            }
            if (isKilled || Application::IsQuitting()) {
                Begin();
                idle = 0;
                // Only a kill with taps still open counts as cut short. The remaining taps are
                // dropped, and the loop just brings the restarted game to rest. If the game closes
                // by itself, the taps go on where they were.
                isCutShort = isCutShort || (isKilled && next < taps.size());
                if (isKilled) next = taps.size();
            } else if (AgeGateManager::Instance().IsShownPopup() && GameObject::Find("IV_INP_Year")) {
                WriteBirthday(way.birthYear);
                Press("IV_BTN_Ok");
                idle = 0;
            } else if (isCutShort && Press("PopupPolicyAgree/BTN_close")) {  // is asked again, and begins from the town
                idle = 0;
            } else if (next < taps.size() && Press(taps[next])) {
                ++next;
                idle = 0;
            } else if (idle > 1 && !Sight::TopPopup().empty() &&
                       (Press("BTN_confirm btnAgreeAll") ||
                        (Scene::Active().Name() == "Title" && Press(way.deletesForGood ? "BTN_no" : "BTN_yes")) ||
                        (next >= taps.size() && Press("BTN_close"))))
                idle = 0;
        }
        return !isCutShort && next >= taps.size();
    }

    // Who is interrupted does it again. Until the last choice nothing may have changed.
    void Walk(const Way& way) {
        const std::string before = QorVXP::SERVER_PID();
        for (int time = 0; time < 3 && !HasFailure(); ++time) {
            const bool hasChosen = Follow(way);
            if (!hasChosen) {  // what comes too late for this start comes with the next
                Begin();
                Way rest = way;
                rest.taps = "";
                Follow(rest);
            }
            const int town = ServerModel::Instance().currentStage();
            const bool isSamePlayer = QorVXP::SERVER_PID() == before;
            if (town == way.town && QorVXP::ACCOUNT_TYPE() == way.account && (hasChosen || isSamePlayer)) return;
            ASSERT_TRUE(isSamePlayer) << "somebody else's town, at stage " << town;
        }
        ADD_FAILURE() << "at stage " << ServerModel::Instance().currentStage() << " with account "
                      << int(QorVXP::ACCOUNT_TYPE());
    }

    // The number of requests on the way.
    int Try(const Way& way, EMishap mishap, int request) {
        UseWorld(way.world);
        // Ways that do not begin in the settings are about the start itself, so counting begins
        // before the launch. For the others the game is first brought to the map without mishaps,
        // and those requests are left out.
        const bool beginsInTitle = !std::string_view(way.taps).starts_with("BTN_setting");
        _mishap = EMishap::NONE;
        if (!beginsInTitle) {
            Begin();
            Follow(NOTHING, mishap == EMishap::LATE_SIGN_IN);
        }
        _requests = 0;
        _fatalRequest = request;
        _hasStruck = false;
        // Set after the first start, and together with the cleared counters, so that nothing from
        // the preparation is counted or struck.
        _mishap = mishap;
        _counts = true;
        if (beginsInTitle) Begin();
        Walk(way);
        _counts = false;
        return _requests;
    }

    static constexpr auto RECURSIVE = std::filesystem::copy_options::recursive;

private:
    // A late sign-in ends in a kill too, so both share the held request and the restart.
    bool Kills() const { return _mishap == EMishap::KILL || _mishap == EMishap::LATE_SIGN_IN; }

    const DateTime _begin = DateTime::UtcNow();
    std::string _folder, _database;
    int _worlds = 0;
    EMishap _mishap = EMishap::NONE;
    // Atomic, because the server's hook changes them while the test reads them.
    std::atomic<bool> _counts = false, _hasStruck = false;
    std::atomic<int> _requests = 0, _fatalRequest = -1;
};

// GoogleTest wants a unique name for each case. SignsOut with KILL becomes SignsOutDespiteKills;
// without a mishap the name of the way stands alone.
static std::string NameOfCase(const testing::TestParamInfo<AnyAccount::ParamType>& info) {
    constexpr const char* MISHAPS[] = {"", "DespiteKills", "DespiteRefusals", "DespiteLostAnswers",
                                       "DespiteLateSignIns"};
    return std::string(std::get<0>(info.param).name) + MISHAPS[int(std::get<1>(info.param))];
}

INSTANTIATE_TEST_SUITE_P(Each, AnyAccount,
                         testing::Combine(testing::ValuesIn(WAYS),
                                          testing::Values(EMishap::NONE, EMishap::KILL, EMishap::REFUSAL,
                                                          EMishap::LOST_ANSWER)),
                         NameOfCase);

// A guest is signed in once, and those who have an account at each start.
static std::vector<Way> WaysFromAnAccount() {
    std::vector<Way> ways;
    // The string_view makes this compare the text; two plain char pointers would be compared by
    // address.
    std::ranges::copy_if(WAYS, std::back_inserter(ways), [](const Way& way) { return way.world == "Linked"sv; });
    return ways;
}

INSTANTIATE_TEST_SUITE_P(FromAccounts, AnyAccount,
                         testing::Combine(testing::ValuesIn(WaysFromAnAccount()),
                                          testing::Values(EMishap::LATE_SIGN_IN)),
                         NameOfCase);

// The first run strikes nothing and counts the deciding requests; then the way is run once more
// for each of them, with the mishap at that one. Four requests thus make five runs.
TEST_P(AnyAccount, FindsTheRightTown) {
    const auto& [way, mishap] = GetParam();
    // The late sign-in already applies to the counting run, as it may change which requests are
    // made. The -1 keeps the kill out of it.
    const int requests = Try(way, mishap == EMishap::LATE_SIGN_IN ? mishap : EMishap::NONE, -1);
    RecordProperty("requests", requests);
    if (mishap == EMishap::NONE) return;
    for (int request = 0; request < requests && !HasFailure(); ++request) {
        SCOPED_TRACE(request);
        Try(way, mishap, request);
    }
}
