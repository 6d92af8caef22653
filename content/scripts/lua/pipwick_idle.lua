pipwick.act "idle2"
wait(15)
pipwick.think("Three lamps to go." "등불 세 개 남았다.", "I hope it stays calm." "바람이 안 불면 좋겠는데.")
wait(6)
