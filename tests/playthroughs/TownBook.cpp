#include "TownBook.h"

#include <algorithm>
#include <cstdlib>
#include <filesystem>

#include "account/QorVXP.h"
#include "account/WhoPlays.h"
#include "engine/files/Files.h"
#include "engine/files/Preferences.h"
#include "engine/values/Text.h"
#include "localserver/Player.h"

void TownBook::Use(const std::string& device, const std::string& database) {
    _device = device;
    _database = database;
    _players.try_emplace(device);
    _hasArrived = false;
}

// Towns

std::string TownBook::Town() { return NameOf(QorVXP::SERVER_PID()); }

std::string TownBook::TownAndAccount() { return Text::Format("{0} {1}", Town(), int(QorVXP::ACCOUNT_TYPE())); }

std::string TownBook::TownOn(const std::string& device) const {
    const auto found = _players.find(device);
    return found == _players.end() ? "" : found->second.town;
}

std::string TownBook::TownOfAccount() {
    const auto player =
        Server().First("SELECT player_id FROM links WHERE account = ? ORDER BY id DESC", {QorVXP::PARLO_MEMBER_NO()});
    return player ? NameOf(*player) : "";
}

std::string TownBook::NameOf(const std::string& player) {
    if (player.empty()) return "nobody";
    if (!_names.contains(player)) _names[player] = NewName();
    return _names[player];
}

std::string TownBook::NewName() const {
    for (int number = 1;; ++number) {
        const std::string name = _device + "'s town " + std::to_string(number);
        if (NumberOf(name).empty() && !_playedOn.contains(name)) return name;
    }
}

std::string TownBook::NumberOf(const std::string& town) const {
    const auto found = std::ranges::find(_names, town, [](const auto& entry) { return entry.second; });
    return found == _names.end() ? "" : found->first;
}

bool TownBook::HasAccount(const std::string& town) const {
    return Server()
        .First("SELECT 1 FROM links WHERE player_id = ? AND platform IN ('FACEBOOK', 'PARLO_GOOGLE', 'PARLO_EMAIL')",
               {NumberOf(town)})
        .has_value();
}

int TownBook::StatusOf(const std::string& town) const {
    const auto status =
        Server().First("SELECT status FROM players WHERE player_id = ? AND device != ''", {NumberOf(town)});
    return status ? std::atoi(status->c_str()) : 0;
}

// Somebody plays there, or a start finds it. That asks for an account or the first name of the device's guest, and
// never for the second.
bool TownBook::IsReachable(const std::string& town) const {
    return std::ranges::any_of(_players, [&](const auto& entry) { return entry.second.town == town; }) ||
           Server().First("SELECT 1 FROM links WHERE player_id = ? AND platform != 'PARLO'", {NumberOf(town)});
}

// What players say

void TownBook::Wish(EWish wish) {
    _players[_device].wish = wish;
    _players[_device].isInterrupted = false;
}

void TownBook::Hear(std::string_view question, std::string_view answer) {
    Player& me = _players[_device];
    const bool isYes = answer == "BTN_yes" || answer == "BTN_confirm";
    if (answer == "btnAgreeAll") _agreed.insert(_device);
    if (question == "SUCCESS_LOGOUT_KAKAO_RESTART_GAME" && isYes) Wish(EWish::SIGN_OUT);
    if (question == "WARNING_UNREGISTER_FINAL" && isYes) {
        Wish(EWish::DELETE);
        _givenUp.insert(Town());
    }
    if (question == "ALERT_DELETE_PROGRESS_USER_DESC_V2" && isYes) {
        Wish(me.town == Town() ? EWish::NONE : me.wish);
        me.keeps = Town();
    }
    if (question == "ALERT_DELETE_PROGRESS_USER_DESC_V2" && answer == "BTN_no") {
        Wish(EWish::DELETE);
        me.isInterrupted = me.town != Town();  // an account has led them here: a guest goes back to their own town
        me.keeps = "";
        _givenUp.insert(Town());
    }
    // The notice has nothing to choose, so the back key reads it too.
    if (question.starts_with("ACCOUNT_LINKED") && (isYes || answer == "(back)")) {
        Wish(EWish::TAKE_ACCOUNT);
        me.chosen = TownOfAccount();
        if (question == "ACCOUNT_LINKED") me.comesBack = me.town;
    }
}

