-- The road of levels through the meadow.
local events = require "events"
local panels = require "panels"
local places = require "places"
local progress = require "progress"
local settings = require "settings"

local STEP = 230            -- from one level up to the next
local FIRST = 260           -- height of the first level above the road's lower end
local SWING = 300           -- how far the road winds to either side
local STONES = 4            -- stepping stones between two levels

local Map = panels.define {
    name = "Map",
    order = 10,
    clicks = {
        ["Bar/Back"] = function() SceneManagerExport.LoadScene("Login") end,
        ["Bar/Settings"] = function() settings:open() end,
    },
}

--- Where the road is after that many levels; fractions lie between two of them.
local function road(levels)
    return SWING * math.sin(levels * 1.1), FIRST + (levels - 1) * STEP
end

local function copyTo(source, x, y)
    local copy = UIWindowExport.Clone(source)
    UIWindowExport.SetAnchoredPosition(copy, x, y)
    return copy
end

function Map:loaded()
    UIWindowExport.SetHeight(self:find("Road/Land"), FIRST * 2 + progress.levels() * STEP)
    local stone = self:find("Road/Land/Stones/Stone")
    local level = self:find("Road/Land/Levels/Level")
    self.levels = {}
    for number = 1, progress.levels() do
        local x, y = road(number)
        self.levels[number] = copyTo(level, x, y)
        panels.listen(self.levels[number], "OnClick", function() self:chosen(number) end)
        UITextExport.SetText(UIWindowExport.GetChildByName(self.levels[number], "Number"), tostring(number))
        if number < progress.levels() then
            for i = 1, STONES do copyTo(stone, road(number + i / (STONES + 1))) end
        end
    end
    UIWindowExport.SetVisible(stone, false)
    UIWindowExport.SetVisible(level, false)
end

function Map:opened()
    local now = progress.current()
    for number, window in ipairs(self.levels) do
        local look = number < now and "node_done" or number == now and "node_now" or "node_locked"
        UIImageExport.SetImageName(window, look, false)
        UIWindowExport.SetVisible(UIWindowExport.GetChildByName(window, "Number"), number <= now)
        UIWindowExport.SetVisible(UIWindowExport.GetChildByName(window, "Lock"), number > now)
        UIButtonExport.SetInteractable(window, number <= now)
    end
    -- The level to play next stands in the middle of the screen.
    local _, height = road(now)
    local land, view = UIWindowExport.GetHeight(self:find("Road/Land")), UIWindowExport.GetHeight(self:find("Road"))
    UIScrollViewExport.SetPosition(self:find("Road"), 0, math.min(1, math.max(0, (height - view / 2) / (land - view))))
end

function Map:chosen(number)
    progress.choose(number)
    SceneManagerExport.LoadScene("Battle")
end

events.on("OnNotifyGameResult", function(result)
    if result.Result then progress.won(progress.chosen()) end
end)

places.show(Map, "Hall")
