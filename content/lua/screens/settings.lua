-- Volumes, and the way out.
local panels = require "panels"

local Settings = panels.dialog {
    name = "Settings",
    clicks = { ["Sheet/Leave"] = function() GameEventManagerExport.SendEvent("EventExitOnBackButton") end },
    messages = {
        ["Sheet/Music/Slider"] = { OnSliderValueChanged = function(_, value) SoundEngineAudioServiceExport.SetMusicVolume(value) end },
        ["Sheet/Sound/Slider"] = { OnSliderValueChanged = function(_, value) SoundEngineAudioServiceExport.SetSoundVolume(value) end },
    },
}

function Settings:opened()
    UISliderExport.SetValue(self:find("Sheet/Music/Slider"), SoundEngineAudioServiceExport.GetMusicVolume())
    UISliderExport.SetValue(self:find("Sheet/Sound/Slider"), SoundEngineAudioServiceExport.GetSoundVolume())
end

return Settings
