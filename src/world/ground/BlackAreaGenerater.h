#pragma once

#include <span>
#include <vector>

#include "engine/drawing/DrawList.h"

// Makes the mesh that lies over closed cells. It is solid inside and fades out across every border with an open cell;
// at the rim of the map it stays solid. No two triangles overlap, so it may be drawn translucent.
namespace BlackAreaGenerater {

struct Mesh {
    std::vector<DrawList::Corner> corners;  // white, with the darkness as alpha
    std::vector<int> fill, gradient;        // triangles
};

// The data holds 1 for a closed cell, row by row. Cell (column, row) begins at (column, -row) x block_size. The fading
// reaches gradient_weight cells, less than half a cell, to both sides of a border.
Mesh GetMesh(int map_width, int map_height, std::span<const int> data, float block_size, float gradient_weight);

}  // namespace BlackAreaGenerater
