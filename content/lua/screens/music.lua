-- Each place has its music. A tune that plays already goes on.
local clock = require "clock"
local events = require "events"
local places = require "places"

local TUNES = {
    Login = "Music_Garden",
    Garden = "Music_Garden",
    Home = "Music_Home",
    Battle = "Music_Level",
    Guide = "Music_Level",
}

local TUNE_OF_GARDEN = { "Music_Garden", "Music_Lake", [101] = "Music_Coffee" }

local tune
local music = {}

--- The place has this tune until the player comes to the next one.
function music.play(name)
    tune = name
    SoundEngineAudioServiceExport.Play(tune)
end

places.entered(function(place) music.play(place == "Garden" and TUNE_OF_GARDEN[GardenExport.LuaGetCurrGardenId()] or TUNES[place]) end)

--- A scene of the story may have brought a tune of its own, with which what follows it may go on.
for _, ending in ipairs { "OnMainCinematicFinish", "OnMainCinematicStop" } do
    events.on(ending, function()
        clock.after(0, function() SoundEngineAudioServiceExport.Play(tune) end)
    end)
end

return music
