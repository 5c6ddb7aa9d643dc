-- Each place has its music. A tune that plays already goes on.
local places = require "places"

local TUNES = {
    Login = "Music_Garden",
    Garden = "Music_Garden",
    Home = "Music_Home",
    Battle = "Music_Level",
    Guide = "Music_Level",
}

places.entered(function(place) SoundEngineAudioServiceExport.Play(TUNES[place]) end)
