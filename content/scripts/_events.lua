-- How a script's steps become the table of actions that the game plays (src/world/script/ScriptEvent.h).
--
-- Whatever a script calls is a step, and steps play one after another. A step is one action, or holds other steps.
-- Nothing plays while the script runs: it only writes its steps down.

ScriptSet = {}

local steps = {}

-- A table after a step sets parameters of its action: pibbo.walk(30, 28) {Speed = 500}
local Step = {}
function Step.__call(step, parameters)
    if type(parameters) ~= "table" or not step.kind then error("only a single action takes a table of parameters", 2) end
    for key, value in pairs(parameters) do step.parameters[key] = value end
    return step
end

local function add(step)
    steps[#steps + 1] = setmetatable(step, Step)
    return step
end

-- Any kind of src/world/script/actions/, with its own parameters.
function action(kind, parameters)
    return add {kind = kind, parameters = parameters or {}}
end

-- An action for which the talk box stays open.
local function aside(kind, parameters)
    return add {kind = kind, parameters = parameters, keepsTalk = true}
end

local function line(speaker, animation, text)
    local step = aside("TalkBox", {ActorName = speaker, ContentsName = text})
    step.speaker, step.animation, step.talks = speaker, animation, true
    return step
end

-- The parts have written themselves down already, and move into the group.
local function group(order, ...)
    local whole = {order = order, ...}
    local keepsTalk = true
    for index = 1, select("#", ...) do
        local part, place = whole[index], #steps
        while place > 0 and steps[place] ~= part do place = place - 1 end
        if place == 0 then error("part " .. index .. " is no step", 2) end
        table.remove(steps, place)
        keepsTalk = keepsTalk and part.keepsTalk
        whole.talks = whole.talks or part.talks
    end
    whole.keepsTalk = keepsTalk or whole.talks or order == "meanwhile"
    return add(whole)
end

function together(...) return group("together", ...) end    -- at the same time; goes on when all have ended
function inTurn(...) return group("inTurn", ...) end        -- one after another, as a part of a group
function meanwhile(...) return group("meanwhile", ...) end  -- one after another, while the script goes on

-- Everybody keeps his place in the talk box from his first line until it closes. 0 to 4 are on the left.
local SEATS = {0, 5, 1, 6, 2, 7, 3, 8, 4, 9}

local function portraits(speakers, step)
    if not speakers[step.speaker] then
        speakers[#speakers + 1] = step.speaker
        speakers[step.speaker] = SEATS[#speakers]
    end
    local shown = {}
    for index, speaker in ipairs(speakers) do
        local speaks = speaker == step.speaker
        shown[index] = ("%s:%s:%s:%d"):format(speaker, speaks and step.animation or "idle1", speaks, speakers[speaker])
    end
    return table.concat(shown, ",")
end

function BeginEvent(name)
    steps = {}
end

function GetEvent(name)
    Events = OrderedTable()
    local count, speakers = 0, nil      -- speakers: while the talk box is open
    local lastLine = {}

    -- Each of these takes the ids to wait for, and gives those that the next step waits for.
    local function write(kind, parameters, after)
        count = count + 1
        Events[tostring(count)] = {eventFunctionName = kind, prevIds = after, events = parameters}
        return {count}
    end

    local function join(ids, more)
        return table.move(more, 1, #more, #ids + 1, {table.unpack(ids)})
    end

    local function endTalk(after)
        if not speakers then return after end
        speakers = nil
        return write("TalkBoxEnd", {}, join(after, lastLine))
    end

    local function writeStep(step, after, isAlongside)
        if not step.keepsTalk and not isAlongside then after = endTalk(after) end
        if step.kind == "TalkBoxEnd" then speakers = nil end
        if step.speaker then
            speakers = speakers or {}
            step.parameters.Motion = step.parameters.Motion or portraits(speakers, step)
            lastLine = write(step.kind, step.parameters, join(after, lastLine))    -- never two lines at once
            return lastLine
        end
        if step.kind then return write(step.kind, step.parameters, after) end

        local ends = (step.order == "together" and #step > 0) and {} or after
        for _, part in ipairs(step) do
            if step.order == "together" then ends = join(ends, writeStep(part, after, true))
            else ends = writeStep(part, ends, isAlongside or step.order == "meanwhile") end
        end
        return step.order == "meanwhile" and after or ends
    end

    local after = {}
    for _, step in ipairs(steps) do after = writeStep(step, after) end
    endTalk(after)
    return Events
end

function EndEvent()
    steps, Events = {}, nil
end
