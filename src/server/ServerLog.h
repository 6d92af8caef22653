#pragma once

#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/values/Json.h"
#include "server/EServerMethod.h"

class Fields;

// What the game reports to its server: statistics, actions, errors and warnings. The entries wait in a file of their
// player, a line of JSON for each, until the server has answered them. Those from before the login go to whoever logs
// in next. A player without a network collects many, so a new one is only appended; when they become too many the
// oldest go.
class ServerLog {
public:
    // With sendingDirect all that waits goes out now, behind the offline log; else with a later entry.
    static void SendLog(EServerMethod method, const std::string& message, const Json& data, bool sendingDirect);
    static void SendToServer();
    static void SendInitLog(const std::string& /*message*/) {}  // the steps of the start are not reported

    static constexpr const char* SLOW_ANSWER = "server_response_time";  // warns that a call took long

    static void Init();   // loads the entries of the player who is signed in, unless that is done
    static void Clear();  // forgets them, and the upload under way; the files stay

    static std::string KeyGenerate(std::string_view userId);  // the path of a player's file; "" for nobody

    struct MessageData {
        int Method = 0;  // an EServerMethod
        std::string Message;
        std::string LogData;  // JSON, or empty

        bool operator==(const MessageData&) const = default;
        void Describe(Fields& field);
    };

private:
    using Queue = std::vector<MessageData>;
    static constexpr size_t MOST_IN_A_BATCH = 10, MOST_WAITING = 100;

    struct Sending {
        std::string userId;
        Queue entries;
    };

    static ServerLog& It();
    static Queue LoadFromLocal(std::string_view userId);
    static bool SaveToLocal(const Queue& queue, std::string_view userId);
    void SaveAll();
    void SaveLast();
    void OnServerCallback(const Sending& sent, bool isSuccess);

    std::optional<std::string> _userId;  // whose entries are loaded
    Queue _queue;
    bool _isUnsaved = false;          // the file misses some of them, as on a full disk
    std::weak_ptr<Sending> _sending;  // its callback holds it, so a call that is dropped holds up no other
};
