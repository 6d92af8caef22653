pipwick.act "idle2"
wait(15)
pipwick.think("The sun is doing my job." "해가 제 일을 다 하네요.",
              "Do crabs like light?" "게도 불빛을 좋아할까요?")
wait(30)
