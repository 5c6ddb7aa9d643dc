-- The garden, with the player in it: what lies over the picture of the world.
local clock = require "clock"
local events = require "events"
local layers = require "layers"
local panels = require "panels"
local places = require "places"
local loading = require "loading"
local activities = require "activities"
local days = require "days"
local flights = require "flights"
local gardens = require "gardens"
local guides = require "guides"
local home = require "home"
local level = require "level"
local map = require "map"
local popups = require "popups"
local postcard = require "postcard"
local purses = require "purses"
local settings = require "settings"
local start = require "start"
local tasks = require "tasks"
local wardrobe = require "wardrobe"

local PATIENCE = 0.6    -- seconds: whoever skips a scene often hits Escape again, and doesn't want to leave the garden

local NEXT = { map, start, tasks }      -- where most go from here: each panel gets ready before it is asked for
local SOON = 0.3                        -- seconds until their files are read
local SECONDS_BETWEEN = 2               -- the garden itself comes first
local ARRIVED = 10003                   -- in tables/CommonEffectConfig.txt
local DRESSING, HOME = 110, 111         -- what opens these buttons: rows of tables/TableSystemUnlock.txt

local Hall = panels.screen {
    name = "Hall",
    back = function(self)
        if clock.now - self.since > PATIENCE and not days.isTelling() then loading.go("Login") end
    end,
    clicks = {
        ["Back"] = function() loading.go("Login") end,
        ["Settings"] = function() settings:open() end,
        ["Ways/Levels"] = function(self)
            guides.done(self)
            if self.number then start:come(self.number) else map:open() end
        end,
        ["Ways/Signpost"] = function() map:open() end,
        ["Ways/Tasks"] = function(self)
            guides.done(self)
            tasks:open()
        end,
        ["Ways/Wish"] = function(self)
            guides.done(self)
            tasks:ask()
        end,
        ["Left/Home"] = function(self)
            guides.done(self)
            home.enter()
        end,
        ["Left/Dress"] = function(self)
            guides.done(self)
            wardrobe.enter()
        end,
        ["Right/Gardens"] = function() gardens:open() end,
        ["Right/Snapshot"] = function() postcard:open() end,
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
        clock.after(i * SECONDS_BETWEEN, function() if self.isOpen and not panel.id then panel:load() end end)
    end
    self.purse:open()
    self:showLevel()
    self:wish()
    self:showButtons()
end

--- The next level on the road; none when all are won: then he chooses.
function Hall:showLevel()
    self.number = not level.areAllWon() and level.next() or nil
    self:text("Ways/Levels/Label", self.number and level.title(level.info(self.number)) or "Hall_Levels")
end

--- The buttons at the sides. A dot says that something waits behind one.
function Hall:showButtons()
    self:show("Left/Home", SystemUnlockExport.CheckOutLevelGuide(HOME))
    self:show("Left/Home/New", HomeExport.HasNewFurniture())
    self:show("Left/Dress", SystemUnlockExport.CheckOutLevelGuide(DRESSING))
    self:show("Left/Dress/New", wardrobe.hasNews())
    self:show("Right/Gardens", gardens.isNeeded())      -- a task may open the first of the others
    self:show("Right/Gardens/New", gardens.hasNews())
    self.buttons = {}
    local left, right = activities.all()
    for path, side in pairs { ["Left/Activity"] = left, ["Right/Activity"] = right } do
        self:each(path, side, function(button, activity)
            self.buttons[activity.ActivityType] = button.id
            button:picture("Icon", activity.Imgae)
            button:text("Progress", activity.screen.progress and activity.screen.progress() or "")
            button:show("New", activity.screen.hasNews and activity.screen.hasNews() or false)
            button:show("Fame", activity.ActivityType == activities.FAME)
            button:listen("", "OnClick", function()
                guides.done(self)
                activity.screen.open(activity)
            end)
        end)
    end
end

--- Where guides find the buttons of activities: "Activity 5" is that of the type 5. None as long as it isn't there.
function Hall:pointed(path)
    local type = path:match("^Activity (%d+)$")
    return type and (self.buttons[tonumber(type)] or nil)
end

activities.watch(function()
    if not Hall.isOpen then return end
    Hall:showButtons()
    Hall:letCall()
end)

--- Tells what the garden wants next, and how many stars or minutes are still missing.
function Hall:wish()
    clock.cancel(self.ticking)
    self:glint("Ways/Tasks", tasks:isCalling())
    if tasks.showNext(self, "Ways/Wish") then self.ticking = clock.after(1, function() self:wish() end) end
end

--- First comes the task for which the player has come, then a guide, then whatever opens by itself. As long as the garden can have its wish, only
--- a guide that leads there may speak.
function Hall:arrived()
    local since = self.since
    loading.whenGone(function()
        if not self.isOpen or self.since ~= since then return end       -- another garden has followed, and does it
        local isAwaited = tasks.isAwaited
        tasks.isAwaited = false
        if isAwaited then
            guides.pass(self, "Ways/Tasks")
            return tasks:follow(true)
        end
        self:explain()
    end)
end

--- Offers a guide as soon as the player has seen what a task has brought, and how a new day begins. After that something may open by itself.
function Hall:explain()
    clock.cancel(self.explaining)
    if days.isTelling() or tasks.isAdmired() or layers.front("back") ~= self then
        self.explaining = clock.after(SOON, function() self:explain() end)
        return
    end
    local isWish = tasks:isCalling()
    self.isFree = not guides.offer(self, isWish and "Ways/Tasks" or nil) and not isWish
    self:letCall()
end

--- Something may open by itself, unless the player has something else before them.
function Hall:letCall()
    if self.isFree and layers.front("back") == self and not days.isTelling() then activities.call() end
end

function Hall:closed()
    self.isFree = false
    clock.cancel(self.explaining)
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

local function renew()
    if not Hall.isOpen then return end
    Hall:wish()
    Hall:showButtons()
end
events.on("OnTaskChange", renew)
for _, ending in ipairs { "OnMainCinematicFinish", "OnMainCinematicStop", "WardrobeClosed" } do
    events.on(ending, function()
        clock.after(0, function()       -- the task's clock may run now: then the garden wants something else
            renew()
            if SceneManagerExport.GetProcedureName() == "Garden" and not GameCinematicExport.IsPlaying() then tasks.prepare() end
        end)
    end)
end

--- The player may be anywhere in the garden when some work is done.
events.on("OnTimeTaskRunOver", function()
    renew()
    if not tasks:isWatched() then popups.tell("Task_Come", function() return select(2, tasks.next()) end) end
end)

--- A win is made up for on arrival when the program died while it was celebrated.
events.on("OnMainLevelModeLevelUpdate", function()
    if Hall.isOpen then Hall:showLevel() end
end)

--- The camera stands still until the player has seen where he is. Then happens what he came for.
events.on("OnNotifyLoadEnd", function()
    if SceneManagerExport.GetProcedureName() ~= "Garden" then return end
    LuaGamePlayExport.ResetCameraInGarden()
    tasks.prepare()
    loading.whenUncovered(function()
        LuaGamePlayExport.NotifyGardenAudioLoaded()
        LuaGamePlayExport.NofityLoadingUIFinished("", "Garden")
        if tasks.isAwaited then tasks.travel() end        -- he was in another garden before the level
    end)
end)

places.show(Hall, "Garden")
places.hide(Hall, "Garden", "OnMainCinematicStart", "OnMainCinematicFinish", "OnMainCinematicStop")
places.hide(Hall, "Garden", "OnOpenMakeUpFreeSystem", "WardrobeClosed")
places.hide(Hall, "Garden", "LookHeld", "LookChosen")
