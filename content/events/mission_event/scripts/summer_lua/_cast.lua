-- Those who come along to Sandbar.
pibbo = actor "CHAR_PIBBO_SUMMER"
tobble = actor "CHAR_TOBBLE_SUMMER"
quenby = actor "CHAR_QUENBY_SUMMER"
tamsin = actor "NPC_TAMSIN_SUMMER"
ferrow = actor "NPC_FERROW_SUMMER"
pipwick = actor "NPC_PIPWICK_SUMMER"

-- Whom the player has met since the last story appears there. Who has come along before stands there already.
function comes(who, x, y, direction)
    local place = statics.GetCharacterPosById(who.id)
    if place.x ~= x or place.y ~= y then who.enter(x, y, direction) end
end

-- Runs there, since the player waits for it, and is found there at the next visit.
function settle(who, x, y, direction) return inTurn(who.run(x, y), stays(who, x, y, direction)) end
