quenby.act "idle2"
wait(12)
quenby.think("A machine that licks spoons..." "숟가락 핥는 기계라...",
             "Eleven apples is a snack." "사과 열한 개는 간식이지.")
wait(9)
