-- The garden, with the player in it: what lies over the picture of the world.
local clock = require "clock"
local events = require "events"
local layers = require "layers"
local panels = require "panels"
local places = require "places"
local loading = require "loading"
local activities = require "activities"
local collect = require "collect"
local days = require "days"
local dots = require "dots"
local eggs = require "eggs"
local finds = require "finds"
local flights = require "flights"
local gardens = require "gardens"
local guides = require "guides"
local home = require "home"
local level = require "level"
local map = require "map"
local mending = require "mending"
local news = require "news"
local popups = require "popups"
local postcard = require "postcard"
local purses = require "purses"
local settings = require "settings"
local start = require "start"
local streak = require "streak"
local tasks = require "tasks"
local wardrobe = require "wardrobe"

local PATIENCE = 0.6    -- seconds: whoever skips a scene often hits Escape again, and doesn't want to leave the garden

local NEXT = { map, start, tasks }      -- where most go from here: each panel gets ready before it is asked for
local SOON = 0.3        -- seconds until their files are read
local AFTER = 2         -- seconds between them: the garden itself comes first
local BELOW_STAYING = 3 -- the place at the right where the way to other gardens stands, once there is one: what comes and goes is below it
local ARRIVED = 10003   -- in tables/CommonEffectConfig.txt
local LIFT = 56         -- so much higher are the ways on while flags of won levels hang from them

--- The buttons that are always there, as dots.lua calls them: where their dots are, and what waits behind them.
local CALLING = {
    Home = { dot = "Home/New", news = function() return HomeExport.HasNewFurniture() and 1 or 0 end },
    Dress = { dot = "Dress/New", news = wardrobe.hasNews },
    Gardens = { dot = "Gardens/New", news = gardens.hasNews },
    Road = { dot = "Ways/Signpost/New/Dot", news = finds.isWaiting },
}

local Hall = panels.screen {
    name = "Hall",
    back = function(self)
        if self.isUnfolded then return self:unfold(false) end
        if clock.now - self.since > PATIENCE and not days.isTelling() then loading.go("Login") end
    end,
    clicks = {
        ["Back"] = function() loading.go("Login") end,
        ["Settings"] = function() settings:open() end,
        ["Ways/Levels"] = function(self)
            guides.done(self)
            if self.number then start:come(self.number) else map:open() end
        end,
        ["Row"] = function(self) streak.explain(self, "Row") end,
        ["Ways/Signpost"] = function(self)
            self:look("Road")
            map:open()
        end,
        ["Ways/Tasks"] = function(self)
            guides.done(self)
            tasks:open()
        end,
        ["Ways/Wish"] = function() if tasks.next() then tasks:ask() else collect.come() end end,
        ["Gardens"] = function(self)
            self:look("Gardens")
            gardens:open()
        end,
        ["Home"] = function(self)
            self:look("Home")
            home.enter()
        end,
        ["More"] = function(self) self:unfold(not self.isUnfolded) end,
        ["Rest/Snapshot"] = function() postcard.take() end,
        ["Rest/Eggs"] = function() eggs:open() end,
        ["Dress"] = function(self)
            self:look("Dress")
            wardrobe.enter()
        end,
    },
}

function Hall:loaded()
    self.purse = purses.of(self)
end

function Hall:opened()
    self.since, self.isFree = clock.now, false      -- it may have been open before, too: one garden can follow another
    guides.expect(self)
    for i, panel in ipairs(NEXT) do
        clock.after(SOON, function() if self.isOpen then panel:readAhead() end end)
        clock.after(i * AFTER, function() if self.isOpen and not panel.id then panel:load() end end)
    end
    self.purse:open()
    self:showLevel()
    self:wish()
    self:showFind()
    self:showNews()
    self:unfold(false)
end

--- What has nothing for the player today lies behind one button, so that the garden is seen.
function Hall:unfold(isUnfolded)
    self.isUnfolded = isUnfolded
    popups.makeRoom(isUnfolded)
    self:show("Rest", isUnfolded)
    self:picture("More/Icon", isUnfolded and "icon_close" or "icon_more")
    if not isUnfolded then return end
    local rest, size = self:find("Rest"), panels.buttonSize()
    UITweenScaleExport.SetTo(rest, size, size, 1)
    UITweenScaleExport.Play(rest, true, true)
end

--- The next level on the road; none when all are won: then he chooses.
function Hall:showLevel()
    self.number = not level.areAllWon() and level.next() or nil
    self:text("Ways/Levels/Label", self.number and level.title(level.info(self.number)) or "Hall_Levels")
    local lift = streak.hang(self, "Row") and LIFT or 0
    self:inEveryWindow(function() UIWindowExport.SetAnchoredPosition(self:find("Ways"), 0, lift * panels.buttonSize()) end)
end

--- Something lies beside the road of levels for the player.
function Hall:showFind()
    self:show("Ways/Signpost/New", finds.isWaiting())
    if finds.isWaiting() then self:picture("Ways/Signpost/New/Icon", finds.picture()) end
end

--- The player looks at what waits behind a button.
function Hall:look(button)
    dots.look(button)
    self:showNews()
end

