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
local EMPTY, BLOWS = 0.5, 0.25          -- how large something is that has to be blown up, and the seconds of each breath

local Toys = {}
Toys.__index = Toys

local function path(i) return "Scene/Toys/" .. i .. "/Toy" end

function toys.of(panel, touched)
    for i = 1, COUNT do panel:listen(path(i) .. "/Picture", "OnPointerClick", function() touched(i) end) end
    return setmetatable({ panel = panel }, Toys)
end

--- @param breaths With how many touches each has to be blown up before it can be set off; none for nothing.
function Toys:bring(trick, gone, breaths)
    self.trick, self.gone, self.isThere, self.isLast = trick, gone, {}, false
    self.breaths, self.blown = breaths or 0, {}
    for i = 1, COUNT do
        self.panel:picture(path(i) .. "/Picture", trick.toys[(i - 1) % #trick.toys + 1])
        self.panel:show(path(i) .. "/Picture", true)
        self.blown[i] = 0
        local size = self:size(i)
        UITweenScaleExport.Reset(self.panel:find(path(i)), 0, size, size, 1, size, size, 1)
        UITweenScaleExport.Play(self.panel:find(path(i)), true, true)
        self:send(i, COMES, trick.from, trick.rest)
        self.isThere[i] = true
    end
end

function Toys:send(i, seconds, from, to)
    local toy = self.panel:find(path(i))
    UITweenPositionExport.Reset(toy, seconds, 0, from, 0, 0, to, 0)
    UITweenPositionExport.Play(toy, true, true)
end

function Toys:size(i) return self.breaths == 0 and 1 or EMPTY + (1 - EMPTY) * self.blown[i] / self.breaths end

--- Blows one up a little. Returns whether there was room for more.
function Toys:blow(i)
    if self.blown[i] >= self.breaths then return false end
    local before = self:size(i)
    self.blown[i] = self.blown[i] + 1
    UITweenScaleExport.Reset(self.panel:find(path(i)), BLOWS, before, before, 1, self:size(i), self:size(i), 1)
    UITweenScaleExport.Play(self.panel:find(path(i)), true, true)
    SoundEngineAudioServiceExport.Play("Bounce")
    return true
end

function Toys:areGone()
    for i = 1, COUNT do
        if self.isThere[i] then return false end
    end
    return true
end

--- Sets one off, unless it is gone, or has to be blown up first.
function Toys:setOff(i)
    if not self.isThere[i] or self:blow(i) then return end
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
    self.breaths = 0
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
