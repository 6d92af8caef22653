#pragma once

#include <deque>
#include <memory>
#include <optional>
#include <string>
#include <string_view>

#include "core/objects/Singleton.h"
#include "core/platform/QorBuildSettings.h"
#include "server/Batch.h"
#include "server/CallArguments.h"
#include "server/EServerMethod.h"
#include "server/RenewedRecords.h"
#include "server/RequestForm.h"
#include "server/ServerSilence.h"
#include "server/WaitingPlayer.h"
#include "server/offline/OfflineValidationDataManager.h"

class HttpRequest;
class ServerModel;

// Sends the calls to the game server one after another, with the offline log and the kept calls ahead of them. A reply
// goes into ServerModel before its callback runs. What a failure leads to is decided by the table error_msgs; while the
// player is asked about one, all other calls wait (ServerRequestErrors.cpp). The game makes its calls through Server.
class ServerRequestManager : public Singleton<ServerRequestManager> {
public:
    using Callback = ServerCallback;

    static constexpr int MAX_RETRY_COUNT = 3;
    static constexpr const char* REQUEST_FAILED = "-9999";   // no connection, or a status of 400 and above
    static constexpr const char* NO_USABLE_REPLY = "-8888";  // too late, empty or unreadable

    // Each start from the title begins with this. Calls that still wait are dropped without their callbacks.
    void Initialize(ServerModel& model, std::string_view deploy);

    // One call: its parameters in order, then the call itself. With isBatch it is given back instead of sent.
    void ClearParam() { _reqParamDic.clear(); }
    void AddParam(EServerRequestParameter parameter, const CallArguments::MaybeText& value);
    ServerDatas::Batch RequestAPI(Callback callback, EServerMethod api, bool isBatch);

    // For KeptCalls: this call goes to the disk first; and those that wait there go out.
    void Keep(const std::string& kind, const Json& note, const ServerDatas::Batch& call, Callback callback);
    void SendKept(Callback onTried);
    bool AreKeptCallsPutOff() const { return _areKeptCallsPutOff; }

    // Asks a silent server for a sign of life, for a player who wants something of it. The answer comes within seconds.
    void TryServer(Callback onTried);
    bool HasTriedLately() const { return _silence.HasTriedLately(); }

    std::string userId() const;
    int callQueueCnt() const { return int(_serverCallQue.size()); }  // not sent yet
    bool IsWaitingForServerResponse() const { return _isBusy || !_serverCallQue.empty(); }
    void ProcessAllServerCallFailed();                   // those that are not sent yet
    void DropWaitingCalls() { _serverCallQue.clear(); }  // on the way to the title; without their callbacks

    std::string GetURL(EServerMethod api) const;
    double Timeout() const;                     // seconds without a byte; longer after each retry
    static constexpr double SHORT_TIMEOUT = 4;  // while the server is known to be silent, and the player waits

    // Takes a reply's body as the server has marked it into the model. False when it is of no use.
    bool ParseResponse(std::string_view contentType, const std::string& body, const RenewedRecords& renewed = {});

    // Where uploads come from; tests give their own.
    std::function<std::optional<OfflineValidationDataManager::Upload>()> prepareUpload = [] {
        return OfflineValidationDataManager::Instance().GetOfflineVaildateData();
    };

protected:
    void Update() override;

private:
    static constexpr int RESPONSE_TIMEOUT = 15, TIMEOUT_INCREASE = 5;  // seconds, unless the country has its own
    static constexpr double SLOW_REPLY = 3;                            // seconds; longer waits are reported
    static constexpr double BETWEEN_TRIES = 1;                         // seconds, after the player has asked for them
    // Bytes, packed or unpacked. Its values take some seventy times as much memory at worst.
    static constexpr size_t LONGEST_REPLY = 4 << 20;
    // An upload that was never answered goes first, then what has been played since.
    static constexpr int MOST_UPLOADS_AHEAD = 3;

