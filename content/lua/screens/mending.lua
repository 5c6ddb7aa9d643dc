-- Each star that is won for the garden's next wish mends something there at once, before the player's eyes and for good, unless an earlier one has: the places with a MendedPlace in the garden's scene.
-- Levels of the home's fame bring something to the garden in the same way.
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
local FAME = 0          -- stands for a wish where the home's fame brings something: its levels are the stars
local FAMED = "Famed"   -- a note of the player's: the level of fame for which they have got their present

local mending = { isAwaited = false }   -- whether the player comes to the garden to see what a star has done

local ahead = {}        -- what the player is about to see come, each with its wish and star
local coming            -- what is new waits for the player, or falls into its place
local after             -- what is done when all is there
local isBusy            -- tells whether the player still looks at something else

local function stop()
    clock.cancel(coming)
    ahead, coming, after, isBusy = {}, nil, nil, nil
end

local function finish()
    local goOn = after
    stop()
    if goOn then goOn() end
end

local function words(wish, star) return texts.of(wish == FAME and "Famed_" .. star or "Mended_" .. wish .. "_" .. star) end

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

--- The camera goes from one place to the next, and the player hears about the last that stars have mended, and about what fame has brought.
local function mend()
    local wish, star = table.unpack(table.remove(ahead, 1))
    local isTold = not ahead[1] or ahead[1][1] ~= wish
    local seconds = FALLS + (isTold and ADMIRED or 0)
    TaskObjectExport.FaceMended(wish, star, COMES + seconds)
    coming = clock.after(COMES, function()
        if not isFree() then        -- a panel has opened meanwhile
            table.insert(ahead, 1, { wish, star })
            return wait()
        end
        TaskObjectExport.Mend(wish, star)
        if isTold then popups.remark(words(wish, star)) end
        coming = clock.after(seconds, function()
            if ahead[1] then mend() else finish() end
        end)
    end)
end

function wait()
    coming = clock.every(SOON, function()
        if not isFree() or isBusy and isBusy() then return end
        isBusy = nil
        clock.cancel(coming)
        mend()
    end)
end

--- What is new waits as long as the function tells.
function mending.waitFor(goesOn) isBusy = coming and goesOn end

--- What the home's fame has brought to this garden comes last.
local function addFamed()
    if PlayerNotesExport.Get(FAMED, "") == "" then PlayerNotesExport.Set(FAMED, tostring(PopularityExport.GetCurLevel())) end
    local level = TaskObjectExport.FindFamed(tonumber(PlayerNotesExport.Get(FAMED, "")))
    if level > 0 then ahead[#ahead + 1] = { FAME, level } end
end

--- Shows all that is mended. What so many stars mend for the wish, a task, and the player hasn't seen yet comes before their eyes.
--- @param goesOn Tells as long as the player looks at something else: what is new waits.
function mending.show(wish, stars, goesOn)
    stop()
    TaskObjectExport.ShowMended()
    if wish then
        for star = TaskObjectExport.CountMended(wish.id) + 1, math.min(stars, wish.consume_star - 1) do ahead[#ahead + 1] = { wish.id, star } end
    end
    local last = ahead[#ahead]
    addFamed()
    if not ahead[1] then return end
    if loading.isCovering() then TaskObjectExport.MakeRoomToMend(table.unpack(last or ahead[1])) end
    isBusy = goesOn
    wait()
end

--- The player has got their present for a level of fame. In the garden they see at once what comes there with it, and else when they are back.
function mending.celebrate(level)
    PlayerNotesExport.Set(FAMED, tostring(level))
    if SceneManagerExport.GetProcedureName() ~= "Garden" or ahead[1] and ahead[#ahead][1] == FAME then return end
    addFamed()
    if ahead[1] and not coming then wait() end
end

--- Whether anything new is about to come, or is being shown.
function mending.isUnderWay() return coming ~= nil end

--- Whether stars for that wish, a task, are about to mend something.
function mending.comesFor(wish) return ahead[1] ~= nil and ahead[1][1] == wish end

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
