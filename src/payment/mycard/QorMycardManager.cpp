/*
 * Runs one MyCard payment at a time, from the authorisation to a single call of the callback.
 * _authResult doubles as the sign that a payment is under way: Process sets it, Finish clears it.
 * The screen's answers are logged with most values hidden, then dropped if no payment is waiting.
 */
#include "payment/mycard/QorMycardManager.h"

#include <utility>

#include "engine/Log.h"
#include "engine/files/Crypto.h"
#include "engine/platform/StorePlugin.h"
#include "engine/values/Json.h"
#include "engine/values/Text.h"

// The whole text would do as a receipt, so the log only gets what says why a payment failed.
static std::string OutcomeForLog(const std::string& result) {
    const Json whole = Json::Parse(result);
    Json shown = Json::Object();
    // Only the three named keys show their values, so a key that is new to the game is hidden as
    // well.
    for (const auto& [key, value] : whole.Members())
        shown.Set(key, key == "returnCode" || key == "returnMsg" || key == "payResult" ? value : Json("***"));
    return shown.Write();
}

void QorMycardManager::Clear() {
    _callback = {};
    _authResult.reset();
}

void QorMycardManager::Process(Callback callback, const AuthCodeResult& authorisation, bool sandboxMode) {
    _callback = std::move(callback);
    _authResult = authorisation;
    // The callback and authorisation are stored first because Finish reads both, even for this
    // immediate failure.
    if (authorisation.ReturnCode != AuthCodeResult::EReturnCode::SUCCESS) return Finish(EResult::FAIL);
    StorePlugin::StartPayment(
        authorisation.AuthCode, sandboxMode, [](const std::string& result) { Create().PayCompleted(result); },
        [](const std::string& result) { Create().PayCancel(result); });
}

void QorMycardManager::PayCompleted(const std::string& result) {
    Log::Info("[QorMycardManager][PayCompleted][CurrentAuthCode]***");
    Log::Info("[QorMycardManager][PayCompleted][SDKCodeResult]" + OutcomeForLog(result));
    // The code below and Finish dereference _authResult, so it must be set.
    if (!IsPlaying()) return;
    if (!SDKCodeResult(result).IsPaid()) return Finish(EResult::FAIL);
    Finish(EResult::SUCEESS, Json::Parse(result).Set("tradeSeq", _authResult->TradeSeq).Write());
}

void QorMycardManager::PayCancel(const std::string& result) {
    Log::Info("[QorMycardManager][PayCancel][SDKCodeResult]" + OutcomeForLog(result));
    if (IsPlaying()) Finish(EResult::CANCEL);
}

void QorMycardManager::Finish(EResult result, const std::string& receipt) {
    // Clear empties both members, so they are copied first. Clearing before the call lets the
    // callback start another payment with Process.
    const Callback callback = _callback;
    const std::string authCode = _authResult->AuthCode;
    Clear();
    if (callback) callback(result, authCode, receipt);
}

std::string QorMycardManager::GetHash(std::span<const std::string> values) {
    // Nothing separates the values: "12" and "3" are hashed as "123", and another order gives
    // another hash.
    return Crypto::Sha256Hex(Text::Join(values, ""));
}
