-- Those who come along to Sandbar.
pibbo = actor "CHAR_PIBBO_SUMMER"
tobble = actor "CHAR_TOBBLE_SUMMER"
quenby = actor "CHAR_QUENBY_SUMMER"
tamsin = actor "NPC_TAMSIN_SUMMER"
ferrow = actor "NPC_FERROW_SUMMER"
pipwick = actor "NPC_PIPWICK_SUMMER"

-- Walks there, and is found there at the next visit.
function settle(who, x, y, direction) return inTurn(who.walk(x, y), who.enter(x, y, direction)) end

-- What they think of beside the things that they have built
function pibbo.muse()
    pibbo.gesture "idle2"
    pibbo.think("Sand in my shoes. Again." "신발에 또 모래가 들어갔어.",
                "One more ice. For science." "아이스크림 하나 더. 연구용으로.")
end
function tobble.muse()
    tobble.gesture "idle2"
    tobble.think("Did I pack the other hat?" "다른 모자도 챙겼던가?",
                 "Where does the sea go at low tide?" "썰물 때 바다는 어디로 가지?")
end
function quenby.muse()
    quenby.gesture "idle2"
    quenby.think("A rake with a motor..." "모터 달린 갈퀴라...",
                 "The bucket could be bigger." "양동이가 더 커도 되겠는데.")
end
