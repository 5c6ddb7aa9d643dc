-- Covers the way from one place of the game to the next.
local events = require "events"
local clock = require "clock"
local panels = require "panels"

local GROOVE = 692      -- width of a full bar
local HINTS = {
    "Watering the flowers...",
    "Waking the bees...",
    "Polishing the acorns...",
    "Sweeping the garden path...",
    "Counting the petals...",
}

local Loading = panels.define { name = "Loading", order = 900 }

function Loading:opened()
    self:text("Hint", HINTS[math.random(#HINTS)])
end

local function progress(percent)
    if not Loading.isOpen then Loading:open() end
    UIWindowExport.SetWidth(Loading:find("Bar/Done"), math.max(60, GROOVE * percent / 100))
end

events.on("OnNotifyLoadProgress", function(percent) progress(percent) end)
events.on("OnNotifyGardenLoadProgress", function(percent) progress(percent) end)

-- The full bar stands for a moment, so that the new place has drawn its first picture when the cover goes.
events.on("OnNotifyLoadEnd", function() clock.after(0.15, function() Loading:close() end) end)
