-- Forty jars, more or less.
local who = whoComes({44, 32, 43, 32, 46, 32, 45, 32}, quenby, tobble, pibbo)
if not who then return quenby.muse() end
if who == quenby then
    quenby.gesture("greedy1", 2)
    quenby.mutter("Forty jars. Thirty-nine. Odd." "마흔 병. 서른아홉 병. 이상하네.")
else
    who.gesture "talk1"
    who.mutter("A jar for a song? La... no." "노래 한 곡에 한 병? 라... 안 되겠다.")
end
