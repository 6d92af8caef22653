#pragma once

#include <string>

#include "core/QORBehaviour.h"

class Label;

namespace Tiled {
class TiledMap;
}

// The developers' scene "MapTool": compares a map file with the table of the world's structures, and reports what one
// of them has and the other lacks. A file with the name of a world is compared with that world's structures.
class TiledValidation : public QORBehaviour {
public:
    void LoadFile();    // asks for the file
    void DeleteData();  // forgets what the device remembers of the map, and goes back to the title
    void Validate(const std::string& path);

    void OnButtonEvent(Button& button) override;
    void Describe(Fields& field) override;

protected:
    void Start() override;

private:
    void Report(const std::string& line);
    void Check(Tiled::TiledMap& map, std::string_view fileName);

    Ref<Label> log;
    Ref<Button> load, deleteData;
    std::string _report;
};
