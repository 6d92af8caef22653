-- Fruit looks at fruit.
local who = whoComes({33, 25, 33, 26, 33, 27, 32, 25}, quenby, pibbo, tobble)
if not who then return pibbo.muse() end
if who == quenby then
    quenby.gesture("greedy1", 2)
    quenby.mutter("One of each. Twice." "종류별로 하나씩. 두 번.", "They started staring first." "쟤들이 먼저 쳐다봤어.")
elseif who == pibbo then
    pibbo.mutter("No blueberries. Phew." "블루베리는 없네. 휴.")
else
    tobble.mutter("Ripe, ripe, ripe... too ripe." "익었고, 익었고... 너무 익었어.")
end
