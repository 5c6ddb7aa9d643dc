-- Covers the way from one place of the game to the next, and whatever else takes a moment.
local events = require "events"
local clock = require "clock"
local panels = require "panels"
local places = require "places"

local loading = {}

local SECONDS_TO_FADE = 0.18
local NIGHT, DAWN = 0.3, 0.5    -- seconds until the story's darkness goes, as its scene is still to come, and in which it does
local SECONDS_SEEN = 0.3        -- a short way doesn't flicker
local HINTS = {
    "Watering the flowers...",
    "Waking the bees...",
    "Polishing the acorns...",
    "Sweeping the garden path...",
    "Counting the petals...",
}

local Loading = panels.cover { name = "Loading" }
local isCovered = false
local isHeld = false    -- something goes on behind the cover, whatever place is ready meanwhile
local goal              -- the place to which the player is on the way
local loaded            -- the place that is being loaded for it
local next              -- what to do once the screen is covered
local since = 0         -- when the cover began to come
local leaving
local last = ""         -- the place that was uncovered before
local uncovered = {}    -- what waits until the player sees the game again
local gone = {}         -- what waits until he sees nothing else

local function cover(action, fade)
    next, isHeld = action, true
    clock.cancel(leaving)
    if not Loading.isOpen then Loading:open(fade or SECONDS_TO_FADE) elseif isCovered then Loading:arrived() end
end

--- Covers the screen, then calls the function if there is one. This ends with "go" or "uncover".
--- @param fade How many seconds it takes to come, if not as long as usual.
function loading.cover(action, fade)
    if not goal or loaded then cover(action, fade) end      -- else the screen is being covered for the way to a place
end

--- The way that begins now belongs to the story: there is darkness in place of the picture.
--- @param fade How many seconds it takes to come.
function loading.darken(fade)
    if not Loading.isOpen then Loading:open(fade, true) end
end

local function load()
    loaded, isHeld = goal, false
    places.prepare(goal)
    SceneManagerExport.LoadScene(goal)
end

--- Covers the screen, then takes the player to a place. Who is on the way somewhere goes on there.
--- @param mustLeave The player can't stay anywhere else, wherever he is on the way to.
function loading.go(place, mustLeave)
    if goal then
        if mustLeave then goal = place end
        return
    end
    goal = place
    cover(load)
end

--- Takes the player back to the garden, unless he is there.
function loading.toGarden()
    if SceneManagerExport.GetProcedureName() ~= "Garden" then loading.go("Garden") end
end

--- The player stays where he is, unless he is about to go.
function loading.uncover()
    if goal and not loaded then return end
    isCovered, isHeld = false, false
    Loading:close()
    local place = SceneManagerExport.GetProcedureName()
    LuaGamePlayExport.NotifyLoadingFinished(last, place)
    last = place
    local waiting = uncovered
    uncovered = {}
    for _, action in ipairs(waiting) do action() end
end

function loading.isCovering() return Loading.isOpen end

--- Calls the function as soon as nothing is covered.
function loading.whenUncovered(action)
    if loading.isCovering() then uncovered[#uncovered + 1] = action else action() end
end

--- Calls the function as soon as nothing of the cover is left: what takes a moment would let it hang half-transparent over the game.
function loading.whenGone(action)
    if Loading:isSeen() then gone[#gone + 1] = action else action() end
end

function Loading:gone()
    local waiting = gone
    gone = {}
    for _, action in ipairs(waiting) do action() end
end

local function fadeWithin(seconds)
    UITweenAlphaExport.SetDuration(Loading.id, seconds)
    UITweenAlphaExport.SetDuration(Loading:find("Front"), seconds)
end

function Loading:opened(fade, isDark)
    since = clock.now
    self.isDark = isDark
    for _, part in ipairs { "Cover", "Front", "Bar", "Hint" } do self:show(part, not isDark) end
    self:show("Dark", isDark or false)
    self:text("Hint", HINTS[math.random(#HINTS)])
    UISliderExport.SetValue(self:find("Bar"), 0)
    fadeWithin(fade)
    UITweenAlphaExport.SetDelay(self.id, 0)
end

function Loading:arrived()
    isCovered = true
    fadeWithin(self.isDark and DAWN or SECONDS_TO_FADE)
    UITweenAlphaExport.SetDelay(self.id, self.isDark and NIGHT or 0)
    local action = next
    next = nil
    if action then action() end
end

--- Lets the bar glide to where it should be, in percent.
function loading.progress(percent)
    if percent < 100 then clock.cancel(leaving) end     -- the next way has begun
    if not Loading.isOpen then
        if last == "" or percent == 100 then return end     -- the window has only just opened, or there is nothing left to cover
        Loading:open(0)                                     -- what is changing already is covered at once
    end
    local bar = Loading:find("Bar")
    UITweenSliderExport.SetTo(bar, percent / 100)
    UITweenSliderExport.PlayFromCurrentValue(bar, true, true)
end

events.on("OnNotifyLoadProgress", loading.progress)
events.on("OnNotifyGardenLoadProgress", loading.progress)
events.on("OnNotifyLoadEnd", function()
    if goal and not loaded then return end      -- something else has come, and the way is still to begin
    if goal ~= loaded then
        clock.after(0, function()
            uncovered = {}      -- was meant for a place that nobody sees
            load()
        end)
        return
    end
    goal, loaded = nil, nil
    if not Loading.isOpen then return loading.uncover() end
    loading.progress(100)
    if isHeld then return end
    leaving = clock.after(SECONDS_SEEN - (clock.now - since), loading.uncover)
end)

return loading
