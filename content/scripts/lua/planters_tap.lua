-- A butterfly looks for a flower, and Quenby for lunch.
local who, x, y = whoComes({29, 34, 29, 36, 29, 35}, pibbo, quenby, tobble)
if who == quenby then
    quenby.face "bottom_right"
    sound "EasterEgg_LeavesRustle"
    quenby.gesture("greedy1", 2)
    wait(1.6)
    if whoComes({30, 33, 28, 35, 27, 36}, tobble) then
        tobble.mutter("Have you seen the parsley?" "파슬리 못 봤어?",
                      "Wasn't there more parsley?" "파슬리가 더 있지 않았어?")
        return quenby.feel(4, 0)
    end
    return quenby.mutter("I'm not eating. I'm weeding." "먹는 거 아니야. 잡초 뽑는 거야.",
                         "It's lunch that grows back." "다시 자라는 점심이야.")
end

local function butterfly(animation, height)
    return prop("butterfly", x - 0.2, y - 0.2, animation) {SkinName = "yellow", DetailPosition = ("0,%d,0"):format(height)}
end
sound "Town_Butterfly_Flutter"
prop("butterfly", 30.6, 35, "fly1") {SkinName = "yellow", DetailPosition = "0,30,0"}
if not who then return moveProp("butterfly", 32, 41, 3) end
moveProp("butterfly", x - 0.2, y - 0.2, 1.4)
butterfly("idle1", who == pibbo and 80 or 66)
if who == pibbo then
    pibbo.think("Sh! It thinks I'm a flower." "쉿! 나를 꽃인 줄 알아.",
                "Don't sneeze. Don't sneeze." "재채기하지 말자. 하지 말자.")
    pibbo.gesture "sneeze1"
    wait(0.6)
else
    tobble.think("It trusts me. Why?" "나를 믿나 봐. 왜지?", "Nobody move." "다들 움직이지 마.")
end
butterfly("fly1", 50)
meanwhile(moveProp("butterfly", 32, 40, 2.5))
if who == pibbo then
    pibbo.mutter("Come back! I am a flower!" "돌아와! 나 꽃 맞아!", "It was only a small one!" "살짝 한 거였는데!")
else
    tobble.mutter("I knew it." "그럴 줄 알았어.", "Was it my hat?" "모자 때문인가?")
end
