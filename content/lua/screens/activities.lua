-- What goes on in the game besides the levels: round buttons at both sides of the garden. The table TableActivity says what there is,
-- where its button stands and what opens it; the screens add what it does:
--
--     activities.add(activities.SIGN_IN, { open = function() SignIn:open() end, hasNews = LuaRewardExport.CanReceiveLoginReward })
--
-- An activity may also have the functions "isThere", without which its button is always there, "progress", which returns the few letters that
-- say on the button how far it is, and "calls", which returns whether it wants to open by itself, or what for. One does so each time that the player comes
-- to the garden, the first in the table; the others wait. Each does so once a day for the same reason: whoever has closed it finds its button.
local clock = require "clock"
local events = require "events"
local places = require "places"

local activities = { SIGN_IN = 1, COLLECTING = 2, SHOP = 3, CHESTS = 4, FAME = 5, INCOME = 6, DEFEAT = 7, HIDDEN = 8 }     -- the types in the table

local CALLED = "Called_"        -- a note of the player's for each activity: the day on which it last opened by itself, and what for
local SECONDS_UNTIL_BUSY = 5    -- nothing opens by itself any more then

local screens = {}
local presents = {}     -- what waits for a quiet moment
local changed = function() end
local mayPresent, mayCall = false, false      -- each once for each time that the player comes to the garden
local callsUntil        -- once the garden is the player's

function activities.add(type, screen) screens[type] = screen end

--- The function is called whenever the buttons may look different.
function activities.watch(listener) changed = listener end

--- The function shows something that the player has got already and that has no button. It waits its turn.
--- @param isAwaited Whether the player has come to the garden for it: then it comes first.
function activities.present(show, isAwaited)
    table.insert(presents, isAwaited and 1 or #presents + 1, show)
    changed()
end

--- Something has news, or none any more. It may still open by itself if the player has only just come.
function activities.update() changed() end

--- Something else has come first, and the player has seen it: the day's gift may still open by itself.
function activities.goOn()
    callsUntil = nil        -- time begins anew
    changed()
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

--- Lets one activity open by itself. Returns whether one did.
function activities.call()
    callsUntil = callsUntil or clock.now + SECONDS_UNTIL_BUSY
    if clock.now > callsUntil then return false end
    if mayPresent and #presents > 0 then
        mayPresent, callsUntil = false, nil     -- the player may look at it for long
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
                mayCall = false
                PlayerNotesExport.Set(note, occasion)
                activity.screen.open(activity)
                return true
            end
        end
    end
    return false
end

places.entered(function(place)
    mayPresent, mayCall, callsUntil = place == "Garden", place == "Garden", nil
end)

--- Whatever opened now would tear the player out of the story.
events.on("OnMainCinematicStart", function() mayCall = false end)

return activities
