-- Two look at the sea, and only one of them thinks.
local function gull(animation) return playProp("gull", 25.6, 35.6, animation) {DetailPosition = "0,30,0"} end
local captain = statics.GetCharacterCurrentPosById(ferrow.id)
local isCaptainHere = statics.CheckActorEnabled(ferrow.id) and captain.x == 26 and captain.y == 34
local who = not isCaptainHere and whoComes({27, 35, 25, 33, 25, 34}, quenby, tobble, pibbo)
gull "land1"
if isCaptainHere then
    meanwhile(gull "idle1")
    ferrow.mutter("Rain by evening." "저녁엔 비가 오겠군.", "Fog. I can smell it." "안개 냄새가 나는군.")
    ferrow.mutter("He agrees." "저 녀석도 그렇다는군.", "He always says that." "저 녀석은 늘 저 소리지.")
elseif who then
    meanwhile(gull "idle1")
    who.muse()
    who.gesture "surprise1"
end
gull "away1"
