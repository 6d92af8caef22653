// What the publishing platform and the attribution service know of a player.

#include "localserver/Call.h"
#include "localserver/Database.h"
#include "localserver/Feature.h"

namespace Local {

namespace {

void ListCharacters(Call& call) {
    Json characters = Json::Array();
    for (const auto& row : call.database.Run("SELECT number, nickname FROM platform_characters WHERE member = ?",
                                             {call.Number("member_no")}))
        characters.Add(Json::Object().Set("nickname_no", row[0]).Set("nickname", row[1]));
    call.Answer("parlo_character_info_list", characters);
}

void AddCharacter(Call& call) {
    call.database.Run("INSERT OR IGNORE INTO platform_characters (member, nickname) VALUES (?, ?)",
                      {call.Number("member_no"), call.Text("nickname")});
    ListCharacters(call);
}

// A new device sends this right after the login, before it offers to take the account over. Refusing it would send the
// game to its title, every time. It is sent again after the move.
void SetMember(Call& call) {
    if (const Player* player = call.FindCaller())
        player->Write("outside_ids",
                      player->Collection("outside_ids").Set("member_no", call.OptionalText("member_no")));
}

void SetAttributionId(Call& call) {
    const Player& player = call.Caller();
    player.Write("outside_ids", player.Collection("outside_ids").Set("attribution", call.Text("kochava_device_id")));
}

const Feature PLATFORM{{
                           {"parloapi/character", ListCharacters, Feature::ANYBODY},
                           {"parloapi/character/add", AddCharacter, Feature::ANYBODY},
                           {"vxp/set/member", SetMember, Feature::ANYBODY},
                           {"kochava/user/set", SetAttributionId},
                       },
                       R"(
    CREATE TABLE IF NOT EXISTS platform_characters (
        number INTEGER PRIMARY KEY, member INTEGER NOT NULL UNIQUE, nickname TEXT NOT NULL);
)"};

}  // namespace

}  // namespace Local
