-- A heap of planks that can still get worse, and a bench on which Pibbo learns to wait.
if not statics.CheckCompleteMission("HILL_BENCH") then
    local who = whoComes({30, 28, 28, 30, 31, 28}, pibbo, quenby, tobble)
    if who then
        who.gesture "work1"
        wait(0.4)
    end
    sound "Hill_Bonk"
    meanwhile(playProp("plank", 29.4, 29.6, "crack1"))
    if not who then return end
    who.gesture "surprise1"
    wait(1.2)
    who.gesture "idle2"
    who.mutter("It was like that before." "원래 이랬어. 진짜야.",
               "It still thinks it's a bench." "얘는 아직도 자기가 벤치인 줄 알아.")
    return
end

local who, x, y = whoComes({30, 28, 28, 30, 31, 28}, pibbo, quenby)
if not who then return playProp("bird", 29.4, 29.6, "rest1") {DetailPosition = "0,-50,0"} end
who.face "bottom_left"
who.mutter("Now: sitting still." "자, 가만히 있기.", "Look, I'm waiting." "봐, 나 기다린다.") {Duration = 1}
meanwhile(playProp("bird", x, y, "rest1"))
wait(2)
sound "Town_Bird_Chirp"
wait(1.9)
who.gesture "cheer1"
who.mutter("I waited a whole bird!" "새 한 마리만큼 기다렸어!",
           "It thought I was the bench!" "내가 벤치인 줄 알았나 봐!") {Duration = 2}
