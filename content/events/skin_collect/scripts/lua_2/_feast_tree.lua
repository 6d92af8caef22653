-- The young tree beside the orchard. Up to five gather in front of it.
function gatherRoundTree(...)
    local places = {{23, 39, "bottom_right"}, {26, 37, "bottom_left"}, {23, 40, "bottom_right"}, {24, 38, "bottom_left"}, {25, 37, "bottom_left"}}
    for index, who in ipairs {...} do who.enter(table.unpack(places[index])) end
    camera.zoom(0.1, 0)
    camera.cut(25, 40)
end
