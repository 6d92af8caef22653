/*
 * Holds the replies of the platform's server as plain records with one common base. A call reads
 * the JSON into the kind it expects and passes it on as a Response, from which the callback gets
 * the kind back with As. Success depends on the return code alone.
 */
#pragma once

#include <cstdint>
#include <string>
#include <vector>

class Fields;

// The answers of the publishing platform's own server.
namespace QorParlo::Model {

struct Response {
    int return_code = 0;
    std::string return_message;

    virtual ~Response() = default;
    // Unlike a Result of the SDK, which looks its code up in a table, 0 is the only success here.
    bool IsSuccess() const { return return_code == 0; }
    std::string GetCodeMsg() const { return return_message; }

    // Null when the answer is of another kind, as after a reply that could not be read.
    template <class Kind> const Kind* As() const { return dynamic_cast<const Kind*>(this); }
    std::string ToString() const;  // for logs, without its secrets
    virtual void Describe(Fields& field);
};

struct ResponseGetServerAccessToken : Response {
    std::string access_token;
    int expires_in = 0;

    void Describe(Fields& field) override;
};

struct ResponseAddCharacter : Response {
    std::int64_t nickname_no = 0;

    void Describe(Fields& field) override;
};

struct ResponseGetCharacterList : Response {
    struct CharacterInfo {
        std::string nickname;
        std::int64_t nickname_no = 0;
        std::string world_id, channel_id, profile_img_url;
        void Describe(Fields& field);
    };
    // Empty for a player who has no character yet; GetCharacter_REST then adds one.
    std::vector<CharacterInfo> character_info_list;

    void Describe(Fields& field) override;
};

struct ResponseGetFriendList : Response {
    struct Info {
        std::int64_t nickname_no = 0;
        int status = 0;
        std::vector<int> desc;
        std::string payload, addiotional;
        void Describe(Fields& field);
    };
    int friend_total_count = 0;
    std::vector<Info> list;

    void Describe(Fields& field) override;
};

struct ResponseGetRecommendedFriendList : Response {
    struct Info {
        std::int64_t nickname_no = 0;
        std::string nickname;
        void Describe(Fields& field);
    };
    int page_total_count = 0, page_current_count = 0;
    std::vector<Info> list;

    void Describe(Fields& field) override;
};

}  // namespace QorParlo::Model
