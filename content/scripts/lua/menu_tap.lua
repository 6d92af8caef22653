-- Pibbo draws what there is, and draws it too well.
local who, x = whoComes({29, 31, 29, 32, 32, 30}, pibbo)
if not who then return end
local function board(skin) prop("chalk", 30.5, 30.6) {DetailPosition = "0,20,0", SkinName = skin} end
pibbo.face(x < 30 and "bottom_right" or "bottom_left")
pibbo.gesture("work1", 3)
wait(1.5)
board()
pibbo.gesture "happy1"
pibbo.mutter("Today: buns. Tomorrow: buns." "오늘은 빵. 내일도 빵.",
             "Soup of the day: bun." "오늘의 수프: 빵.",
             "Buns: many. The rest: none." "빵: 많음. 다른 것: 없음.")
if whoComes({31, 29, 32, 29, 28, 31}, quenby) then
    board "bitten"
    quenby.gesture("greedy1", 2)
    wait(1)
    quenby.mutter("A little dry." "좀 퍽퍽하네.", "Needs butter." "버터가 필요해.")
end
