-- Those who meet in Lantern Wood.
pibbo = actor "CHAR_PIBBO_HALLOWEEN"
tobble = actor "CHAR_TOBBLE_HALLOWEEN"
quenby = actor "CHAR_QUENBY_HALLOWEEN"
tamsin = actor "NPC_TAMSIN_HALLOWEEN"
ferrow = actor "NPC_FERROW_HALLOWEEN"
pipwick = actor "NPC_PIPWICK_HALLOWEEN"
wendel = actor "NPC_WENDEL_HALLOWEEN"

-- Walks there, and is found there at the next visit.
function settle(who, x, y, direction) return inTurn(who.walk(x, y), who.enter(x, y, direction)) end

-- What they think of beside the things that they have built
function pibbo.muse()
    pibbo.gesture "idle2"
    pibbo.think("Are the trees listening?" "나무들이 듣고 있나?",
                "It smells of soup already." "벌써 수프 냄새가 나.")
end
function tobble.muse()
    tobble.gesture "idle2"
    tobble.think("That was a twig. Surely a twig." "나뭇가지였어. 분명 나뭇가지야.",
                 "One, two, three lamps. Phew." "등불 하나, 둘, 셋. 휴.")
end
function quenby.muse()
    quenby.gesture "idle2"
    quenby.think("A pumpkin on wheels..." "바퀴 달린 호박이라...",
                 "Mushrooms. Soup. Mushroom soup." "버섯. 수프. 버섯 수프.")
end
