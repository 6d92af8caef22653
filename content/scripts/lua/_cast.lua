-- Those who live in Saffron Quay.
pibbo = actor "CHAR_PIBBO"
tobble = actor "CHAR_TOBBLE"
quenby = actor "CHAR_QUENBY"
tamsin = actor "NPC_TAMSIN"
ferrow = actor "NPC_FERROW"
pipwick = actor "NPC_PIPWICK"
