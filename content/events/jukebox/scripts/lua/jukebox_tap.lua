-- A tap puts the record on again, and nobody can stand still.
music "BGM_Jukebox"
local first = whoComes({28, 32, 29, 32}, pibbo, quenby)
local second = whoComes({29, 30, 30, 31, 30, 32}, tobble, quenby)
if first then first.gesture("cheer1", 3) end
if second then second.gesture("happy1", 2) end
wait(1)
if second == tobble then
    tobble.mutter("I'm not dancing. I'm wobbling." "춤추는 거 아니야. 흔들리는 거야.",
                  "Is it over? I can't stop." "끝났어? 멈출 수가 없어.")
elseif first or second then
    (first or second).mutter("This one is my favourite." "이 노래 제일 좋아.", "I know this one!" "이 노래 알아!")
end
