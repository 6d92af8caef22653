#pragma once

#include <string>
#include <vector>

struct ItemIdsData;

// An attempt counts once its board takes touches. One that the title, a kill or a stage that can't be built cuts short
// before that gives back what it has cost, and leaves the events' gauges alone.
class StageAttempt {
public:
    static void NotePaid(const std::string& itemIds);  // "5:0:1,3:3001:1"; in one change with the payment
    static void NoteAdvert();                          // Ferrow comes along for one
    static std::vector<ItemIdsData> Paid();            // what may still come back
    static void GiveBack();                            // when no attempt goes on
    static void OnPlayable();
};
