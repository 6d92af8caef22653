-- A wish over the shoulder, as one should. The fountain gives it back.
local who, x, y = whoComes({28, 28, 28, 29, 27, 28}, pibbo, tobble)
local inWater = {DetailPosition = "0,26,0"}
if not who then
    effect("plop", 29.7, 27.3)(inWater)
    return wait(1)
end
who.gesture "work1"
meanwhile(together(playProp("morsel", x, y, "toss1") {SkinName = "coin"}, moveProp("morsel", 29.7, 27.3, 0.7)),
          effect("plop", 29.7, 27.3)(inWater), sound "Quay_Plop")
wait(0.7)
if who == pibbo then
    pibbo.mutter("A bigger oven, please!" "더 큰 오븐을 주세요!",
                 "A bun as big as me, please!" "저만큼 큰 빵을 주세요!")
else
    tobble.mutter("I wish for nothing. It's safer." "아무것도 안 빌래요. 그게 안전해요.",
                  "Only a very small wish." "아주 작은 소원이에요.")
end
sound "Quay_Plop"
together(playProp("morsel", 29.7, 27.3, "back1") {SkinName = "coin"}, moveProp("morsel", x, y, 0.6),
         inTurn(wait(0.55), sound "Quay_Clink", who.gesture "surprise1"))
if who == pibbo then
    pibbo.mutter("...Medium?" "...중간 크기는요?",
                 "It gives change!" "거스름돈도 주네!",
                 "So that's a no." "안 된다는 거구나.")
else
    tobble.mutter("Even that was too much." "그것도 안 된대.",
                  "I knew it." "그럴 줄 알았어.")
end
