quenby.act "idle2"
wait(12)
quenby.think("A whisk with wheels..." "바퀴 달린 거품기라...", "Is it lunch yet?" "아직 점심 아니야?")
wait(9)
