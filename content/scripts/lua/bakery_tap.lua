-- Whatever comes out of the bakery comes out hot.
local who, x, y = whoComes({30, 33, 29, 34, 29, 33, 30, 35}, pibbo)
if statics.CheckCompleteMission "AREA01_FRONT" then
    effect("steam", 31, 35) {DetailPosition = "0,80,0"}
    if not who then return wait(1) end
    sound "Quay_Pop"
    together(playProp("morsel", 31.4, 32.9, "toss1"), moveProp("morsel", x, y, 0.6))
    meanwhile(playProp("morsel", x, y, "juggle1", 3))
    pibbo.gesture("juggle1", 6)
    pibbo.mutter("Hot! Hot! Hot!" "앗 뜨거! 뜨거! 뜨거!", "Ow! Ow! Fresh! Ow!" "앗! 앗! 갓 구운! 앗!")
    local eater, there, behind = whoComes({29, 34, 31, 32, 28, 35}, quenby)
    if eater then
        together(playProp("morsel", x, y, "lob1"), moveProp("morsel", there, behind, 0.6))
        quenby.gesture("greedy1", 2)
        return quenby.mutter("Just right." "딱 좋은데?", "Got another?" "하나 더 있어?")
    end
    pibbo.mutter("Mind the buns, they're hot!" "빵 조심해, 뜨거워!",
                 "I own gloves. Somewhere." "장갑이 있긴 한데. 어딘가에.")
elseif statics.CheckCompleteMission "AREA01_ROOF" then
    effect("smoke", 31.4, 32.9)
    wait(0.8)
    if not who then return end
    sound "Quay_Pop"
    together(playProp("morsel", 31.4, 32.9, "roll1") {SkinName = "burnt"}, moveProp("morsel", x + 0.8, y - 0.8, 0.8))
    pibbo.gesture "surprise1"
    pibbo.mutter("That batch was for practice." "이번 판은 연습이었어.",
                 "At least it stayed dry." "그래도 비는 안 맞았어.")
else
    if who then
        pibbo.face "top_right"
        pibbo.gesture "work1"
        wait(0.4)
    end
    sound "Story_Bump"
    effect("dust", 29.6, 34)
    playProp("morsel", 29.6, 34, "fall1") {SkinName = "plank"}
    if not who then return end
    pibbo.face "bottom_left"
    pibbo.mutter("That one was only decoration." "저건 그냥 장식이었어.",
                 "Mind the loose planks!" "헐거운 판자 조심해!",
                 "Is that a window or a hole?" "저건 창문이야, 구멍이야?",
                 "A hundred nails, and it's new." "못 백 개만 박으면 새집이야.")
end
