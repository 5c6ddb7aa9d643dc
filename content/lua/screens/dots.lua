-- A red dot on a button says that something waits behind it: a gift until it is taken, all else until the player has looked at it.
--
-- What waits is true for a gift; a number of things; a text that tells it from what waited before; false or nil when nothing does.
local LOOKED = "Looked_"        -- a note of the player's for each button: what waited when they last looked

local dots = {}

--- Whether a gift waits behind that button, or more than when the player last looked.
function dots.isNew(name, what)
    if what == true then return true end
    local seen = PlayerNotesExport.Get(LOOKED .. name, "")
    if type(what) ~= "number" then return what and what ~= seen or false end
    local before = tonumber(seen) or 0
    if what < before then PlayerNotesExport.Set(LOOKED .. name, tostring(what)) end        -- some of it was taken: the next thing is new again
    return what > before
end

--- The player looks at it.
function dots.look(name, what) PlayerNotesExport.Set(LOOKED .. name, tostring(what or "")) end

return dots
