#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/Single.h"
#include "engine/values/DateTime.h"
#include "engine/values/Json.h"
#include "engine/values/OrderedMap.h"

// Purchases on the MyCard market, which has no store. The game server gives a ticket and an authorisation code, the
// player pays on MyCard's screen, and the game server accepts the receipt. A code stays in a file until its goods
// have come, or the server has settled all trades that are open. While some are left over, the title and the next
// purchase ask the server to settle the player's open trades first; one for the same product takes that purchase's
// place.
class MycardManager {
public:
    enum class EPurchaseResult {
        NONE,
        SUCCESS,
        NO_TICKET,
        AUTH_FAIL,
        PLUGIN_PROCESSING,
        MYCARD_SDK_FAIL,
        ACCEPT_FAIL,
        CANCELLED,  // the player has left MyCard's screen
    };
    using Callback = std::function<void(EPurchaseResult result, int paymentId)>;

    static MycardManager& Instance() { return Single<MycardManager>(); }

    void Init(bool sandboxMode, const std::string& userId);
    // The price is in the currency of the player's country. The callback comes once.
    void Purchase(Callback callback, int paymentId, const std::string& productName, float price);

    // What has been paid and not granted yet comes now. LateOrders has it then, unless a purchase is waiting for it.
    void Recover(std::function<void(bool isAnswered)> onDone);

    bool HasOpenTrades() const { return !_authCodeDic.IsEmpty(); }
    std::vector<std::string> AuthCodeArr() const;  // those that are old enough to be recovered
    void AddAuthCode(const std::string& code);
    void RemoveAuthCode(const std::string& code);

private:
    static constexpr double RECOVER_AFTER_MINUTES = 20;  // a younger trade may still be paid

    struct Trade;  // a purchase under way, owned by the callback that waits for its next step

    void RequestTicket(const std::shared_ptr<Trade>& trade);
    void OnTicket(const std::shared_ptr<Trade>& trade, bool isSuccess);
    void OnAuthorised(const std::shared_ptr<Trade>& trade, bool isSuccess);
    void SendReceipt(const std::shared_ptr<Trade>& trade, const std::string& code, const std::string& receipt);
    void ReportAfterRecovery(const std::shared_ptr<Trade>& trade, EPurchaseResult failure);
    Json AuthData(const Trade& trade, const std::string& ticket) const;
    void SaveAuthCodes() const;

    std::weak_ptr<Trade> _trade;
    std::string _userId;
    std::string _codeFile;  // empty while there is no user whose id can be part of a name
    bool _sandboxMode = false;
    OrderedMap<std::string, DateTime> _authCodeDic;  // when each was added, UTC
};
