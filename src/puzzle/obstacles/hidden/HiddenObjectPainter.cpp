/*
 * Centres the picture between the first and the last cell of an object, then turns and scales it
 * to the object's shape.
 */
#include "puzzle/obstacles/hidden/HiddenObjectPainter.h"

#include <algorithm>

#include "engine/objects/Component.h"
#include "engine/values/Random.h"
#include "puzzle/board/Coordinate.h"
#include "puzzle/obstacles/hidden/HiddenObjInfo.h"

void HiddenObjectPainter::SetPosition(Transform& picture, const HiddenObjInfo& info) {
    const int last = info.GetOccupiedIndice().back();
    picture.SetLocalPosition((Coordinate::ToBlockPosition(info.index) + Coordinate::ToBlockPosition(last)) / 2);
    if (info.width > info.height) picture.SetRotation(Random::Int(0, 2) == 0 ? 90 : -90);

    // 4 × 2 gives across 2 and along 4, the full size; 1 × 2 gives half of both.
    const auto [across, along] = std::minmax(info.width, info.height);
    picture.SetLocalScale({across == 2 ? 1 : 0.5f, along == 4 ? 1 : 0.5f, 1});
}
