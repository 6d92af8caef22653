-- The young tree beside the orchard. Whoever gathers in front of it has a place of their own there: the guests of the last
-- feast may still be in theirs.
function gatherRoundTree(...)
    local places = {
        [wendel] = {23, 39, "bottom_right"}, [quenby] = {22, 40, "bottom_right"}, [pipwick] = {21, 41, "bottom_right"},
        [tobble] = {26, 37, "bottom_left"}, [pibbo] = {24, 38, "bottom_left"}, [tamsin] = {27, 36, "bottom_left"},
    }
    for _, who in ipairs {...} do who.enter(table.unpack(places[who])) end
    camera.zoom(0.1, 0)
    camera.cut(25, 40)
end
