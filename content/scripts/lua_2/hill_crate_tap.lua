-- The apples, which Quenby only guards.
local who = whoComes({34, 31, 36, 30, 35, 31, 36, 31}, quenby, tobble, pibbo)
if not who then return quenby.muse() end
if who == quenby then
    quenby.gesture("greedy1", 2)
    sound "EasterEgg_AppleDrop"
    quenby.mutter("I'm guarding them. Closely." "지키는 중이야. 아주 가까이서.",
                  "This one fell into my mouth." "이건 입으로 떨어진 거야.")
else
    who.mutter("Eleven apples. Now it's ten." "사과 열한 개. 이제 열 개.")
end
