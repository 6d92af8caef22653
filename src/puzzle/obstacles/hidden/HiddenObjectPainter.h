#pragma once

class Transform;
struct HiddenObjInfo;

// Lays the picture of a hidden object over its cells. The picture is 2 cells wide and 4 high; an object that is wider
// than high lies on its side, with its head at either end.
namespace HiddenObjectPainter {

void SetPosition(Transform& picture, const HiddenObjInfo& info);

}
