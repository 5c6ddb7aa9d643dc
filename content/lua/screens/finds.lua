-- Something lies beside the road of levels for the player each day, and once more with each new stretch that they have come. It glitters where somebody has it, who hands it over.
local clock = require "clock"
local events = require "events"
local rewards = require "rewards"
local scenery = require "scenery"
local texts = require "texts"

local FINDS = 38000         -- and the day of the week: rows of tables/TableRewardGroup.txt
local WELCOMES = 38010      -- and the number of a ground, for who comes there first
local OPENS = { [4] = 108, [6] = 103 }      -- rows of tables/TableSystemUnlock.txt, for what some days bring; there are coins for who can't use that yet, or has only just been given some
local FOUND = "Road_Found"  -- a note of the player's: the day of the last find
local HOME = "Road_Trail"   -- another one: a day, who has it then, and where they live
local FAR = "Road_Far"      -- and how far the player had come at the last find
local STRETCH = 5           -- levels from one to the next on the same day
local REACH, OVER = 190, 70 -- so far from the point over its place a finger still means it, or the sign above

local finds = {}
local isAnnounced

--- Whether something is still to be found.
function finds.isWaiting()
    local far, reached = tonumber(PlayerNotesExport.Get(FAR, "")), GameLevelExport.GetReachedIndex()
    return PlayerNotesExport.Get(FOUND, "") ~= clock.today() or reached >= (far or reached) + STRETCH
end

--- Says to whoever has never found anything yet that it is there.
--- @param say Called with what there is to say.
function finds.announce(say)
    if isAnnounced or PlayerNotesExport.Get(FOUND, "") ~= "" then return end
    isAnnounced = true
    say("Road_Lies")
end

--- Where it is, with "who" has it; nil when it was found.
function finds.place()
    local day, who, x, y = PlayerNotesExport.Get(HOME, ""):match("^(%S+) (%a+) (%S+) (%S+)")
    if finds.isWaiting() and day == clock.today() then return { who = who, x = tonumber(x), y = tonumber(y) } end
end

--- Sees to it that whoever has it is in view: between two heights of the land, and so near the road.
function finds.bring(land, bottom, top, side)
    if not finds.isWaiting() then return end
    local home = finds.place()
    if home and math.abs(home.x) < side and home.y > bottom and home.y < top then return end
    home = scenery.home(land, bottom, top, side)
    if home then PlayerNotesExport.Set(HOME, ("%s %s %d %d"):format(clock.today(), home.who, math.floor(home.x), math.floor(home.y))) end
end

--- The same if a point of the land is meant by a finger there.
function finds.at(point)
    local home = finds.place()
    if home and (point.x - home.x) ^ 2 + (point.y - home.y - OVER) ^ 2 < REACH ^ 2 then return home end
end

--- What somebody says who hands it over: some can't say what all others do.
function finds.words(who)
    local words = "Road_Find_" .. clock.weekday(0)
    local own = words .. "_" .. who
    return texts.of(own) ~= own and own or words
end

local function itemsOf(group)
    local items = {}
    LuaRewardExport.GetRewardGroupInfo(group, items)
    return items
end

--- The reward group of a ground, else that of the day, or the one with coins for who can't use what it brings.
local function groupOf(ground)
    if ground then return WELCOMES + ground end
    local day = clock.weekday(0)
    local opens = OPENS[day] and tonumber(SystemUnlockExport.GetInsideUnlockLevelName(OPENS[day]))
    return FINDS + (opens and GameLevelExport.GetReachedIndex() < opens + STRETCH and 0 or day)
end

--- Of today's find, or of what waits on a ground.
function finds.picture(ground) return LuaGamePlayExport.GetItemPicture(itemsOf(groupOf(ground))[1].item_id) end

--- It is the player's at once, whatever they do next. Returns what shows it to them and says what it is for; its argument is called when they have seen it.
local function give(ground, title)
    local things, group = {}, groupOf(ground)
    LuaRewardExport.ReqLevelReward(group, {}, true)         -- first, so that a twin of what they have is known as one
    for i, item in ipairs(itemsOf(group)) do
        things[i] = rewards.of(item.item_id, item.count)
        local use = "Road_Use_" .. item.item_id
        if things[i].isFurniture and texts.of(use) == use then use = "Road_Use_Home" end
        if texts.of(use) ~= use then things[i].name = texts.of(use, { name = things[i].name }) end
    end
    return function(seen) rewards.show(things, seen, title) end
end

--- Gives the player what the day brings. Returns what shows it.
function finds.take()
    local show = give(nil, "Road_Find_Title")
    PlayerNotesExport.Set(FOUND, clock.today())
    PlayerNotesExport.Set(FAR, tostring(GameLevelExport.GetReachedIndex()))
    PlayerNotesExport.Set(HOME, "")
    events.raise("RoadFound")
    return show
end

--- Gives the player what has waited on a ground. Returns what shows it.
function finds.welcome(ground) return give(ground, "Road_Welcome") end

return finds
