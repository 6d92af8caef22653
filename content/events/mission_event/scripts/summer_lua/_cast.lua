-- Those who come along to Sandbar.
pibbo = actor "CHAR_PIBBO_SUMMER"
tobble = actor "CHAR_TOBBLE_SUMMER"
quenby = actor "CHAR_QUENBY_SUMMER"
tamsin = actor "NPC_TAMSIN_SUMMER"
ferrow = actor "NPC_FERROW_SUMMER"
pipwick = actor "NPC_PIPWICK_SUMMER"

-- Runs there, since the player waits for it, and is found there at the next visit.
function settle(who, x, y, direction) return inTurn(who.run(x, y), stays(who, x, y, direction)) end
