-- The way out of the places that have no panel of their own, such as a level: by their arrow, and by Escape.
local events = require "events"
local level = require "level"
local loading = require "loading"
local panels = require "panels"
local popups = require "popups"
local purses = require "purses"

local plays = false     -- a level is begun and not decided

--- Takes the player to the garden. A level that has cost its heart asks first, and waits until he has decided.
local function leave()
    if not (plays and LuaGamePlayExport.IsLevelCounted()) then return loading.go("Garden") end
    LuaGamePlayExport.EnablePlayInput(false)
    local message = purses.hearts().isInfinity and "LeaveLevel_Message" or "LeaveLevel_Heart"
    popups.ask("LeaveLevel_Title", message, function()
        LuaGamePlayExport.ResetGamePlayLevel()
        loading.go("Garden")
    end, function() LuaGamePlayExport.EnablePlayInput(true) end)
end

local leaveGame = panels.leave

--- Whoever holds an item puts it back first.
function panels.leave()
    if SceneManagerExport.GetProcedureName() == "Login" then leaveGame() elseif not LuaGamePlayExport.PutItemBack() then leave() end
end

events.on("OnOpenQuitPanel", leave)
events.on("OnRequestQuitGame", function() loading.go("Garden") end)
events.on("OnRequestRestartGame", function()
    if not level.play(level.current()) then GameLevelExport.FirePauseGame() end     -- the one that waits goes on
end)
events.on("OnNotifyGameStart", function() plays = true end)
events.on("OnNotifyGameResult", function() plays = false end)
events.on("LevelGoesOn", function() plays = true end)
events.on("OnQuitBattle", function()
    plays = false
    if not SceneManagerExport.IsSwitching() then loading.go("Garden") end     -- he wants to leave; else he has left
end)
