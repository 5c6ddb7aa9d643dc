-- The player takes a picture of the garden, to keep and to share. Their character stops for it, turns to the camera, which comes near, and waves.
local clock = require "clock"
local mending = require "mending"
local news = require "news"
local panels = require "panels"

local SIZE = 0.6                    -- of the window's
local BESIDE, BELOW = 92, 252       -- what the frame needs
local READ = 5                      -- seconds in which it says where it went
local PLAYER, WAVE = "Tansy", 112   -- who is in the middle of it, and what she does: a row of tables/AIGroup.txt
local POSES, WATCHED = 1.6, 4       -- seconds until the camera is there and the hand is up, and for how long it stays

local Postcard = panels.dialog { name = "Postcard", sound = "Hint" }

function Postcard:opened()
    local picture, sheet = self:find("Sheet/Picture"), self:find("Sheet")
    local width, height = UIWindowExport.GetWidth(self.id) * SIZE, UIWindowExport.GetHeight(self.id) * SIZE
    UIWindowExport.SetWidth(picture, width)
    UIWindowExport.SetHeight(picture, height)
    UIWindowExport.SetWidth(sheet, width + BESIDE)
    UIWindowExport.SetHeight(sheet, height + BELOW)
    SoundEngineAudioServiceExport.Play("Camera")
    self:show("Sheet/Keep", true)
    self:text("Sheet/Kept", "")
    AgentExport.Frame(PLAYER)
    CaptureCameraExport.Capture("Garden", picture, { "CS" }, 1, 0)
    AgentExport.Frame("")
end

Postcard.clicks = {
    ["Touch"] = function(self) self:close() end,
    ["Sheet/Keep"] = function(self)
        local isKept = CaptureCameraExport.Save(self:find("Sheet/Picture"))
        SoundEngineAudioServiceExport.Play(isKept and "Notice" or "Error")
        self:show("Sheet/Keep", false)
        self:text("Sheet/Kept", isKept and "Postcard_Kept" or "Postcard_Lost")
        self.leaving = clock.after(READ, function() self:close() end)
    end,
}

function Postcard:closed()
    clock.cancel(self.leaving)
    AgentExport.Watch(PLAYER, 0)
end

local postcard, posing = {}, false

function postcard.take()
    if posing then return end
    posing = true
    if not news.isUnderWay() then AgentExport.Send(PLAYER, WAVE) end        -- nobody is interrupted for it
    AgentExport.Watch(PLAYER, WATCHED)
    clock.after(POSES, function()
        posing = false
        if mending.isSeen() and not GameCinematicExport.IsPlaying() then Postcard:open() else AgentExport.Watch(PLAYER, 0) end
    end)
end

return postcard
