#include "data/Invitations.h"

#include <algorithm>
#include <string>
#include <vector>

#include "data/model/ServerModel.h"
#include "engine/SingleValue.h"
#include "engine/values/Text.h"
#include "storage/Stored.h"

namespace {

constexpr PlayerValue<std::string> TODAY{
    "INVITED_TODAY"};  // the day, and who has come since it began: "2026-12-27|offer|team"

SingleValue<bool> isTaken{false};

// The day alone when it has just begun.
std::vector<std::string> OfToday() {
    const std::string today = ServerModel::Instance().localServerTime().ToText("yyyy-MM-dd");
    auto guests = Text::Split(TODAY.Get(), '|');
    if (guests.empty() || guests.front() != today) guests = {today};
    return guests;
}

bool IsOldEnough() { return ServerModel::Instance().currentStage() >= Invitations::FIRST_STAGE; }

}  // namespace

void Invitations::BeginArrival() { isTaken = false; }

bool Invitations::IsFreeToday(std::string_view who) { return IsOldEnough() && std::ranges::count(OfToday(), who) == 0; }

bool Invitations::HasRoom() { return IsOldEnough() && !isTaken; }

bool Invitations::TakeRoom() { return HasRoom() && (isTaken = true); }

bool Invitations::Take(std::string_view who) {
    if (!IsFreeToday(who) || !TakeRoom()) return false;
    auto guests = OfToday();
    guests.emplace_back(who);
    TODAY.Set(Text::Join(guests, "|"));
    return true;
}
