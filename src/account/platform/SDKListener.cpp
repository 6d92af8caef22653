#include "account/platform/SDKListener.h"

#include "account/QorParloSDK.h"
#include "account/QorVXP.h"
#include "core/ExtensionMethod.h"
#include "engine/Guard.h"
#include "engine/Log.h"
#include "engine/Time.h"
#include "engine/values/Text.h"

namespace QorParlo {

void SDKListener::RegistCallback(ParloSDK::ParloAPI apiId, const std::string& rqId, Callback callback) {
    Log::Info(Text::Format("QorVXP::QorParloSDK()->apiId : {0}", apiId));
    if (_callbackDic.Has(rqId))
        Log::Warning("QorParloSDKListener::RegistCallBack()-> rqId : " + rqId + " is Already In callbackDic.");
    else if (!ExtensionMethod::IsNullOrEmpty(rqId)) _callbackDic.Set(rqId, std::move(callback));
}

void SDKListener::OnParloSDKListener(const std::optional<std::string>& text) {
    _returnedData.push_back({Read(text)});
    Remember(*_returnedData.back().result);
}

std::unique_ptr<Model::Result> SDKListener::Read(const std::optional<std::string>& text) {
    if (const Json answer = Json::Parse(text.value_or("")); answer.IsObject()) return Model::Result::Read(answer);
    auto failure = std::make_unique<Model::Result>();
    failure->return_code = ParloSDK::FAIL;
    failure->return_message = text ? "PARSING_ERROR" : "RESULT_STRING_IS_NULL";
    return failure;
}

void SDKListener::Remember(const Model::Result& result) {
    const auto* start = result.As<Model::ResultInitialize>();
    if (start && result.GetApi() == ParloSDK::ParloAPI::INITIALIZE && !start->parlo_game_id.empty())
        QorParloSDK::SetGAME_ID(start->parlo_game_id);

    const auto* login = result.As<Model::ResultLogin>();
    if (!login || login->return_code != ParloSDK::SUCCESS || !login->login_info) return;
    QorParloSDK::SetMEMBER_NO(login->login_info->member_no);
    QorVXP::SetPARLO_MEMBER_NO(Text::From(login->login_info->member_no));
}

void SDKListener::DispatchEvent() {
    for (int i = int(_returnedData.size()) - 1; i >= 0; --i) {
        const std::string key = KeyOf(*_returnedData[i].result);
        if (_callbackDic.Has(key)) ProcessCallBack(key, i);
        else KeepUnclaimed(key, i);
    }
}

std::string SDKListener::KeyOf(const Model::Result& result) const {
    if (_callbackDic.Has(result.request_id)) return result.request_id;
    const auto* page = result.As<Model::ResultLaunchUI>();
    const bool isThirdPartyLogin = result.GetApi() == ParloSDK::ParloAPI::LOGIN;
    const bool isRegisterParlo = page && page->ui_num == int(ParloSDK::ParloLaunchUI::REGISTER);
    if ((isThirdPartyLogin || isRegisterParlo) && _callbackDic.Has(PARLO_SETTING_REQ_KEY)) return PARLO_SETTING_REQ_KEY;
    return result.GetApi() == ParloSDK::ParloAPI::LOGOUT ? PARLO_HEART_BEAT_REQ_KEY : result.request_id;
}

void SDKListener::ProcessCallBack(const std::string& rqId, int i) {
    const auto result = _returnedData[i].result;
    Log::Info(Text::Format("QorParloSDKListener::ProcessCallBack()->returnedData:{0} {1} {2}", result->GetApi(),
                           result->return_code, result->GetCodeMsg()));
    if (const Callback callback = _callbackDic.Get(rqId))
        Guarded("an answer of the platform's SDK", [&] { callback(*result); });
    _returnedData.erase(_returnedData.begin() + i);
    _callbackDic.Remove(rqId);
}

void SDKListener::KeepUnclaimed(const std::string& rqId, int i) {
    auto& [result, since] = _returnedData[i];
    if (since) {
        if (Time::real - *since > UNCLAIMED_SECONDS) _returnedData.erase(_returnedData.begin() + i);
        return;
    }
    since = Time::real;
    if (ExtensionMethod::IsNullOrEmpty(rqId))
        Log::Error("ProcessCallBack()-> rqId is null! data : " + result->ToString());
    else
        Log::Warning(Text::Format("ProcessCallBack()-> rqId : {0}, i : {1}, isContain : False, count : {2}", rqId, i,
                                  int(_returnedData.size())));
}

}  // namespace QorParlo
