-- Whoever has lost a level for the first time is offered something kind: after the defeat, and in the garden for as long as it is left.
local activities = require "activities"
local events = require "events"
local host = require "host"
local packs = require "packs"
local panels = require "panels"
local purses = require "purses"

local comfort = {}

local Comfort = panels.dialog { name = "Comfort" }

local function pack() return packs.named(LuaGamePlayExport.FailGiftProductId()) end

--- To be called when the player has lost a level. Returns the pack to offer right there, the first time; otherwise nil.
function comfort.afterDefeat()
    local isOffered = LuaGamePlayExport.IsFirstLevelFail()
    LuaGamePlayExport.FirstLevelFail()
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
    isThere = function() return packs.isLeft(pack()) end,
})

events.on("PacksChanged", function()
    if Comfort.isOpen and not packs.isLeft(pack()) then Comfort:close() end
end)

return comfort
