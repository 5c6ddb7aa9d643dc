-- Volumes, and the way out.
local panels = require "panels"
local popups = require "popups"

local Settings = panels.define {
    name = "Settings",
    order = 500,
    sound = "Open",
    clicks = {
        ["Sheet/Close"] = function(self) self:close() end,
        ["Sheet/Leave"] = function(self)
            self:close()
            popups.ask("ExitGame_Title", "ExitGame_Message", function()
                GameEventManagerExport.SendEvent("EventExitOnBackButtonConfirm")
            end)
        end,
    },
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
