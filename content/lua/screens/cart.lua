-- A cart in the garden holds what the next wish needs: each star that was won for it has brought another thing. It leaves when the work begins.
local clock = require "clock"
local events = require "events"

local PLANTS = { 10002, 10004, 10012, 10015, 20003, 20004 }     -- wishes that take these things;
local LIGHTS = { 10017, 10018, 20005 }                          -- all others take tools
local ROOM = 4          -- things of each kind: with a fifth star any wish can begin
local SEEN = 0.8        -- seconds until the player sees where they are,
local APART = 0.35      -- and from one thing to the next, when several are new

local cart = {}

local KINDS = { "Plants", "Lights", "Tools" }
local kindOf = {}
for number, tasks in ipairs { PLANTS, LIGHTS } do
    for _, task in ipairs(tasks) do kindOf[task] = KINDS[number] end
end

local loading

--- Only what is needed stays.
local function clear(needed, count)
    clock.cancel(loading)
    for _, kind in ipairs(KINDS) do
        for number = kind == needed and count + 1 or 1, ROOM do GardenExport.ShowThing("Cart/Load/" .. kind .. "/" .. number, false) end
    end
end

local function add(kind, number, count)
    if number > count then return end
    local isNew = GardenExport.ShowThing("Cart/Load/" .. kind .. "/" .. number, true)
    if not isNew then return add(kind, number + 1, count) end
    SoundEngineAudioServiceExport.Play("Pop")
    loading = clock.after(APART, function() add(kind, number + 1, count) end)
end

--- Brings what is new for a wish with so many stars.
function cart.load(wish, stars)
    local kind, count = kindOf[wish] or "Tools", math.min(stars, ROOM)
    clear(kind, count)
    if count == 0 then return cart.leave() end
    GardenExport.ShowThing("Cart", true)
    loading = clock.after(SEEN, function() add(kind, 1, count) end)
end

function cart.leave()
    clock.cancel(loading)
    GardenExport.ShowThing("Cart", false)
end

--- The work begins, or another scene that has no room for it.
events.on("OnMainCinematicStart", cart.leave)

return cart
