-- The first battle, with which every new player begins. Who leaves it before its end finds it again.
local events = require "events"
local loading = require "loading"
local places = require "places"

local first = {}

--- Whether the player is new here and everywhere.
function first.isDue()
    return PlayerPrefsExport.GetString("First_Guide", "") ~= "Finish" and GameLevelExport.GetReachedIndex() <= 1
end

function first.play()
    GameLevelExport.SetGameMode(1)
    GameLevelExport.RequestStartGame()
    loading.go("Guide")
end

--- Somebody else begins on this computer.
events.on("OnNewPlayer", function() PlayerPrefsExport.SetString("First_Guide", "") end)

places.entered(function(now)
    if now == "Guide" then GuideExport.GuideLoadingOK() end
end)

events.on("ExitBattleGuide", function()
    GameLevelExport.SetGameMode(0)
    loading.go("Garden")
end)

return first
