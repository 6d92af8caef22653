#include "localserver/Language.h"

#include "localserver/Call.h"
#include "localserver/Database.h"
#include "localserver/Tables.h"

namespace Local {

std::string Language::KeyOf(Call& call) {
    const auto login = call.database.First("SELECT json FROM records JOIN players USING (user_id) WHERE device = ? AND "
                                           "collection = 'client' ORDER BY place DESC",
                                           {call.device});
    const std::string name = Json::Parse(login.value_or(""))["lang"].AsText();
    const Json row = call.tables.Row("language_v3", "country_name", name);
    return row ? row["country_key"].AsText() : "en";
}

std::string Language::TextOf(Call& call, const std::string& key, const std::string& otherwise) {
    const Json text = call.tables.Texts(KeyOf(call))[key];
    return text ? text.AsText() : otherwise;
}

}  // namespace Local
