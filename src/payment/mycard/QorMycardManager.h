#pragma once

#include <functional>
#include <optional>
#include <span>
#include <string>

#include "engine/Single.h"
#include "payment/mycard/MycardResults.h"

// Opens MyCard's payment screen for one authorised trade, and reports how it ended.
class QorMycardManager {
public:
    enum class EResult { NONE, SUCEESS, FAIL, PROCESSING, CANCEL };
    // Only a success has a receipt: the screen's JSON text with "tradeSeq" added.
    using Callback = std::function<void(EResult result, const std::string& authCode, const std::string& receipt)>;

    static QorMycardManager& Create() { return Single<QorMycardManager>(); }

    void Init() { Clear(); }
    void Clear();

    // An authorisation that MyCard has refused fails at once.
    void Process(Callback callback, const AuthCodeResult& authorisation, bool sandboxMode);
    bool IsPlaying() const { return _authResult.has_value(); }
    const std::optional<AuthCodeResult>& AuthResult() const { return _authResult; }

    // The screen's answers. Without a payment under way they are only logged.
    void PayCompleted(const std::string& result);
    void PayCancel(const std::string& result);

    // Of a request's values in their order, with the company key as the last.
    static std::string GetHash(std::span<const std::string> values);

private:
    void Finish(EResult result, const std::string& receipt = {});

    Callback _callback;
    std::optional<AuthCodeResult> _authResult;
};
