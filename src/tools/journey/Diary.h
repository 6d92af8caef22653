#pragma once

#include <cstdint>
#include <deque>
#include <map>
#include <string>

class Json;

// What the player has been shown as done: stages, missions, looks, purchases, and the rewards, points and places of
// events. It stands beside the player's files at once, so however the game ends, the next journey on them can ask
// whether all of it is still there.
class Diary {
public:
    Diary();  // of the player whose state the game has loaded

    void Note();  // whatever has grown since the last time

    // What is less than it was, or has gone; "" when nothing is. The game server's part counts only after the calls
    // below were answered.
    enum class EKnownBy { DEVICE, SERVER };
    std::string Lost(EKnownBy whom) const;
    static void AddCalls(Json& calls);

private:
    static constexpr size_t REMEMBERED_GOODS = 8;

    struct Entry {
        EKnownBy knownBy;
        int event = 0, round = 0;  // 0 for what lasts for ever
        std::int64_t count = 0;
    };
    using Entries = std::map<std::string, Entry>;
    static Entries Now();
    static std::string Goods();

    static bool IsOver(const std::string& name, const Entry& entry, const Entries& now);
    void Keep(const std::string& name, const Entry& entry);

    std::string _path;
    Entries _entries;
    std::deque<std::string> _goods;  // the latest last
};
