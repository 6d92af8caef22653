#pragma once

#include <string>
#include <string_view>

#include "engine/Single.h"

class Json;
namespace ServerStatics {
struct PermanentEvent;
struct QuillonQuest;
}  // namespace ServerStatics

// Counts what the player does towards Quillon's present quest. Each operation adds its calls to a batch that its caller
// sends.
class QuillonQuestManager {
public:
    enum class PlayResult { None, Clear, Fail, Exit };  // None: no stage was played

    // The words of the table "quillon_quest".
    struct Const {
        static constexpr const char *block = "block", *cook = "cook", *explode = "explode", *explode2 = "explode2",
                                    *combo = "combo", *item = "item", *events = "events", *sns = "sns",
                                    *level = "level", *cleaner = "cleaner", *ads = "ads";
        struct Action {
            static constexpr const char *Play = "Play", *Send = "Send", *Request = "Request", *Invite = "Invite",
                                        *ViewAds = "ViewAds", *MaxCombo = "MaxCombo",
                                        *AccumulateCombo = "AccumulateCombo", *WinningStreak = "WinningStreak",
                                        *HardPlay = "HardPlay";
        };
        struct Key {
            static constexpr const char *id = "id", *id1 = "id1", *id2 = "id2", *action = "action", *param = "param";
        };
    };

    static QuillonQuestManager& It() { return Single<QuillonQuestManager>(); }

    // A stage has ended. The points wait in the player's flags until the server has them. Gives how many there are. Of
    // a clear the last moves may bring more, and the player is told of it then.
    int UpdatePoint_MainStream(const ServerStatics::PermanentEvent& e, PlayResult playResult, Json& outJson);
    void UpdatePoint_LastMoves(const ServerStatics::PermanentEvent& e, int counted, Json& outJson);
    int GetPoint_MainStream(PlayResult playResult) const;

    // Other deeds: hearts for so many friends, an advert that was watched, and what other events count.
    void SnsQuestProcess(std::string_view questAction, int point, Json& outJson);
    void AdsQuestProcess(Json& outJson);  // it waits like that of a stage
    void EventQuestProcess(std::string_view eventKey, std::string_view inAction, Json& outJson);

    void UpdatePoint_Directly(const ServerStatics::PermanentEvent& e, int point, Json& outJson);
    bool IsWinningStreakQuest(const ServerStatics::QuillonQuest& quest) const;

private:
    int GetQuestPoint_BLOCK(PlayResult playResult, const ServerStatics::QuillonQuest& quest) const;
    int GetQuestPoint_COOK(PlayResult playResult, const ServerStatics::QuillonQuest& quest) const;
    int GetQuestPoint_EXPLODE(PlayResult playResult, const ServerStatics::QuillonQuest& quest) const;
    int GetQuestPoint_EXPLODE2(PlayResult playResult, const ServerStatics::QuillonQuest& quest) const;
    int GetQuestPoint_CLEANER(PlayResult playResult, const ServerStatics::QuillonQuest& quest) const;
    int GetQuestPoint_COMBO(PlayResult playResult, const ServerStatics::QuillonQuest& quest) const;
    int GetQuestPoint_ITEM(PlayResult playResult, const ServerStatics::QuillonQuest& quest) const;
    int GetQuestPoint_EVENTS(PlayResult playResult, const ServerStatics::QuillonQuest& quest) const;
    int GetQuestPoint_LEVEL(PlayResult playResult, const ServerStatics::QuillonQuest& quest) const;

    static constexpr float BELOW_BANNER = -315;  // of a cleared stage, and above the coins that it brings
    void CheckIndicator(int newPoint, float shiftInStage = BELOW_BANNER) const;
};
