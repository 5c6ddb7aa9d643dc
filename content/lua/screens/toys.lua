-- What flies over the heads of the dancers in the nights of nights.lua. Only while the player is to touch it does it wait there:
--
--     self.toys = toys.of(self, function(i) end)       -- in "loaded"; hears which one the player touches
--     self.toys:bring(trick, function(left) end)       -- hears how many are left whenever one is gone; without a function none wait
--     self.toys:shower()           -- the same as a step of the dance: they come and fly by themselves
local clock = require "clock"
local sights = require "sights"

local COUNT = 5
local toys = { COUNT = COUNT }

local COMES, FLIES = 1, 0.5         -- seconds to its place, and from there to where it bursts
local FOLLOWS = 0.09        -- from one to the next when all fly
local EMPTY, BLOWS = 0.65, 0.25          -- how large something is that has to be blown up, and the seconds of each breath
local HOPS, HOPS_FROM = 0.5, 0.6            -- seconds in which one hops, and how small it is before
local WIDE = 168       -- each of them
local FALLS, LATER = 3.4, 0.6          -- seconds in which one falls, and from one to the next
local BOW = { { -424, -30 }, { -216, 26 }, { 0, 50 }, { 216, 26 }, { 424, -30 } }         -- where they wait in most nights

local Toys = {}
Toys.__index = Toys

local function place(i) return "Scene/Toys/" .. i end
local function path(i) return place(i) .. "/Hops/Toy" end

function toys.of(panel, touched)
    local all = setmetatable({ panel = panel, falling = {} }, Toys)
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

function Toys:bring(trick, gone)
    local wait = gone and true or false
    self.trick, self.gone, self.isThere = trick, gone, {}
    self.breaths, self.blown = wait and trick.breaths or 0, {}
    self.places = trick.places or BOW
    for i = 1, COUNT do
        self:place(i)
        self.panel:picture(path(i) .. "/Picture", trick.toys[(i - 1) % #trick.toys + 1])
        self.panel:show(path(i) .. "/Picture", wait)
        self.panel:show(place(i) .. "/Touch", wait and not trick.falls)
        self.blown[i] = 0
        local size = self:size(i)
        UITweenScaleExport.Reset(self.panel:find(path(i)), 0, size, size, 1, size, size, 1)
        UITweenScaleExport.Play(self.panel:find(path(i)), true, true)
        self.isThere[i] = wait
        clock.cancel(self.falling[i])
        if not trick.falls then self:send(i, COMES, trick.from, trick.rest)
        elseif wait then
            self.panel:show(path(i) .. "/Picture", false)
            self.falling[i] = clock.after(i * 2 % COUNT * LATER, function() self:fall(i) end)
        end
    end
end

--- Each can be touched as far as half the way to the next, and anywhere on its way down.
function Toys:place(i)
    local spot, hops, touch = self.places[i], self.panel:find(place(i) .. "/Hops"), self.panel:find(place(i) .. "/Touch")
    UIWindowExport.SetAnchoredPosition(self.panel:find(place(i)), spot[1], spot[2])
    UIWindowExport.SetWidth(touch, math.max((self.places[COUNT][1] - self.places[1][1]) / (COUNT - 1), (i == 1 or i == COUNT) and WIDE or 0))
    UITweenPositionExport.SetEnabled(hops, not self.trick.isStill)
    if self.trick.isStill then UIWindowExport.SetAnchoredPosition(hops, 0, 0) end
end

--- It falls past the dancers, again and again, until somebody catches it.
function Toys:fall(i)
    if not self.isThere[i] or not self.panel.isOpen then return end
    self.panel:show(path(i) .. "/Picture", true)
    self.panel:show(place(i) .. "/Touch", true)
    self:send(i, FALLS, self.trick.from, self.trick.rest)
    self.falling[i] = clock.after(FALLS, function() self:fall(i) end)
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
    self.isThere[i] = false
    self.panel:show(path(i) .. "/Picture", true)        -- also if it was still to come
    self:launch(i, UIWindowExport.GetAnchoredPosY(self.panel:find(path(i))))
    self.gone(self:left())
end

--- It flies from there to where it bursts.
function Toys:launch(i, from)
    local to = self.trick.to
    self:send(i, FLIES, from, to or from)
    clock.after(to and FLIES or HOPS, function() self:burst(i) end)
end

--- All fly, one after the other.
function Toys:shower()
    self.breaths = 0
    for i = 1, COUNT do clock.after((i - 1) * FOLLOWS, function() if self.panel.isOpen then self:fly(i) end end) end
end

function Toys:fly(i)
    clock.cancel(self.falling[i])
    self.isThere[i] = false
    self.panel:show(path(i) .. "/Picture", true)
    UITweenScaleExport.Reset(self.panel:find(path(i)), HOPS, HOPS_FROM, HOPS_FROM, 1, 1, 1, 1)
    UITweenScaleExport.Play(self.panel:find(path(i)), true, true)
    self:launch(i, self.trick.falls and self.trick.from or self.trick.rest)
end

function Toys:burst(i)
    if not self.panel.isOpen then return end
    self.panel:show(path(i) .. "/Picture", false)
    UIEffectExport.PlayByID(self.panel:find(path(i)), sights.effects[self.trick.effect], 0, false, "")
    SoundEngineAudioServiceExport.Play(self.trick.sound)
end

return toys
