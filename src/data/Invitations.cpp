/*
 * Applies two limits: each name once a day, noted in INVITED, and one opening for each arrival,
 * held in isTaken until BeginArrival clears it. Below FIRST_STAGE everything is refused.
 */
#include "data/Invitations.h"

#include "data/OnceADay.h"
#include "data/model/ServerModel.h"
#include "engine/SingleValue.h"

static const OnceADay INVITED("INVITED_TODAY", OnceADay::OfThePlayer, OnceADay::EForm::NAMED, OnceADay::EPlace::DEVICE);

static SingleValue<bool> isTaken{false};

static bool IsOldEnough() { return ServerModel::Instance().currentStage() >= Invitations::FIRST_STAGE; }

void Invitations::BeginArrival() { isTaken = false; }

bool Invitations::IsFreeToday(std::string_view who) { return IsOldEnough() && !INVITED.HasCome(who); }

bool Invitations::HasRoom() { return IsOldEnough() && !isTaken; }

// The single = is an assignment: it takes the room and yields true.
bool Invitations::TakeRoom() { return HasRoom() && (isTaken = true); }

bool Invitations::Take(std::string_view who) {
    // The day is checked first, so a name that was already noted does not use up the room.
    if (!IsFreeToday(who) || !TakeRoom()) return false;
    INVITED.Note(who);
    return true;
}
