-- The things that are hidden in the gardens: the way into their levels, their gifts, and a panel that shows what has been found.
local activities = require "activities"
local clock = require "clock"
local events = require "events"
local panels = require "panels"
local rewards = require "rewards"
local start = require "start"
local texts = require "texts"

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
        local shade = egg.isFound and UIImageExport.DisableOneSingleColor or UIImageExport.EnableOneSingleColor
        shade(view:find("Picture"))
        view:text("Name", egg.isFound and "Egg_" .. egg.id or "? ? ?")
        view:text("Riddle", (egg.isFound or egg.isThere) and "Egg_" .. egg.id .. "_Riddle" or "Eggs_Later")
        view:show("Found", egg.isFound)
    end)
    self:text("Sheet/Words", isReady and "Eggs_Present" or found == #eggs and "Eggs_Done" or "Eggs_Hint")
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

--- Its story is over. The gift comes once, however often somebody sees the end.
events.on("EasterEggsOpenReward", function(id, group)
    for _, egg in ipairs(all()) do
        if egg.id == id and egg.isFound then return end
    end
    local counts, things = {}, {}
    LuaRewardExport.ReqEasterEggsReward(id, group, counts)
    for i, gift in ipairs(GameLevelExport.GetEggReward(id).Reward) do things[i] = rewards.of(gift.Prop, counts[i]) end
    rewards.show(things, function() events.raise("EggsChanged") end, "Eggs_Gift")      -- at once, before anything else opens by itself
end)

activities.add(activities.HIDDEN, { open = function() Eggs:open() end, isThere = Eggs.isNeeded, hasNews = Eggs.isReady })
events.on("EggsChanged", activities.update)

return Eggs
