-- What people leave at the home's door while the player is away.
local activities = require "activities"
local clock = require "clock"
local events = require "events"
local panels = require "panels"
local places = require "places"
local purses = require "purses"
local rewards = require "rewards"
local texts = require "texts"

local SECONDS_UNTIL_RETRY = 4
local SECONDS_TO_FILL = 11 * 3600       -- see server/features/Income.cs

local Basket = panels.dialog { name = "DoorBasket" }

local things = {}       -- what the server will give: a list of ItemId and ItemNum
local nextTime = 0      -- Unix time at which there is something, or more of it
local asking

local function ask()
    clock.cancel(asking)
    if PopularityExport.IsUnlockHangUpSystem() then HangUpExport.RequestHangUpData() end
end

places.entered(function(place)
    if place == "Garden" then ask() end
end)

local function secondsLeft() return nextTime - TimeExport.GetCurrentTimestamp() end

--- Seconds until nothing more has room in it.
local function secondsToFull() return secondsLeft() + SECONDS_TO_FILL end

--- Notes what is there. Of an empty basket, it asks again as soon as there can be something.
local function note(now, time)
    things, nextTime = now, time
    clock.cancel(asking)
    if #things == 0 and secondsLeft() > 0 then asking = clock.after(secondsLeft() + 1, ask) end
end

events.on("HangUpReq", function(told, time)
    note(told, time)
    if Basket.isOpen then Basket:update() end
end)
events.on("HomeRedDotReq", activities.update)

function Basket:opened()
    ask()       -- it fills while the player does other things
    self:update()
end

function Basket:update()
    self:each("Sheet/Things/Thing", things, function(view, thing)
        view:picture("Icon", LuaGamePlayExport.GetItemIcon(thing.ItemId))
        view:text("Count", rewards.amount(thing.ItemId, thing.ItemNum))
    end)
    self:show("Sheet/Things", #things > 0)
    self:show("Sheet/Basket/Rays", #things > 0)
    self:show("Sheet/Basket/Picture/Fruit", #things > 0)
    self:enable("Sheet/Take", true)
    self:text("Sheet/Take/Label", #things > 0 and "Basket_Take" or "OK")
    self:glint("Sheet/Take", #things > 0)
    self:tell()
end

function Basket:tell()
    clock.cancel(self.ticking)
    if #things > 0 then
        self:text("Sheet/Words", secondsToFull() > 0 and texts.of("Basket_Filling", { time = purses.wait(secondsToFull()) }) or "Basket_Full")
    else
        self:text("Sheet/Words", secondsLeft() > 0 and texts.of("Basket_Empty", { time = purses.wait(secondsLeft()) }) or "Basket_Soon")
    end
    self.ticking = clock.after(1, function() self:tell() end)
end

function Basket:closed() clock.cancel(self.ticking) end

Basket.clicks = { ["Sheet/Take"] = function(self)
    if #things == 0 then return self:close() end
    self:enable("Sheet/Take", false)
    HangUpExport.ReceiveRewards()
    clock.after(SECONDS_UNTIL_RETRY, function()
        if self.isOpen then self:enable("Sheet/Take", true) end
    end)
end }

--- The server has given it. Whoever has closed the basket meanwhile gets it all the same.
events.on("ReceiveRewards", function(time)
    local given = {}
    for i, thing in ipairs(things) do
        HangUpExport.Award(thing.ItemNum, thing.ItemId)
        given[i] = { item_id = thing.ItemId, count = thing.ItemNum }
    end
    note({}, time)
    activities.update()
    if not Basket.isOpen then return end
    Basket:close()
    rewards.showItems(given, nil, texts.of("Basket_Thanks"))
end)

activities.add(activities.INCOME, {
    open = function() Basket:open() end,
    hasNews = function() return #things > 0 end,
    progress = function() return #things > 0 and secondsToFull() <= 0 and texts.of("Hearts_Full") or "" end,
    isThere = PopularityExport.IsUnlockHangUpSystem,
})

return Basket
