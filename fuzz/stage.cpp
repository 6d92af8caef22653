// Stages as they are written, played for a moment.
// samples: content/stages/*.stage
#include "Board.h"
#include "Harness.h"
#include "puzzle/stage/StageFileExporter.h"
#include "puzzle/stage/StageFileImporter.h"

void Read(std::string_view bytes) {
    const Log::Recorder log;
    if (const auto stage = StageFileImporter::ImportWithData(std::string(bytes), false)) {
        (void)StageFileExporter::ToText(*stage, false);
        const Board board(*stage);
        for (int i = 0; i < 40; ++i) Engine::Frame(Engine::FRAME, true);
    }
    Demand(log.Count(ELog::EXCEPTION) == 0, log.Text());
    Engine::Reset();
}
