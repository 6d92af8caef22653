-- A wish, once the fountain runs: over the shoulder, as one should.
local who = whoComes({30, 25, 31, 25, 29, 25, 32, 25}, pibbo, tobble)
if not who then return pibbo.muse() end
who.gesture "work1"
wait(0.3)
effect("splash", 30, 27)
sound "Story_Splash"
if who == tobble then
    tobble.think("I wish for nothing. It's safer." "아무것도 안 빌래. 그게 안전해.")
else
    pibbo.think("I wish for a bigger oven." "더 큰 오븐을 갖게 해 주세요.",
                "Do buttons count as coins?" "단추도 동전으로 쳐 줄까?",
                "Same wish as yesterday, please." "어제랑 같은 소원이에요.")
end
