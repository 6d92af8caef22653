#include "server/ServerLog.h"

#include <algorithm>

#include "core/platform/NetworkHelper.h"
#include "data/model/ServerModel.h"
#include "engine/Log.h"
#include "engine/Single.h"
#include "engine/files/Crypto.h"
#include "engine/files/Files.h"
#include "engine/values/FieldsJson.h"
#include "engine/values/Text.h"
#include "server/Server.h"
#include "server/ServerFailure.h"
#include "server/UnseenAnswer.h"

void ServerLog::MessageData::Describe(Fields& field) { FIELDS(field, Method, Message, LogData); }

ServerLog& ServerLog::It() { return Single<ServerLog>(); }

std::string ServerLog::KeyGenerate(std::string_view userId) {
    return Files::SaveFolder() + "/" + Crypto::Md5Hex("LOG_SERVER_LOG" + std::string(userId.empty() ? "0" : userId));
}

ServerLog::Queue ServerLog::LoadFromLocal(std::string_view userId) {
    Queue queue;
    for (const std::string& line : Text::Split(Files::Read(KeyGenerate(userId)).value_or(""), '\n'))
        if (const Json entry = Json::Parse(line); entry.IsObject()) FromJson(entry, queue.emplace_back());
    return queue;
}

// The line begins with its break, so what a kill has cut off spoils no other.
static std::string LineOf(const ServerLog::MessageData& entry) { return "\n" + ToJson(entry).Write(); }

// Only a warning, since errors are reported through this very log.
static bool IsWritten(bool isSuccess, const std::string& path) {
    if (!isSuccess) Log::Warning("The reports for the server can't be written to " + path);
    return isSuccess;
}

bool ServerLog::SaveToLocal(const Queue& queue, std::string_view userId) {
    std::string lines;
    for (const MessageData& entry : queue) lines += LineOf(entry);
    return IsWritten(Files::Write(KeyGenerate(userId), lines), KeyGenerate(userId));
}

// The queue holds what was reported before the login too. That keeps its own file until it is in the player's.
void ServerLog::SaveAll() {
    _isUnsaved = !SaveToLocal(_queue, *_userId);
    if (!_isUnsaved && !_userId->empty()) Files::Remove(KeyGenerate(""));
}

void ServerLog::SaveLast() {
    if (_isUnsaved) return SaveAll();
    const std::string path = KeyGenerate(*_userId);
    _isUnsaved = !IsWritten(Files::Append(path, LineOf(_queue.back())), path);
}

void ServerLog::Init() {
    ServerLog& log = It();
    const std::string player = ServerModel::Instance().user_id();
    if (log._userId == player) return;
    log._userId = player;
    log._queue = LoadFromLocal(player);
    if (player.empty()) return;

    const Queue beforeLogin = LoadFromLocal("");
    log._queue.insert(log._queue.begin(), beforeLogin.begin(), beforeLogin.end());
    if (!beforeLogin.empty()) log.SaveAll();
}

void ServerLog::Clear() { It() = {}; }

void ServerLog::SendLog(EServerMethod method, const std::string& message, const Json& data, bool sendingDirect) {
    Init();
    ServerLog& log = It();
    log._queue.push_back({int(method), message, data ? data.Write() : ""});
    if (log._queue.size() > MOST_WAITING) {
        log._queue.erase(log._queue.begin(), log._queue.begin() + MOST_IN_A_BATCH);
        log._isUnsaved = true;  // so that the file loses them too
    }
    log.SaveLast();
    if (sendingDirect) SendToServer();
}

static Server::Batch CallFor(const ServerLog::MessageData& entry) {
    Json data = entry.LogData.empty() ? Json::Object() : Json::Parse(entry.LogData);
    if (!data.IsObject()) data = {};
    const Server& server = Server::Instance();
    if (entry.Method == int(EServerMethod::LOGS_STATS)) return server.logs_stats({}, entry.Message, data, true);
    if (entry.Method == int(EServerMethod::LOGS_ERROR)) return server.logs_error({}, entry.Message, data, true);
    if (entry.Method == int(EServerMethod::LOGS_ACTION)) return server.logs_action({}, entry.Message, data, true);
    return server.logs_warning({}, entry.Message, data, true);
}

void ServerLog::SendToServer() {
    Init();
    ServerLog& log = It();
    if (!NetworkHelper::IsOnline() || log._queue.empty() || !log._sending.expired()) return;

    const auto end = log._queue.begin() + std::ptrdiff_t(std::min(MOST_IN_A_BATCH, log._queue.size()));
    const auto sent = std::make_shared<Sending>(Sending{*log._userId, Queue(log._queue.begin(), end)});
    log._sending = sent;
    Json calls = Json::Array();
    for (const MessageData& entry : sent->entries) calls.Add(CallFor(entry));
    const ServerCallback onAnswered = [sent](bool isSuccess) { It().OnServerCallback(*sent, isSuccess); };
    Server::Instance().batch(UnseenAnswer{onAnswered}, calls);
}

// What the server refuses is dropped too: it would be refused for ever, and hold up all that comes behind it. Meanwhile
// the title may have cleared the queue, and somebody else may have logged in.
void ServerLog::OnServerCallback(const Sending& sent, bool isSuccess) {
    if (_sending.lock().get() == &sent) _sending.reset();
    if (!isSuccess && ServerFailure::IsAnswerLost()) return;

    Init();
    const bool isLoaded = sent.userId.empty() || sent.userId == _userId;
    Queue another = isLoaded ? Queue() : LoadFromLocal(sent.userId);
    Queue& queue = isLoaded ? _queue : another;
    for (const MessageData& entry : sent.entries)
        if (const auto found = std::ranges::find(queue, entry); found != queue.end()) queue.erase(found);
    if (isLoaded) SaveAll();
    else SaveToLocal(another, sent.userId);

    // Over a slow network this upload has left a report that it was slow. Sent at once, that would be slow too, and so
    // on without end.
    const auto tellsOfSlowness = [](const MessageData& entry) { return entry.Message == SLOW_ANSWER; };
    if (!std::ranges::all_of(_queue, tellsOfSlowness)) SendToServer();
}
