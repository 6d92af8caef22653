/*
 * Plays two devices against one server in turns and blames the game for whatever doesn't fit the
 * town book. A World carries saves, date and book from run to run: TwoGuests makes the first, Open
 * starts one device from a copy of it, and Close hands out the next. Within a run Walk lets GoOn
 * advance the frames until there is something to choose, and Take answers it. Mishaps are decided
 * on the server's thread in Meet and noticed on the game's thread in IsKilled, and atomic flags
 * carry the news between them.
 */
#include "TwoDevices.h"

#include <unistd.h>

#include <algorithm>
#include <cstdlib>
#include <filesystem>

#include "WireClient.h"
#include "account/QorVXP.h"
#include "account/WhoPlays.h"
#include "account/agegate/AgeGateManager.h"
#include "app/LoadingManager.h"
#include "data/model/ServerModel.h"
#include "engine/Application.h"
#include "engine/DrivenDate.h"
#include "engine/drawing/Screen.h"
#include "engine/files/Files.h"
#include "engine/interface/Label.h"
#include "engine/objects/Scene.h"
#include "engine/platform/ParloSDK.h"
#include "engine/values/Text.h"
#include "locale/ProjectExtensions.h"
#include "localserver/Refusal.h"
#include "tools/journey/Sight.h"
#include "ui/SimpleLoading.h"
#include "ui/popup/PopupManager.h"
#include "ui/popup/QorPopup.h"

namespace fs = std::filesystem;

// The saves

static constexpr std::pair<const char*, int> GUESTS[] = {{"tablet", 7}, {"phone", 5}};  // with the stage that is next

// The game replaces its large files, and never writes into them.
static void CopySaves(const fs::path& from, const fs::path& to) {
    // A file of exactly 10,000 bytes is still copied, while one of 10,001 is linked and shares its
    // bytes with the source. Both folders must be on one file system, or create_hard_link throws.
    constexpr size_t LARGE = 10'000;  // bytes
    fs::create_directories(to);
    for (const auto& file : fs::directory_iterator(from)) {
        const fs::path name = file.path().filename();
        // A write into a linked file would reach the saves that others begin from, so these two
        // are copied at any size.
        const bool mayChange = name == "preferences" || name == "world.db";
        if (file.is_directory()) CopySaves(file, to / name);
        else if (file.file_size() > LARGE && !mayChange) fs::create_hard_link(file, to / name);
        else fs::copy_file(file, to / name);
    }
}

// Runs when the last shared_ptr goes, be it in a World or in the fixture's _saves.
TwoDevices::Folder::~Folder() { Files::RemoveFolder(path); }

// RestartServer comes last, so that the server starts with both tables empty and with Meet asked
// about its visits.
TwoDevices::TwoDevices() {
    for (const char* table : {"events", "permanent_event"}) serverOptions.tables.Set(table, "[]");
    serverOptions.misfortune = [this](const auto& visit) { return Meet(visit); };
    RestartServer();
}

// Playing both guests up to their stages is slow, so the result is kept in a folder, and each call
// hands out its own copy of it.
TwoDevices::World TwoDevices::TwoGuests() {
    const DateTime begin = DateTime::UtcNow();
    const char* shared = std::getenv("SHARED_BY_TESTS");  // tools/run_tests has a folder for all processes
    const std::string kept = (shared ? shared : testing::TempDir()) + std::string("/two-guests");
    if (!Files::FolderExists(kept)) {
        // Several processes may find nothing kept at the same moment. Each builds in a folder with
        // its process id, and only finished saves get the shared name, so nobody copies half of
        // them.
        const std::string own = kept + "." + std::to_string(getpid());
        for (const auto& [device, stage] : GUESTS) {
            Files::UseSaveFolder(own + "/" + device);
            StartOnTheMap(stage);
            ServerModel::FinishSaving();
            Engine::Reset();
        }
        // The server is stopped before its database is copied, so that nothing writes to the file
        // meanwhile.
        gameServer.reset();
        fs::copy(serverOptions.database, own + "/world.db");
        // Saves from a test that has failed don't get the shared name, or later tests would begin
        // from them.
        if (!HasFailure()) Files::Move(own, kept);
    }

    // Counted from begin and not from the clock as it is now, the date is the same whether the
    // guests were just played or found ready.
    World world{std::make_shared<Folder>(Files::TemporaryFolder() + "/guests"), begin.AddHours(1), {}};
    CopySaves(kept, world.saves->path);
    // The save folder and the book must point at the same device before Arrive or Leave, so they
    // are switched together.
    const auto lookAt = [&](const std::string& device) {
        Files::UseSaveFolder(world.saves->path + "/" + device);
        world.book.Use(device, world.saves->path + "/world.db");
    };
    for (const auto& [device, stage] : GUESTS) {
        lookAt(device);
        BlameAll(world.book.Arrive(stage));
    }
    for (const auto& [device, stage] : GUESTS) {
        lookAt(device);
        world.book.Leave();
    }
    return world;
}

