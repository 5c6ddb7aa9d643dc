-- The player's home, and those of others: one walks around there, and furnishes one's own.
local activities = require "activities"
local clock = require "clock"
local events = require "events"
local guides = require "guides"
local loading = require "loading"
local merge = require "merge"
local panels = require "panels"
local places = require "places"
local popups = require "popups"
local rewards = require "rewards"
local texts = require "texts"
local wardrobe = require "wardrobe"

local FURNITURE = 7     -- an item type in tables/ItemBase.txt
local TO_FURNISH, TO_MERGE = 0, 1
local WORKSHOP, VISITS = 112, 113       -- what opens these buttons: rows of tables/TableSystemUnlock.txt

local Home = panels.screen { name = "Home" }
local Furnish = panels.screen { name = "Furnish", sound = "Open" }

local isAway = false    -- the player visits somebody
local furnishes = false -- the player comes home to furnish

--- Takes the player home from anywhere. Without a server the home stays closed.
function Home.enter()
    HomeExport.EnterHome()
end

events.on("GardenEnterHome", function() loading.go("Home") end)

--- Whose home the player visits: some have no name yet.
local function owner()
    local name = HomeExport.FreeEnterName()
    return name ~= "" and name or texts.of("Nickname_First")
end

function Home:opened()
    self:text("Sign/Owner/Name", texts.of(isAway and "Home_Of" or "Home_Own", { name = isAway and owner() or "" }))
    for _, own in ipairs { "Dress", "Doings/Furnish" } do self:show(own, not isAway) end
    self:show("Doings/Merge", not isAway and SystemUnlockExport.CheckOutLevelGuide(WORKSHOP))
    self:show("Doings/Visit", not isAway and SystemUnlockExport.CheckOutLevelGuide(VISITS))
    self:show("Doings/Leave", isAway)
    self:show("Dress/New", wardrobe.hasNews())
    self:showNews()
    self:showFame()
end

--- What the player has been given waits in the bag, and so do pairs.
function Home:showNews()
    self:show("Doings/Furnish/New", HomeExport.HasNewFurniture())
    self:show("Doings/Merge/New", MergeExport.HasPairs())
end

--- How well known the home is that the player sees, and how far the own one is from the next level.
function Home:showFame()
    for _, part in ipairs { "Sign/Fame", "Sign/Fans" } do self:show(part, isAway or activities.isThere(activities.FAME)) end
    self:text("Sign/Fame/Text", texts.of("Home_Fame", { level = isAway and HomeExport.FreeEnterLevel() or PopularityExport.GetCurLevel() }))
    UISliderExport.SetValue(self:find("Sign/Fame"), isAway and 1 or PopularityExport.GetNextProgress())
end

local gained = 0        -- fame that the player has not seen arrive yet

--- Fame flies to its counter. Then, or at once, people hand over what they have brought.
function Home:arrived()
    if isAway or guides.offer(self) or not activities.isThere(activities.FAME) then return end
    if gained == 0 then return PopularityExport.ShowLevelTips() end
    UILabelTipsExport.ShowPopuitemTips(gained, 0, 0, 0)
    gained = 0
end

function Home:back()
    if isAway then HomeExport.BackHomeConfirm() else loading.go("Garden") end
end

function Home:closed() guides.stop(self) end

local function furnish() HomeExport.GetBagItemInfoReq(FURNITURE, TO_FURNISH) end

Home.clicks = {
    ["Back"] = Home.back,
    ["Dress"] = wardrobe.enter,
    ["Sign/Fans"] = function() if not isAway then PopularityExport.OpenPopularityPanel() end end,
    ["Doings/Furnish"] = furnish,
    ["Doings/Merge"] = function(self)
        guides.done(self)
        HomeExport.GetBagItemInfoReq(FURNITURE, TO_MERGE)
    end,
    ["Doings/Visit"] = function(self)
        guides.done(self)
        HomeExport.FreeEnterConfirm()
    end,
    ["Doings/Leave"] = Home.back,
}

events.on("OnNotifyLoadEnd", function()
    isAway = false
    Furnish:close()
    if SceneManagerExport.GetProcedureName() ~= "Home" then return Home:close() end
    LuaGamePlayExport.NotifyGardenAudioLoaded()     -- what stands there is heard, too
    Home:open()
    if furnishes then loading.whenGone(furnish) end
    furnishes = false
end)

places.hide(Home, "Home", "OnOpenMakeUpFreeSystem", "WardrobeClosed")

-- Visits

local SECONDS_UNTIL_GREETED = 1.2       -- the player comes through the door

events.on("OpenEnterFree", function() loading.cover(HomeExport.FreeEnter) end)

