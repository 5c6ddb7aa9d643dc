-- How far the player has come on the road of levels.
local progress = {}

local CURRENT = "Level_Current"
local CHOSEN = "Level_Chosen"       -- the board reads it too

--- The number of levels.
function progress.levels()
    local last = 0
    while LevelsExport.Has(last + 1) do last = last + 1 end
    return last
end

--- The level that comes next: the highest that may be played, or one more when all are won.
function progress.current()
    return PlayerPrefsExport.GetInt(CURRENT, 1)
end

--- Remembers which level is played next.
function progress.choose(number)
    PlayerPrefsExport.SetInt(CHOSEN, number)
end

function progress.chosen()
    return PlayerPrefsExport.GetInt(CHOSEN, 1)
end

function progress.won(number)
    if number == progress.current() then PlayerPrefsExport.SetInt(CURRENT, number + 1) end
end

return progress
