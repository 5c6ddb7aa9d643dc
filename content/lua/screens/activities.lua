-- What goes on in the game besides the levels: round buttons at both sides of the garden. The table TableActivity says what there is,
-- where its button stands and what opens it; the screens add what it does:
--
--     activities.add(activities.SIGN_IN, { open = function() SignIn:open() end, hasNews = LuaRewardExport.CanReceiveLoginReward })
--
-- "hasNews" returns what waits, as dots.lua takes it: a text for what is only to be seen. An activity may also have the functions "isThere", without which
-- it is always there, "progress", the few letters that say on the button how far it is, and "calls", which returns whether it wants to open by
-- itself, or a text that names the reason; with "invite", which gets what opens it, it may ask the player first. One does so each time that the player comes to the garden, the first in the table, after a present
-- if there is one; the others wait. Each does so once a day for the same reason: whoever has closed it finds its button. Nothing does after a
-- scene of the story, nor where it leads, until the player comes again.
--
-- The garden shall be seen, and who stands in it: a button that has no progress and says no "stays" comes to its side only while something is to be taken
-- there, or with its dot. Else it is behind "More", where each has the same place every day.
-- At the right each has the same place every day, which stays free while it is away. At the left, where all go as soon as the player has taken something, they stand below each other
-- without gaps when the player comes. From then on each keeps its place there, too, and what comes later stands below the others: no button takes another's place before the player's
-- eyes, or they would press the wrong one.
local clock = require "clock"
local dots = require "dots"
local events = require "events"
local loading = require "loading"
local places = require "places"

local activities = { SIGN_IN = 1, COLLECTING = 2, SHOP = 3, CHESTS = 4, FAME = 5, INCOME = 6, DEFEAT = 7, HIDDEN = 8 }     -- the types in the table

local GAP = { isGone = true }
local RESTING = { activities.SIGN_IN, activities.INCOME, activities.COLLECTING, activities.CHESTS, activities.HIDDEN, activities.DEFEAT }      -- behind "More", from the right: what is seldom there stands last
local CALLED = "Called_"     -- a note of the player's for each activity: when and why it last opened by itself
local PATIENCE = 5      -- seconds after which the player is busy, and nothing opens by itself any more

local screens = {}
local onLeft, onRight    -- see stand
local presents = {}     -- what waits for a quiet moment
local changed = function() end
local mayCall, mayPresent = false, false
local callsUntil        -- once the garden is the player's
local last              -- the place where the player was before
local isMoved = false   -- a scene of the story has played since the player came

function activities.add(type, screen) screens[type] = screen end

--- The function is called whenever the buttons may look different.
function activities.watch(listener) changed = listener end

