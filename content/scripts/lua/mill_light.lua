fadeOut("That evening" "그날 저녁")
weather("fine", "night")
camera.cut(24, 36)
pibbo.enter(26, 35, "top_left")
ferrow.enter(26, 33, "top_left")
pipwick.enter(26, 42, "bottom_right")
fadeIn()
ferrow "The grain boat is out there, and she cannot find the quay in the dark." "곡물선이 저 밖에 있는데, 어두워서 부두를 못 찾는군."
pipwick.walk(26, 39)
pipwick.happy "Did somebody say dark? Pipwick, lamplighter. I brought my own flame." "어둡다고요? 등불지기 핍윅입니다. 불은 제가 가져왔어요."
pipwick.act("work1", 2)
sound "Story_Sparkle"
effect("sparkles", 26, 39)
moveEffect("sparkles", 24, 40, 1)
removeEffect "sparkles"
build "LIGHTHOUSE"
camera.to(25, 28, 1.5)
together(build "GRAIN_BOAT", sound "Story_Boat_Horn")
pipwick.cheer "Announcing: forty sacks of wheat, and one very glad skipper!" "알립니다! 밀 마흔 자루와 무척 기뻐하는 선장 한 명 도착!"
ferrow "Not bad, for a birthday candle." "생일 초치고는 제법이군."
stays(pipwick, 26, 39, "bottom_right")
