-- Those who live in Saffron Quay.
pibbo = actor "CHAR_PIBBO"
tobble = actor "CHAR_TOBBLE"
quenby = actor "CHAR_QUENBY"
tamsin = actor "NPC_TAMSIN"
ferrow = actor "NPC_FERROW"
pipwick = actor "NPC_PIPWICK"

-- What they think of beside the sea
function pibbo.muse()
    pibbo.gesture "idle2"
    pibbo.think("What shall we mend next?" "다음엔 뭘 고치지?",
                "One more batch..." "한 판만 더...",
                "Do gulls like cinnamon?" "갈매기도 시나몬을 좋아할까?")
end
function tobble.muse()
    tobble.gesture "idle2"
    tobble.think("Did I leave the oven on?" "오븐을 켜 두고 왔나?",
                 "More salt? Less salt?" "소금을 더? 덜?",
                 "The sea is very close today." "오늘따라 바다가 가까운데.")
end
function quenby.muse()
    quenby.gesture "idle2"
    quenby.think("A whisk with wheels..." "바퀴 달린 거품기라...",
                 "Is it lunch yet?" "아직 점심 아니야?",
                 "What do clouds taste of?" "구름은 무슨 맛일까?")
end
