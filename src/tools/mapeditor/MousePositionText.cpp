/*
 * Writes the cell under the pointer into the label at each update. The numbers come from the
 * pointer's place alone and the grid is only asked whether the cell is walkable, so they show
 * beside the map too.
 */
#include "tools/mapeditor/MousePositionText.h"

#include "engine/Input.h"
#include "engine/Isometric.h"
#include "engine/drawing/Camera.h"
#include "engine/interface/Label.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "engine/values/Text.h"
#include "tools/mapeditor/MapCell.h"
#include "world/TilePlaces.h"
#include "world/camera/CameraUtil.h"
#include "world/map/GridNode.h"

COMPONENT(MousePositionText);

void MousePositionText::Describe(Fields& field) { FIELDS(field, text); }

void MousePositionText::Update() {
    if (!CameraUtil::Camera()) return;
    const Vector2 point = CameraUtil::Camera()->ScreenToWorld(Input::PointerPosition());
    const TileIndexer cell = ExtensionMethod::ConvertToIndex(Isometric::GroundBelow(point));
    std::string place = Text::Format("{0},{1}", cell.x, cell.y);
    const GridNode* node = NodeAtCell(cell);
    // A cell that can't be walked reads "3,4 - Not Available". One without a node keeps its bare
    // numbers.
    if (node && !node->walkable) place = Text::Format("{0} - {1}", place, "Not Available");
    text->SetText(place);
}
