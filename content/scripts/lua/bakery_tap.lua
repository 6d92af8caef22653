-- Whatever comes out of the bakery comes out hot.
local who, x, y = whoComes({30, 33, 29, 34, 29, 33}, pibbo)
if statics.CheckCompleteMission "AREA01_FRONT" then
    effect("steam", 31, 35)
    if who then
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
    end
    pibbo.mutter("Mind the oven, it's hot!" "오븐 조심해, 뜨거워!",
                 "It smells of cinnamon." "시나몬 냄새가 나.",
                 "The next batch is nearly done." "다음 빵이 거의 다 됐어.",
                 "Who has licked the spoon?" "누가 숟가락을 핥았어?",
                 "Flour on my nose? Always." "코에 밀가루? 늘 묻어 있지.")
elseif statics.CheckCompleteMission "AREA01_ROOF" then
    if who then
        effect("smoke", 31.4, 32.9)
        wait(0.8)
        sound "Quay_Pop"
        together(playProp("morsel", 31.4, 32.9, "roll1") {SkinName = "burnt"}, moveProp("morsel", x + 0.8, y - 0.8, 0.8))
        pibbo.gesture "surprise1"
    end
    pibbo.mutter("That batch was for practice." "이번 판은 연습이었어.",
                 "Listen! No more drips." "들어 봐! 이제 물이 안 새.",
                 "A dry oven is a happy oven." "오븐은 뽀송해야 행복하지.",
                 "Now it needs a pretty face." "이제 앞모습만 예쁘면 돼.")
else
    if who then
        pibbo.face "top_right"
        pibbo.gesture "work1"
        wait(0.4)
        sound "Story_Bump"
        effect("dust", 29.6, 34)
        playProp("morsel", 29.6, 34, "fall1") {SkinName = "plank"}
        pibbo.face "bottom_left"
    end
    pibbo.mutter("That one was only decoration." "저건 그냥 장식이었어.",
                 "Mind the loose planks!" "헐거운 판자 조심해!",
                 "Is that a window or a hole?" "저건 창문이야, 구멍이야?",
                 "A hundred nails, and it's new." "못 백 개만 박으면 새집이야.")
end
