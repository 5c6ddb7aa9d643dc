-- Who speaks how: the sound of each voice stands in sounds/banks/Common.xml.
local clock = require "clock"

local voices = {}

-- Seconds from one syllable to the next.
local TEMPO = {
    Tansy = 0.09, Clover = 0.068, Finn = 0.08, Iris = 0.1, Hazel = 0.12, Olive = 0.085,
    Willow = 0.1, Bruno = 0.11, Basil = 0.135, Rowan = 0.14, Marigold = 0.115,
}
local USUAL = 0.09
local GREETING = 3      -- syllables

local ANIMALS = { Bramble = "Bark", Mallow = "Cat" }

--- The event and the tempo of somebody by their name in the texts.
function voices.of(who)
    return TEMPO[who] and "Talk_" .. who or "Talk", TEMPO[who] or USUAL
end

--- Lets somebody be heard whom the player has tapped.
function voices.greet(who)
    if ANIMALS[who] then return SoundEngineAudioServiceExport.Play(ANIMALS[who]) end
    local voice, tempo = voices.of(who)
    SoundEngineAudioServiceExport.Play(voice)
    for i = 1, GREETING - 1 do clock.after(i * tempo, function() SoundEngineAudioServiceExport.Play(voice) end) end
end

return voices
