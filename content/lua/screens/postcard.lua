-- The player takes a picture of the garden, to keep and to share.
local panels = require "panels"
local popups = require "popups"

local SIZE = 0.6                    -- of the window's
local BESIDE, BELOW = 92, 252       -- what the frame needs

local Postcard = panels.dialog { name = "Postcard", sound = "Hint" }

function Postcard:opened()
    local picture, sheet = self:find("Sheet/Picture"), self:find("Sheet")
    local width, height = UIWindowExport.GetWidth(self.id) * SIZE, UIWindowExport.GetHeight(self.id) * SIZE
    UIWindowExport.SetWidth(picture, width)
    UIWindowExport.SetHeight(picture, height)
    UIWindowExport.SetWidth(sheet, width + BESIDE)
    UIWindowExport.SetHeight(sheet, height + BELOW)
    SoundEngineAudioServiceExport.Play("Camera")
    CaptureCameraExport.Capture("Garden", picture, { "CS" }, 1, 0)
end

Postcard.clicks = {
    ["Touch"] = function(self) self:close() end,
    ["Sheet/Keep"] = function(self)
        if CaptureCameraExport.Save(self:find("Sheet/Picture")) then popups.toast("Postcard_Kept") else popups.refuse("Postcard_Lost") end
        self:close()
    end,
}

return Postcard
