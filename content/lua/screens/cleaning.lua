-- In a scene of the story the player wipes things away that lie about in the garden.
local clock = require "clock"
local events = require "events"
local panels = require "panels"

local Cleaning = panels.notice { name = "Cleaning", clicks = { ["Skip"] = function(self) self:finish() end } }

--- @param info What FireEvent("OnGotoShowInteractableObjectGarbage") brings: "draginfo" has the things.
function Cleaning:opened(info)
    self.things, self.left = info.draginfo, #info.draginfo
    self:show("Skip", false)
    self:each("Floor/Mark", info.draginfo, function(mark, thing)
        UIImageExport.SetSize(mark.id, thing.dragSize)
        ChooseOneExport.InitInteractableObjectGarbageOnDrag(mark.id, thing.name, thing.pos)
    end)
    self.patience = clock.after(info.skipTime, function() self:show("Skip", true) end)
    self.help = clock.after(info.skipTimeCom, function() self:finish() end)
end

function Cleaning:closed()
    clock.cancel(self.patience)
    clock.cancel(self.help)
end

--- Whatever still lies there goes by itself, and the story goes on.
function Cleaning:finish()
    if not self.isOpen then return end
    self:close()
    for _, thing in ipairs(self.things) do ChooseOneExport.LuaDestroyInteractableGarbage(thing.name) end
    GameEventManagerExport.SendEvent("InteractableSystemGarbageCom", {})
    ChooseOneExport.InitInteractableObjectAllComple()
end

events.on("OnGotoShowInteractableObjectGarbage", function(info) Cleaning:open(info) end)
events.on("LeaveInteractableObjecGarbagetSystem", function()
    Cleaning.left = Cleaning.left - 1
    SoundEngineAudioServiceExport.Play("Collect")
    if Cleaning.left == 0 then Cleaning:finish() end
end)
events.on("StorySkipped", function() Cleaning:finish() end)
for _, ending in ipairs { "OnMainCinematicFinish", "OnMainCinematicStop" } do events.on(ending, function() Cleaning:close() end) end
