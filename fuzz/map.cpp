// samples: build/content/cdn/data/tiled*.txt
#include "Harness.h"
#include "world/map/MapData.h"

void Read(std::string_view bytes) {
    MapData map;
    (void)map.InitializeFromFile(bytes);
}
