pibbo.act "idle2"
wait(3)
pibbo.think("Sand in my shoes. Again." "신발에 또 모래가 들어갔어.",
            "One more ice. For science." "아이스크림 하나 더. 연구용으로.")
wait(18)