// Compares beginnings, so that "phone later" counts as a device just like "phone".
bool TwoDevices::IsDevice(std::string_view name) {
    return std::ranges::any_of(GUESTS, [name](const auto& guest) { return name.starts_with(guest.first); });
}

// Another path for each start, since the game remembers what it has read from the old one.
void TwoDevices::Open(const World& world, const std::string& device) {
    // The game goes before its server, and both go before _saves is replaced below, since that may
    // delete the folder they were using.
    Engine::Reset();
    gameServer.reset();
    const std::string folder = Text::Format("{0}/{1}", Files::TemporaryFolder(), ++_copies);
    CopySaves(world.saves->path, folder);
    _saves = std::make_shared<Folder>(folder);
    _book = world.book;
    // "phone later" is cut to "phone". Without the ending, find gives npos and substr keeps the
    // whole name.
    _device = device.substr(0, device.find(LATER));
    DrivenDate::Start(world.date);
    // Moves on from the date just set, so it has to come after Start.
    Later(device.ends_with(LATER) ? TimeSpan::FromDays(8) : TimeSpan::FromMinutes(1));
    serverOptions.database = folder + "/world.db";
    serverOptions.seed = std::uint64_t(_copies) + 1;  // else an erased player's number comes again
    RestartServer();
    Files::UseSaveFolder(folder + "/" + _device);
    OpenAgain();
}

// Starts the same device again from its saves as they are now. Walk also comes here after a kill
// or when the game has closed itself.
void TwoDevices::OpenAgain() {
    _book.Use(_device, serverOptions.database);
    Launch();
    PretendSignIn::Install();
    // _isLate holds for all starts from now on, while _isAwaited is what this one start still
    // owes. SignInAtLast clears only the second.
    _isAwaited = _isLate;
    if (_isAwaited) ParloSDK::AnswerLate(ParloSDK::ParloAPI::LOGIN);
}

// The saves are shared and not copied here. They stay on disk while the returned world lives, even
// when Open has given the fixture another folder.
TwoDevices::World TwoDevices::Close() {
    ServerModel::FinishSaving();
    Engine::Reset();
    // The book looks for lost towns and takes its leave while the server is still there.
    BlameAll(_book.LostTowns());
    _book.Leave();
    gameServer.reset();
    return {_saves, DateTime::UtcNow(), _book};
}

// What goes wrong

static bool Decides(std::string_view path) {
    // Only beginnings are compared: "init" also takes in "init/re", and a batch counts whatever
    // calls it holds.
    for (const char* family : {"vxp/", "init", "register/", "useragree/", "parloapi/", "offline/", "batch"})
        if (path.starts_with(family)) return true;
    return false;
}

// Starts the count anew: the next request that matters is number 0, and each kind is new again.
// The lock keeps Meet from pairing new mishaps with old counts.
void TwoDevices::LetFail(Mishaps mishaps) {
    const std::lock_guard turn(_turn);
    _mishaps = std::move(mishaps);
    _kinds.clear();
    _requests = 0;
    _hasStruck = false;
}

std::optional<TwoDevices::Fault> TwoDevices::Meet(const Local::GameServer::Visit& visit) {
    const std::lock_guard turn(_turn);
    if (!_mishaps || _isHeld || !Decides(visit.path)) return std::nullopt;
    // The two arguments belong to the kind, so calls on the same path for different platforms
    // count apart. If the first two requests are alike, the mishaps are asked with (0, true) and
    // then (1, false).
    std::string kind = Text::Join(visit.Calls(), " ");
    for (const char* name : {"platform", "del_platform"}) kind += " " + visit.arguments.Get(name);
    const EMishap mishap = _mishaps(_requests++, _kinds.insert(kind).second);
    // A strike stays noted until IsKilled collects it, even if later requests go through.
    _hasStruck = _hasStruck || mishap != EMishap::NONE;
    switch (mishap) {
        case EMishap::NONE: return std::nullopt;
        case EMishap::REFUSAL: return Fault{Fault::ERROR, Local::Refusal::NOT_SIGNED_IN};
        case EMishap::LOST_ANSWER: return Fault{Fault::LOSE_REPLY};
        case EMishap::KILL: break;
    }
    _isHeld = true;  // the server has carried it out, and the game hears nothing any more
    Engine::waitsForAnswers = false;
    return Fault{Fault::HOLD};
}