events.on("FreeEnterBackHome", function()
    loading.cover(function()
        HomeExport.BackHome()
        isAway = false
        Home:open()
        clock.after(0.3, loading.uncover)
    end)
end)

events.on("JumpSceneReq", function()
    isAway = true
    Home:open()
    loading.uncover()
    clock.after(SECONDS_UNTIL_GREETED, HomeExport.Greet)
end)

events.on("OnVisitFailed", function()
    loading.uncover()
    popups.refuse("Home_Nobody")
end)

--- Hosts once had presents for their guests. Whoever had earned one and not seen it gets it now.
places.entered(function(place)
    local owed = PlayerNotesExport.Get("Visit_Owed", "")
    if place ~= "Garden" or owed == "" then return end
    PlayerNotesExport.Set("Visit_Owed", "")
    local gifts = {}
    for group in owed:match("[^:]*$"):gmatch("%d+") do
        local given = {}
        LuaRewardExport.GetRewardGroupInfo(tonumber(group), given)
        LuaRewardExport.ReqLevelReward(tonumber(group), {}, true)
        for _, gift in ipairs(given) do rewards.add(gifts, gift) end
    end
    activities.present(function() rewards.showItems(gifts, activities.update, texts.of("Home_Present", { name = owed:match("^[^:]*") })) end)
end)

-- Furnishing

--- The player wants to put something up, wherever they are.
events.on("FurnitureWanted", function()
    if Home.isOpen then return furnish() end
    furnishes = true
    Home.enter()
end)

events.on("OnOpenHomeFurnitureBagSystem", function()
    if not Home.isOpen or isAway then return end
    Home:close()
    Furnish:open()
end)

--- A tap lets a thing find its place by itself; pulled into the room, it hangs under the finger.
function Furnish:loaded()
    self.things = self:list("Sheet/Things", function(card, thing)
        card:picture("Icon", thing.icon)
        card:text("Name", thing.name)
        card:text("Count", thing.count > 1 and thing.count or "")
        card:show("New", thing.isNew)
    end, function(thing)
        if not HomeExport.PutFurniture(thing.id) then popups.refuse("Home_Full") end
    end)
    self:listen("Sheet/Things", "OnListItemPulled", function(_, row, finger)
        if not HomeExport.PullFurniture(self.things.things[row + 1].id, finger) then popups.refuse("Home_Full") end
    end)
end

function Furnish:opened()
    HomeExport.EnterAssembling()
    self:refresh()
    self:select(nil)
    self.watching = clock.every(0, function() self:watch() end)
end

function Furnish:refresh()
    local bag = {}
    LuaGamePlayExport.GetHomeFurniture(bag)
    self.things:show(bag.items)
    self:show("Sheet/Things/Empty", #bag.items == 0)
end

--- With a piece in hand there are tools in place of the button that ends the work.
function Furnish:select(piece)
    self.piece = piece
    self:show("Sheet/Tools", piece ~= nil)
    self:show("Sheet/Done", piece == nil)
    self:watch()
end

local place = {}

--- The piece can be put down only where it has room.
function Furnish:watch()
    if not self.piece then return end
    HomeExport.GetFurnitureInfoWorldPos(self.piece, place)
    self:enable("Sheet/Tools/Put", place.CanPlace)
end

function Furnish:closed()
    clock.cancel(self.watching)
    HomeExport.ExitAssembling()
    self.piece = nil
end

--- Escape puts the piece in hand back; without one it ends the work.
function Furnish:back()
    if self.piece then return HomeExport.CancelChanges() end
    self:close()
    Home:open()
end

Furnish.clicks = {
    ["Sheet/Done"] = Furnish.back,
    ["Sheet/Tools/Pack"] = function() HomeExport.RemoveFurniture() end,
    ["Sheet/Tools/Put"] = function() HomeExport.ConfirmChanges() end,
}

Furnish.messages = {
    ["Sheet/Tools/Turn"] = { OnPointerClick = function() HomeExport.RotateFurniture() end },        -- each tap counts, however soon one follows the other
}

events.on("UI_HOME_ITEM_SELECTED", function(piece)
    if Furnish.isOpen then Furnish:select(piece) end
end)

events.on("OnNotifyRefreshBagItems", function()
    if Furnish.isOpen then Furnish:refresh() end
    if Home.isOpen then Home:showNews() end
end)

-- Fame: what stands in the home makes people talk, and they bring presents.

events.on("OnShowPopularityItem", function(fame)
    gained = gained + fame
    if Home.isOpen and not merge.isOpen then Home:arrived() end     -- else it waits until the player is done
end)

events.on("MergeClosed", function()
    if not Home.isOpen then return end
    Home:showNews()
    Home:arrived()
end)

events.on("UpdatePopularityInfo", function()
    if Home.isOpen then Home:showFame() end
end)

return Home
