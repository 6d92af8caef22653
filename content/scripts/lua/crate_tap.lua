-- What the bakery keeps in its crate.
local who = whoComes({35, 30, 33, 29, 34, 29, 36, 30}, tobble, pibbo)
if not who then return pibbo.muse() end
who.gesture "surprise1"
if who == tobble then
    tobble.mutter("Eggs, eggs, spider, eggs." "달걀, 달걀, 거미, 달걀.",
                  "One of these eggs just blinked." "방금 달걀 하나가 눈을 깜빡였어.")
else
    pibbo.mutter("So that's where my shoe was!" "내 신발이 여기 있었네!")
end
