-- Covers the way from one place of the game to the next.
local events = require "events"
local clock = require "clock"
local panels = require "panels"

local loading = {}

local FADE = 0.18       -- seconds
local REST = 0.45       -- seconds for which the full bar stands: the new place is drawn by then, and a short way doesn't flicker
local HINTS = {
    "Watering the flowers...",
    "Waking the bees...",
    "Polishing the acorns...",
    "Sweeping the garden path...",
    "Counting the petals...",
}

local Loading = panels.cover { name = "Loading" }
local goal              -- where to go once the screen is covered
local leaving

--- Covers the screen, then takes the player to a place.
function loading.go(place)
    if Loading.isOpen then return end       -- he is on his way already
    goal = place
    Loading:open()
end

local function fadeWithin(seconds)
    UITweenAlphaExport.SetDuration(Loading.id, seconds)
    UITweenAlphaExport.SetDuration(Loading:find("Bee"), seconds)
end

function Loading:opened()
    self:text("Hint", HINTS[math.random(#HINTS)])
    UISliderExport.SetValue(self:find("Bar"), 0)
    fadeWithin(goal and FADE or 0)          -- what is changing already is covered at once
end

function Loading:arrived()
    fadeWithin(FADE)
    if goal then SceneManagerExport.LoadScene(goal) end
    goal = nil
end

--- The bar glides to where it should be.
local function progress(percent)
    if percent < 100 then clock.cancel(leaving) end     -- the next way has begun
    if not Loading.isOpen then Loading:open() end
    local bar = Loading:find("Bar")
    UITweenSliderExport.SetTo(bar, percent / 100)
    UITweenSliderExport.PlayFromCurrentValue(bar, true, true)
end

events.on("OnNotifyLoadProgress", progress)
events.on("OnNotifyGardenLoadProgress", progress)
events.on("OnNotifyLoadEnd", function()
    progress(100)
    leaving = clock.after(REST, function() Loading:close() end)
end)

return loading
