-- Volumes, who plays, and the way out.
local commands = require "commands"
local events = require "events"
local panels = require "panels"

local Settings = panels.dialog {
    name = "Settings",
    clicks = {
        ["Sheet/Player"] = function() SettingExport.BindGoogle() end,
        ["Sheet/Commands"] = function() commands:open() end,
        ["Sheet/Leave"] = function() GameEventManagerExport.SendEvent("EventExitOnBackButton") end,
    },
    messages = {
        ["Sheet/Music/Slider"] = { OnSliderValueChanged = function(_, value)
            SoundEngineAudioServiceExport.SetMusicVolume(value)
            SettingExport.ChangeMusic(value > 0)
        end },
        ["Sheet/Sound/Slider"] = { OnSliderValueChanged = function(_, value)
            SoundEngineAudioServiceExport.SetSoundVolume(value)
            SettingExport.ChangeSound(value > 0)
        end },
        ["Sheet/Voice/Slider"] = { OnSliderValueChanged = function(_, value) SoundEngineAudioServiceExport.SetVoiceVolume(value) end },
    },
}

function Settings:opened()
    UISliderExport.SetValue(self:find("Sheet/Music/Slider"), SoundEngineAudioServiceExport.GetMusicVolume())
    UISliderExport.SetValue(self:find("Sheet/Sound/Slider"), SoundEngineAudioServiceExport.GetSoundVolume())
    UISliderExport.SetValue(self:find("Sheet/Voice/Slider"), SoundEngineAudioServiceExport.GetVoiceVolume())
    self:show("Sheet/Player", AccountExport.CanChange())
    self:show("Sheet/Commands", LuaGamePlayExport.AreCommandsAllowed())
end

events.on("Close", function() Settings:close() end)

return Settings
