-- Where the garden's next wish will come true, each star that was won for it prepares something: a small model of what comes, stakes and a string, the first earth, boards. Somebody is at work there when the player comes.

local STEPS = { "Plan", "Marks", "Soil", "Boards" }
local CLEARED = 2       -- with this one the weeds are gone
local DIGS, HAMMERS = 390, 391          -- rows of tables/AIGroup.txt
local BESIDE, BEHIND = 0.55, 1.6        -- from the middle to who works there: all that is prepared lies before them

-- By the wish: the middle of that place, the old thing there whose weeds go, who works there, and how; and where they stand when the old thing leaves less room.
local PLACES = {
    [10011] = { x = -12.4, z = -12.1, old = "Swing_Old", who = "Bruno", does = HAMMERS },
    [10012] = { x = -12.2, z = -2.9, old = "AppleTree_Old", who = "Basil", does = DIGS },
    [10013] = { x = -5.3, z = -13.6, who = "Bruno", does = HAMMERS, behind = 0.9 },
    [10014] = { x = 12.6, z = -2.3, old = "Hives_Old", who = "Finn", does = HAMMERS },
    [10015] = { x = 7, z = -12.4, old = "Vegetables_Old", who = "Olive", does = DIGS },
    [10016] = { x = 11.2, z = -11.6, old = "Pavilion_Old", who = "Bruno", does = HAMMERS, behind = 1.1 },
    [10017] = { x = 3.4, z = -11.8, old = "Lanterns_Old", who = "Finn", does = HAMMERS },
    [10018] = { x = 3.2, z = -13.2, old = "NightLights_Old", who = "Basil", does = DIGS },
    [20002] = { x = 4.5, z = -2.5, who = "Bruno", does = HAMMERS },
    [20003] = { x = -11.8, z = -2.2, who = "Finn", does = DIGS },
    [20004] = { x = 5, z = -2.1, old = "Rafts_Old", who = "Basil", does = DIGS },
    [20005] = { x = 11.4, z = 1.3, old = "LightTower_Old", who = "Finn", does = HAMMERS, behind = 1.1 },
}

local groundwork = {}

local shown             -- the wish whose place it is

local function path(number) return "Groundwork/" .. STEPS[number] end

local function clear(place, isClear)
    if place and place.old then GardenExport.ShowThing(place.old .. "/Look/Weeds", not isClear) end
end

--- What the first stars have prepared stands there as if it had never been away.
function groundwork.show(wish, count)
    local place = PLACES[wish]
    if shown ~= wish then clear(PLACES[shown], false) end
    shown = wish
    if place then GardenExport.MoveThing("Groundwork", place.x, place.z) end       -- before it is there: nobody finds a place in its middle
    GardenExport.ShowThing("Groundwork", place ~= nil)
    if not place then return end
    for other in pairs(PLACES) do GardenExport.ShowThing("Groundwork/Plan/Model/" .. other, other == wish) end
    for number in ipairs(STEPS) do GardenExport.ShowThing(path(number), number <= count) end
    clear(place, count >= CLEARED)
end

--- Somebody is at work when the screen is uncovered.
function groundwork.call(wish)
    local place = PLACES[wish]
    if place then AgentExport.BringToWork(place.who, place.does, place.x + BESIDE, place.z + (place.behind or BEHIND)) end
end

--- The camera comes near for so many seconds. Tells whether there is such a place.
function groundwork.look(seconds)
    if PLACES[shown] then GardenExport.LookAtThing("Groundwork", seconds) end
    return PLACES[shown] ~= nil
end

--- What is said about it; some places have no weeds that could go.
function groundwork.words(count)
    return "Groundwork_" .. count .. "_" .. (count == CLEARED and not PLACES[shown].old and "Bare" or shown % 2)
end

--- What calls a player to the garden who has just won one of so many stars.
function groundwork.promise(wish, count)
    local place = PLACES[wish]
    if not place or count > #STEPS then return "Groundwork_Look" end
    return "Groundwork_Look_" .. (count == CLEARED and not place.old and "Bare" or count)
end

--- What so many stars have prepared comes before the player's eyes.
function groundwork.bring(count)
    for number = 1, math.min(count, #STEPS) do GardenExport.DropThing(path(number)) end
    clear(PLACES[shown], count >= CLEARED)
end

--- The work begins, or the player is away. Weeds that are gone don't come back for that.
function groundwork.leave()
    shown = nil
    GardenExport.ShowThing("Groundwork", false)
end

return groundwork
