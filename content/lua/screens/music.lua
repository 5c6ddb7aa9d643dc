-- Each place has its music. A tune that plays already goes on.
local events = require "events"
local places = require "places"

local TUNES = {
    Login = "Music_Garden",
    Garden = "Music_Garden",
    Home = "Music_Home",
    Battle = "Music_Level",
    Guide = "Music_Level",
}

local GARDENS = { "Music_Garden", "Music_Lake", [101] = "Music_Coffee" }     -- by the garden's number

local tune
local music = {}

--- The place's tune, after another one.
function music.goOn() SoundEngineAudioServiceExport.Play(tune) end

places.entered(function(place)
    tune = place == "Garden" and GARDENS[GardenExport.LuaGetCurrGardenId()] or TUNES[place]
    SoundEngineAudioServiceExport.Play(tune)
end)

--- A scene of the story may have brought a tune of its own.
for _, ending in ipairs { "OnMainCinematicFinish", "OnMainCinematicStop" } do
    events.on(ending, music.goOn)
end

return music
