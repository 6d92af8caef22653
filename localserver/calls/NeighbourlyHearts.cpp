#include "localserver/NeighbourlyHearts.h"

#include "engine/files/Crypto.h"
#include "localserver/Call.h"
#include "localserver/Database.h"
#include "localserver/Friends.h"
#include "localserver/Inbox.h"
#include "localserver/Promise.h"

namespace Local {

namespace {

constexpr std::int64_t HOURS_UNTIL_THANKS = 3;
constexpr int MOST_WAITING = 3;  // messages from neighbours, before they write unasked
constexpr int DAYS_BETWEEN_REQUESTS = 3;
constexpr const char* DAYS = "neighbourly_days";  // a record: on which day they did what last

Json MessageFrom(const std::string& neighbour, Inbox::EKind kind) {
    return Json::Object().Set("m_type", kind).Set("sender", neighbour);
}

void BringHeart(Call& call, const Promise& promise) {
    Inbox::Send(call, promise.receiver, MessageFrom(promise.neighbour, Inbox::HEART), promise.due);
}
const Promise::Kind HEART_SENT{"heart", BringHeart};

// Whether this is the first time today.
bool IsFirstToday(Call& call, const char* what) {
    const std::string today = call.Today();
    Json days = call.Caller().Collection(DAYS);
    if (days[what].View() == today) return false;
    call.Caller().Write(DAYS, days.Set(what, today));
    return true;
}

int CountWaiting(Call& call) {
    int waiting = 0;
    for (const auto& row : call.database.Run("SELECT json FROM messages WHERE receiver = ?", {call.Caller().userId}))
        if (Neighbour::WithUserId(call.tables, Json::Parse(row[0])["sender"].View())) ++waiting;
    return waiting;
}

}  // namespace

void NeighbourlyHearts::Ask(Call& call, const Neighbour& neighbour) {
    const std::int64_t due = call.Milliseconds() + neighbour.minutes * MINUTE;
    Promise::Make(call, HEART_SENT, {neighbour.userId, call.Caller().userId, due});
}

void NeighbourlyHearts::Thank(Call& call, const Neighbour& neighbour) {
    if (!IsFirstToday(call, "thanked")) return;
    const std::int64_t due = call.Milliseconds() + HOURS_UNTIL_THANKS * HOUR;
    Promise::Make(call, HEART_SENT, {neighbour.userId, call.Caller().userId, due});
}

// Player and day decide who writes.
void NeighbourlyHearts::BringDaily(Call& call) {
    const std::vector<Neighbour> friends = Friends::NeighboursOf(call);
    if (friends.empty() || !IsFirstToday(call, "visited") || CountWaiting(call) >= MOST_WAITING) return;

    const std::string& user = call.Caller().userId;
    const int day = (call.now - DateTime(2024, 1, 1)).Days();
    const std::size_t lot = Crypto::Crc32(user + " " + std::to_string(day));
    const auto write = [&](std::size_t place, Inbox::EKind kind) {
        const std::string& sender = friends[place % friends.size()].userId;
        Inbox::Send(call, user, MessageFrom(sender, kind), call.Milliseconds());
    };
    write(lot, Inbox::HEART);
    if (day % DAYS_BETWEEN_REQUESTS == 0) write(lot + 1, Inbox::HEART_REQUEST);
}

}  // namespace Local
