tamsin.act "idle2"
wait(18)
tamsin.think("That tree was a pip once." "저 나무도 씨앗이었는데.",
             "More sugar, she always said." "할머니는 늘 설탕을 더 넣으랬지.")
wait(30)
