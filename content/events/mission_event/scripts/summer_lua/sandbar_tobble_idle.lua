tobble.act "idle2"
wait(6)
tobble.think("Did I pack the other hat?" "다른 모자도 챙겼던가?",
             "Where does the sea go at low tide?" "썰물 때 바다는 어디로 가지?")
wait(15)
