-- Something lies beside the road of levels for the player each day. It glitters where somebody has it: they pass it on, and the last one hands it over.
local clock = require "clock"
local events = require "events"
local rewards = require "rewards"
local scenery = require "scenery"

local FINDS = 38000         -- and the day of the week: rows of tables/TableRewardGroup.txt
local OPENS = { [4] = 108, [6] = 103 }      -- rows of tables/TableSystemUnlock.txt, for what some days bring; for who can't use that yet there are coins
local FOUND = "Road_Found"  -- a note of the player's: the day of the last find
local STOPS = 3             -- who have it, one after the other
local REACH = 110           -- so far beside its middle a finger still means it

local finds = {}
local way = {}              -- where it is, and where it goes from there: see scenery.homes

--- Whether today's is still to be found.
function finds.isWaiting() return PlayerNotesExport.Get(FOUND, "") ~= clock.today() end

--- Sees to it that it is in view: between two heights of the land, and so near the road.
function finds.bring(land, bottom, top, side)
    local home = way[1]
    if home and home.y > bottom and home.y < top and math.abs(home.x) < side then return end
    way = scenery.homes(land, bottom, top, side, #way > 0 and #way or STOPS)
end

--- Where it is, with "who" has it; nil when it was found.
function finds.place() return finds.isWaiting() and way[1] or nil end

--- The same if a point of the land is meant by a finger there.
function finds.at(point)
    local home = finds.place()
    if home and (point.x - home.x) ^ 2 + (point.y - home.y) ^ 2 < REACH ^ 2 then return home end
end

--- What they say who have it, and whether they hand it over. Otherwise the next ones have it now.
function finds.ask()
    local words = "Road_Find_" .. clock.weekday(0)
    if #way == 1 then return words, true end
    table.remove(way, 1)
    return words .. "_" .. STOPS - #way, false
end

--- Gives the player what the day brings, or coins for what they can't use yet.
function finds.take()
    local day, items = clock.weekday(0), {}
    local group = FINDS + (OPENS[day] and not SystemUnlockExport.CheckOutLevelGuide(OPENS[day]) and 0 or day)
    way = {}
    PlayerNotesExport.Set(FOUND, clock.today())
    LuaRewardExport.ReqLevelReward(group, {}, true)
    LuaRewardExport.GetRewardGroupInfo(group, items)
    rewards.showItems(items, nil, "Road_Find_Title")
    events.raise("RoadFound")
end

return finds
