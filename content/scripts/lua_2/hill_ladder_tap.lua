-- Tobble holds the ladder, whether or not somebody is up there.
local who = whoComes({36, 23, 36, 22, 35, 22, 35, 25}, tobble, pibbo)
if not who then return tobble.muse() end
sound "EasterEgg_AppleDrop"
who.gesture "surprise1"
if who == tobble then
    tobble.mutter("I've got it! Anybody up there?" "꽉 잡았어! 위에 누구 있어?",
                  "That apple was aiming at me." "저 사과, 나를 노렸어.")
else
    pibbo.mutter("Ow! Thank you, tree." "아야! 고마워, 나무야.")
end
