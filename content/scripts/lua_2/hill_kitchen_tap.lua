-- A jar that has been shut for thirty years is dusty inside. Once it is a kitchen again, the jam joins in the talk.
if not statics.CheckCompleteMission("HILL_KITCHEN") then
    local who = whoComes({33, 34, 34, 34, 31, 35}, quenby, pibbo, tobble)
    if who then
        who.gesture("work1", 2)
        sound "Story_Bump"
        wait(1)
    end
    sound "Hill_Sneeze"
    wait(0.4)
    effect("dust", 33.4, 35.6) {DetailPosition = "-20,44,0"}
    if not who then return wait(1) end
    who.gesture "surprise1"
    wait(1.2)
    who.mutter("Bless you." "감기 조심해.",
               "Sorry! Were you asleep?" "미안! 자고 있었어?")
    return
end

local cook, x, y = whoComes({33, 36, 32, 35, 31, 35}, tobble, pibbo, quenby)
local potX, potY = (x or 33) - 0.8, (y or 36) + 0.8
playProp("jam_pot", potX, potY, "appear1")
if cook then cook.gesture("work1", 4) end
meanwhile(wait(2.2), sound "Hill_Jam_Pop")
playProp("jam_pot", potX, potY, "pop1")
meanwhile(playProp("jam_pot", potX, potY, "idle1", 3), playProp("jam_pot", potX, potY, "leave1"))
if not cook then return end
cook.gesture "surprise1"
if cook == quenby then
    cook.mutter("It said my name!" "방금 내 이름 불렀어!", "It knows me!" "날 안대!") {Duration = 1.6}
else
    cook.mutter("It says it's done." "다 됐대.", "Five more minutes, it says." "오 분만 더 있겠대.") {Duration = 1.6}
end
tamsin.mutter("It always says that, dear." "늘 그런단다.", "Don't believe a word, dear." "곧이듣지 말렴.") {Duration = 2}
