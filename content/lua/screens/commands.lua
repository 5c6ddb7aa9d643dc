-- What developers can do to their player, with the numbers that they write into the field. Builds for players don't offer it.
local activities = require "activities"
local clock = require "clock"
local events = require "events"
local loading = require "loading"
local panels = require "panels"
local popups = require "popups"

local SECONDS_TO_BEGIN = 2

local wins = false      -- the next level, as soon as it begins

local Figures = panels.notice { name = "Figures" }

function Figures:opened() self:show("Text", true) end

local ALL = {
    { name = "Coins: how many", act = function(count) LuaGamePlayExport.AddMoney(count or 500) end },
    { name = "Stars: how many", act = function(count) LuaGamePlayExport.GMAddStar(count or 10) end },
    { name = "Item: which, how many", act = function(item, count) LuaGamePlayExport.AddProp(item or 100, count or 1) end },
    { name = "All furniture", act = LuaGamePlayExport.AddAllFurniture },
    { name = "Next level: its number", act = function(number) LuaGamePlayExport.GmSetLevelByID(number or 1) end },
    { name = "Win the next level", act = function() wins = true end },
    { name = "Task: its id", act = function(task) TaskExport.GmStartTask(task or 10004) end },
    { name = "Party: stage", act = function(stage) LuaGamePlayExport.SetCollectActivityProcess(stage or 1) end },
    { name = "Party: how many pieces", act = function(count) LuaGamePlayExport.AddDqCollectNumber(count or 20) end },
    { name = "Endless hearts", act = function() PlayerHeartExport.GmInfinityHeart(true) end },
    { name = "Figures of the frames", act = function()
        if Figures.isOpen then Figures:close() else Figures:open() end
    end },
    { name = "The other look of levels", act = function() UIPanelServiceExport.SetUIType(1 - UIPanelServiceExport.GetUIType()) end },
    { name = "The other servers", act = LuaGamePlayExport.SwitchNet },
    { name = "Begin as a new player", act = function()
        LuaGamePlayExport.GMClearUserInfo()
        loading.go("Login")
    end },
}

local Commands = panels.dialog { name = "Commands" }

function Commands:loaded()
    self.list = self:list("Sheet/List", function(row, command) row:text("Name", command.name) end, function(command)
        local numbers = {}
        for number in UIInputFieldExport.GetText(self:find("Sheet/Numbers")):gmatch("%-?%d+") do numbers[#numbers + 1] = tonumber(number) end
        command.act(numbers[1], numbers[2])
        popups.toast(command.name)
        activities.update()
    end)
end

function Commands:opened()
    self:text("Sheet/Heading/Title", LuaGamePlayExport.GetVersionNetInfo():find("内网") and "Commands (intranet)" or "Commands")
    self.list:show(ALL)
end

events.on("OnNotifyGameStart", function()
    if wins then clock.after(SECONDS_TO_BEGIN, LuaGamePlayExport.QmCoreRequestJumpSuccess) end
    wins = false
end)

return Commands
