-- The story leads into the next garden: the player sees the journey, and arrives. Whoever leaves the game on the way sees it again.
local clock = require "clock"
local events = require "events"
local guests = require "guests"
local loading = require "loading"
local music = require "music"
local panels = require "panels"
local places = require "places"

local SECONDS = 8
local SECONDS_OF_DUSK = 0.5
local CREW = { Player = "Player", Rower = "Finn" }

local Journey = panels.cover { name = "Journey" }
local later = {}        -- what waits until the player has arrived

Journey.clicks = { ["Skip"] = function(self) self:arrive() end }
Journey.back = function(self) self:arrive() end

--- @param from The garden that is left behind.
function Journey:opened(from)
    self.from = from
    for seat, who in pairs(CREW) do guests.pose(self:find("Boat/Rocking/" .. seat), who, "Sit") end
    music.play("Music_Lanterns")
    self.coming = clock.after(SECONDS, function() self:arrive() end)
end

function Journey:closed() guests.leave() end

function Journey:arrive()
    if not self.from then return end
    clock.cancel(self.coming)
    TaskExport.OnGardenTransitionFinished(self.from)
    self.from = nil
    loading.darken(SECONDS_OF_DUSK)
    loading.go("Garden")
end

--- Calls the function at once, or, on the way, when the first scene of the next garden is over.
function Journey.whenArrived(action)
    if Journey.isOpen then later[#later + 1] = action else action() end
end

for _, ending in ipairs { "OnMainCinematicFinish", "OnMainCinematicStop" } do
    events.on(ending, function()
        local actions = later
        later = {}
        for _, action in ipairs(actions) do action() end
    end)
end

--- Who comes by the map has no journey before him.
events.on("StartGardenTransition", function(from)
    if from > 0 and not Journey.isOpen then Journey:open(from) end
end)

--- The garden changes, unless the journey leads there anyway.
events.on("OnSwitchGarden", function()
    if not Journey.isOpen then loading.go("Garden") end
end)

places.entered(function() Journey:close() end)

return Journey
