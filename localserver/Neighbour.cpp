/*
 * Turns the rows of the table "neighbours" into townsfolk and enters them in the database as
 * players. A neighbour is known by the place of its row, from which both ids are made, and
 * WithUserId leads from the id back to the row. Their stage isn't stored: StageAt reckons it from
 * the time at which MoveIn added them.
 */
#include "localserver/Neighbour.h"

#include <algorithm>

#include "engine/values/Text.h"
#include "localserver/Call.h"
#include "localserver/Database.h"
#include "localserver/Feature.h"
#include "localserver/Language.h"
#include "localserver/Tables.h"

namespace Local {

static constexpr int FIRST_PLAYER_ID = 1000;  // real players' ids begin far above

// Both ids follow from the place: the third row gets "3" and "1003". Moving a row would thus tie
// its neighbour to the stored player of another.
Neighbour::Neighbour(const Json& row, int place)
    : userId(std::to_string(place)),
      playerId(std::to_string(FIRST_PLAYER_ID + place)),
      name(row["name"].AsText()),
      picture(row["picture"].AsText()),
      team(row["team"].AsText()),
      facebook(row["facebook"].AsText()),
      minutes(row["minutes"].AsInt()),
      _firstStage(row["stage"].AsInt()),
      _daysAStage(std::max(1, row["days_a_stage"].AsInt())) {}

std::vector<Neighbour> Neighbour::All(const Tables& tables) {
    std::vector<Neighbour> all;
    for (const Json row : tables.OwnRows("neighbours").Items()) all.push_back(Neighbour(row, int(all.size()) + 1));
    return all;
}

std::optional<Neighbour> Neighbour::WithUserId(const Tables& tables, std::string_view userId) {
    const int place = ::Text::ParseInt(userId).value_or(0);
    const Json rows = tables.OwnRows("neighbours");
    // A text that is no number has become 0, which is refused here because places start at 1.
    if (place < 1 || place > rows.Count()) return std::nullopt;
    return Neighbour(rows[place - 1], place);
}

// Adds those whom the database lacks.
static void MoveIn(Call& call) {
    for (const Neighbour& neighbour : Neighbour::All(call.tables)) {
        if (Player::WithUserId(call.database, neighbour.userId)) continue;
        Player player = Player::Add(call.database, neighbour.userId, neighbour.playerId, call.now.ToText());
        // Add leaves the status at the table's default of 1, so it has to be set and saved apart.
        player.status = Player::NEIGHBOUR;
        player.Save();
        if (neighbour.facebook.empty()) continue;
        call.database.Run("INSERT OR IGNORE INTO links (platform, account, player_id, created) "
                          "VALUES ('FACEBOOK', ?, ?, ?)",
                          {neighbour.facebook, neighbour.playerId, player.created});
    }
}

static const Feature NEIGHBOURS{{}, "", {.begin = MoveIn}};

std::string Neighbour::ShownName(Call& call, std::string_view userId, const std::string& name) {
    const auto neighbour = WithUserId(call.tables, userId);
    return neighbour ? Language::TextOf(call, "neighbour_" + ::Text::ToLower(neighbour->name), name) : name;
}

std::string Neighbour::PictureAddress() const {
    constexpr std::string_view NOBODY = "neighbour_default";
    // "neighbour_nell" gives "pictures/people.nell". Without an underscore, npos + 1 wraps to 0
    // and the whole text stays.
    return picture == NOBODY ? "" : "pictures/people." + picture.substr(picture.find('_') + 1);
}

// One further every few days, up to the last that is written.
int Neighbour::StageAt(DateTime now, const Player& self, const Tables& tables) const {
    const int days = (now - DateTime::Parse(self.created).value_or(now)).Days();
    // From stage 20 with 3 days a stage, 10 days make 20 + 10 / 3 = 23. A clock set back before
    // the creation counts as 0 days, so nobody falls below their first stage.
    const int reached = _firstStage + std::max(0, days) / _daysAStage;
    const int written = tables.Rows("stage").Count();
    return written > 0 ? std::min(reached, written) : reached;
}

int StageOf(const Tables& tables, const Player& player, DateTime now) {
    // Neighbours upload nothing, so Player::Stage would find no record of theirs to go by.
    if (const auto neighbour = Neighbour::WithUserId(tables, player.userId))
        return neighbour->StageAt(now, player, tables);
    return player.Stage(tables);
}

}  // namespace Local
