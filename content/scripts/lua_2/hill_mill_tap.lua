-- Whoever blows at the old mill starts something. Then its glue needs an hour, and somebody has to find out whether it is
-- dry. Once mended, it has a manager.
if statics.GetObjectAnimationName("HILL_MILL") == "Work_1" then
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

local isMended = statics.CheckCompleteMission("HILL_MILL")
local who, x, y = whoComes({38, 34, 38, 33}, isMended and quenby or pibbo, quenby, pibbo, tobble)
if who then
    who.face "bottom_right"
    who.gesture "talk1"
    if isMended then
        who.mutter("Faster!" "더 빨리!", "More wind!" "바람 좀 더!") {Duration = 0.8}
    else
        who.mutter("Turn! Fffff!" "돌아라! 후우!", "One, two... fffff!" "하나, 둘... 후우!") {Duration = 0.8}
        meanwhile(playProp("breath", x + 1.5, y - 1.5, "blow1") {DecoName = "gust", Flip = 1})
        wait(1.1)
    end
end
sound "Hill_Gust"
meanwhile(playProp("gust", x or 38, y or 34, "blow1"))
if not who then return end
wait(0.2)
who.gesture "blown1"
wait(2.6)
if isMended then who.mutter("The mill! Not me!" "나 말고 풍차!", "I meant the sails!" "날개 말한 거야!")
else who.mutter("All right. You win." "그래, 네가 이겼어.", "No fair. You're bigger." "반칙이야. 네가 더 크잖아.") end
