-- A red dot on a button says that something waits behind it which the player hasn't looked at yet. Whoever has looked sees none until there is more.
--
-- What waits is a number of things; a text that tells it from what waited before; true for what is new each day; false or nil when nothing does.
local clock = require "clock"

local LOOKED = "Looked_"        -- a note of the player's for each button: what waited when they last looked

local dots = {}

local function occasion(what) return what == true and clock.today() or what or "" end

--- Whether more waits behind that button than when the player last looked.
function dots.isNew(name, what)
    local seen = PlayerNotesExport.Get(LOOKED .. name, "")
    if type(what) ~= "number" then return what and occasion(what) ~= seen or false end
    local before = tonumber(seen) or 0
    if what < before then PlayerNotesExport.Set(LOOKED .. name, tostring(what)) end        -- some of it was taken: the next thing is new again
    return what > before
end

--- The player looks at it.
function dots.look(name, what) PlayerNotesExport.Set(LOOKED .. name, tostring(occasion(what))) end

return dots
