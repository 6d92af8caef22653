#include "puzzle/board/background/EdgeExtraTileMaker.h"

#include "core/GameConfig.h"
#include "engine/values/FieldsJson.h"
#include "puzzle/board/background/BackgroundBundle.h"
#include "puzzle/board/background/InGameBGPainter.h"

namespace {

// A picture of the background's sheet, or a field of the same ones, which is laid column by column.
struct Scenery {
    std::string name;
    int depth = 0;  // in front of lower ones; of equal ones the later lies below
    float x = 0, y = 0;
    float scaleX = 1, scaleY = 1;
    float rotation = 0;
    int columns = 1, rows = 1;
    float stepX = 0, stepY = 0;

    void Describe(Fields& field) {
        FIELDS(field, name, depth, x, y, scaleX, scaleY, rotation, columns, rows, stepX, stepY);
    }
};

}  // namespace

void EdgeExtraTileMaker::DrawExtraTiles() {
    if (GameConfig::INGAME_MAP_EDITOR) return;
    std::vector<Scenery> all;
    FromJson(BackgroundBundle::LoadScenery(InGameBGPainter::GetBgEpisodeId()), all);
    for (const Scenery& scenery : all) {
        for (int i = 0; i < scenery.rows * scenery.columns; ++i) {
            auto* sprite = InGameBGPainter::Instance()->GetSprite(scenery.name, scenery.depth);
            if (!sprite) break;
            sprite->pos = {scenery.x + float(i / scenery.rows) * scenery.stepX,
                           scenery.y + float(i % scenery.rows) * scenery.stepY};
            sprite->scaleX = scenery.scaleX;
            sprite->scaleY = scenery.scaleY;
            sprite->rotation = scenery.rotation;
        }
    }
}
