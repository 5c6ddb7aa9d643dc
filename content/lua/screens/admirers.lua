-- Neighbours would love to see the player in something that lies in the wardrobe: a few of them at a time. Whoever then has seen it has a present.
local finery = require "finery"
local story = require "story"

local MOST = 4
local WANTED = "Wanted"         -- a note with the names of those things, as news.lua has them
local THANKED = "0"     -- in the note on the first word about a thing: nobody wants to see it again, though they have yet to say it
local PRESENTS, KINDS = 38020, 3        -- rows of tables/TableRewardGroup.txt, one of which is drawn where it is nothing to wear

local admirers = {}

--- The first word about a thing is that of who would love to see it.
local function key(name) return "News_Worn_" .. name .. "_1" end

local function wanted() return PlayerNotesExport.Get(WANTED, "") end

--- Who would love to see the thing of that name; nil when nobody would just now.
function admirers.of(name)
    if (" " .. wanted() .. " "):find(" " .. name .. " ", 1, true) then return (story.said(key(name))) end
end

--- Whoever sees on the player what they wanted to see has a present: the name of that thing, by theirs.
function admirers.pleased()
    local worn, pleased = {}, {}
    MakeUpExport.GetWornNames(worn)
    for _, both in pairs(worn) do
        local name = both:match("^%S+")
        local who = admirers.of(name)
        if who then pleased[who] = name end
    end
    return pleased
end

--- Others come up with something when somebody has seen theirs, and where they don't live. At home nobody new does: there all would seem to live nearby.
--- @param things Whether the player wears it, by the name of each thing.
function admirers.ask(things)
    local chosen, asking, others = {}, {}, {}
    local function add(name)
        local who = story.said(key(name))
        local isHere = not MakeUpExport.IsInGarden() or AgentExport.IsHere(who)
        if #chosen == MOST or who == "" or asking[who] or not isHere or PlayerNotesExport.Get(key(name), "") ~= "" then return end
        chosen[#chosen + 1], asking[who] = name, true
    end
    for name in wanted():gmatch("%S+") do
        if things[name] ~= nil then add(name) end
    end
    for name, isWorn in pairs(things) do
        if not isWorn and MakeUpExport.IsInGarden() then table.insert(others, math.random(#others + 1), name) end
    end
    for _, name in ipairs(others) do add(name) end
    PlayerNotesExport.Set(WANTED, table.concat(chosen, " "))
end

--- Somebody has seen what they wanted to see. The present is the player's at once; returns its reward group.
function admirers.thank(name)
    local left, group = {}, finery.draw((story.said(key(name)))) or PRESENTS + math.random(KINDS)
    for other in wanted():gmatch("%S+") do
        if other ~= name then left[#left + 1] = other end
    end
    PlayerNotesExport.Set(WANTED, table.concat(left, " "))
    if PlayerNotesExport.Get(key(name), "") == "" then PlayerNotesExport.Set(key(name), THANKED) end
    LuaRewardExport.ReqLevelReward(group, {}, true)
    return group
end

return admirers
