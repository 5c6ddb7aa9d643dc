-- Whoever has lost a level for the first time is offered something kind: after the defeat, and in the garden until the next level is won or the day is over.
local activities = require "activities"
local clock = require "clock"
local events = require "events"
local host = require "host"
local packs = require "packs"
local panels = require "panels"
local purses = require "purses"

local OFFERED = "Comfort"       -- a note of the player's: the day on which it is offered, or ""

local comfort = {}

local Comfort = panels.dialog { name = "Comfort" }

local function pack() return packs.named(LuaGamePlayExport.FailGiftProductId()) end

--- To be called when the player has lost a level. Returns the pack to offer right there, the first time; otherwise nil.
function comfort.afterDefeat()
    local isOffered = LuaGamePlayExport.IsFirstLevelFail()
    LuaGamePlayExport.FirstLevelFail()
    if isOffered then PlayerNotesExport.Set(OFFERED, clock.today()) end
    return isOffered and packs.isLeft(pack()) and pack() or nil
end

function comfort.buy() packs.buy(pack(), LuaGamePlayExport.FailActivityId()) end

function Comfort:loaded()
    self.purse = purses.of(self)
end

function Comfort:opened()
    self.purse:open()
    self:text("Sheet/Heading/Title", pack().GiftName)
    packs.show(self, "Sheet/Crate", pack())
    self:text("Sheet/Buy/Price/Amount", pack().Price)
    host.stand(self, "Idle_head2")
end

Comfort.clicks = { ["Sheet/Buy"] = comfort.buy }

activities.add(activities.DEFEAT, {
    open = function() Comfort:open() end,
    isThere = function() return PlayerNotesExport.Get(OFFERED, "") == clock.today() and packs.isLeft(pack()) end,
})

events.on("OnNotifyGameResult", function(result)
    if result.Result then PlayerNotesExport.Set(OFFERED, "") end
end)

events.on("PacksChanged", function()
    if Comfort.isOpen and not packs.isLeft(pack()) then Comfort:close() end
end)

return comfort
