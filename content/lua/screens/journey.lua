-- The story leads into the next garden: the player sees the journey, and arrives. Whoever leaves the game on the way sees it again.
local clock = require "clock"
local events = require "events"
local loading = require "loading"
local panels = require "panels"
local places = require "places"

local SECONDS = 8
local DUSK = 0.5        -- seconds in which it gets dark before the player arrives
local DRESSED = 3       -- a kind of picture: see UIImageExport.Set3DSprite
local CREW = { Player = 2004, Rower = 2010 }       -- rows of tables/TableTaskPrefab.txt; whoever the player is stands in the first one's place

local Journey = panels.cover { name = "Journey" }
local later = {}        -- what waits until the player has arrived

Journey.clicks = { ["Skip"] = function(self) self:arrive() end }
Journey.back = function(self) self:arrive() end

--- @param from The garden that is left behind.
function Journey:opened(from)
    self.from = from
    for seat, who in pairs(CREW) do UIImageExport.Set3DSprite(self:find("Boat/Rocking/" .. seat), who, "Sit", { x = 0, y = -0.1, z = 0 }, DRESSED) end
    SoundEngineAudioServiceExport.Play("Music_Lanterns")
    self.coming = clock.after(SECONDS, function() self:arrive() end)
end

--- The crew's stage would go on being drawn.
function Journey:closed() OuesideLevelGuideExport.DestroyPics() end

function Journey:arrive()
    if not self.from then return end
    clock.cancel(self.coming)
    TaskExport.OnGardenTransitionFinished(self.from)
    self.from = nil
    loading.darken(DUSK)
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
