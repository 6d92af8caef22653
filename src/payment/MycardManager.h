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
// player pays on MyCard's screen, and the game server accepts the receipt. A code stays in a file until the server has
// had its say; for those that are left over, the title asks the server to settle the player's open trades.
class MycardManager {
public:
    enum class EPurchaseResult { NONE, SUCCESS, NO_TICKET, AUTH_FAIL, PLUGIN_PROCESSING, MYCARD_SDK_FAIL, ACCEPT_FAIL };
    using Callback = std::function<void(EPurchaseResult result, int paymentId)>;

    static MycardManager& Instance() { return Single<MycardManager>(); }

    void Init(bool sandboxMode, const std::string& userId);
    // The price is in the currency of the player's country. The callback comes once.
    void Purchase(Callback callback, int paymentId, const std::string& productName, float price);

    std::vector<std::string> AuthCodeArr() const;  // those that are old enough to be recovered
    void AddAuthCode(const std::string& code);
    void RemoveAuthCode(const std::string& code);

private:
    static constexpr double RECOVER_AFTER_MINUTES = 20;  // a younger trade may still be paid

    struct Trade;  // a purchase under way, owned by the callback that waits for its next step

    void OnTicket(const std::shared_ptr<Trade>& trade, bool isSuccess);
    void OnAuthorised(const std::shared_ptr<Trade>& trade, bool isSuccess);
    void SendReceipt(const std::shared_ptr<Trade>& trade, const std::string& code, const std::string& receipt);
    Json AuthData(const Trade& trade, const std::string& ticket) const;
    void SaveAuthCodes() const;

    std::string _userId;
    std::string _codeFile;  // empty while there is no user whose id can be part of a name
    bool _sandboxMode = false;
    OrderedMap<std::string, DateTime> _authCodeDic;  // when each was added, UTC
};
