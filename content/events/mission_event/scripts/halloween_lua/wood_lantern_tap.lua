-- Tobble looks after the pumpkins, on either side of the gate.
local who, x, y = whoComes({32, 51, 31, 50, 44, 42, 43, 42}, tobble)
if not who then return end
tobble.face "bottom_right"
meanwhile(playProp("hedgehog", x + 1.5, y - 1, "idle1"))
tobble.mutter("Don't be scared. I'm here." "무서워하지 마. 내가 있잖아.", "It's only dark. I've checked." "그냥 어두운 거야. 내가 확인했어.")
sound "EasterEgg_LeavesRustle"
tobble.gesture("surprise1", 2)
tobble.mutter("You're here too, right?" "너도 여기 있는 거지? 그렇지?", "Let's be brave. You first." "우리 용감해지자. 너부터.")
