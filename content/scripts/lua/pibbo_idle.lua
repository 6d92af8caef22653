pibbo.act "idle2"
wait(3)
pibbo.think("What shall we mend next?" "다음엔 뭘 고치지?", "One more batch..." "한 판만 더...")
wait(18)
