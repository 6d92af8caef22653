#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "stage/tutorials/InGameTutoSceneData.h"

class Json;

// Reads the scenes of a tutorial from its JSON, which tools/tutorials makes of content/tutorials. The table of stages
// holds the same JSON packed like a stage file. Every key is optional. What can't be read gives no scenes, and a line
// in the log.
class InGameTutorialSceneImporter {
public:
    using Scenes = std::vector<InGameTutoSceneData>;

    Scenes Import(int tutorialId);           // a built-in one; 0 for that of the stage at hand
    Scenes Import(const std::string& path);  // a file; a packed one has "Compressed" in its path
    Scenes ImportByCompressedData(std::string_view data);
    Scenes Parse(const Json& json);

    // Of the tutorial that was read last; -1 where it doesn't say.
    int TutoId() const { return _tutoId; }
    int BeginTurn() const { return _beginTurn; }  // remaining turns

    static std::string ResourcePath(int tutorialId, int episode);
    static std::string Compress(const Json& json);
    static bool SaveFileByCompressedData(std::string_view data, const std::string& path);  // unpacked, to be read

private:
    int _tutoId = -1, _beginTurn = -1;
};
