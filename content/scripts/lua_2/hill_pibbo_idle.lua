pibbo.act "idle2"
wait(3)
pibbo.think("What else needs mending?" "또 고칠 게 없나?",
            "I can see the bakery from here." "여기서 빵집이 보여.")
wait(18)
