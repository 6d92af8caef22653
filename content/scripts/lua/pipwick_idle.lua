pipwick.act "idle2"
wait(15)
pipwick.think("Three lamps to go." "등불 세 개만 더요.", "I hope it stays calm." "바람이 안 불면 좋겠어요.")
wait(33)
