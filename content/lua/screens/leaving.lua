-- The way out of the places that have no panel of their own, such as a level: by their arrow, and by Escape.
local events = require "events"
local loading = require "loading"
local panels = require "panels"
local popups = require "popups"

local plays = false     -- a level is begun and not decided

--- Takes the player elsewhere. A running level asks first.
local function go(place)
    if not plays then return loading.go(place) end
    popups.ask("LeaveLevel_Title", "LeaveLevel_Message", function() loading.go(place) end)
end

local leaveGame = panels.leave

function panels.leave()
    if SceneManagerExport.GetProcedureName() == "Login" then leaveGame() else go("Garden") end
end

events.on("OnGoTo", go)
events.on("OnNotifyGameStart", function() plays = true end)
events.on("OnNotifyGameResult", function() plays = false end)
events.on("OnQuitBattle", function() plays = false end)
