-- The first jar is opened, on the evening of a long day.
fadeOut("One hour later, to the minute" "정확히 한 시간 뒤")
weather("fine", "night")
camera.cut(32, 34)
pibbo.enter(31, 33, "top_left")
tobble.enter(33, 32, "top_left")
quenby.enter(35, 31, "bottom_left")
tamsin.enter(32, 37, "bottom_right")
ferrow.enter(28, 32, "top_right")
pipwick.enter(30, 38, "bottom_right")
fadeIn()
pipwick.run(30, 36)
pipwick "Announcing: bread from the quay, jam from the hill!" "알립니다! 부두에서 온 빵과 언덕에서 온 잼입니다!"
effect("hearts", 32, 35)
tamsin.sad "It tastes just as it did. I thought I had forgotten." "그때 그 맛이구나. 잊어버린 줄 알았는데."
tobble "You never forget anything, Tamsin." "탬신은 아무것도 안 잊잖아요."
quenby.greedy "Was there meant to be a second jar?" "혹시 두 번째 병도 있어야 했던 거야?"
pibbo.cheer "Then we shall make more. Back to the oven, everybody!" "그럼 더 만들면 되지. 다들 오븐 앞으로!"
sound "Story_Fanfare"
effect("confetti", 32, 34)
together(pibbo.act("cheer1", 2), tobble.act("cheer1", 2), quenby.act("cheer1", 2), tamsin.act("happy1", 2))
fadeOut()
weather("fine", "day")
pipwick.enter(31, 38, "bottom_right")
fadeIn()