// The exchange collects a strike once, so the book hears of one interruption however many requests
// were struck since the last step. After a kill the engine is reset before the held request is
// released, so its reply finds no game to reach. _isHeld is cleared last, because Meet lets
// requests pass without a mishap as long as it is set.
bool TwoDevices::IsKilled() {
    if (_hasStruck.exchange(false)) _book.Interrupt();
    if (!_isHeld) return false;
    Engine::Reset();
    ReleaseHeld();
    _isHeld = false;
    return true;
}

void TwoDevices::BlameAll(const TownBook::Faults& faults) {
    for (const std::string& fault : faults) Blame(fault);
}

// ADD_FAILURE doesn't end the test, so one run can report several faults.
void TwoDevices::Blame(const std::string& fault) { ADD_FAILURE() << fault << "\n" << _book.Describe(); }

// What is to be seen

static std::string WithoutSpaces(std::string text) {
    // A label may break its lines anywhere, so texts are compared without spaces and line breaks.
    std::erase_if(text, [](char letter) { return letter == ' ' || letter == '\n'; });
    return text;
}

// The key of the text on an alert, or else its words. Some begin like others.
static std::string Notice(const QorPopup& popup) {
    // The longest label is taken for the message. Between equals the first one stays.
    std::string words, found;
    for (const auto& label : popup.gameObject->GetComponentsInChildren<Label>(false))
        if (label->GetText().size() > words.size()) words = label->GetText();
    size_t length = 0;
    for (const TownBook::Notice& notice : TownBook::Notices()) {
        const std::string text = WithoutSpaces(ProjectExtensions::Locale(notice.key));
        // The longest text that fits wins, whatever the order of the notices. For an alert "Link
        // failed", a text "Link" fits with 4 letters, but "Link failed" replaces it with 10. An
        // empty text never fits, as its size is not above 0.
        if (text.size() > length && WithoutSpaces(words).starts_with(text)) found = notice.key, length = text.size();
    }
    return found.empty() ? Text::Replace(words, "\n", " ") : found;
}

bool TwoDevices::IsAgeAsked() { return AgeGateManager::Instance().IsShownPopup() && GameObject::Find("IV_INP_Year"); }

std::string TwoDevices::Question() {
    if (IsAgeAsked()) return "age gate";
    const std::string popup = Sight::TopPopup();
    // PopupSimple serves for many alerts, so its name alone wouldn't tell what is asked.
    return popup == "PopupSimple" ? Notice(*PopupManager::Instance().topPopup()) : popup;
}

// The age gate can be up while PopupSetting is still the top popup, so it is ruled out here.
bool TwoDevices::IsInSettings() { return Sight::TopPopup() == "PopupSetting" && !IsAgeAsked(); }

bool TwoDevices::IsAboutAccounts() {
    const std::string popup = Sight::TopPopup();
    return IsAgeAsked() || popup == "PopupSimple" || popup == "PopupPolicyAgree" || popup == "PretendSignIn";
}

bool TwoDevices::IsBusy() {
    const auto popup = PopupManager::Instance().topPopup();
    // An alert may lie over the loading screen.
    const bool isLoading = LoadingManager::Instance().IsShowing() && Sight::Buttons().empty();
    return isLoading || SimpleLoading::Covers(popup) || (popup && (!popup->IsOpened() || popup->IsAnimating()));
}

