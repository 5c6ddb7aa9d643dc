-- The road of levels through the meadow.
local clock = require "clock"
local panels = require "panels"
local places = require "places"
local texts = require "texts"
local views = require "views"
local start = require "start"
local loading = require "loading"
local popups = require "popups"
local purses = require "purses"
local settings = require "settings"
local guides = require "guides"

local STEP = 230            -- from one level up to the next
local FIRST = 260           -- height of the first level above the road's lower end
local SWING = 300           -- how far the road winds to either side
local STONES = 4            -- stepping stones between two levels
local BROOKS = 8            -- levels from one brook to the next
local APPEARS = 10001       -- in tables/CommonEffectConfig.txt
local FLIGHT = 1.1          -- seconds that the bee takes from one level to the next

local PLANTS = {            -- what stands beside the road
    "Oak", "Bed", "Blossom", "Mushrooms", "Tree", "Bush", "Windmill", "Blossom", "Bed", "Oak", "Hive", "Tree", "Bush",
}

local Map = panels.screen {
    name = "Map",
    back = function(self)
        GameCinematicExport.WorldCameraActive(true)
        self:close()
    end,
    clicks = {
        ["Back"] = function(self) self:back() end,
        ["Settings"] = function() settings:open() end,
    },
}

--- Where the road is after that many levels; fractions lie between two of them.
local function road(levels)
    return SWING * math.sin(levels * 1.1), FIRST + (levels - 1) * STEP
end

--- Where the bee waits at a level.
local function besides(number)
    local x, height = road(number)
    return x + (x > 0 and 150 or -150), height + 90
end

local function copyTo(source, x, y)
    local copy = UIWindowExport.Clone(source)
    UIWindowExport.SetAnchoredPosition(copy, x, y)
    return copy
end

function Map:loaded()
    self.purse = purses.of(self)
    local last = GameLevelExport.GetLastLevelIndex()
    UIWindowExport.SetHeight(self:find("Road/Land"), FIRST * 2 + last * STEP)
    self:plant(last)
    local stone = self:find("Road/Land/Stones/Stone")
    local level = self:find("Road/Land/Levels/Level")
    self.levels = {}
    for number = 1, last do
        self.levels[number] = self:makeLevel(number, copyTo(level, road(number)))
        for i = 1, number < last and STONES or 0 do copyTo(stone, road(number + i / (STONES + 1))) end
    end
    UIWindowExport.SetVisible(stone, false)
    UIWindowExport.SetVisible(level, false)
    self:flood(last)
end

--- Plants both sides from far to near: the inner sides of the road's bends, and what wide windows see beyond.
function Map:plant(last)
    for number = last + 1, 0, -1 do
        local x, y = road(number)
        for column, aside in ipairs { x > 0 and -430 or 430, -820, 820, -1240, 1240, -1660, 1660, -2080, 2080 } do
            local isFree = column == 1 and number > 2 or column > 1 and (number + math.floor(column / 2)) % 2 == 0
            if isFree then
                local plant = PLANTS[(number * 3 + column * 4) % #PLANTS + 1]
                copyTo(self:find("Road/Land/Plants/" .. plant), aside + 90 * math.sin(number * 7 + column), y + 40 + 25 * math.sin(number * 3 + column * 2))
            end
        end
    end
    for _, plant in ipairs(PLANTS) do self:show("Road/Land/Plants/" .. plant, false) end
end

--- Leads brooks across the meadow, and the road over them.
function Map:flood(last)
    for number = BROOKS / 2, last - 1, BROOKS do
        local x, y = road(number + 0.5)
        copyTo(self:find("Road/Land/Brooks/Brook"), 0, y)
        copyTo(self:find("Road/Land/Stones/Bridge"), x, y - 16)
    end
    self:show("Road/Land/Brooks/Brook", false)
    self:show("Road/Land/Stones/Bridge", false)
end

--- Makes a copy of the template a level of the road.
function Map:makeLevel(number, window)
    local level = views.of(window)
    level:listen("", "OnClick", function() self:chosen(number) end)
    level:text("Look/Number", GameLevelExport.GetMapNameByID(GameLevelExport.GetIDByIndex(number)))
    return level
end

function Map:opened()
    self.purse:open()
    local now = GameLevelExport.GetReachedIndex()
    for number, level in ipairs(self.levels) do
        level:picture("Look", number < now and "node_done" or number == now and "node_now" or "node_locked")
        level:show("Look/Number", number <= now)
        level:show("Look/Lock", number > now)
        UITweenScaleExport.PlayEx(level:find("Look"), true, true)           -- from its own size on
        UITweenScaleExport.SetEnabled(level:find("Look"), number == now)    -- only the level that comes next pulses
    end
    if self.seen ~= now then self:lookAt(math.min(now, #self.levels)) end    -- otherwise the player finds the road as he left it
    self.seen = now
end

--- Scrolls the level to the middle of the screen. The bee waits there, or flies on from the level that it waited at before.
function Map:lookAt(number)
    local bee = self:find("Road/Land/Levels/Bee")
    UIWindowExport.SetAnchoredPosition(bee, besides(self.waitedAt or number))
    if number ~= (self.waitedAt or number) then
        local x, height = besides(number)
        UITweenPositionExport.SetTo(bee, x, height, 0)
        loading.whenUncovered(function()
            UITweenPositionExport.PlayFromCurrentValue(bee, true, true)
            clock.after(FLIGHT, function() self:greet(number) end)
        end)
    end
    self.waitedAt = number
    local _, height = road(number)
    local land, view = UIWindowExport.GetHeight(self:find("Road/Land")), UIWindowExport.GetHeight(self:find("Road"))
    UIScrollViewExport.SetPosition(self:find("Road"), 0, math.min(1, math.max(0, (height - view / 2) / (land - view))))
end

--- The bee is at the level that the player has just reached.
function Map:greet(number)
    if not self.isOpen then return end
    UIEffectExport.PlayByID(self.levels[number].id, APPEARS, 0, false, "")
    SoundEngineAudioServiceExport.Play("Unlock")
end

--- The road hides the garden, which needs no pictures meanwhile.
function Map:arrived()
    GameCinematicExport.WorldCameraActive(false)
    guides.offer(self)
end

function Map:closed() guides.stop(self) end

--- Brings the player here from any place.
function Map:come()
    if SceneManagerExport.GetProcedureName() ~= "Garden" then loading.go("Garden") end
    loading.whenUncovered(function() self:open() end)
end

--- Guides point at the level that comes next.
function Map:pointed()
    return self.levels[math.min(GameLevelExport.GetReachedIndex(), #self.levels)].id
end

function Map:chosen(number)
    local now = GameLevelExport.GetReachedIndex()
    if number > now then return popups.refuse(texts.of("Level_Locked", { level = now })) end
    guides.done(self)
    start:open(number)
end

places.entered(function(place)
    if place ~= "Garden" then Map:close() end
end)

return Map