--- What calls the player, and the buttons that come and go.
function Hall:showNews()
    local waiting = activities.news()
    for name, button in pairs(CALLING) do waiting[name] = button.news() end
    dots.choose(waiting)
    for name, button in pairs(CALLING) do self:show(button.dot, dots.isCalling(name)) end
    self:show("Gardens", gardens.isNeeded())      -- a task may open the first of the others
    self:show("Rest/Eggs", eggs.isNeeded())
    local shown = {}
    shown.Left, shown.Right, shown["Rest/Others"] = activities.buttons()
    if gardens.isNeeded() and shown.Right[BELOW_STAYING] then table.insert(shown.Right, BELOW_STAYING, { isGone = true }) end
    for name, side in pairs(shown) do
        self:each(name .. "/Activity", side, function(place, activity)
            place:show("Button", not activity.isGone)
            if activity.isGone then return end
            place:picture("Button/Icon", activity.Imgae)
            place:show("Button/New", dots.isCalling(activity.ActivityType))
            place:text("Button/Progress", activities.progress(activity))
            place:listen("Button", "OnClick", function() activities.open(activity) end)
        end)
    end
end

activities.watch(function()
    if not Hall.isOpen then return end
    Hall:showNews()
    Hall:wish()
    Hall:letCall()
end)

--- Tells what the garden wants next, and how many stars or minutes are still missing; when it has all, what the party wants.
function Hall:wish()
    clock.cancel(self.ticking)
    self:glint("Ways/Tasks", tasks:isCalling())
    if tasks.showNext(self, "Ways/Wish") then self.ticking = clock.after(1, function() self:wish() end) end
    if not tasks.next() then collect.showWish(self, "Ways/Wish") end
end

function Hall:arrived()
    self:glint("Ways/Tasks", tasks:isCalling())
    local since = self.since
    loading.whenGone(function()
        if not self.isOpen or self.since ~= since then return end       -- another garden has followed, and does it
        if tasks.isAwaited then guides.pass(self, "Ways/Tasks") end
        local isGuided = guides.offer(self)
        self.isFree = not isGuided and not tasks.isAwaited and not (news.isAwaited and news.next())
        if tasks.isAwaited and not isGuided then tasks:follow(true) else news.come(news.isAwaited and 0) end
        tasks.isAwaited, news.isAwaited, mending.isAwaited = false, false, false
        self:letCall()
    end)
end

--- Something may open by itself, unless the player has something else before them.
function Hall:letCall()
    if self.isFree and layers.front("back") == self and not days.isTelling() then activities.call() end
end

function Hall:closed()
    self.isFree = false
    popups.makeRoom(false)
    clock.cancel(self.ticking)
    guides.stop(self)
end

--- The stars that pay for the garden's wish are seen going into it, before it begins.
events.on("WishPaid", function(stars)
    local wish = Hall:find("Ways/Wish/Sign")
    flights.send(Hall:find("Flights/Star"), Hall.purse:icon("Stars"), wish, stars, function()
        SoundEngineAudioServiceExport.Play("Star3")
        UIEffectExport.PlayByID(wish, ARRIVED, 0, false, "")
    end)
end)

local function renewWish()
    if Hall.isOpen then Hall:wish() end
end
events.on("OnTaskChange", function()
    if not Hall.isOpen then return end
    Hall:wish()
    Hall:showNews()
end)
for _, ending in ipairs { "OnMainCinematicFinish", "OnMainCinematicStop", "WardrobeClosed" } do
    events.on(ending, function()
        clock.after(0, function()       -- the task's clock may run now: then the garden wants something else
            renewWish()
            if SceneManagerExport.GetProcedureName() == "Garden" and not GameCinematicExport.IsPlaying() then tasks.prepare() end
        end)
    end)
end

--- The player may be anywhere in the garden when some work is done.
events.on("OnTimeTaskRunOver", function()
    renewWish()
    if not tasks:isWatched() then popups.tell("Task_Come", function() return select(2, tasks.next()) end) end
end)

--- A win is made up for on arrival when the program died while it was celebrated.
events.on("OnMainLevelModeLevelUpdate", function()
    if Hall.isOpen then Hall:showLevel() end
end)

events.on("RoadFound", function()
    if Hall.isOpen then Hall:showFind() end
end)

--- The camera stands still until the player has seen where he is. Then happens what he came for.
events.on("OnNotifyLoadEnd", function()
    if SceneManagerExport.GetProcedureName() ~= "Garden" then return end
    LuaGamePlayExport.ResetCameraInGarden()
    tasks.resume()
    tasks.prepare()
    tasks.lookAhead()
    news.expect()
    loading.whenUncovered(function()
        LuaGamePlayExport.NotifyGardenAudioLoaded()
        LuaGamePlayExport.NofityLoadingUIFinished("", "Garden")
        if tasks.isAwaited or news.isAwaited or mending.isAwaited then tasks.travel() end        -- he was in another garden before the level
    end)
end)

places.show(Hall, "Garden")
places.hide(Hall, "Garden", "OnMainCinematicStart", "OnMainCinematicFinish", "OnMainCinematicStop")
places.hide(Hall, "Garden", "OnOpenMakeUpFreeSystem", "WardrobeClosed")
places.hide(Hall, "Garden", "LookHeld", "LookChosen")
