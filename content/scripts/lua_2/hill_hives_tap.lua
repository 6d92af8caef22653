-- Nobody is at home in the old hives, or hardly anybody. Later one hums, as the note said, and gets an answer.
local who, x, y = whoComes({39, 31, 38, 30, 39, 29}, tobble, pibbo, quenby)
if not statics.CheckCompleteMission("HILL_HIVES") then
    sound "Town_Butterfly_Flutter"
    prop("butterfly", 41, 29, "fly1") {SkinName = "blue"}
    if not who then return moveProp("butterfly", 40, 31, 3) end
    who.face "bottom_right"
    who.gesture "surprise1"
    who.mutter("A wasp!" "말벌이다!", "Help! A wasp!" "살려 줘! 말벌이야!") {Duration = 1}
    moveProp("butterfly", 40.6, 29.4, 1)
    who.mutter("A wasp in a nice dress." "옷이 참 예쁜 말벌이네.",
               "A wasp that flutters. Phew." "팔랑거리는 말벌이네. 휴.")
    return
end
if not who then
    sound "EasterEgg_BeesFly"
    return playProp("bees", 39, 31, "dance1")
end
who.face "bottom_right"
who.gesture "talk1"
who.mutter("Hmm-hmm?" "흠흠?", "Hmm, hmm, hmm?" "흠, 흠, 흠?") {Duration = 0.8}
sound "EasterEgg_BeesFly"
meanwhile(playProp("bees", x, y, "dance1"))
wendel.mutter("Um." "음.", "Um, um." "음, 음.") {Duration = 1}
wait(0.4)
who.gesture "happy1"
who.mutter("We had a lovely talk." "얘기가 참 잘 통해.",
           "We hardly need words." "말이 필요 없는 사이지.")
