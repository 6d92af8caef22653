-- The words of the story; content/README.md lists them. `steps`, `aside` and `line` come from _events.lua.

local WALKING_SPEED, RUNNING_SPEED = 300, 560
local BUBBLE_SECONDS, CAMERA_SECONDS, FADE_SECONDS = 2.5, 1.2, 0.6
local TALK = {say = "talk1", happy = "happy1", sad = "sad1", surprised = "surprise1", greedy = "greedy1", cheer = "cheer1"}

local function cell(x, y)
    if type(x) ~= "number" or type(y) ~= "number" then error("a cell is two numbers", 3) end
    return x .. "," .. y
end

-- Characters

-- An object's id, or the cells of the way.
local function way(id, speed, ...)
    local parameters = {ActorName = id, AnimationName = "walk1", DestinationAnimationName = "idle1", Speed = speed}
    local places, cells = {...}, {}
    if type(places[1]) == "string" then
        parameters.DestinationObjectName = places[1]
    else
        for index = 1, math.max(#places, 1), 2 do cells[#cells + 1] = cell(places[index], places[index + 1]) end
        parameters.IndexGrid = table.concat(cells, "-")
    end
    return action("ActorMoving", parameters)
end

function actor(id)
    local self = {id = id}
    local function does(kind, parameters)
        parameters.ActorName = id
        return action(kind, parameters)
    end
    local function bubble(type, ...)
        return does("ActorBubble", {BubbleType = type, ContentsName = table.concat({...}, ","), Duration = BUBBLE_SECONDS})
    end

    for mood, animation in pairs(TALK) do
        self[mood] = function(text) return line(id, animation, text) end
    end
    function self.mutter(...) return bubble("Speech", ...) end
    function self.think(...) return bubble("Thought", ...) end
    function self.feel(...) return bubble("Emotion", ...) end

    function self.enter(x, y, direction) return does("ActorCreation", {IndexGrid = cell(x, y), Direction = direction}) end
    function self.leave() return does("ActorVisible", {Visible = 0}) end
    function self.reappear() return does("ActorVisible", {Visible = 1}) end
    function self.walk(...) return way(id, WALKING_SPEED, ...) end
    function self.run(...) return way(id, RUNNING_SPEED, ...) end
    function self.slide(x, y, seconds)      -- the action takes half the time that it is given
        return does("ActorForceMoving", {IndexGrid = cell(x, y), Time = 2 * seconds, AnimationName = "idle1"})
    end

    function self.act(animation, times)
        return does("ActorAnimation", {Animations = ("%s:%d:NONE,idle1:-1:NONE"):format(animation, times or 1)})
    end
    function self.gesture(animation, times) -- whoever is called away comes to rest all the same
        return does("ActorBubble", {ContentsName = "SKIP", AnimationName = animation, LoopCount = times or 1,
                                    DestinationAnimationName = "idle1"})
    end
    function self.keep(animation) return does("ActorAnimation", {AnimationName = animation}) end
    function self.face(direction) return does("ActorAnimation", {AnimationName = "idle1", Direction = direction}) end
    function self.wear(skin) return does("CharacterSkinChange", {SkinName = skin}) end
    function self.stay(x, y, direction, animation)
        return does("FixedActorStatus", {Fixed = 1, IndexGrid = cell(x, y), Direction = direction, AnimationName = animation})
    end
    function self.roam(x, y) return does("FixedActorStatus", {Fixed = 0, IndexGrid = cell(x, y)}) end

    return setmetatable(self, {__call = function(_, text) return self.say(text) end})
end

-- Stands there already, and is found there at the next visit. Whoever enters appears anew.
function stays(who, x, y, direction) return inTurn(who.roam(x, y), who.face(direction)) end

-- Small scenes at the things of a town

local cameLast      -- in this script, whose interpreter lives on between its runs

local function cellFor(who, cells)
    for index = 1, #cells, 2 do
        local x, y = cells[index], cells[index + 1]
        if statics.CanComeTo(who.id, x, y, steps.coming) then return x, y end
    end
end

-- The first of these people who can come walks to the first of the cells {x, y, x, y...} that suits him. Whoever came last
-- time lets the others go first. Gives who it is and his cell, or nothing when nobody can come. Several who are sent in a
-- row walk together.
function whoComes(cells, ...)
    steps.coming = steps.coming or {}
    for _, isLastTurn in ipairs {false, true} do
        for _, who in ipairs {...} do
            local isAsked = (who == cameLast) == isLastTurn and not steps.coming[who.id]
            local x, y = cellFor(who, isAsked and cells or {})
            if x then
                steps.coming[who.id], cameLast = {x = x, y = y}, who
                local before, walk = steps[#steps], who.walk(x, y)
                steps.walk = before and before == steps.walk and together(before, walk) or walk
                return who, x, y
            end
        end
    end
end

-- He introduces himself at the lighthouse. The stories of events can come before, and then do without him.
function hasMetPipwick() return statics.CheckCompleteStory("AREA02_LIGHT") end

function endTalk() return aside("TalkBoxEnd", {}) end
function wait(seconds) return action("DelayTime", {DelayTime = seconds}) end
function beat(seconds) return aside("DelayTime", {DelayTime = seconds or 0.5}) end

-- The camera

camera = {}

function camera.to(target, ...)
    local parameters, seconds = {Ease = "InOutSine"}, nil
    if type(target) == "number" then parameters.IndexGrid, seconds = cell(target, (...)), select(2, ...)
    else parameters.TargetName, seconds = target.id or target, ... end
    parameters.Duration = seconds or CAMERA_SECONDS
    return action("CameraMoving", parameters)
end

function camera.cut(...) return camera.to(...) {Duration = 0} end
function camera.zoom(ratio, seconds) return action("CameraZoom", {ZoomScale = ratio, Duration = seconds or CAMERA_SECONDS}) end
function camera.shake(seconds, strength) return aside("ShakeCamera", {Duration = seconds or 0.5, Strength = strength or 12}) end
function camera.home(x, y) return aside("EnteranceCameraPosition", {IndexGrid = cell(x, y)}) end
function fadeOut(text) return action("CameraFade", {FadeType = "Out", Duration = FADE_SECONDS, Text = text}) end
function fadeIn() return action("CameraFade", {FadeType = "In", Duration = FADE_SECONDS}) end

-- The town

local function building(kind, key, id, event, animation, result)
    return action(kind, {[key] = id, EventType = event, AnimationName = animation, CompleteAnimationName = result,
                         MinTimeSpace = key == "GroupName" and 0.2 or nil})
end

function build(id) return building("UpdateObject", "ObjectName", id, "Update", "Build_1", "Complete_1") end
function show(id, state) return building("UpdateObjectNow", "ObjectName", id, "Update", nil, state or "Idle_1") end
function remove(id) return building("UpdateObject", "ObjectName", id, "Remove", "Remove_1") end
function buildGroup(id) return building("UpdateObjectGroup", "GroupName", id, "Update", "Build_1", "Complete_1") end
function showGroup(id, state)
    return building("UpdateObjectGroupNow", "GroupName", id, "Update", nil, state or "Idle_1") {MinTimeSpace = 0}
end
function removeGroup(id) return building("UpdateObjectGroup", "GroupName", id, "Remove", "Remove_1") end
function choose(groupId) return action("SelectObjectSkin", {GroupId = groupId}) end
function toggle(id) return action("ToggleObject", {ObjectName = id}) end
function move(id, x, y, seconds)
    return action("ObjectForceMoving", {ObjectName = id, IndexGrid = cell(x, y), Time = seconds, AnimationName = "Idle_1"})
end
function openArea(number) return action("OpenArea", {AreaNumber = number}) end
function weather(name, time) return aside("UpdateWeather", {WeatherKey = name, TimeKey = time}) end

-- Props and effects of the bundle instance_objects. They go when the script ends.

function prop(name, x, y, animation)
    return action("DecoUpdater", {CustumeId = name, DecoName = name, IndexGrid = cell(x, y), AnimationName = animation or "idle1"})
end
function playProp(name, x, y, animation, times) return prop(name, x, y, animation) {LoopCount = times or 1} end
function moveProp(name, x, y, seconds) return action("DecoMoving", {CustumeId = name, IndexGrid = cell(x, y), Duration = seconds}) end
function removeProp(name) return action("DecoRemover", {CustumeIds = name}) end
function effect(name, x, y) return aside("ParticleUpdater", {CustumeId = name, ParticleName = name, IndexGrid = cell(x, y)}) end
function moveEffect(name, x, y, seconds) return action("ParticleMoving", {CustumeId = name, IndexGrid = cell(x, y), Duration = seconds}) end
function removeEffect(name) return aside("ParticleRemover", {CustumeIds = name}) end

-- Sound, and what lies over the map

local function inGroup(clip, group) return clip:find("@") and clip or clip .. "@" .. group end

function sound(clip) return aside("PlaySound", {SoundName = inGroup(clip, "sfx_ui")}) end
function music(clip) return aside("ChangeBGM", {SoundName = inGroup(clip, "bgm")}) end
function picture(name) return action("PictureEvent", {PictureName = name, DelayTime = 1}) end
function cutScene(bundle, name) return action("ShowCutScene", {AssetBundleName = bundle, AnimationName = name}) end
function aMomentLater() return action("PlayToWaitAMinute") end
function reward(missionId) return action("ShowPopup", {Name = "SubtitleMissionReward", MissionId = missionId}) end
function openMissions() return action("ShowPopup", {Name = "Mission"}) end
function openStage() return action("ShowPopup", {Name = "InGameReady"}) end
function announce(missionId)
    return inTurn(action("NextMissionPanelBegin", {MissionName = missionId}), wait(2),
                  action("NextMissionPanelEnd", {MissionName = missionId}))
end
