-- Pictures that are not part of the game: of the garden as it is now, from the web, and from the player's own folder.
-- Opened by: require("snapshot"):open()
local panels = require "panels"

local function take(self)
    self:show("Sheet/Frame/Other", false)
    CaptureCameraExport.Capture("Garden", self:find("Sheet/Frame/Garden"), { "CS" }, 1, 0)
end

local Snapshot = panels.dialog { name = "samples/Snapshot", clicks = {
    ["Sheet/Take"] = take,
    ["Sheet/Turn"] = function(self) CaptureCameraExport.RotateTextureClockwiseBy90Degree(self:find("Sheet/Frame/Garden")) end,
    ["Sheet/Show"] = function(self)
        self:show("Sheet/Frame/Other", true)
        UIImageExport.SetMixedTextureByPath(self:find("Sheet/Frame/Other"), UIInputFieldExport.GetText(self:find("Sheet/Path")))
    end,
} }

Snapshot.opened = take

return Snapshot