std::string TownBook::AgreeOn(const std::string& device) {
    _agreed.insert(device);
    return NumberOf(TownOn(device));
}

bool TownBook::WantsItGone() {
    const std::string here = Town();
    return IsGivenUp(here) && _players[_device].keeps != here;
}

void TownBook::Interrupt() {
    Player& me = _players[_device];
    me.isInterrupted = me.isInterrupted || me.wish != EWish::NONE;
}

// What they would call a fault

TownBook::Faults TownBook::Arrive(int stage) {
    Player& me = _players[_device];
    Faults faults;
    // Their accounts lead to a new beginning when the old town has been erased.
    if (stage == 1 && IsGivenUp(Town())) {
        const std::string name = NewName();
        if (me.chosen == Town()) me.chosen = name;
        _names[QorVXP::SERVER_PID()] = name;
    }

    const std::string here = Town();
    const bool isChosen = me.wish == EWish::TAKE_ACCOUNT && here == me.chosen;
    if (here == me.town) {
        if (me.wish != EWish::NONE && !me.isInterrupted && !isChosen)
            faults.push_back("still in the town that was left");
    } else {
        if (me.wish == EWish::NONE && StatusOf(me.town) != 0)
            faults.push_back("another town than before, and no button has said so");
        if (me.wish == EWish::TAKE_ACCOUNT && !isChosen && !me.isInterrupted)
            faults.push_back("another town than that of the account");
        if (me.wish == EWish::SIGN_OUT && !me.comesBack.empty() && here != me.comesBack && !IsGivenUp(me.comesBack))
            faults.push_back("the town that was to come back has not");
    }
    if (stage < _stages[here]) faults.push_back(Text::Format("{0} is back at stage {1}", here, stage));

    if (me.keeps == here) _givenUp.erase(here);  // until then they are asked again
    me = {.town = here, .comesBack = here == me.comesBack ? "" : me.comesBack};
    _stages[here] = stage;
    _playedOn[here] = _device;
    _atRest = TownAndAccount();
    _hasArrived = true;
    std::ranges::copy(LostTowns(), std::back_inserter(faults));
    return faults;
}

bool TownBook::IsShutOut() { return !_hasArrived && ++_players[_device].shutOut >= 2; }

void TownBook::Leave() {
    Player& me = _players[_device];
    me.knows = OfDevice();
    me.serverKnew = OfServer(me.town);
}

std::set<std::string> TownBook::DevicesWithNews() {
    std::set<std::string> devices = {_device};
    for (const auto& [device, player] : _players)
        if (player.serverKnew != OfServer(player.town)) devices.insert(device);
    return devices;
}

TownBook::Faults TownBook::LostTowns() const {
    Faults faults;
    for (const auto& [town, device] : _playedOn) {
        if (IsGivenUp(town)) continue;
        if (StatusOf(town) != Local::Player::NORMAL) faults.push_back(town + " is deleted, and nobody has said so");
        if (!IsReachable(town)) faults.push_back("nothing leads back to " + town);
        if (HasAccount(town) && !_agreed.contains(device))
            faults.push_back("an account has " + town + ", and nobody has agreed to its terms");
    }
    return faults;
}

