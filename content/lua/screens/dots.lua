-- A red dot on a button says that something can be taken, done or seen there of which the player doesn't know yet. It goes out as soon as they have looked.
--
-- In the garden only the two most important call, as dots all over the place lead nobody. What is only nice to know waits until those are out, or until
-- the player comes again.
--
-- What waits is a number of things, of which one more is news, and all that are left tomorrow; a text that tells it from what waited before; true for what
-- calls anew each time that the player comes, until it is taken; false or nil when nothing does.
local clock = require "clock"
local places = require "places"

local LOOKED = "Looked_"        -- a note of the player's for each button: what waited when they last looked
local MOST = 2
local TAKEN = 6                 -- so many of these have something to take or do;
local ORDER = {                 -- buttons of the garden, or types of activities.lua, the most important first
    1,          -- the gift of the day
    7,          -- comfort after a defeat
    4,          -- chests
    3,          -- the market stall
    6,          -- presents at the door
    2,          -- the party
    "Home",
    "Dress",
    "Gardens",
    8,          -- all that was hidden in a garden is found
    5,          -- the home's fame
    "Road",
}

local dots = {}

local waits = {}        -- what waits in the garden, by button
local turns = {}        -- those of which the player doesn't know yet: whether each calls, or waits for its turn
local left = {}         -- those at which the player has looked since they came, and left what is to be taken

local function note(what)
    if type(what) == "number" then return clock.today() .. " " .. what end
    return type(what) == "string" and what or ""
end

--- How many of a number of things the player has seen today.
local function known(seen)
    local day, count = seen:match("^(%S+) (%d+)$")
    return day == clock.today() and tonumber(count) or 0
end

--- Whether something waits behind that button of which the player doesn't know yet.
function dots.isNew(name, what)
    if what == true then return not left[name] end
    left[name] = nil
    local seen = PlayerNotesExport.Get(LOOKED .. name, "")
    local isLess = type(what) == "number" and what < known(seen)
    if isLess or not what and seen ~= "" then PlayerNotesExport.Set(LOOKED .. name, note(what)) end        -- some of it was taken: the next thing is new again
    if type(what) == "number" then return what > known(seen) end
    return what and note(what) ~= seen or false
end

--- The player looks at it.
--- @param what What waits there now; without it, what waited in the garden.
function dots.look(name, what)
    if what == nil then what = waits[name] end
    left[name] = what == true or nil
    PlayerNotesExport.Set(LOOKED .. name, note(what))
end

--- Chooses who calls the player.
--- @param all What waits in the garden, by button.
function dots.choose(all)
    waits = all
    local calling = 0
    for place, name in ipairs(ORDER) do
        if dots.isNew(name, waits[name]) then
            turns[name] = (place <= TAKEN or turns[name] ~= false) and calling < MOST
            if turns[name] then calling = calling + 1 end
        else
            turns[name] = nil
        end
    end
    if calling > 0 or not next(turns) then return end
    turns = {}
    dots.choose(all)
end

function dots.isCalling(name) return turns[name] == true end

places.entered(function(place)
    if place ~= "Garden" then turns, left = {}, {} end
end)

return dots
