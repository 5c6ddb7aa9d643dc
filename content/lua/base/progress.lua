-- How far the player has come on the road of levels.
local progress = {}

local CURRENT = "Level_Current"
local CHOSEN = "Level_Chosen"

function progress.levels()
    return 30
end

--- The highest level that may be played.
function progress.current()
    return math.min(progress.levels(), PlayerPrefsExport.GetInt(CURRENT, 1))
end

--- Remembers which level is played next.
function progress.choose(number)
    PlayerPrefsExport.SetInt(CHOSEN, number)
end

function progress.chosen()
    return PlayerPrefsExport.GetInt(CHOSEN, progress.current())
end

function progress.won(number)
    if number == progress.current() then PlayerPrefsExport.SetInt(CURRENT, number + 1) end
end

return progress
