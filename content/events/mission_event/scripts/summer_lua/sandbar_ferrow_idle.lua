ferrow.act "idle2"
wait(9)
ferrow.think("Nobody. Nothing. Lovely." "아무도 없고 아무것도 없다. 좋군.",
             "Another hour of nowhere." "아무 데도 아닌 곳에서 한 시간 더.")
wait(36)
