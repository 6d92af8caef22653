-- Whoever wipes the tables has no eyes for the guests.
local who = whoComes({29, 36, 30, 36, 29, 37}, tobble, pibbo)
if who then who.gesture("work1", 5) end
local function gull(animation, times) return playProp("gull", 28, 37, animation, times) {DetailPosition = "0,20,0"} end
gull "land1"
gull("eat1", 2)
meanwhile(gull "leave1")
if not who then return end
who.gesture "surprise1"
who.mutter("That one never pays." "쟤는 맨날 공짜로 먹어.", "And no tip, again." "오늘도 팁은 없네.")
