-- One pays with pebbles here, so skipping them is an expensive hobby.
local who = whoComes({21, 29, 21, 33, 22, 30, 21, 28}, pibbo, quenby, tobble)
if not who then return pibbo.muse() end
who.gesture "work1"
wait(0.3)
effect("splash", 18, 28)
sound "Story_Pebble"
if who == tobble then
    tobble.mutter("Sorry, fish!" "미안해, 물고기야!")
else
    who.mutter("Three hops! My tram fare..." "세 번 튀었다! 내 트램 요금이...",
               "Swim well, little pebble!" "잘 헤엄쳐, 조약돌아!")
end
