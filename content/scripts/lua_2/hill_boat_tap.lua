-- On the hill one pays with pebbles, and the lake is more generous than the captain.
local who, x, y = whoComes({21, 27, 21, 28, 21, 26}, pibbo, quenby, tobble)
if not who then
    sound "Hill_Lake_Answers"
    return effect("splash", 17, 28), wait(1)
end
who.face "bottom_left"
who.gesture "work1"
wait(0.2)
sound "Hill_Skips"
meanwhile(playProp("skipping_pebble", x, y, "skip1"))
wait(1)
who.mutter("Three hops!" "세 번 튀었다!", "Swim well, pebble!" "잘 헤엄쳐, 조약돌아!") {Duration = 0.8}
sound "Hill_Lake_Answers"
wait(0.7)
who.gesture "surprise1"
who.mutter("I got change!" "거스름돈이다!", "It gives change!" "거슬러 주네!") {Duration = 1.4}
ferrow.mutter("Not from me." "난 준 적 없다.", "I never do." "난 안 준다.") {Duration = 1.8}
