-- Stirring, and what sticks to the spoon.
local isMended = statics.CheckCompleteMission("HILL_KITCHEN")
local who, x, y = whoComes({32, 35, 33, 33, 31, 35, 32, 36}, isMended and tobble or quenby, quenby, pibbo)
if not who then return tobble.muse() end
if not isMended then
    who.gesture("work1", 3)
    sound "Story_Bump"
    who.mutter("The lid isn't stuck. It's shy." "뚜껑이 낀 게 아니야. 수줍은 거야.",
               "This needs a bigger spoon." "더 큰 숟가락이 필요해.")
    return
end
playProp("pot", x - 1, y, "appear1") {SkinName = "copper"}
effect("steam", x - 1, y)
if who == tobble then
    tobble.gesture("work1", 4)
    wait(1.5)
    tobble.mutter("Stir. Taste. Worry. Stir." "젓고, 맛보고, 걱정하고, 젓고.",
                  "One pinch, it says. Whose?" "한 꼬집 넣으래. 누구 꼬집?")
elseif who == quenby then
    quenby.gesture("greedy1", 2)
    quenby.mutter("Is that jar full? Not any more." "저 병 꽉 찼어? 이젠 아니야.")
else
    pibbo.mutter("It smells of Sunday." "일요일 냄새가 나.")
end
