-- A cart in the garden holds what the next wish needs: each star that was won for it brings another thing, before the player's eyes, and prepares the place of the wish. It leaves when the work begins.
local clock = require "clock"
local events = require "events"
local groundwork = require "groundwork"
local layers = require "layers"
local loading = require "loading"
local places = require "places"
local popups = require "popups"
local texts = require "texts"

local PLANTS = { 10002, 10004, 10012, 10015, 20003, 20004 }     -- wishes that take these things;
local LIGHTS = { 10017, 10018, 20005 }                          -- all others take tools
local ROOM = 4          -- things of each kind: with a fifth star any wish can begin
local SOON = 0.2        -- seconds between two looks whether the player sees the garden,
local COMES = 0.9       -- until the camera is near,
local FALLS = 0.6       -- in which a thing comes to rest,
local STAYS = 0.5       -- and for which the camera looks at the last one;
local ADMIRED = 1.9     -- and for which it looks at the place of the wish: whoever has something to tell begins meanwhile
local PLACE = "Hall"    -- the screen over the garden
local KNOWN = "Cart"    -- the player's note: the wish, and how many things they have seen come for it

local cart = { isAwaited = false }      -- whether the player comes to the garden to see what a star has brought

local KINDS = { "Plants", "Lights", "Tools" }
local kindOf = {}
for number, tasks in ipairs { PLANTS, LIGHTS } do
    for _, task in ipairs(tasks) do kindOf[task] = KINDS[number] end
end

local coming            -- what is new waits for the player, or falls into the cart
local after             -- what is done when all is there
local name              -- of the wish
local isBusy            -- tells whether the player still hears what he has come for

local function stop()
    clock.cancel(coming)
    coming, after, isBusy = nil, nil, nil
end

local function finish()
    local goOn = after
    stop()
    if goOn then goOn() end
end

local function path(kind, number) return "Cart/Load/" .. kind .. "/" .. number end

--- All that the player has seen stands there as if it had never been away.
local function show(kind, count)
    for _, other in ipairs(KINDS) do
        for number = 1, ROOM do GardenExport.ShowThing(path(other, number), other == kind and number <= count) end
    end
    GardenExport.ShowThing("Cart", count > 0)
end

--- Whether nothing lies over the garden.
function cart.isSeen() return not loading.isCovering() and (layers.front("back") or {}).name == PLACE end

--- The camera goes on to where the wish will come true, and there is something new, too.
local function prepare(wish, count)
    if not cart.isSeen() or not groundwork.look(COMES + FALLS + ADMIRED) then
        groundwork.show(wish, count)
        return finish()
    end
    coming = clock.after(COMES, function()
        groundwork.bring(count)
        if cart.isSeen() then popups.remark(texts.of(groundwork.words(count), { wish = name })) end
        coming = clock.after(FALLS, finish)
    end)
end

local bring

local function drop(wish, kind, number, count)
    if not cart.isSeen() then return bring(wish, kind, number, count) end
    GardenExport.DropThing(path(kind, number))
    coming = clock.after(FALLS, function()
        if not cart.isSeen() then        -- a panel has opened meanwhile: it comes once more
            GardenExport.ShowThing(path(kind, number), false)
            return bring(wish, kind, number, count)
        end
        PlayerNotesExport.Set(KNOWN, wish .. " " .. number)
        if number == count then return prepare(wish, count) end
        drop(wish, kind, number + 1, count)
    end)
end

--- What is new comes before the player's eyes.
function bring(wish, kind, number, count)
    coming = clock.every(SOON, function()
        if not cart.isSeen() or isBusy and isBusy() then return end
        isBusy = nil
        clock.cancel(coming)
        GardenExport.DropThing("Cart")
        GardenExport.LookAtThing("Cart", COMES + FALLS * (count - number + 1) + STAYS)
        coming = clock.after(COMES, function() drop(wish, kind, number, count) end)
    end)
end

--- The cart holds what so many stars have brought for the wish, a task.
--- @param goesOn Tells as long as the player is busy with what he has come for: what is new waits. nil when there is nothing of that kind.
function cart.load(task, stars, goesOn)
    stop()
    isBusy, name = goesOn, task.name
    local wish = task.id
    local kind, count = kindOf[wish] or "Tools", math.min(stars, ROOM)
    local known = math.min(tonumber(PlayerNotesExport.Get(KNOWN, ""):match("^" .. wish .. " (%d+)$")) or 0, count)
    show(kind, known)
    groundwork.show(wish, known)
    if known == count then return end
    if loading.isCovering() then groundwork.call(wish) end
    bring(wish, kind, known + 1, count)
end

--- Lets something wait until the player has seen all come; false when nothing is about to.
function cart.delays(what)
    if not coming or isBusy then return false end
    after = what
    return true
end

places.entered(function(place)
    if place ~= "Garden" then stop() end        -- there hall.lua has loaded it already
end)

function cart.leave()
    stop()
    groundwork.leave()
    GardenExport.ShowThing("Cart", false)
end

--- The work begins, or another scene that has no room for it.
events.on("OnMainCinematicStart", cart.leave)

return cart
