-- What flies over the heads of the dancers in the nights of nights.lua, until somebody sets it off:
--
--     self.toys = toys.of(self, function(i) end)       -- in "loaded"; hears which one the player touches
--     self.toys:bring(trick, function(left) end)       -- hears how many are left whenever one is gone; after the last, new ones come
--     self.toys:finish()           -- in the end; and toys:stop in "closed"
local clock = require "clock"
local sights = require "sights"

local COUNT = 5
local toys = { COUNT = COUNT }

local COMES, FLIES = 1, 0.5         -- seconds to its place, and from there to where it bursts
local FOLLOWS = 0.09        -- from one to the next when all are set off
local ANEW = 1.5        -- from the last one until new ones come
local EMPTY, BLOWS = 0.5, 0.25          -- how large something is that has to be blown up, and the seconds of each breath
local HOPS, HOPS_FROM = 0.5, 0.6            -- seconds in which one hops, and how small it is before

local Toys = {}
Toys.__index = Toys

local function place(i) return "Scene/Toys/" .. i end
local function path(i) return place(i) .. "/Hops/Toy" end

function toys.of(panel, touched)
    local all = setmetatable({ panel = panel }, Toys)
    for i = 1, COUNT do panel:listen(place(i) .. "/Touch", "OnPointerClick", function() touched(all:nearest(i)) end) end
    return all
end

--- That toy, or if it is gone the next one that is there: whoever taps quickly sets off one after the other.
function Toys:nearest(i)
    for away = 0, COUNT - 1 do
        for _, other in ipairs { i - away, i + away } do
            if self.isThere[other] then return other end
        end
    end
    return i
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

--- Those that are there ask to be touched.
function Toys:hop()
    for i = 1, COUNT do
        local size = self:size(i)
        UITweenScaleExport.Reset(self.panel:find(path(i)), HOPS, size * HOPS_FROM, size * HOPS_FROM, 1, size, size, 1)
        UITweenScaleExport.Play(self.panel:find(path(i)), true, true)
    end
end

function Toys:left()
    local count = 0
    for i = 1, COUNT do count = count + (self.isThere[i] and 1 or 0) end
    return count
end

--- Sets one off, unless it is gone, or has to be blown up first.
function Toys:setOff(i)
    if not self.isThere[i] or self:blow(i) then return end
    local to, at = self.trick.to, UIWindowExport.GetAnchoredPosY(self.panel:find(path(i)))
    self.isThere[i] = false
    self:send(i, FLIES, at, to or at)
    clock.after(to and FLIES or 0, function() self:burst(i) end)
    if self.isLast then return end
    local left = self:left()
    if left == 0 then self.coming = clock.after(ANEW, function() self:bring(self.trick, self.gone) end) end
    self.gone(left)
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
