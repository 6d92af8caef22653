#pragma once

class Json;

// Counts what the player does towards Quillon's present quest.
// Not built: quillon
class QuillonQuestManager {
public:
    static void AdsQuestProcess(Json& /*calls*/) {}  // an advert was watched; adds the calls that say so
};