const std::vector<TownBook::Notice>& TownBook::Notices() {
    static constexpr auto ALWAYS = [](TownBook&) { return true; };
    static constexpr auto HAD_ACCOUNT = [](TownBook& book) { return book.HasAccount(book.TownOn(book._device)); };
    static constexpr auto MEETS_A_TOWN = [](TownBook& book) { return book.StatusOf(book.TownOfAccount()) != 0; };
    static const std::vector<Notice> NOTICES = {
        {"SUCCESS_LOGOUT_KAKAO_RESTART_GAME", HAD_ACCOUNT},
        {"CONFIRM_LOGOUT", ALWAYS},
        {"SIGNED_OUT", HAD_ACCOUNT},
        {"WARNING_UNREGISTER", ALWAYS},
        {"WARNING_UNREGISTER_FINAL", ALWAYS},
        {"ALERT_DELETE_PROGRESS_USER_DESC_V2",
         [](TownBook& book) {
             const std::string here = book.Town();
             return book.StatusOf(here) == Local::Player::BEING_DELETED &&
                    (book.DeviceOf(here) == book._playedOn[here] || book._players[book._device].keeps == here);
         }},
        {"ACCOUNT_LINKED", [](TownBook& book) { return MEETS_A_TOWN(book) && !HAD_ACCOUNT(book); }},
        {"ACCOUNT_LINKED_BESIDE_ANOTHER", [](TownBook& book) { return MEETS_A_TOWN(book) && HAD_ACCOUNT(book); }},
        {"E_CHANGED_DEVICE",
         [](TownBook& book) {
             const auto played = book._playedOn.find(book.Town());
             return played != book._playedOn.end() && played->second != book._device;
         }},
        {"POPUP_FACEBOOK_CONNECT_SUCCESS",
         [](TownBook& book) { return HAD_ACCOUNT(book) && book.TownOn(book._device) == book.Town(); }},
        {"POPUP_FACEBOOK_CONNECT_FAIL", [](TownBook& book) { return book._atRest == book.TownAndAccount(); }},
        {"POPUP_SO_YOUNG", ALWAYS},
        {"POPUP_FACEBOOK_LOGIN_FAIL_PLEASE_DISCONNECT", HAD_ACCOUNT}};
    return NOTICES;
}

bool TownBook::IsNotice(std::string_view text) { return std::ranges::count(Notices(), text, &Notice::key) > 0; }

bool TownBook::IsTrue(std::string_view notice) {
    const auto found = std::ranges::find(Notices(), notice, &Notice::key);
    return found != Notices().end() && found->isTrue(*this);
}

// All that is known

std::string TownBook::Describe() {
    std::string text = OfServer();
    for (const auto& [device, player] : _players)
        text += Text::Format("\n{0} in {1}, promised {2}, wish {3} {4}, interrupted {5}, shut out {6} [{7}]", device,
                             player.town, player.comesBack, int(player.wish), player.chosen, int(player.isInterrupted),
                             player.shutOut, player.knows);
    for (const std::string& town : _givenUp) text += "\ngiven up: " + town;
    return text;
}

std::string TownBook::OfDevice() {
    const WhoPlays who = WhoPlays::Now();
    std::string text =
        Text::Format("{0} next {1}, account {2} {3}, link {4}, own {5} {6}", NameOf(who.player), NameOf(who.nextPlayer),
                     int(who.account), who.member, int(who.link), who.ownMember, int(who.ownAccount));
    text += ", platform " + Files::Read(Files::SaveFolder() + "/platform_account").value_or("");
    for (const auto& [player, name] : _names)
        if (const int policy = Preferences::GetInt("QOR.PolicyAgreement" + player))
            text += Text::Format(", terms of {0} {1}", name, policy);
    return text;
}

std::string TownBook::DeviceNamed(const std::string& id) const {
    if (id.empty()) return "none";
    const auto saves = std::filesystem::path(_database).parent_path();
    for (const auto& [device, player] : _players)
        if (Files::Read((saves / device / "device").string()) == id) return device;
    return "another";
}

std::string TownBook::DeviceOf(const std::string& town) const {
    return DeviceNamed(Server().First("SELECT device FROM players WHERE player_id = ?", {NumberOf(town)}).value_or(""));
}

std::string TownBook::OfServer(const std::string& town) {
    Local::Database server = Server();
    std::set<std::string> lines;
    const auto add = [&](const std::string& player, const std::string& line) {
        if (town.empty() || town == NameOf(player)) lines.insert(NameOf(player) + " " + line);
    };
    for (const auto& link : server.Run("SELECT player_id, platform, account FROM links WHERE player_id NOT IN "
                                       "(SELECT player_id FROM players WHERE status = 100)"))
        add(link[0], link[1] + " " + link[2]);
    for (const auto& row : server.Run("SELECT player_id, device, status FROM players WHERE device != ''")) {
        const auto player = Local::Player::WithPlayerId(server, row[0]);
        const std::string birthday = player->Record("user_profile")["birthday"].AsText();
        add(row[0], Text::Format("on {0}, status {1}, born {2}", DeviceNamed(row[1]), row[2], birthday.substr(0, 4)));
    }
    if (town.empty())
        for (const auto& row : server.Run("SELECT device, player_id FROM known_devices"))
            add(row[1], "known to " + DeviceNamed(row[0]));
    return Text::Join(std::vector(lines.begin(), lines.end()), "; ");
}
