-- The lighthouse answers, once it has a light.
local who = whoComes({25, 37, 25, 36, 25, 40}, pibbo, tobble, quenby)
if statics.CheckCompleteMission "AREA02_LIGHT" then
    if who then who.gesture "wave1" end
    wait(1)
    playProp("wink", 21.8, 38.2, "wink2") {DetailPosition = "0,109,0"}
    if not who then return end
    who.gesture "happy1"
    who.mutter("It winked at me!" "나한테 윙크했어!", "It knows me!" "날 알아보나 봐!")
    if not statics.CheckActorEnabled(pipwick.id) then return end
    pipwick.gesture "wave1"
    return pipwick.mutter("That was me." "그거 저였어요.", "I pressed the button." "제가 단추를 눌렀어요.")
end
local function gull(animation) return playProp("gull", 21.8, 38.2, animation) {DetailPosition = "0,132,0"} end
gull "land1"
if who then
    who.gesture "wave1"
    together(gull "idle1", who.mutter("So you're the keeper!" "네가 등대지기였구나!",
                                      "Any light up there? No?" "거기 불 있어? 없구나."))
end
gull "away1"
