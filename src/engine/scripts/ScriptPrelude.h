#pragma once

#include <string_view>

// What scripts have beyond the language's own libraries, and what stands in for some of theirs: `load` takes no
// compiled code, which could break out. The instruction limit doesn't reach finalisers, nor what runs while the limit
// itself raises its error, so those come later here or not at all. Neither does it reach into the libraries' functions,
// so what could go on for ever inside one of them is refused, or written in the language itself.
inline constexpr std::string_view PRELUDE = R"lua(
local load, setmetatable, next, rawget, type, error, pcall = load, setmetatable, next, rawget, type, error, pcall
local create, resume = coroutine.create, coroutine.resume

function _G.load(source, name, _, ...) return load(source, name, "t", ...) end

function _G.setmetatable(table, meta)
    if type(meta) == "table" and rawget(meta, "__gc") ~= nil then error("there is no __gc here", 2) end
    return setmetatable(table, meta)
end

function _G.xpcall(call, handler, ...)
    local function finish(good, ...)
        if good then return true, ... end
        return false, handler(...)
    end
    return finish(pcall(call, ...))
end

function coroutine.wrap(call)
    local thread = create(call)
    local function finish(good, ...)
        if good then return ... end
        error(..., 0)
    end
    return function(...) return finish(resume(thread, ...)) end
end

-- A match may try every way to share a text out among the pattern's repetitions.
local gsub, select, max, min = string.gsub, select, math.max, math.min
local function countSteps(text, pattern)
    local _, repetitions = gsub(pattern, "[-+*?]", "")
    local _, pairs = gsub(pattern, "%%b", "")
    local steps = #text
    for i = 2, min(repetitions + pairs, 30) + 1 do steps = steps * #text / i end
    return max(steps, #text * #pattern)
end
for _, name in ipairs{"find", "match", "gmatch", "gsub"} do
    local call = string[name]
    string[name] = function(text, pattern, ...)
        if type(text) == "string" and type(pattern) == "string" and countSteps(text, pattern) > 2e8 then
            error("this pattern has too many repetitions for so long a text", 2)
        end
        return call(text, pattern, ...)
    end
end

local rep = string.rep
function string.rep(text, count, between)
    if text == "" and (between or "") == "" then return "" end
    return rep(text, count, between)
end

function table.move(from, first, last, place, to)
    to = to or from
    if place > first then
        for i = last - first, 0, -1 do to[place + i] = from[first + i] end
    else
        for i = 0, last - first do to[place + i] = from[first + i] end
    end
    return to
end

function table.insert(list, ...)
    local last, count = #list + 1, select("#", ...)
    if count == 1 then
        list[last] = ...
        return
    end
    local place, value = ...
    if count ~= 2 then error("wrong number of arguments to 'insert'", 2) end
    if place < 1 or place > last then error("bad argument #2 to 'insert' (position out of bounds)", 2) end
    for i = last, place + 1, -1 do list[i] = list[i - 1] end
    list[place] = value
end

function table.remove(list, place)
    local last = #list
    place = place or last
    if place ~= last and (place < 1 or place > last + 1) then
        error("bad argument #2 to 'remove' (position out of bounds)", 2)
    end
    local value = list[place]
    for i = place, last - 1 do list[i] = list[i + 1] end
    list[max(place, last)] = nil
    return value
end

local metas = setmetatable({}, {__mode = "k"})

function _G.next(table, key)
    local meta = metas[table]
    if meta then return meta.next(key) end
    return next(table, key)
end

function _G.OrderedTable()
    local count, keys, values, places = 0, {}, {}, {}      -- a removed key keeps its place, for loops that stand there
    local meta = {keys, values, __index = values, __metatable = "ordered"}
    function meta.__newindex(_, key, value)
        if value ~= nil and values[key] == nil then
            if places[key] then keys[places[key]] = false end
            count = count + 1
            places[key], keys[count] = count, key
        end
        values[key] = value
    end
    function meta.next(key)
        for place = (key == nil and 0 or places[key]) + 1, count do
            local value = values[keys[place]]
            if value ~= nil then return keys[place], value end
        end
    end
    function meta.__pairs(table) return function(_, key) return meta.next(key) end, table end
    function meta.__len() return #values end
    local table = setmetatable({}, meta)
    metas[table] = meta
    return table
end

bit32 = {}
local function word(value) return value & 0xffffffff end
function bit32.band(first, ...)
    for _, value in ipairs{...} do first = first & value end
    return word(first)
end
function bit32.bor(first, ...)
    for _, value in ipairs{...} do first = first | value end
    return word(first)
end
function bit32.bxor(first, ...)
    for _, value in ipairs{...} do first = first ~ value end
    return word(first)
end
function bit32.bnot(value) return word(~value) end
function bit32.lshift(value, count) return word(word(value) << count) end
function bit32.rshift(value, count) return word(word(value) >> count) end

return metas
)lua";
