-- Pibbo greets whatever winks at him.
local who = whoComes({25, 36, 25, 37, 25, 40, 26, 38}, pibbo, tobble, quenby)
if not who then return pibbo.muse() end
if not statics.CheckCompleteMission("AREA02_LIGHT") then
    who.mutter("Hello? Your light's out!" "저기요! 불 꺼졌어요!")
elseif who == pibbo then
    pibbo.gesture("wave1", 2)
    pibbo.mutter("It winked first." "쟤가 먼저 윙크했어.", "Sleep well, ships!" "잘 자, 배들아!")
else
    who.mutter("It never sleeps. Poor thing." "한숨도 못 자네. 딱하기도 하지.")
end
