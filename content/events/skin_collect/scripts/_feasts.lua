-- The weather of a feast, as long as the story leaves the sky alone. The town's one night stays a night.
local function timeOfDay()
    local isNight = statics.CheckCompleteMission("AREA02_LIGHT") and not statics.CheckCompleteMission("AREA02_FINISHED")
    return isNight and "night" or "day"
end

local function changeWeather(from, to)
    if statics.GetCurrentWeather() == from then weather(to, timeOfDay()) end
    wait(0)
end

function feastWeather(name) changeWeather("fine", name) end
function endFeastWeather(name) changeWeather(name, "fine") end
