"""A world's map in the JSON form of tile-map editors, as src/tools/maptool/TiledMap.h reads it."""
TILE = (70, 35)      # pixels of a cell's diamond, the same for all worlds


def editor_form(tree):
    """Of the tree that the game gets. There a row is counted from the far edge, and x and y trade places."""
    rows, columns = tree["map_size"]["x"], tree["map_size"]["y"]
    layers = tree["covers"][:]
    names = sorted({tile["name"] for part in [tree, *layers] for tile in part["tiles"] if "name" in tile})
    ids = {name: number for number, name in enumerate(names, 1)}

    def tile_layer(name, tiles):
        data = [0] * (rows * columns)
        for tile in tiles:
            x, y = tile["index"].values()
            data[(rows - 1 - x) * columns + columns - 1 - y] = ids.get(tile.get("name"), 0)
        return {"type": "tilelayer", "name": name, "width": columns, "height": rows, "data": data}

    def box(name, x, y, width=1, height=1):
        return {"name": name, "x": (columns - y - height) * TILE[1], "y": (rows - x - width) * TILE[1],
                "width": height * TILE[1], "height": width * TILE[1]}

    def blocked(thing):
        cells = [cell for area in thing["areas"][:1] for cell in area["indexes"]] or [{"x": 0, "y": 0}]
        (left, right), (bottom, top) = [(min(sides), max(sides))
                                        for sides in ([cell[axis] for cell in cells] for axis in "xy")]
        x, y = thing["index"].values()
        return box(thing["name"], x + left, y + bottom, right - left + 1, top - bottom + 1)

    def corners(area):
        return {"name": area["names"][0], "x": 0, "y": 0,
                "polygon": [{"x": (columns - cell["y"] - 0.5) * TILE[1], "y": (rows - cell["x"] - 0.5) * TILE[1]}
                            for cell in area["indexes"]]}

    def object_layer(name, objects):
        return {"type": "objectgroup", "name": name, "objects": list(objects)}

    def placed(things):
        return [box(thing["name"], *thing["index"].values()) for thing in things]

    skins = {}      # those of one group cover the same cells, and its first one stands for it
    for layer in layers:
        skins.setdefault(layer["group"].rpartition("_")[0], layer["tiles"])
    buildings = tree["structures"] + tree["carpets"]
    return {
        "version": 1, "orientation": "isometric", "width": columns, "height": rows,
        "tilewidth": TILE[0], "tileheight": TILE[1],
        "tilesets": [{"firstgid": 1, "name": "ground", "tilewidth": TILE[0], "tileheight": TILE[1],
                      "tiles": {str(number - 1): {"image": f"../Resources/{name}.png"} for name, number in ids.items()}}],
        "layers": [tile_layer("Default", tree["tiles"])] + [tile_layer(name, tiles) for name, tiles in skins.items()] + [
            object_layer("building", placed(buildings)),
            object_layer("building size", map(blocked, buildings)),
            object_layer("scenery", placed(tree["env_structures"] + tree["env_carpets"])),
            object_layer("Area", map(corners, tree["areas"]))],
    }
