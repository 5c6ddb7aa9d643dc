-- A cart in the garden holds what the next wish needs, another thing for each star that was won for it. It leaves when the work begins.
local events = require "events"

local PLANT_WISHES = { 10002, 10004, 10012, 10015, 20003, 20004 }
local LIGHT_WISHES = { 10017, 10018, 20005 }    -- all others take tools
local THINGS_OF_A_KIND = 4                      -- with a fifth star any wish can begin

local cart = {}

local KINDS = { "Plants", "Lights", "Tools" }
local kindOf = {}
for number, tasks in ipairs { PLANT_WISHES, LIGHT_WISHES } do
    for _, task in ipairs(tasks) do kindOf[task] = KINDS[number] end
end

--- It holds what so many stars have brought.
function cart.load(wish, stars)
    for _, kind in ipairs(KINDS) do
        for number = 1, THINGS_OF_A_KIND do GardenExport.ShowThing("Cart/Load/" .. kind .. "/" .. number, kind == (kindOf[wish] or "Tools") and number <= stars) end
    end
    GardenExport.ShowThing("Cart", stars > 0)
end

function cart.leave() GardenExport.ShowThing("Cart", false) end

--- The work begins, or another scene that has no room for it. The dressing room would hide it alone, and not what lies in it.
for _, scene in ipairs { "OnMainCinematicStart", "OnOpenMakeUpFreeSystem" } do events.on(scene, cart.leave) end

return cart