    struct ServerRequestData {
        EServerMethod api;
        std::string formData;  // empty when it only takes the kept calls along
        Callback callback;
        Callback onUploaded = {};               // of an upload: the offline log's own
        int uploadsAhead = MOST_UPLOADS_AHEAD;  // that may still go before it
        bool isUploadAhead = false;             // an upload, for the sake of the first call that waits
        std::int64_t keptId = 0;                // of a kept call
        bool isLate = false;                    // a kept call that goes out again by itself: nobody waits for it
        bool isRefused = false;                 // the server would say the same to it again
        bool hasServerFailed = false;           // the server is there, and has not carried it out
        bool isUnasked = false;                 // the player isn't told when it fails
        double waited = 0;                      // seconds, in line and under way
        long touch = 0;                         // the player's last one before that: its frame
        double triedUntil = 0;                  // the player has asked to try it again, until then
        int tries = 0;                          // by itself, since it has failed
        // None of a kept call that goes out again by itself: its answer may be older than what the model knows.
        RenewedRecords renewed = {};
    };

    bool IsConnected(EServerMethod api, const Callback& callback) const;
    bool IsUnasked(const ServerRequestData& request);
    static bool IsNeverHurried(EServerMethod api);
    void LineUp(ServerRequestData request);
    void CallNextAPI();
    std::optional<ServerRequestData> TakeNextRequest();
    std::optional<ServerRequestData> CreateOfflineVaildateLog(EServerMethod type, Callback callback) const;
    std::optional<ServerRequestData> KeptCallToRepeat() const;
    void StartCoRequest(ServerRequestData request);
    HttpRequest Post(EServerMethod api, const std::string& form) const;
    Routine Co_Request(ServerRequestData request);
    double TimeoutOf(const ServerRequestData& request) const;
    void NoteWait(const ServerRequestData& request);
    void EndLongWaits();
    bool ReadReply(const HttpRequest& post, const RenewedRecords& renewed);
    void Finish(const ServerRequestData& request, bool isSuccess);
    void Release(const ServerRequestData& request, bool isSuccess);
    static void CallBack(const ServerRequestData& request, bool isSuccess);
    void SettleKeptCall(const ServerRequestData& request, bool isSuccess);
    void PutOffKeptCalls(std::int64_t failedId);

    // A silent server (ServerRequestSilence.cpp)
    void NoteAnswer(bool isToSmallQuestion);
    RoutineHandle LookForServer();
    Routine Co_LookForServer();
    Routine Co_LookOut();
    Routine Co_TryServer(Callback onTried);

    // The player's answer to a popup; none until they have given it.
    using Answer = std::shared_ptr<std::optional<bool>>;
    void CheckError(ServerRequestData request);
    bool IsForPlayer(const ServerRequestData& request) const;
    void FailUnseen(ServerRequestData request);
    void OfferRetry(ServerRequestData request);
    void TryAgain(ServerRequestData request);
    Routine Co_TryAgain(ServerRequestData request);
    void GiveUp(const ServerRequestData& request);
    void FailWithQueue(const ServerRequestData& request);
    void Alert(std::string text, bool isFailure, std::function<void()> onRead);
    Routine Co_Ask(std::function<void(Answer)> show, std::function<void(bool)> onAnswered);
    void DropQueue();

    ServerModel* _modelData = nullptr;
    QorBuildSettings::DEPLOY _deploy = QorBuildSettings::DEPLOY::SERVICE;
    RequestForm::ParameterList _reqParamDic;
    std::deque<ServerRequestData> _serverCallQue;
    bool _isBusy = false;              // a request is under way, or the player is being asked about it
    int _retryCount = 0;               // stays after a success
    bool _areKeptCallsPutOff = false;  // other calls go without them
    bool _hasServerAnswered = false;   // since the start from the title

    WaitingPlayer _player;
    ServerSilence _silence{*this, [this] { return Co_LookOut(); }};
    RoutineHandle _look;           // the question that is under way to a silent server
    double _triedByPlayerAt = -1;  // when they have last asked for one; seconds of Time::real
};
