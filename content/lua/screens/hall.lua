-- The garden, with the player in it: what lies over the picture of the world.
local events = require "events"
local panels = require "panels"
local places = require "places"
local texts = require "texts"
local loading = require "loading"
local gardens = require "gardens"
local guides = require "guides"
local map = require "map"
local purses = require "purses"
local settings = require "settings"
local tasks = require "tasks"

local Hall = panels.screen {
    name = "Hall",
    back = function() loading.go("Login") end,
    clicks = {
        ["Back"] = function(self) self:back() end,
        ["Settings"] = function() settings:open() end,
        ["Levels"] = function(self)
            guides.done(self)
            map:open()
        end,
        ["Tasks"] = function() tasks:open() end,
        ["Gardens"] = function() gardens:open() end,
    },
}

function Hall:loaded()
    self.purse = purses.of(self)
end

function Hall:opened()
    self.purse:open()
    self:show("Gardens", gardens.isNeeded())
    local now = math.min(GameLevelExport.GetReachedIndex(), GameLevelExport.GetLastLevelIndex())
    self:text("Levels/Label", texts.of("Level_Name", { level = GameLevelExport.GetMapNameByID(GameLevelExport.GetIDByIndex(now)) }))
end

function Hall:arrived() guides.offer(self) end

function Hall:closed() guides.stop(self) end

--- The camera stands still until the player has seen where he is. Then happens what he came for.
events.on("OnNotifyLoadEnd", function()
    if SceneManagerExport.GetProcedureName() ~= "Garden" then return end
    LuaGamePlayExport.ResetCameraInGarden()
    loading.whenUncovered(function() LuaGamePlayExport.NofityLoadingUIFinished("", "Garden") end)
end)

--- A scene of the story has the screen for itself.
events.on("OnMainCinematicStart", function() Hall:close() end)
for _, ending in ipairs { "OnMainCinematicFinish", "OnMainCinematicStop" } do
    events.on(ending, function()
        if SceneManagerExport.GetProcedureName() == "Garden" then Hall:open() end
    end)
end

places.show(Hall, "Garden")