--- The function shows something that the player has got already and that has no button. It waits its turn.
function activities.present(show, isFirst)
    table.insert(presents, isFirst and 1 or #presents + 1, show)
    changed()
end

--- Something has news, or none any more. It may still open by itself if the player has only just come.
function activities.update() changed() end

--- Something else has opened by itself, and the player has seen it: what waits may still do so.
function activities.goOn()
    callsUntil = nil        -- time begins anew
    changed()
end

--- The places at the right: those that may come there have one, too.
local function reserve()
    local places, right = { count = 0 }, {}
    ActivityExport.GetActivityData({}, right)
    table.sort(right, function(a, b) return a.Sort < b.Sort end)
    for place, activity in ipairs(right) do places[activity.ActivityType], places.count = place, place end
    return places
end

--- The open activities of both sides, from above, each with its picture, its screen and all columns of its row.
function activities.all()
    local left, right = {}, {}
    ActivityExport.GetActivityData(left, right)
    for _, side in ipairs { left, right } do
        for i = #side, 1, -1 do
            local screen = screens[side[i].ActivityType]
            side[i].screen = screen
            if not screen or screen.isThere and not screen.isThere() then table.remove(side, i) end
        end
        table.sort(side, function(a, b) return a.Sort < b.Sort end)
    end
    return left, right
end

--- Whether the player has come so far that they can open it.
function activities.isThere(type)
    for _, side in ipairs { activities.all() } do
        for _, activity in ipairs(side) do
            if activity.ActivityType == type then return true end
        end
    end
    return false
end

local function waiting(activity) return activity.screen.hasNews and activity.screen.hasNews() end

--- What waits behind the buttons of all open activities, by their type.
function activities.news()
    local news = {}
    for _, side in ipairs { activities.all() } do
        for _, activity in ipairs(side) do news[activity.ActivityType] = waiting(activity) end
    end
    return news
end

--- A few letters that say how far it is; "" for most.
function activities.progress(activity) return activity.screen.progress and activity.screen.progress() or "" end

--- Whether its button has a place at the side now.
local function hasPlace(activity)
    if activity.screen.stays or activities.progress(activity) ~= "" or dots.isCalling(activity.ActivityType) then return true end
    local what = waiting(activity)
    return what and type(what) ~= "string"
end

--- Puts buttons below each other, each at its place. All that has nothing for the player rests.
--- @param places Those that the buttons of that side have had since the player came, by their type, and the count of them.
local function stand(all, places, rest)
    local column, last = {}, 0
    for _, activity in ipairs(all) do
        local type = activity.ActivityType
        if hasPlace(activity) then
            if not places[type] then places[type], places.count = places.count + 1, places.count + 1 end
            column[places[type]], last = activity, math.max(last, places[type])
        else
            rest[type] = activity
        end
    end
    for place = 1, last do column[place] = column[place] or GAP end
    return column
end

--- Puts what rests beside each other, from the left.
local function lie(rest)
    local row = {}
    for place = #RESTING, 1, -1 do
        local activity = rest[RESTING[place]]
        if activity or #row > 0 then row[#row + 1] = activity or GAP end
    end
    return row
end

--- The buttons at the left and at the right, from above, and those that have nothing for the player. What isGone leaves a gap.
function activities.buttons()
    local left, right = activities.all()
    local rest = {}
    if loading.isCovering() or not onLeft then onLeft, onRight = { count = 0 }, reserve() end
    return stand(left, onLeft, rest), stand(right, onRight, rest), lie(rest)
end

function activities.open(activity)
    local hasCalled = dots.isCalling(activity.ActivityType)
    dots.look(activity.ActivityType, waiting(activity))
    changed()
    activity.screen.open(activity, hasCalled)
end

--- Lets one activity open by itself. Returns whether one did.
function activities.call()
    callsUntil = callsUntil or clock.now + PATIENCE
    if not (mayCall or mayPresent) or clock.now > callsUntil then return false end
    if mayPresent and #presents > 0 then
        mayPresent, callsUntil = false, nil     -- time begins anew when it is taken
        table.remove(presents, 1)()
        return true
    end
    if not mayCall then return false end
    local today = clock.today()
    for _, side in ipairs { activities.all() } do
        for _, activity in ipairs(side) do
            local note, reason = CALLED .. activity.ActivityType, activity.screen.calls and activity.screen.calls()
            local occasion = reason == true and today or today .. " " .. (reason or "")
            if reason and PlayerNotesExport.Get(note, "") ~= occasion then
                mayCall, mayPresent = false, false
                PlayerNotesExport.Set(note, occasion)
                local function open() activities.open(activity) end
                if activity.screen.invite then activity.screen.invite(open) else open() end
                return true
            end
        end
    end
    return false
end

--- What was about to open hasn't been seen: it does so when the player comes again.
function activities.callAgain(type) PlayerNotesExport.Set(CALLED .. type, "") end

places.entered(function(place)
    mayPresent, callsUntil = place == "Garden" and not isMoved, nil
    mayCall = mayPresent and last ~= "Home"         -- who comes from there has just been busy with something else
    last, isMoved = place, false
end)

--- Whatever opened now would tear the player out of the story.
events.on("OnMainCinematicStart", function() mayCall, mayPresent, isMoved = false, false, true end)

--- Who is on the way home sees nothing that opens now.
events.on("FurnitureWanted", function() mayCall, mayPresent = false, false end)

return activities
