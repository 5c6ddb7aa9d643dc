-- The places of the game are "Login", "Garden", "Battle", "Guide" and "Home".
local events = require "events"

local places = {}

local shown = {}        -- the panels of each place

--- Calls the function with the place whenever the player has come to one.
function places.entered(listener)
    events.on("OnNotifyLoadEnd", function() listener(SceneManagerExport.GetProcedureName()) end)
end

--- Opens the panel whenever the player comes to the place, and closes it when he goes.
function places.show(panel, place)
    shown[place] = shown[place] or {}
    table.insert(shown[place], panel)
    places.entered(function(now)
        if now == place then panel:open() else panel:close() end
    end)
end

--- Loads what the place opens, while nothing moves yet: on arrival there is enough to do.
function places.prepare(place)
    for _, panel in ipairs(shown[place] or {}) do
        if not panel.id then panel:load() end
    end
end

--- Lets the panel of a place wait from one event to another: something else has the screen for itself.
function places.hide(panel, place, begins, ...)
    events.on(begins, function() panel:close() end)
    for _, ending in ipairs { ... } do
        events.on(ending, function()
            if SceneManagerExport.GetProcedureName() == place then panel:open() end
        end)
    end
end

return places
