-- Those who live in Orchard Hill.
pibbo = actor "CHAR_PIBBO_2"
tobble = actor "CHAR_TOBBLE_2"
quenby = actor "CHAR_QUENBY_2"
tamsin = actor "NPC_TAMSIN_2"
ferrow = actor "NPC_FERROW_2"
pipwick = actor "NPC_PIPWICK_2"
wendel = actor "NPC_WENDEL_2"
