#pragma once

#include <string>

#include "engine/values/EnumNames.h"
#include "engine/values/Json.h"

// What the native plugin can be asked, and tells. An action travels as its name.
enum class QorNativeAction {
    UNKNOWN,
    INITIALIZE,
    CHANGED_NETWORK_STATUS,
    LOCAL_NOTIFICATION_ADD,
    LOCAL_NOTIFICATION_CANCEL,
    LOCAL_NOTIFICATION_ALL_CANCEL,
    APNS_NOTIFICATION_REGIST,
    SHOW_ALERT,
    GET_PUSH_ID,
    SET_TEXT_TO_SYSTEM_CLIPBOARD,
    REQUEST_PERMISSION,
    ENABLE_SECURE_DISPLAY,
    CLEAR_INSTALL_REFERRER,
    GET_LANGUAGE,
    GET_INTENT_DATA,
    GET_SCHEME,
};

constexpr EnumNames NamesOf(QorNativeAction) { return MembersOf<QorNativeAction>(); }

// One request to the native plugin: the action, then its parameters in order, every value as a text.
class QorNativeCall {
public:
    QorNativeCall(QorNativeAction action) : _action(action), _data(Json::Object().Set("action", NameOf(action))) {}

    QorNativeCall& With(const char* key, Json value) {
        _data.Set(key, std::move(value));
        return *this;
    }

    QorNativeAction getAction() const { return _action; }
    std::string getParamString() const { return _data.Write(); }

private:
    QorNativeAction _action;
    Json _data;
};
