-- The player signs something with a finger. Whoever doesn't want to leaves a cross.
local clock = require "clock"
local events = require "events"
local interludes = require "interludes"
local panels = require "panels"
local texts = require "texts"

local SECONDS_TO_GLIDE = 0.6
local SECONDS_SEEN = 1.2

local Signature = panels.dialog { name = "Signature", stays = true }

function Signature:opened(seconds)
    self.seconds = seconds
    self:show("Cross", false)
    self:text("Paper/Below", GameCinematicExport.ReplacePlayerName(texts.of("Receipt_Name")))
    LuaGamePlayExport.SignatureOpenPanel(self.id)
end

function Signature:arrived()
    self:show("Hint", true)
    LuaGamePlayExport.InitSignatureComplete(self.id, self.seconds)
end

--- The first time the pen is put down by itself, then whatever is written there counts.
function Signature:back() LuaGamePlayExport.SignatureSkip(self.id) end
Signature.clicks = { ["Ok"] = Signature.back }

function Signature:signed()
    SoundEngineAudioServiceExport.Play("Collect")
    self.looking = clock.after(SECONDS_SEEN, function()
        self:close()
        interludes.goOn()
    end)
end

function Signature:closed() clock.cancel(self.looking) end

interludes.whenOver(function() Signature:close() end)
interludes.on("OpenSignaturePanel", function(seconds) Signature:open(seconds) end)

events.on("SignatureComSignEffect", function() SoundEngineAudioServiceExport.Play("Click") end)

events.on("SignatureComSkipTween", function(scale, x, y, z)
    local name = Signature:find("Name")
    UITweenPositionExport.SetTo(name, x, y, z)
    UITweenPositionExport.SetDuration(name, SECONDS_TO_GLIDE)
    UITweenPositionExport.PlayFromCurrentValue(name, true, true)
    UITweenScaleExport.SetFromTo(name, 1, 1, 1, scale, scale, 1)
    UITweenScaleExport.SetDuration(name, SECONDS_TO_GLIDE)
    UITweenScaleExport.Play(name, true, true)
    Signature:signed()
end)

events.on("SignatureComDefaultEffect", function()
    Signature:show("Cross", true)
    Signature:signed()
end)

return Signature
