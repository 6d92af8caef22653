-- Tobble has packed for every weather.
local who, x, y = whoComes({32, 36, 36, 34, 35, 35}, tobble)
if not who then return end
tobble.face "bottom_left"
playProp("pot", x - 1.1, y + 0.1, "appear1") {SkinName = "copper"}
sound "Story_Bump"
tobble.mutter("In case it rains." "비가 올지도 모르니까.", "That sky is too blue." "하늘이 너무 파래. 수상해.")
wait(0.7)
playProp("pot", x - 1.1, y + 0.1, "idle1") {SkinName = "copper"}
sound "Story_Pebble"
tobble.gesture "surprise1"
tobble.mutter("Ha! I knew it!" "거봐! 내가 뭐랬어!", "One drop. That's how it starts." "한 방울. 다 그렇게 시작되는 거야.")
