pibbo.act "idle2"
wait(3)
pibbo.think("Are the trees listening?" "나무들이 듣고 있나?",
            "It smells of soup already." "벌써 수프 냄새가 나.")
wait(18)