// What is seen must stay the same for a while before anyone acts on it. A change sets quiet to 0.
// Four more steps of 0.25 make the second it takes to read a question, and eight make the two
// seconds that count as rest on the map. After 480 steps in all the game is held to be stuck.
TwoDevices::EStop TwoDevices::GoOn() {
    constexpr double STEP = 0.25, TO_READ = 1, TO_REST = 2, LONGEST = 120;  // seconds
    constexpr int FRAMES = 8;                                               // in a step: as on a slow device
    std::string last;
    double quiet = 0;
    for (double waited = 0; waited < LONGEST; waited += STEP) {
        Frames(FRAMES, STEP / FRAMES);
        // Asked before anything else, because after a kill the engine has been reset and there is
        // no scene left to describe.
        if (IsKilled()) return EStop::KILLED;
        if (Application::IsQuitting()) return EStop::CLOSED;
        const std::string question = Question(), seen = Scene::Active().Name() + question;
        const bool isTitle = Scene::Active().Name() == "Title";
        // The title without a question is still starting, so it never counts as quiet, however
        // long it stands.
        quiet = IsBusy() || (isTitle && question.empty()) || seen != last ? 0 : quiet + STEP;
        last = seen;
        if (quiet < TO_READ) continue;

        if (question.empty() || IsInSettings()) {
            // PlayOn takes the town to stage 2, so this is not done again for the same town.
            if (ServerModel::Instance().currentStage() == 1) PlayOn();
            else if (quiet >= TO_REST) return EStop::REST;
        } else if (isTitle || IsAboutAccounts()) {
            return EStop::QUESTION;
        } else {
            // Popups on the map that aren't about accounts are put away here and never reach Walk.
            // Quiet starts again, so that the next thing has its time too.
            Press("BTN_close BTN_confirm BTN_ok BTN_no");
            quiet = 0;
        }
    }
    return EStop::STUCK;
}

// The exchange lets this succeed once for each start.
bool TwoDevices::SignInAtLast() {
    if (!std::exchange(_isAwaited, false)) return false;
    ParloSDK::AnswerAsUsual(ParloSDK::ParloAPI::LOGIN);
    return true;
}

// Gets past the first stage with requests instead of taps. The second of waiting lets them go out
// before the game is opened again.
void TwoDevices::PlayOn() {
    Arrive();
    Server& server = Server::Instance();
    server.stage_info_set({}, 2, 1, false, false);
    server.mission_clear({}, "AREA01_INTRO", false, false);
    server.mission_set({}, "AREA01_ABORTWORK_BROKENWOOD", Json::Object().Set("count", 0), false);
    Wait(1);
    OpenAgain();
}

void TwoDevices::Arrive() { BlameAll(_book.Arrive(ServerModel::Instance().currentStage())); }

// What the player does

bool TwoDevices::Press(const std::string& names) {
    // Names are separated by spaces, and a button with any of them will do.
    const auto place = Sight::Find(Sight::Buttons(), names);
    if (place) Tap(*place);
    return place.has_value();
}

// As somebody does who is in a hurry: whatever has opened meanwhile gets the second tap.
bool TwoDevices::TapTwice(const std::string& name) {
    const auto place = Sight::Find(Sight::Buttons(), name);
    if (!place) return false;
    const auto first = PopupManager::Instance().topPopup();
    Tap(*place);
    // When no other popup comes within a second, the second tap is made all the same, at the place
    // found before the first.
    WaitUntil([&] { return PopupManager::Instance().topPopup() != first && !IsBusy(); }, 1);
    TapAtOnce(*place);
    return true;
}

// The letters have a button for Facebook, which only guests see. All else is in the settings.
void TwoDevices::OpenSettings() {
    if (IsInSettings()) return;
    Press("BTN_setting");
    WaitUntil(IsInSettings, 5);
    Wait(1);
}

// The same requests as those of the game.
void TwoDevices::LetTabletAgree() {
    // Sends the tablet's requests beside the running game, under the device id from the tablet's
    // own saves. So the town is linked there while this device still shows the terms.
    const WhoPlays who = WhoPlays::Now();
    const std::string player = _book.AgreeOn("tablet"), platform(NameOf(QorVXP::PlatformOf(who.account)));
    WireClient tablet(Files::Read(_saves->path + "/tablet/device").value());
    tablet.Batch({{"vxp/platform", {{"platform", platform}, {"platform_id", who.member}, {"server_pid", player}}},
                  {"vxp/platform/list", {{"server_pid", player}, {"del_platform", "QOR_GUEST"}}},
                  {"vxp/platform/list", {{"server_pid", player}, {"del_platform", "PARLO"}}}});
}

