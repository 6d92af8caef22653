-- Somebody lives behind the gate, and has been shopping.
if not statics.CheckCompleteMission "AREA02_PATH" then
    local who = whoComes({40, 30, 40, 29, 38, 30}, pibbo, tobble, quenby)
    if not who then return end
    who.face "bottom_right"
    who.gesture("work1", 2)
    wait(0.9)
    sound "EasterEgg_LeavesRustle"
    who.gesture "surprise1"
    return who.mutter("That thistle started it!" "엉겅퀴가 먼저 찔렀어!", "So many thistles. One glove." "엉겅퀴는 많고, 장갑은 한 짝.")
end
local who = whoComes({41, 31, 40, 31, 37, 31}, tobble, pibbo, quenby)
meanwhile(together(playProp("shopping_hedgehog", 37.4, 29.4, "trot1"),
                   inTurn(moveProp("shopping_hedgehog", 39.2, 29.4, 2), moveProp("shopping_hedgehog", 42, 29.4, 3))))
wait(1)
if not who then return end
who.gesture "wave1"
who.mutter("After you, sir." "먼저 지나가세요.", "Been shopping, sir?" "장 보고 오시나 봐요.")
who.gesture "surprise1"
who.mutter("...Was that my bun?" "...저거 내 빵 아니야?", "So that's why one was missing." "그래서 하나가 모자랐구나.")
