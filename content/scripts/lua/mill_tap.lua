-- There was one screw left over. At first.
local who, x, y = whoComes({42, 30, 41, 30, 43, 30}, quenby, tobble, pibbo)
if who == quenby then
    quenby.mutter("Not left over. A souvenir." "남은 거 아니야. 기념품이야.",
                  "It runs fine without that screw." "그 나사 없어도 잘만 돌아가.")
end
playProp("morsel", who and x + 0.8 or 42.8, who and y - 0.8 or 29.2, "fall1") {SkinName = "screw"}
sound "Quay_Clink"
if not who then return wait(1) end
who.gesture "surprise1"
if who == quenby then quenby.mutter("Two souvenirs." "기념품 두 개.", "It still turns. Look." "봐, 그래도 돌아가.")
elseif who == tobble then tobble.mutter("That wasn't me!" "나 아니야!", "Should it do that?" "원래 저러는 거야?")
else pibbo.mutter("Quenby! You've dropped one!" "퀸비! 하나 떨어졌어!", "It can spare one. I think." "하나쯤은 없어도 돼. 아마.") end
