-- A picture of the garden, to keep and to share.
local clock = require "clock"
local panels = require "panels"

local SIZE = 0.6                    -- of the window's
local BESIDE, BELOW = 92, 252       -- what the frame needs
local READ = 5                      -- seconds in which it says where it went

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
    CaptureCameraExport.Capture("Garden", picture, { "CS" }, 1, 0)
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

function Postcard:closed() clock.cancel(self.leaving) end

return Postcard
