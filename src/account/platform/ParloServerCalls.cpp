// The calls of QorParloSDK that go to the publishing platform's own server.

#include "account/QorParloSDK.h"
#include "core/ExtensionMethod.h"
#include "core/logging/Secrets.h"
#include "engine/Log.h"
#include "engine/network/Http.h"
#include "engine/network/HttpRequest.h"
#include "engine/values/FieldsJson.h"
#include "engine/values/Text.h"

namespace Model = QorParlo::Model;

// The one path that is asked without the authorization header, because its answer is what brings
// the token.
static constexpr const char* TOKEN_PATH = "/auth/v2/game_server/init";

// Escaped for use inside an address; the JSON bodies take GAME_ID as it is.
static std::string GameInAddress() { return ExtensionMethod::Escape(QorParloSDK::GAME_ID()); }

// Sends one request and reads the reply as an Answer. If onRead is given, it gets the parsed
// answer in place of onResult and must call onResult itself; without it the answer goes straight
// to onResult. A reply that is no JSON object skips onRead and is reported as a failure.
template <class Answer>
void QorParloSDK::AskServer(const std::string& path, const Json& body, CALLBACK_REST onResult,
                            std::function<void(const Answer&)> onRead) {
    const std::string address = Known().apiUrl + path;
    HttpRequest request(address, body ? "POST" : "GET");
    if (body) request.SetBody(body.WriteCompact(), "application/json");
    else request.SetHeader("Content-Type", "application/json");
    if (path != TOKEN_PATH) request.SetHeader("authorization", SERVER_ACCESS_TOKEN());
    Log::Info("[" + address + "] Request" + (body ? " : " + Secrets::Mask(body.WriteCompact()) : ""));

    request.OnDone([onResult, onRead](const HttpRequest& done) {
        const std::string text = done.Text();
        Log::Info("Response : " + Secrets::Mask(text));
        // This guards onRead too: the functions passed as onRead call onResult without testing it.
        if (!onResult) return;
        if (const Json json = Json::Parse(text); json.IsObject()) {
            Answer answer;
            FromJson(json, answer);
            return onRead ? onRead(answer) : onResult(answer.IsSuccess(), answer);
        }
        // A plain Response, so As gives null here for the kind that the caller expected.
        Model::Response failure;
        failure.return_code = ParloSDK::FAIL;
        failure.return_message = "SERVER_ERROR " + text;
        onResult(false, failure);
    });
    Http::Send(std::move(request));
}

// Has to succeed before the other calls here, which send the stored token in their header.
void QorParloSDK::GetServerAccessToken_REST(CALLBACK_REST onResult) {
    Json body = Json::Object().Set("grant_type", "client_credentials");
    body.Set("client_id", Known().clientId).Set("client_secret", Known().clientSecret);
    body.Set("game_id", GAME_ID()).Set("macaddress", "00-00-00-00-00-00");
    AskServer<Model::ResponseGetServerAccessToken>(TOKEN_PATH, body, onResult, [onResult](const auto& answer) {
        // Stored before onResult runs, so that a call made from within it already carries the new
        // token.
        if (answer.IsSuccess()) Known().serverAccessToken = answer.access_token;
        onResult(answer.IsSuccess(), answer);
    });
}

void QorParloSDK::GetCharacter_REST(CALLBACK_REST onResult) {
    const auto path = Text::Format("/member/v2/character/member_no/{0}?game_id={1}", MEMBER_NO(), GameInAddress());
    AskServer<Model::ResponseGetCharacterList>(path, {}, onResult, [onResult](const auto& answer) {
        if (!answer.IsSuccess()) return onResult(false, answer);
        // A player without a character in this game gets one now. The callback then receives a
        // ResponseAddCharacter instead of the list, so it should ask for the kind with As.
        if (answer.character_info_list.empty()) return AddCharacter(onResult);
        SetNICKNAME_NO(answer.character_info_list.front().nickname_no);
        SetNICKNAME(answer.character_info_list.front().nickname);
        onResult(true, answer);
    });
}

void QorParloSDK::AddCharacter(CALLBACK_REST onResult) {
    Json body = Json::Object().Set("member_no", MEMBER_NO()).Set("game_id", GAME_ID());
    // The member number keeps these names apart: member 42 becomes "TMPNICK42". Only the number of
    // the new nickname is stored below, not this text.
    body.Set("nickname", "TMPNICK" + Text::From(MEMBER_NO()));
    body.Set("server_id", "").Set("channel_id", "").Set("extern_id", "");
    AskServer<Model::ResponseAddCharacter>("/member/v2/character", body, onResult, [onResult](const auto& answer) {
        if (answer.IsSuccess()) SetNICKNAME_NO(answer.nickname_no);
        onResult(answer.IsSuccess(), answer);
    });
}

void QorParloSDK::GetFriendList_REST(CALLBACK_REST onResult) {
    // Needs NICKNAME_NO, which GetCharacter_REST or AddCharacter sets. Only the first page is
    // asked for.
    const auto path = Text::Format("/social/v2/friend_list/{0}/{1}?type=0&page=1", GameInAddress(), NICKNAME_NO());
    AskServer<Model::ResponseGetFriendList>(path, {}, std::move(onResult), {});
}

void QorParloSDK::GetRecommendedList_REST(CALLBACK_REST onResult) {
    const auto path = Text::Format("/social/v2/friend_list/recommend/{0}/{1}?page=1", GameInAddress(), NICKNAME_NO());
    // Nothing is to be stored from this answer, so onRead stays empty and onResult gets the list
    // directly.
    AskServer<Model::ResponseGetRecommendedFriendList>(path, {}, std::move(onResult), {});
}
