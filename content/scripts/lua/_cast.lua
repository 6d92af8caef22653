-- Those who live in Saffron Quay.
pibbo = actor "CHAR_PIBBO"
tobble = actor "CHAR_TOBBLE"
quenby = actor "CHAR_QUENBY"
tamsin = actor "NPC_TAMSIN"
ferrow = actor "NPC_FERROW"
pipwick = actor "NPC_PIPWICK"

-- What they think of when nobody is near the thing in question
function pibbo.muse()
    pibbo.gesture "idle2"
    pibbo.think("What shall we mend next?" "다음엔 뭘 고치지?",
                "One more batch..." "한 판만 더...")
end
function tobble.muse()
    tobble.gesture "idle2"
    tobble.think("Did I leave the oven on?" "오븐을 켜 두고 왔나?",
                 "More salt? Less salt?" "소금을 더? 덜?")
end
function quenby.muse()
    quenby.gesture "idle2"
    quenby.think("A whisk with wheels..." "바퀴 달린 거품기라...",
                 "Is it lunch yet?" "아직 점심 아니야?")
end
