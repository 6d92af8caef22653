tamsin.act "idle2"
wait(18)
tamsin.think("These trees were shorter than me." "이 나무들도 나보다 작았는데.",
             "Somebody needs a scarf." "누가 목도리를 둘러야겠구나.")
wait(51)
