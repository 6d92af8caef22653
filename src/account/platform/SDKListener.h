#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "account/platform/Result.h"
#include "engine/values/OrderedMap.h"

namespace QorParlo {

// Reads the answers of the platform's SDK and, once a frame, hands each to the callback that waits under its request
// id. A callback is called once at most.
class SDKListener {
public:
    using Callback = std::function<void(const Model::Result& result)>;

    // Keys for what the platform does by itself: a sign-in on its settings page, and a forced sign-out.
    static constexpr const char* PARLO_SETTING_REQ_KEY = "PARLO_SETTING";
    static constexpr const char* PARLO_HEART_BEAT_REQ_KEY = "HeartBeat";

    void RegistCallback(ParloSDK::ParloAPI apiId, const std::string& rqId, Callback callback);  // the first one stays
    void OnParloSDKListener(const std::optional<std::string>& text);
    void DispatchEvent();  // the youngest answer first

private:
    static constexpr double UNCLAIMED_SECONDS = 10;  // so long an answer waits for a callback

    struct Answer {
        std::shared_ptr<const Model::Result> result;
        std::optional<double> unclaimedSince = {};
    };

    static std::unique_ptr<Model::Result> Read(const std::optional<std::string>& text);
    static void Remember(const Model::Result& result);
    std::string KeyOf(const Model::Result& result) const;
    void ProcessCallBack(const std::string& rqId, int i);
    void KeepUnclaimed(const std::string& rqId, int i);

    std::vector<Answer> _returnedData;
    OrderedMap<std::string, Callback> _callbackDic;
};

}  // namespace QorParlo
