#include "localserver/Gains.h"

#include "engine/values/Text.h"
#include "localserver/Call.h"
#include "localserver/Database.h"
#include "localserver/Feature.h"

namespace Local {

static void Forget(Call& call, const Player& deleted) {
    call.database.Run("DELETE FROM gains WHERE user_id = ?", {deleted.userId});
}

static const Feature GAINS{{},
                           R"(
    CREATE TABLE IF NOT EXISTS gains (
        id INTEGER PRIMARY KEY, time TEXT NOT NULL, user_id TEXT NOT NULL, reason TEXT NOT NULL, goods TEXT NOT NULL);
)",
                           {.forget = Forget}};

void Gains::Note(Call& call, std::string_view reason, const Goods& goods) {
    call.database.Run("INSERT INTO gains (time, user_id, reason, goods) VALUES (?, ?, ?, ?)",
                      {call.now.ToText(), call.Caller().userId, reason,
                       Text::Format("{0}:{1}:{2}", goods.type, goods.item, goods.count)});
}

}  // namespace Local
