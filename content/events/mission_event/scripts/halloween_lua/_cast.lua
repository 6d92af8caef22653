-- Those who meet in Lantern Wood.
pibbo = actor "CHAR_PIBBO_HALLOWEEN"
tobble = actor "CHAR_TOBBLE_HALLOWEEN"
quenby = actor "CHAR_QUENBY_HALLOWEEN"
tamsin = actor "NPC_TAMSIN_HALLOWEEN"
ferrow = actor "NPC_FERROW_HALLOWEEN"
pipwick = actor "NPC_PIPWICK_HALLOWEEN"
wendel = actor "NPC_WENDEL_HALLOWEEN"

-- Runs there, since the player waits for it, and is found there at the next visit.
function settle(who, x, y, direction) return inTurn(who.run(x, y), stays(who, x, y, direction)) end
