-- Tells where in the game the player is, and when that changes.
local events = require "events"

local places = {}

--- "Login", "Hall", "Home" or "Level".
function places.current()
    return LuaGamePlayExport.IsInGame() and "Level" or SceneManagerExport.GetSceneName()
end

--- Opens the panel whenever the player comes to the place, and closes it when he goes.
function places.show(panel, place)
    events.on("OnNotifyLoadEnd", function()
        if places.current() == place then panel:open() else panel:close() end
    end)
end

return places
