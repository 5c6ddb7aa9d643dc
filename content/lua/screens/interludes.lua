-- What panels have in common for which a scene of the story stops. It goes on when the player has answered, and its end takes them away.
local clock = require "clock"
local events = require "events"
local views = require "views"

local interludes = {}

local waking        -- the scene is about to go on

--- The scene goes on in a moment: it may still be in the middle of a step.
--- @param resume What lets it go on, where that does more than usual.
function interludes.goOn(resume)
    clock.cancel(waking)
    waking = clock.after(0, resume or GameCinematicExport.ResumeMain)
end

--- Calls the function when the scene is over, or when the player skips what is left of it.
function interludes.whenOver(action)
    for _, ending in ipairs { "StorySkipped", "OnMainCinematicFinish", "OnMainCinematicStop" } do events.on(ending, action) end
end

--- Calls the function with the values of an event that comes from a scene.
function interludes.on(event, action)
    events.on(event, function(...)
        if not GameCinematicExport.IsPlaying() then return end
        views.settle()
        action(...)
    end)
end

--- A skipped scene may stop for something else, which has to be answered itself.
interludes.whenOver(function() clock.cancel(waking) end)

return interludes
