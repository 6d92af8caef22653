-- The weather of a feast, as long as the story leaves the sky alone. The town's one night stays a night.
local function timeOfDay()
    local isNight = statics.CheckCompleteMission("AREA02_LIGHT") and not statics.CheckCompleteMission("AREA02_FINISHED")
    return isNight and "night" or "day"
end

-- Only the story brings rain. Any other weather is that of a feast whose days are over.
function feastWeather(name)
    local now = statics.GetCurrentWeather()
    if now ~= "rain" and now ~= name then weather(name, timeOfDay()) end
    wait(0)
end

function endFeastWeather(name)
    if statics.GetCurrentWeather() == name then weather("fine", timeOfDay()) end
    wait(0)
end
