-- The old tree below the square. Whoever gathers in front of it has a place of their own there: the guests of the last
-- feast may still be in theirs.
function gatherRoundTree(...)
    local places = {
        [quenby] = {31, 20, "bottom_right"}, [pibbo] = {30, 21, "bottom_right"}, [ferrow] = {29, 22, "bottom_right"},
        [tamsin] = {32, 19, "bottom_left"}, [tobble] = {34, 18, "bottom_left"}, [pipwick] = {35, 17, "bottom_left"},
    }
    for _, who in ipairs {...} do who.enter(table.unpack(places[who])) end
    camera.zoom(0.2, 0)
    camera.cut(33, 22)
end
