-- A picture of the garden, to keep and to share.
local clock = require "clock"
local panels = require "panels"

local SHARE_OF_WINDOW = 0.6
local FRAME_WIDTH, FRAME_HEIGHT = 92, 252
local SECONDS_TO_READ = 5

local Postcard = panels.dialog { name = "Postcard", sound = "Hint" }

function Postcard:opened()
    local picture, sheet = self:find("Sheet/Picture"), self:find("Sheet")
    local width, height = UIWindowExport.GetWidth(self.id) * SHARE_OF_WINDOW, UIWindowExport.GetHeight(self.id) * SHARE_OF_WINDOW
    UIWindowExport.SetWidth(picture, width)
    UIWindowExport.SetHeight(picture, height)
    UIWindowExport.SetWidth(sheet, width + FRAME_WIDTH)
    UIWindowExport.SetHeight(sheet, height + FRAME_HEIGHT)
    SoundEngineAudioServiceExport.Play("Camera")
    self:show("Sheet/Keep", true)
    self:text("Sheet/Kept", "")
    CaptureCameraExport.Capture("Garden", picture, { "CS" }, 1, 0)
end

Postcard.clicks = {
    ["Touch"] = function(self) self:close() end,
    ["Sheet/Keep"] = function(self)
        local isKept = CaptureCameraExport.Save(self:find("Sheet/Picture"))
        SoundEngineAudioServiceExport.Play(isKept and "Notice" or "Error")
        self:show("Sheet/Keep", false)
        self:text("Sheet/Kept", isKept and "Postcard_Kept" or "Postcard_Lost")
        self.leaving = clock.after(SECONDS_TO_READ, function() self:close() end)
    end,
}

function Postcard:closed() clock.cancel(self.leaving) end

return Postcard
