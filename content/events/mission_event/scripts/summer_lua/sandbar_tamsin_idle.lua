tamsin.act "idle2"
wait(18)
tamsin.think("I remember when that dune was a pebble." "저 모래 언덕도 조약돌이었는데.",
             "The same sun. Good." "늘 보던 그 해님. 좋구나.")
wait(27)
