-- The parsley never gets very tall, and a butterfly takes Pibbo for a flower.
local who, x, y = whoComes({29, 36, 29, 34, 30, 35, 28, 35, 30, 33}, quenby, pibbo, tobble)
if not who then return pibbo.muse() end
who.face "bottom_right"
if who == quenby then
    sound "EasterEgg_LeavesRustle"
    quenby.gesture("greedy1", 2)
    quenby.mutter("I'm not eating. I'm weeding." "먹는 거 아니야. 잡초 뽑는 거야.",
                  "It's lunch that grows back." "다시 자라는 점심이야.")
elseif who == pibbo then
    sound "Town_Butterfly_Flutter"
    prop("butterfly", x - 0.2, y - 0.2, "idle1") {SkinName = "yellow", DetailPosition = "0,85,0"}
    wait(0.8)
    pibbo.think("Sh! It thinks I'm a flower." "쉿! 나를 꽃인 줄 알아.",
                "Don't sneeze. Don't sneeze." "재채기하지 말자. 하지 말자.")
    wait(0.8)
else
    tobble.gesture "surprise1"
    tobble.mutter("Thyme. Mint. And a bite mark." "타임. 민트. 그리고 이빨 자국.")
end
