-- A scene of the story shows a picture below something that the player wipes away.
local clock = require "clock"
local events = require "events"
local interludes = require "interludes"
local panels = require "panels"

local USUAL_LINE, USUAL_SECONDS, USUAL_RADIUS = 0.8, 1.2, 260
local SECONDS_TO_LOOK = 1.4

local Wipe = panels.dialog { name = "Wipe", stays = true }

function Wipe:opened(line, seconds, picture, cover, radius)
    self.values = { line > 0 and line or USUAL_LINE, seconds > 0 and seconds or USUAL_SECONDS, radius > 0 and radius or USUAL_RADIUS }
    self.isReady, self.isWanted = false, false
    self:picture("Sheet/Picture", picture)
    self:picture("Sheet/Cover", cover)
end

--- The panel has its size and place now.
function Wipe:arrived()
    LuaGamePlayExport.InitEraseBlack(self:find("Sheet/Cover"), table.unpack(self.values))
    self.isReady = true
    if self.isWanted then self:begin() end
end

function Wipe:begin()
    self.isWanted = true
    if not self.isReady then return end
    LuaGamePlayExport.StartOpperation(self:find("Sheet/Cover"))
    self:show("Sheet/Cover/Hint", true)     -- until the first stroke; it comes back by itself
end

function Wipe:back()
    self:close()
    interludes.goOn()
end

function Wipe:closed() clock.cancel(self.looking) end

interludes.whenOver(function() Wipe:close() end)
interludes.on("OpenEraseBlackPanel", function(...) Wipe:open(...) end)
interludes.on("EnableEraseBlackOperation", function()
    if Wipe.isOpen then Wipe:begin() else interludes.goOn() end
end)
events.on("HideEraseBlackPanel", function() Wipe:close() end)

events.on("EraseBlackSkipComplete", function(seconds)
    SoundEngineAudioServiceExport.Play("Hint")
    Wipe.looking = clock.after(seconds + SECONDS_TO_LOOK, function() Wipe:back() end)      -- before a line of the scene waits behind it
end)

return Wipe
