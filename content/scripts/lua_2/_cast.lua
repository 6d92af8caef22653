-- Those who live in Orchard Hill.
pibbo = actor "CHAR_PIBBO_2"
tobble = actor "CHAR_TOBBLE_2"
quenby = actor "CHAR_QUENBY_2"
tamsin = actor "NPC_TAMSIN_2"
ferrow = actor "NPC_FERROW_2"
pipwick = actor "NPC_PIPWICK_2"
wendel = actor "NPC_WENDEL_2"

-- What they think of when nobody is near the thing in question
function pibbo.muse()
    pibbo.gesture "idle2"
    pibbo.think("What else needs mending?" "또 고칠 게 없나?",
                "I can see the bakery from here." "여기서 빵집이 보여.")
end
function tobble.muse()
    tobble.gesture "idle2"
    tobble.think("Did I turn the oven off?" "오븐을 껐던가?",
                 "Wasps. There will be wasps." "말벌. 분명 말벌이 올 거야.")
end
function quenby.muse()
    quenby.gesture "idle2"
    quenby.think("A machine that licks spoons..." "숟가락 핥는 기계라...",
                 "Eleven apples is a snack." "사과 열한 개는 간식이지.")
end
