-- A place is always kept for one more, and by now he knows it.
local isKnown = statics.CheckCompleteMission("HILL_FINISHED")
local who = whoComes({28, 33, 27, 32, 26, 31, 29, 37}, isKnown and tobble or quenby, tobble, pibbo)
if not who then return tobble.muse() end
if isKnown then
    playProp("raccoon", 25, 33, "move1")
    meanwhile(playProp("raccoon", 25, 33, "idle3"), prop("raccoon", 25, 33, "idle1"))
    who.gesture "wave1"
    who.mutter("The usual, sir?" "늘 드시던 걸로요?", "He bowed! Did I bow back?" "인사했어! 나도 인사했나?")
    playProp("raccoon", 25, 33, "move2")
elseif who == quenby then
    quenby.gesture("greedy1", 2)
    quenby.mutter("Eight plates. All for me?" "접시가 여덟 개. 다 내 거야?")
else
    who.mutter("No ants yet. Nobody tell them." "아직 개미는 없어. 아무도 말하지 마.")
end
