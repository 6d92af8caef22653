tobble.act "idle2"
wait(6)
tobble.think("Did I turn the oven off?" "오븐을 껐던가?",
             "Wasps. There will be wasps." "말벌. 분명 말벌이 올 거야.")
wait(15)
