-- Pictures that are not part of the game: of the garden as it is now, from the web, and from the player's own folder.
-- Opened by: require("snapshot"):open()
local panels = require "panels"

local LONG, SHORT = 740, 416       -- of the screen's shape, as the frame has room

local function fit(self, isUpright)
    self.isUpright = isUpright
    UIWindowExport.SetWidth(self:find("Sheet/Frame/Garden"), isUpright and SHORT or LONG)
    UIWindowExport.SetHeight(self:find("Sheet/Frame/Garden"), isUpright and LONG or SHORT)
end

local function take(self)
    self:show("Sheet/Frame/Other", false)
    fit(self, true)
    CaptureCameraExport.Capture("Garden", self:find("Sheet/Frame/Garden"), { "CS" }, 1, 0)
end

local Snapshot = panels.dialog { name = "samples/Snapshot", clicks = {
    ["Sheet/Take"] = take,
    ["Sheet/Turn"] = function(self)
        if CaptureCameraExport.RotateTextureClockwiseBy90Degree(self:find("Sheet/Frame/Garden")) then fit(self, not self.isUpright) end
    end,
    ["Sheet/Show"] = function(self)
        self:show("Sheet/Frame/Other", true)
        UIImageExport.SetMixedTextureByPath(self:find("Sheet/Frame/Other"), UIInputFieldExport.GetText(self:find("Sheet/Path")))
    end,
} }

Snapshot.opened = take

return Snapshot
