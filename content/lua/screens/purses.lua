-- What the player has, on all panels with an "interface/Purse". The counters show what the record says, less what is still to come:
--
--     self.purse = purses.of(self)         -- in "loaded"
--     self.purse:open { Coins = 40 }       -- in "opened": 40 of the player's coins have not arrived yet
--     self.purse:take("Coins", 10)
--
-- A panel with a function "heartsChanged" hears every second how the hearts stand, as PlayerHeartExport.UpdateHeart tells it.
local clock = require "clock"
local events = require "events"
local popups = require "popups"
local texts = require "texts"
local views = require "views"

local purses = {}

local ARRIVES = 10003       -- in tables/CommonEffectConfig.txt
local ITEMS = { Coins = 1, Stars = 3 }      -- in tables/ItemBase.txt
local MINUTES_UNTIL_HOURS = 100
local SOUNDS = { Coins = "Coin", Stars = "Star3", Hearts = "Heart" }

local Purse = {}
Purse.__index = Purse

local all = {}              -- by panel
local ticks = false         -- the hearts' clocks run

--- Lets the clocks go on as long as anybody can see one.
local function tick()
    ticks = false
    for panel, purse in pairs(all) do
        if panel.isOpen then
            purse:updateHearts()
            ticks = true
        end
    end
    if ticks then clock.after(1, tick) end
end

--- What the player has of coins and stars.
function purses.owned()
    local player = {}
    LuaGamePlayExport.GetPlayerData(player)
    return { Coins = player.Money or 0, Stars = player.Star or 0 }
end

--- The hearts, with those that have grown by now: see PlayerHeartExport.UpdateHeart.
function purses.hearts()
    local hearts = {}
    PlayerHeartExport.UpdateHeart(hearts)
    return hearts
end

--- Minutes and seconds, or hours and minutes.
function purses.time(seconds)
    seconds = math.ceil(seconds)
    local minutes = math.floor(seconds / 60)
    if minutes >= 60 then return string.format("%d:%02d h", math.floor(minutes / 60), minutes % 60) end
    return string.format("%d:%02d", minutes, seconds % 60)
end

--- The same in words, for sentences: "47 minutes".
function purses.wait(seconds)
    local minutes = math.ceil(seconds / 60)
    if minutes <= 1 then return texts.of("Time_Minute") end
    if minutes < MINUTES_UNTIL_HOURS then return texts.of("Time_Minutes", { minutes = minutes }) end
    return texts.of("Time_Hours", { hours = math.floor(minutes / 60 + 0.5) })
end

function purses.of(panel)
    local purse = setmetatable({ panel = panel, view = views.of(panel:find("Purse")), coming = {}, hearts = 0 }, Purse)
    purse.view:listen("Hearts", "OnClick", function() events.raise("OpenHearts") end)
    for kind, item in pairs(ITEMS) do purse.view:listen(kind, "OnClick", function() purse:explain(kind, item) end) end
    all[panel] = purse
    return purse
end

--- @param coming What of the player's coins and stars is still on its way to the counters.
--- @param hearts So many are shown besides those that are there: what a level has taken may still come back. nil for none.
function Purse:open(coming, hearts)
    self.coming, self.hearts = coming or {}, hearts or 0
    self:update()
    if ticks then return end
    ticks = true
    clock.after(1, tick)
end

--- So many have arrived.
function Purse:take(kind, count)
    self.coming[kind] = math.max(0, (self.coming[kind] or 0) - count)
    self:update()
    local icon = self:icon(kind)
    UITweenScaleExport.Play(icon, true, true)
    if self.coming[kind] == 0 then UIEffectExport.PlayByID(icon, ARRIVES, 0, false, "") end
    SoundEngineAudioServiceExport.Play(SOUNDS[kind])
end

--- Tells what coins and stars are for.
function Purse:explain(kind, item)
    local info = {}
    LuaGamePlayExport.GetQmItemInfo(item, info)
    popups.tip(self:icon(kind), info.Des)
end

--- The window id of a counter's picture.
function Purse:icon(kind)
    return self.view:find(kind .. "/Icon")
end

function Purse:update()
    local owned = purses.owned()
    for kind, count in pairs(owned) do self.view:text(kind .. "/Amount", count - (self.coming[kind] or 0)) end
    self:updateHearts()
end

function Purse:updateHearts()
    local hearts = purses.hearts()
    hearts.heart = math.min(hearts.heart + self.hearts, math.max(hearts.heart, hearts.heart_max_count))
    self.view:picture("Hearts/Icon", hearts.isInfinity and "heart_endless" or "heart")
    self.view:show("Hearts/Icon/Count", not hearts.isInfinity)
    self.view:text("Hearts/Icon/Count", hearts.heart)
    local isFull = hearts.heart >= hearts.heart_max_count
    self.view:text("Hearts/Amount", hearts.isInfinity and purses.time(hearts.infinityTime) or isFull and texts.of("Hearts_Full") or purses.time(hearts.timeRecoverNext))
    if self.panel.heartsChanged then self.panel:heartsChanged(hearts) end
end

local function updateAll()
    for panel, purse in pairs(all) do
        if panel.isOpen then purse:update() end
    end
end

for _, change in ipairs { "OnNotifyMoneyChanged", "OnNotifyStarChanged", "OnNotifyHeartChanged", "OnNotifyRefreshAll", "UpdateBuffs" } do events.on(change, updateAll) end

return purses
