-- There is one egg more than there should be.
local who = whoComes({34, 29, 35, 29, 34, 28}, tobble, pibbo)
local egg = inTurn(wait(who == tobble and 1 or 0), playProp("egg", 34.5, 31.4, "peek1"))
if not who then return end
who.face "bottom_left"
if who == tobble then
    together(egg, tobble.mutter("Nine eggs, ten, eleven..." "달걀 아홉, 열, 열하나...",
                                "Eleven eggs. Surely eleven." "달걀은 열한 개. 분명히 열한 개."))
    tobble.gesture "surprise1"
    tobble.mutter("Let's say eleven." "...열한 개인 걸로 하자.",
                  "I'll count again tomorrow." "내일 다시 세자.")
else
    meanwhile(egg)
    wait(1)
    pibbo.gesture "wave1"
    pibbo.mutter("I won't tell Tobble." "토블한테는 비밀로 할게.",
                 "Back in! Tobble's coming!" "얼른 들어가! 토블 온다!")
end
