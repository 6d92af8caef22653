-- The fountain without water: broken, or turned off by a tap.
local isBroken = statics.GetObjectAnimationName("FOUNTAIN") == "Idle_1"
local who = whoComes({28, 26, 28, 25, 30, 25, 32, 25}, isBroken and pibbo or tobble, pibbo)
if not who then return pibbo.muse() end
if isBroken then
    pibbo.gesture "wave1"
    pibbo.mutter("Hello? Any water in there?" "여보세요? 안에 물 있어요?",
                 "I asked nicely. Not a drop." "부탁도 해 봤는데 한 방울도 안 나와.")
elseif who == tobble then
    tobble.mutter("So quiet. What's wrong?" "너무 조용해. 무슨 일이지?",
                  "Now I can hear my dough rise." "이제 반죽 부푸는 소리가 들려.")
else
    pibbo.mutter("Who turned off the sea?" "누가 바다를 껐어?")
end
