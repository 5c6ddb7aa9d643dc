-- The way out of the places that have no panel of their own, such as a level: by their arrow, and by Escape.
local events = require "events"
local level = require "level"
local loading = require "loading"
local panels = require "panels"
local popups = require "popups"

local plays = false     -- a level is begun and not decided

--- Takes the player elsewhere. A running level asks first, and calls the function when he stays.
local function go(place, stay)
    if not plays then return loading.go(place) end
    popups.ask("LeaveLevel_Title", "LeaveLevel_Message", function()
        if not GameLevelExport.CurrentLevelIsEgg() then LuaGamePlayExport.ResetGamePlayLevel() end
        loading.go(place)
    end, stay)
end

local leaveGame = panels.leave

function panels.leave()
    if SceneManagerExport.GetProcedureName() == "Login" then leaveGame() else go("Garden") end
end

events.on("OnGoTo", function(place) go(place) end)
events.on("OnOpenQuitPanel", function() go("Garden", function() LuaGamePlayExport.EnablePlayInput(true) end) end)
events.on("OnRequestQuitGame", function() loading.go("Garden") end)
events.on("OnRequestRestartGame", function()
    if not level.play(GameLevelExport.GetCurrentLevelIndex(0)) then GameLevelExport.FirePauseGame() end     -- the one that waits goes on
end)
events.on("OnNotifyGameStart", function() plays = true end)
events.on("OnNotifyGameResult", function() plays = false end)
events.on("LevelGoesOn", function() plays = true end)
events.on("OnQuitBattle", function()
    plays = false
    if not SceneManagerExport.IsSwitching() then loading.go("Garden") end     -- he wants to leave; else he has left
end)
