-- Something splashes beside the ferry.
local who = whoComes({25, 28, 25, 30, 25, 32, 26, 28}, tobble, pibbo, quenby)
if not who then return pibbo.muse() end
effect("splash", 24, 29.5)
sound "Story_Splash"
who.gesture "surprise1"
if who == tobble then
    tobble.mutter("That fish looked at me. Twice." "저 물고기가 날 쳐다봤어. 두 번이나.",
                  "I get seasick just looking." "보기만 해도 뱃멀미가 나.")
elseif who == pibbo then
    pibbo.mutter("Come back! I have crumbs!" "돌아와! 빵 부스러기 있어!")
else
    quenby.mutter("A boat with an oven. No, two." "오븐 달린 배. 아니, 두 개.")
end
