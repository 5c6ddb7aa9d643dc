-- Each star that is won for the garden's next wish mends something there at once, before the player's eyes and for good, unless an earlier one has: the places with a MendedPlace in the garden's scene.
local clock = require "clock"
local events = require "events"
local layers = require "layers"
local loading = require "loading"
local places = require "places"
local popups = require "popups"
local texts = require "texts"

local SOON = 0.2        -- seconds between two looks whether the player sees the garden,
local COMES = 0.9       -- until the camera is near,
local FALLS = 0.8       -- in which what is new comes to rest;
local ADMIRED = 2.2     -- and for which the camera stays at the last one. Whoever has something to tell waits so long
local PLACE = "Hall"    -- the screen over the garden

local mending = { isAwaited = false }   -- whether the player comes to the garden to see what a star has done

local coming            -- what is new waits for the player, or falls into its place
local after             -- what is done when all is there
local isBusy            -- tells whether the player still looks at something else

local function stop()
    clock.cancel(coming)
    coming, after, isBusy = nil, nil, nil
end

local function finish()
    local goOn = after
    stop()
    if goOn then goOn() end
end

local function words(wish, star) return texts.of("Mended_" .. wish .. "_" .. star) end

--- What a player hears who has won so many stars for the wish, a task; nil when they have seen all that these mend. The last one doesn't: with it the task begins.
function mending.promise(wish, stars)
    if stars < wish.consume_star and stars > TaskObjectExport.CountMended(wish.id) then return words(wish.id, stars):match("^.-[!.?]+") end
end

--- Whether nothing lies over the garden.
function mending.isSeen() return not loading.isCovering() and (layers.front("back") or {}).name == PLACE end

local seeks = 0         -- until when the player looks at something hidden that they have asked for
events.on("EggWanted", function(seconds) seeks = clock.now + seconds end)

local function isFree() return mending.isSeen() and clock.now >= seeks end

local wait

--- The camera goes from one place to the next, and the player hears about the last.
local function mend(wish, star, stars)
    local isLast = star == stars
    TaskObjectExport.FaceMended(wish, star, COMES + FALLS + (isLast and ADMIRED or 0))
    coming = clock.after(COMES, function()
        if not isFree() then return wait(wish, star, stars) end         -- a panel has opened meanwhile
        TaskObjectExport.Mend(wish, star)
        if isLast then popups.remark(words(wish, star)) end
        coming = clock.after(FALLS + (isLast and ADMIRED or 0), function()
            if isLast then finish() else mend(wish, star + 1, stars) end
        end)
    end)
end

function wait(wish, star, stars)
    coming = clock.every(SOON, function()
        if not isFree() or isBusy and isBusy() then return end
        isBusy = nil
        clock.cancel(coming)
        mend(wish, star, stars)
    end)
end

--- What is new waits as long as the function tells.
function mending.waitFor(goesOn) isBusy = coming and goesOn end

--- Shows all that is mended. What so many stars mend for the wish, a task, and the player hasn't seen yet comes before their eyes.
--- @param goesOn Tells as long as the player looks at something else: what is new waits.
function mending.show(wish, stars, goesOn)
    stop()
    TaskObjectExport.ShowMended()
    local known, last = wish and TaskObjectExport.CountMended(wish.id), wish and math.min(stars, wish.consume_star - 1)
    if not wish or known >= last then return end
    if loading.isCovering() then TaskObjectExport.MakeRoomToMend(wish.id, last) end
    isBusy = goesOn
    wait(wish.id, known + 1, last)
end

--- Whether anything new is about to come, or is being shown.
function mending.isUnderWay() return coming ~= nil end

--- Lets something wait until the player has seen all come; false when nothing is about to.
function mending.delays(what)
    if not coming then return false end
    after = what
    return true
end

places.entered(function(place)
    if place ~= "Garden" then stop() end        -- there hall.lua has begun already
end)
for _, scene in ipairs { "OnMainCinematicStart", "OnOpenMakeUpFreeSystem" } do events.on(scene, stop) end

return mending
