-- The things that are hidden in the gardens: the way into their levels, their gifts, and a panel that shows what has been found.
local clock = require "clock"
local events = require "events"
local layers = require "layers"
local panels = require "panels"
local places = require "places"
local rewards = require "rewards"
local start = require "start"
local texts = require "texts"

local SEEN, UNSEEN = { 1, 1, 1, 1 }, { 0.44, 0.34, 0.46, 1 }        -- red, green, blue, alpha: in the shade one still makes out what it is

local Eggs = panels.dialog { name = "Eggs" }

--- Those of the garden where the player is: see TaskExport.GetCurGardenEggs.
local function all()
    local eggs = {}
    TaskExport.GetCurGardenEggs(eggs)
    return eggs
end

local function count(eggs)
    local found = 0
    for _, egg in ipairs(eggs) do found = found + (egg.isFound and 1 or 0) end
    return found
end

--- The garden has something to say about them.
function Eggs.isNeeded() return TaskExport.CurrentSelectedGardenShowEggTips() end

--- How many can be found now: others come with the story.
function Eggs.left()
    local left = 0
    for _, egg in ipairs(all()) do left = left + (egg.isOpen and not egg.isFound and 1 or 0) end
    return left
end

--- All are found, and the garden's present waits.
function Eggs.isReady()
    local eggs = all()
    return #eggs > 0 and count(eggs) == #eggs and not TaskExport.IsCurGardenRewarded()
end

function Eggs:opened() self:update() end

function Eggs:update()
    local eggs = all()
    local found, isReady = count(eggs), self.isReady()
    self:text("Sheet/Count", texts.of("Eggs_Count", { found = found, total = #eggs }))
    self:each("Sheet/Things/Thing", eggs, function(view, egg)
        view:picture("Picture", "egg_" .. egg.id)
        UIWindowExport.SetColor(view:find("Picture"), table.unpack(egg.isFound and SEEN or UNSEEN))
        view:text("Name", egg.isFound and "Egg_" .. egg.id or "? ? ?")
        view:text("Riddle", (egg.isFound or egg.isOpen) and "Egg_" .. egg.id .. "_Riddle" or "Eggs_Later")
        view:show("Found", egg.isFound)
    end)
    self:text("Sheet/Words", isReady and "Eggs_Present" or found == #eggs and "Eggs_Done" or self.left() > 0 and "Eggs_Hint" or "Eggs_Wait")
    self:show("Sheet/Take", isReady)
    self:glint("Sheet/Take", isReady)
end

Eggs.clicks = { ["Sheet/Take"] = function(self)
    if not self.isReady() then return end
    local group, items = TaskExport.GetCurGardenReward(), {}
    LuaRewardExport.ReqCurGardenReward(group, {})
    LuaRewardExport.GetRewardGroupInfo(group, items)
    self:close()
    rewards.showItems(items, function() events.raise("EggsChanged") end, "Eggs_All")
end }

--- The camera would follow the main character; but the scene has something to show.
events.on("EasterEggsPlayCinematic", function()
    LuaGamePlayExport.ResetCameraInGarden()
    LuaGamePlayExport.DisableCameraInGarden()
end)

local coming        -- the level that the scene leads to

local function offer()
    local id = coming
    coming = nil
    if id and SceneManagerExport.GetProcedureName() == "Garden" then start:open(id) end
end

--- Its story leads to its level. That begins when the scene is over.
events.on("EasterEggsEnterLevel", function(_, id)
    coming = id
    if not GameCinematicExport.IsPlaying() then offer() end
end)

for _, ending in ipairs { "OnMainCinematicFinish", "OnMainCinematicStop" } do
    events.on(ending, function() clock.after(0, offer) end)
end

local FOUND = "Egg_Found"       -- a note of the player's: the day on which they last found something
local SOON, AGAIN = 8, 25       -- seconds until the player is shown the way, and until it happens once more
local OFTEN = 3                 -- each time that they come to the garden
local leading

--- Whoever has found nothing today and yesterday is shown the way to something.
local function lead(times)
    local last = PlayerNotesExport.Get(FOUND, "")
    if times == 0 or Eggs.left() == 0 or last == clock.today() or last == clock.yesterday() then return end
    local isShown = (layers.front("back") or {}).name == "Hall" and TaskExport.ShowWayToEgg()       -- nobody follows petals behind a panel
    leading = clock.after(isShown and AGAIN or SOON, function() lead(isShown and times - 1 or times) end)
end

places.entered(function(place)
    clock.cancel(leading)
    if place == "Garden" then leading = clock.after(SOON, function() lead(OFTEN) end) end
end)

--- Who comes by the map sees how a won one ends, too. A journey would come before it.
events.on("StartGardenTransition", function(from)
    if from == 0 then TaskExport.CheckEggCinematic() end
end)

--- Its story is over. The gift comes once, however often somebody sees the end.
events.on("EasterEggsOpenReward", function(id, group)
    for _, egg in ipairs(all()) do
        if egg.id == id and egg.isFound then return end
    end
    PlayerNotesExport.Set(FOUND, clock.today())
    local counts, gifts = {}, {}
    LuaRewardExport.ReqEasterEggsReward(id, group, counts)
    LuaRewardExport.GetRewardGroupInfo(group, gifts)
    for i, gift in ipairs(gifts) do gift.count = counts[i] end
    rewards.showItems(gifts, function() events.raise("EggsChanged") end, "Eggs_Gift")      -- at once, before anything else opens by itself
end)

--- Whoever comes back from a hidden level goes on along the road.
places.entered(function(place)
    if place == "Garden" then LuaGamePlayExport.ResetGamePlayLevel() end
end)

return Eggs