bool TwoDevices::Take(const std::string& choice) {
    const std::string question = Question();
    if (question.empty() || IsInSettings()) {
        if (choice != "BTN_facebookLogin") {
            OpenSettings();
            return Press(choice);
        }
        if (IsInSettings()) Press("BTN_close");
        for (const char* button : {"BTN_message", "BTN_facebookLogin"}) {
            Wait(2);
            Press(button);
        }
        // The two presses above aren't checked one by one. What counts is that some popup is up in
        // the end.
        return !Sight::TopPopup().empty();
    }

    // This is no answer to what is on the screen: the popup stays, and the next choice can still
    // answer it.
    if (choice == TABLET_AGREES) {
        LetTabletAgree();
        return true;
    }
    const bool isTwice = choice.ends_with(TWICE);
    // "btnAgreeAll twice" has 17 letters, and without the 6 of TWICE the 11 of "btnAgreeAll" are
    // left.
    const std::string answer = isTwice ? choice.substr(0, choice.size() - TWICE.size()) : choice;
    // The book is told before the tap, because the tap may take the question away.
    _book.Hear(question, answer);
    if (isTwice) return TapTwice(answer);
    if (choice == BACK) {
        Input::PressKey(EKey::BACK);
        Frames(2);
    } else if (choice == BESIDE) {
        // Close to the left edge, where a popup in the middle doesn't reach. On a screen 1000 high
        // this is at 450.
        Tap({6, float(Screen::Height()) * 0.45f});
    } else if (choice == ADULT || choice == CHILD) {
        WriteBirthday(choice == ADULT ? "1990" : "2022");
        return Press("IV_BTN_Ok");
    } else {
        return Press(choice);
    }
    return true;
}

// What the player has not set out for: they keep what they have, and go on.
void TwoDevices::Read(const std::string& question, bool refusesTerms) {
    if (IsAgeAsked()) {
        Take(ADULT);
    } else if (refusesTerms && question == "PopupPolicyAgree") {  // which a start asks again
        Take("BTN_close");
    } else if (question == "ALERT_DELETE_PROGRESS_USER_DESC_V2") {
        Take(_book.WantsItGone() ? "BTN_no" : "BTN_yes");
    } else {
        // The first of these in sight is taken, so confirming goes before closing. If there is
        // none, nothing happens and Walk lets GoOn look again.
        for (const char* answer : {"BTN_confirm", "btnAgreeAll", "BTN_yes", "BTN_close"})
            if (Sight::Find(Sight::Buttons(), answer)) return void(Take(answer));
    }
}

bool TwoDevices::IsOffered(const std::string& choice) {
    if (IsAgeAsked()) return choice == ADULT || choice == CHILD;
    if (choice == TABLET_AGREES) return Question() == "PopupPolicyAgree";
    // An alert that the book doesn't know as a notice is put down to the network. It uses up no
    // choice, and Read answers it.
    const bool isOfNetwork = Sight::TopPopup() == "PopupSimple" && !TownBook::IsNotice(Question());
    return !isOfNetwork && (choice == BACK || choice == BESIDE || Sight::Find(Sight::Buttons(), choice));
}

void TwoDevices::CheckNotice() {
    const std::string question = Question();
    // With mishaps set, an unknown alert may come from a failed request and is let pass. Without
    // them each alert has to be true.
    const bool mayFail = _mishaps && !TownBook::IsNotice(question);
    if (Sight::TopPopup() == "PopupSimple" && !mayFail && !_book.IsTrue(question)) Blame("not true: " + question);
}

bool TwoDevices::Walk(const Road& choices, const std::function<bool()>& hasArrived) {
    constexpr int MOST_BEGINNINGS = 20;
    const bool refusesTerms = std::ranges::count(choices, "btnAgreeAll") == 0;
    Road left = choices;
    // Counts arrivals on the map with something left to do. For btnGMail, Robin, btnAgreeAll the
    // first rest makes it 1 and presses btnGMail, two questions take the others, and the next rest
    // finds the road empty and ends the walk. If a kill comes after Robin, that rest still finds
    // btnAgreeAll left, makes it 2 and begins again with btnGMail.
    for (int beginnings = 0; beginnings < MOST_BEGINNINGS;) {
        const EStop found = GoOn();
        if (found == EStop::STUCK) break;
        if (found == EStop::CLOSED && _book.IsShutOut()) break;
        if (found == EStop::CLOSED || found == EStop::KILLED) {
            OpenAgain();
        } else if (found == EStop::QUESTION) {
            CheckNotice();
            if (Question() == "PretendSignIn") SignInAtLast();
            if (left.empty() || !IsOffered(left.front())) Read(Question(), refusesTerms);
            else if (Take(left.front())) left.erase(left.begin());
        } else {
            Arrive();
            // A sign-in that is still owed may bring another question, so it is let through before
            // the end is judged.
            if (left.empty() && SignInAtLast()) continue;
            if (left.empty() && hasArrived()) return true;
            ++beginnings;
            left = choices;
            // With no choices to make, only another start can bring them nearer to hasArrived.
            if (left.empty()) OpenAgain();
            else if (Take(left.front())) left.erase(left.begin());
        }
    }
    Blame("they don't get there: " + Sight::Describe() + " " + TitleStatus());
    return false;
}
