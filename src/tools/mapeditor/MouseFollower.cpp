/*
 * Puts its object under the pointer at each update, then writes the place and the cell into the
 * label. The cell is worked out from the position that the walk grid's node holds, not from the
 * pointer itself, so it is the same all over a cell.
 */
#include "tools/mapeditor/MouseFollower.h"

#include "core/GameConfig.h"
#include "engine/Input.h"
#include "engine/Isometric.h"
#include "engine/drawing/Camera.h"
#include "engine/interface/Label.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "engine/values/Text.h"
#include "puzzle/board/Coordinate.h"
#include "tools/mapeditor/MapCell.h"
#include "world/IsoConfig.h"
#include "world/TilePlaces.h"
#include "world/camera/CameraUtil.h"
#include "world/map/GridNode.h"

COMPONENT(MouseFollower);

void MouseFollower::Describe(Fields& field) { FIELDS(field, text); }

void MouseFollower::Update() {
    // Without a world camera the main one serves, so this also works in scenes that have no world
    // view.
    const auto camera = CameraUtil::Camera() ? CameraUtil::Camera() : Camera::Main();
    if (!camera) return;
    const Vector2 point = camera->ScreenToWorld(Input::PointerPosition());
    SetPosition(point);
    if (!text) return;

    // Stays empty where the grid has no node; the label then shows the place alone.
    std::string cell;
    if (const GridNode* node = NodeAtCell(ExtensionMethod::ConvertToIndex(Isometric::GroundBelow(point)))) {
        const Vector2 index = Coordinate::IsoCoordToIsoTileIndex(-node->worldIsoPosition.x, -node->worldIsoPosition.z,
                                                                 IsoConfig::Instance().SNAP_SIZE_ON_ISO());
        // Moves an index counted from the map's middle so that it counts from the edge: with 100
        // rows, -50 becomes 0.
        const float half = float(GameConfig::WORLD_TILE_ROW_COUNT) / 2;
        cell = Text::Format("{0}, {1}", int(index.x + half), int(index.y + half));
    }
    text->SetText(Text::Format("({0:F1}, {1:F1})\n{2}", point.x, point.y, cell));
}
