-- Apples for the kitchen. At first they are only lively, then one goes missing each day, and in the end its buyer comes in
-- broad daylight.
local function turnToCrate(who, x) who.face(x < 35 and "bottom_right" or "bottom_left") end

if not statics.CheckCompleteMission("HILL_PATH") then
    local who, x = whoComes({32, 33, 32, 32}, quenby, pibbo, tobble)
    sound "Hill_Apple_Hop"
    meanwhile(playProp("apple", 35, 33, "stray1"))
    if not who then return end
    turnToCrate(who, x)
    wait(1.6)
    who.gesture "talk1"
    who.mutter("Stay!" "기다려!", "Sit!" "앉아!") {Duration = 0.8}
    sound "Hill_Apple_Hop"
    wait(0.6)
    who.gesture "happy1"
    who.mutter("Good apple." "옳지, 착하다.", "Who's a good apple?" "아이고, 말도 잘 듣지.") {Duration = 1.6}
    return
end

-- Every second time, once it is clear that it was never her
local isKnown = statics.CheckCompleteMission("HILL_LAMPS")
isQuenbysTurn = isKnown and not isQuenbysTurn
local counter = isQuenbysTurn and whoComes({33, 33, 33, 32}, tobble)
local eater = counter and whoComes({36, 31, 37, 31}, quenby)
if eater then
    turnToCrate(counter, 33)
    counter.mutter("Nine, ten, eleven." "아홉, 열, 열하나.", "Eleven. All here." "열하나. 다 있네.") {Duration = 1.2}
    meanwhile(playProp("apple", 35, 33, "snatch1"))
    wait(0.6)
    sound "Hill_Crunch"
    eater.gesture("greedy1", 2)
    wait(0.5)
    counter.mutter("...Ten." "...열.", "...Ten?" "...열?") {Duration = 1}
    eater.mutter("All right. THIS one was me." "그래, 이번 건 나야.",
                 "For once it really was me." "이번엔 진짜 나 맞아.")
    return
end

local who, x = counter, 33
if not who then who, x = whoComes({33, 33, 33, 32, 34, 33}, quenby, pibbo, tobble) end
if statics.CheckCompleteMission("HILL_FINISHED") then
    meanwhile(together(playProp("raccoon", 35.5, 31.5, "buy1"), playProp("purchase", 35.5, 31.5, "buy1")))
    wait(2.6)
    sound "Story_Pebble"
    if not who then return end
    turnToCrate(who, x)
    wait(1.4)
    who.gesture "bow1"
    who.mutter("Thank you, sir. Come again!" "고맙습니다. 또 오세요!",
               "Exact change, as always!" "오늘도 딱 맞게 내셨네요!")
    return
end

meanwhile(playProp("apple", 35, 33, "trade1"))
if who then who.face "bottom_left" end      -- and sees nothing of it
wait(2.9)
sound "Story_Pebble"
if not who then return end
wait(0.4)
turnToCrate(who, x)
who.gesture "surprise1"
if isKnown then
    who.mutter("Missed him again." "또 놓쳤네.", "So polite, and so quick." "예의는 바른데 참 빨라.")
else
    who.mutter("I only blinked!" "눈만 한 번 깜빡했는데!",
               "That apple has turned to stone." "사과가 돌이 됐어.")
end
