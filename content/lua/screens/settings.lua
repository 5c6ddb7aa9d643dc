-- Volumes, and the way out.
local panels = require "panels"
local popups = require "popups"

local Settings = panels.define {
    name = "Settings",
    order = 500,
    sheet = "Sheet",
    clicks = {
        ["Sheet/Close"] = function(self) self:close() end,
        ["Sheet/Leave"] = function()
            popups.ask("Leave the game", "The garden will wait for you.", function()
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
