-- The glue needs an hour, and somebody has to find out whether it is dry. The mended mill has a manager.
if not statics.CheckCompleteMission("HILL_MILL") then
    local who, x, y = whoComes({39, 35, 39, 34}, quenby, pibbo, tobble)
    if not who then return end
    who.face "bottom_right"
    sound "Hill_Unglued"
    meanwhile(playProp("glue", x, y, "pull1"))
    who.gesture "tug1"
    wait(2.6)
    who.mutter("Nearly dry." "거의 다 말랐어.",
               "Good glue. Very good glue." "풀 좋네. 진짜 좋네.")
    return
end
local who, x, y = whoComes({38, 34, 38, 33}, quenby, pibbo, tobble)
if not who then
    sound "Hill_Gust"
    return playProp("gust", 38, 34, "blow1")
end
who.face "bottom_right"
who.gesture "talk1"
who.mutter "Faster!" "더 빨리!" {Duration = 0.8}
sound "Hill_Gust"
meanwhile(playProp("gust", x, y, "blow1"))
wait(0.2)
who.gesture "blown1"
wait(2.6)
who.mutter("The mill! Not me!" "나 말고 풍차!")
