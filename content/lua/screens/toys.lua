-- What flies over the heads of the dancers in the nights of nights.lua, until somebody sets it off:
--
--     self.toys = toys.of(self, function(i) end)       -- in "loaded"; hears which one the player touches
--     self.toys:bring(trick, function() end)           -- hears whenever all are gone; then new ones come
--     self.toys:finish()           -- in the end; and toys:stop in "closed"
local clock = require "clock"
local sights = require "sights"

local toys = {}

local COUNT = 5
local COMES, FLIES = 1, 0.5         -- seconds to its place, and from there to where it bursts
local FOLLOWS = 0.09        -- from one to the next when all are set off
local ANEW = 1.5        -- from the last one until new ones come

local Toys = {}
Toys.__index = Toys

local function path(i) return "Scene/Toys/" .. i .. "/Toy" end

function toys.of(panel, touched)
    for i = 1, COUNT do panel:listen(path(i) .. "/Picture", "OnPointerClick", function() touched(i) end) end
    return setmetatable({ panel = panel }, Toys)
end

function Toys:bring(trick, gone)
    self.trick, self.gone, self.isThere, self.isLast = trick, gone, {}, false
    for i = 1, COUNT do
        self.panel:picture(path(i) .. "/Picture", trick.toys[(i - 1) % #trick.toys + 1])
        self.panel:show(path(i) .. "/Picture", true)
        self:send(i, COMES, trick.from, trick.rest)
        self.isThere[i] = true
    end
end

function Toys:send(i, seconds, from, to)
    local toy = self.panel:find(path(i))
    UITweenPositionExport.Reset(toy, seconds, 0, from, 0, 0, to, 0)
    UITweenPositionExport.Play(toy, true, true)
end

function Toys:areGone()
    for i = 1, COUNT do
        if self.isThere[i] then return false end
    end
    return true
end

--- Sets one off, unless it is gone.
function Toys:setOff(i)
    if not self.isThere[i] then return end
    local to, at = self.trick.to, UIWindowExport.GetAnchoredPosY(self.panel:find(path(i)))
    self.isThere[i] = false
    self:send(i, FLIES, at, to or at)
    clock.after(to and FLIES or 0, function() self:burst(i) end)
    if not self:areGone() or self.isLast then return end
    self.coming = clock.after(ANEW, function() self:bring(self.trick, self.gone) end)
    self.gone()
end

function Toys:setOffAll()
    for i = 1, COUNT do clock.after((i - 1) * FOLLOWS, function() if self.panel.isOpen then self:setOff(i) end end) end
end

--- Sets off all, and no new ones come.
function Toys:finish()
    self:stop()
    self.isLast = true
    self:setOffAll()
end

function Toys:stop() clock.cancel(self.coming) end

function Toys:burst(i)
    if not self.panel.isOpen then return end
    self.panel:show(path(i) .. "/Picture", false)
    UIEffectExport.PlayByID(self.panel:find(path(i)), sights.effects[self.trick.effect], 0, false, "")
    SoundEngineAudioServiceExport.Play(self.trick.sound)
end

return toys
