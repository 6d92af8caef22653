#pragma once

#include <optional>
#include <string>
#include <vector>

struct ItemIdsData;

// One attempt at a stage, from the tap on "Play" until its result is booked. What was decided then holds for all of it:
// whether it has cost a heart, for which rounds of the live events it counts, which goods were endless, and the day's
// card. Whoever has to know asks here, since hearts may be endless by now, and an event may be over. After the end it
// is the last one, until the next begins.
//
// It counts once its board takes touches. One that the title, a kill or a stage that can't be built cuts short before
// that gives back what it has cost, and leaves the events' gauges alone.
class Attempt {
public:
    static void Begin(const std::string& paidItemIds);  // "5:0:1,3:3001:1"; in one change with the payment
    static void NoteAdvert();                           // Ferrow comes along for one
    static void OnStageShown();                         // one that nobody paid for begins here
    static void OnPlayable();
    static void BeginForNotedClear();  // the version before had no record of it: the heart is due unless all are there

    static void OnWon();  // its goals are met, and the clear is booked
    static bool IsWon();

    static void End();  // once its result is booked as a whole
    static bool IsOn();

    static std::vector<ItemIdsData> Paid();  // what may still come back
    static void GiveBack();                  // when no attempt goes on

    static bool HasPaidHeart();
    static bool IsHeartDue();  // a clear gives it back, unless it has grown again meanwhile

    // The event's round that was open to the player at the beginning; none for an event that wasn't.
    static std::optional<int> RoundOf(int eventId);
    static int MarkOf(int eventId);  // what EventHooks::MarkForStages gave then

    // Special blocks at the start of each stage, and hot time: the keys of their groups. Outside of an attempt those
    // that run now.
    static std::vector<int> EndlessGoods();
};
