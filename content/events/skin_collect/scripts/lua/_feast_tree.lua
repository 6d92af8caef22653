-- The old tree below the square. Up to five gather in front of it.
function gatherRoundTree(...)
    local places = {{31, 20, "bottom_right"}, {34, 18, "bottom_left"}, {31, 21, "bottom_right"}, {32, 19, "bottom_left"}, {30, 22, "bottom_right"}}
    for index, who in ipairs {...} do who.enter(table.unpack(places[index])) end
    camera.zoom(0.2, 0)
    camera.cut(33, 22)
end
