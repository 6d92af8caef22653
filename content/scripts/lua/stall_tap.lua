-- Fruit looks at fruit.
local berry = whoComes({33, 27, 33, 28}, pibbo)
local buyer = whoComes({33, 27, 32, 28, 32, 29}, quenby) or not berry and whoComes({33, 27}, tobble)
if berry and buyer == quenby then
    quenby.face "bottom_right"
    quenby.gesture("greedy1", 2)
    quenby.mutter("How much is the big blueberry?" "저 큰 블루베리는 얼마야?",
                  "I'll take the one in stripes." "줄무늬 옷 입은 걸로 하나 주세요.")
    pibbo.gesture "surprise1"
    return pibbo.mutter("I'm not for sale!" "나 파는 거 아니야!", "Quenby! It's me!" "퀸비! 나야, 나!")
end
sound "Quay_Pop"
together(playProp("morsel", 34, 26.6, "roll1") {SkinName = "apple"}, moveProp("morsel", 33.4, 26, 0.8))
if buyer == quenby then
    quenby.gesture "idle2"
    wait(2)
    removeProp "morsel"
    quenby.gesture("greedy1", 2)
    quenby.mutter("It fell. You all saw it." "얘가 떨어진 거야. 다들 봤지?", "It chose me." "얘가 날 골랐어.")
elseif buyer or berry then
    local who = buyer or pibbo
    who.gesture "surprise1"
    who.mutter("I only looked at it!" "난 쳐다보기만 했어!", "It jumped!" "얘가 뛰어내렸어!")
end
