/*
 * Checks which rows of a table are meant for this client, by version, market and country, and for
 * this stage of deployment. Each case changes one or two columns of a row that is otherwise open
 * to everybody.
 */
#include "data/statics/RowFilter.h"

#include "Headless.h"
#include "core/platform/QorBuildSettings.h"
#include "engine/files/Preferences.h"

namespace {

class TableRowFilter : public Headless {
protected:
    // RowFilter takes this plain struct as well as a table's own rows, as long as it has these
    // columns.
    struct Row {
        std::string min_version, max_version = "999.0.0", market = "all", inc_country = "all", dec_country;
    };
};

TEST_F(TableRowFilter, ARowIsForTheClientsThatItNames) {
    Preferences::SetText("VX_COUNTRY_ISO", "KR");
    const std::string own = QorBuildSettings::CLIENT_VERSION();
    struct Case {
        const char* what;
        Row row;
        bool isMeant;
    };
    // Both versions are included in their range. Names in a list are compared whole and with their
    // letter case, after blanks are dropped, and an excluded country wins over inc_country's all.
    for (const Case& c :
         {Case{"everybody", {}, true}, Case{"this version alone", {.min_version = own, .max_version = own}, true},
          Case{"later versions", {.min_version = "998.0.0"}, false},
          Case{"no highest version", {.max_version = ""}, false},
          Case{"two markets", {.market = "onestore, google"}, true},
          Case{"another letter case", {.market = "GOOGLE"}, false}, Case{"no market", {.market = "none"}, false},
          Case{"the player's country", {.inc_country = "US, KR"}, true},
          Case{"part of a name", {.inc_country = "KRX,XKR"}, false},
          Case{"all but theirs", {.dec_country = "US,KR"}, false}, Case{"all but others", {.dec_country = "US"}, true},
          Case{"nobody", {.dec_country = "ALL"}, false}})
        EXPECT_EQ(RowFilter::IsForClient(c.row), c.isMeant) << c.what;

    EXPECT_TRUE(RowFilter::IsForDeploy("DEV,STAGE"));
    // Unlike a market or a country, a stage has no word that stands for all of them.
    EXPECT_FALSE(RowFilter::IsForDeploy("all"));
    EXPECT_FALSE(RowFilter::IsForDeploy(""));
}

}  // namespace
