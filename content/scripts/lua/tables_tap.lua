-- Tobble wipes the tables, and the others wait at them.
local who = whoComes({26, 38, 27, 39, 26, 40, 27, 36}, tobble, quenby, pibbo)
if not who then return pibbo.muse() end
who.face "bottom_right"
if who == tobble then
    tobble.gesture("work1", 4)
    wait(2)
    tobble.mutter("There's always one more crumb." "부스러기는 꼭 하나가 더 있어.",
                  "No complaints today. Why?" "오늘은 불평이 하나도 없어. 왜지?")
elseif who == quenby then
    quenby.gesture("greedy1", 2)
    quenby.mutter("One chair and eleven buns." "의자 하나 주세요. 빵은 열한 개요.",
                  "I'll wait with my mouth open." "여기서 기다릴게. 입 벌리고.")
else
    pibbo.gesture "talk1"
    pibbo.mutter("Is it the table that wobbles?" "흔들리는 게 테이블 맞지?")
end
