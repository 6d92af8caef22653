-- Tobble looks after the pumpkins, and once they are lit on either side of the gate.
local isLit = statics.GetObjectAnimationName "HALLOWEEN_EVENT_OBJECT_LANTERN_4" == "Complete_1"
local who, x, y = whoComes(isLit and {32, 51, 31, 50, 44, 42, 43, 42} or {31, 44}, tobble)
if not who then
    sound "EasterEgg_LeavesRustle"
    return wait(1)
end
tobble.face "bottom_right"
meanwhile(playProp("hedgehog", x + 1.5, y - 1, "idle1"))
tobble.mutter("Don't be scared. I'm here." "무서워하지 마. 내가 있잖아.", "It's only dark. I've checked." "그냥 어두운 거야. 내가 확인했어.") {Duration = 1.8}
sound "EasterEgg_LeavesRustle"
tobble.gesture("surprise1", 2)
tobble.mutter("You're here too, right?" "너도 여기 있는 거지? 그렇지?", "Let's be brave. You first." "우리 용감해지자. 너부터.") {Duration = 1.8}
