-- The player's home, and those of others: one walks around there, and furnishes one's own.
local activities = require "activities"
local clock = require "clock"
local dots = require "dots"
local events = require "events"
local fame = require "fame"
local flights = require "flights"
local floor = require "floor"
local layers = require "layers"
local loading = require "loading"
local merge = require "merge"
local panels = require "panels"
local places = require "places"
local popups = require "popups"
local rewards = require "rewards"
local texts = require "texts"
local wardrobe = require "wardrobe"

local FURNITURE = 7     -- an item type in tables/ItemBase.txt
local TO_FURNISH, TO_MERGE = 0, 1       -- what the player wants their furniture for
local NEXT = 0.9        -- seconds from one new piece to the next, so that the player sees where each goes
local ADMIRES = 2.4     -- the same before a question hides it
local UNTIL_SEEN = 0.8  -- seconds, in which the player sees who is there already
local ASKS, ASKS_AGAIN = 7, 40      -- seconds until somebody outside wishes for something, and until they say it once more

local Home = panels.screen { name = "Home" }
local Furnish = panels.screen { name = "Furnish", sound = "Open" }

local isAway = false    -- the player visits somebody
local isOne = false     -- tidying has put a single piece away, and moved none

local arrive            -- what the player comes home for

--- Takes the player home from anywhere. Without a server the home stays closed.
--- @param action What happens there while the screen is still covered; nil to let them look around.
function Home.enter(action)
    arrive = action
    HomeExport.EnterHome()
end

events.on("GardenEnterHome", function() loading.go("Home") end)

function Home:opened()
    self.wanted = nil
    self:text("Sign/Owner/Name", isAway and texts.of("Home_Of", { name = HomeExport.FreeEnterName() }) or "Home_Own")
    self:show("Doings/Furnish", not isAway)
    self:show("Doings/Merge", not isAway)
    self:show("Doings/Visit", not isAway)
    self:showInvitation()
    self:show("Doings/Leave", isAway)
    self:showSights()
    self:show("Dress", not isAway)
    self:show("Dress/New", wardrobe.hasNews())
    self:showNews()
    self:showFame()
    clock.cancel(self.asking)
    if not isAway then self.asking = clock.after(ASKS, function() self:hearWish() end) end
end

--- What waits at the next home stands on a card at the envelope.
function Home:showInvitation()
    local picture = HomeExport.GetInvitation()
    self:show("Doings/Visit/New", HomeExport.HasInvitation())
    self:show("Doings/Visit/Next", picture ~= "")
    if picture ~= "" then self:picture("Doings/Visit/Next/Icon", picture) end
end

local CHEST = 36101             -- in tables/TableRewardGroup.txt: for who touches everything where there is something new
local NOTHING = "effects/starlet"

--- What who touches everything gets here, and last what the invitation has promised; an empty list when the host has given it today.
local function findPrize()
    local present, prize = HomeExport.GetGift(), {}
    for _, group in ipairs { present > 0 and CHEST or HomeExport.GetTreat(), present } do
        local gifts = {}
        if group > 0 then LuaRewardExport.GetRewardGroupInfo(group, gifts) end
        for _, gift in ipairs(gifts) do prize[#prize + 1] = gift end
    end
    return prize
end

local function pictureOf(gift) return gift and LuaGamePlayExport.GetItemPicture(gift.item_id) or NOTHING end

--- What the player reads who has done it all.
local function wonBy(prize)
    if #prize == 0 then return "Home_Sights_All" end
    return #prize > 1 and "Home_Sights_Won_All" or texts.of("Home_Sights_Won", { thing = rewards.phrase(prize[1].item_id, prize[1].count) })
end

--- What the last thing asks for. One that runs takes several taps.
local function wordsForLast()
    local taps = HomeExport.CountTapsLeft()
    return taps > 1 and texts.of("Home_Sights_Taps", { count = taps }) or taps == 1 and "Home_Sights_Tap" or "Home_Sights_Last"
end

--- What the guest does here, how much of it is done, and what that brings.
function Home:showSights()
    local touched, all = HomeExport.CountTouchedSights(), HomeExport.CountSights()
    local prize, isOver = findPrize(), HomeExport.HasCheered()
    self:show("Doings/Sights", isAway and all > 0)
    self:text("Doings/Sights/Stars", touched .. "/" .. all)
    self:text("Doings/Sights/Name", isOver and wonBy(prize) or HomeExport.IsLastSight() and wordsForLast() or texts.of(HomeExport.GetSightsWords(), { name = HomeExport.FreeEnterName() }))
    self:picture("Doings/Sights/Sign/Icon", pictureOf(prize[#prize]))
    self:show("Doings/Sights/Sign/Also", #prize > 1)
    self:picture("Doings/Sights/Sign/Also", pictureOf(prize[1]))
    self:show("Doings/Sights/Sign/Check", #prize > 0 and isOver)
    self:glint("Doings/Leave", isAway and isOver)
end

events.on("SightsAppear", function() Home:showSights() end)

for _, progress in ipairs { "SightTouched", "SightsCheered" } do
    events.on(progress, function()
        if Home.handOver then return end        -- the host says goodbye: what they give is decided
        Home:showSights()
        UITweenScaleExport.Play(Home:find("Doings/Sights/Sign"), true, true)
    end)
end

events.on("SightMissed", function() UITweenScaleExport.Play(Home:find("Doings/Sights/Sign"), true, true) end)

--- What the player has been given waits in the bag, and so do pairs. They are news until the player has looked at them.
function Home:showNews()
    self:show("Doings/Furnish/New", HomeExport.HasNewFurniture())
    self:show("Doings/Merge/New", dots.isNew("Merge", MergeExport.CountTwins()))
end

--- How well known the home is that the player sees, and how many fans the own one still needs for the next present. A level counts when its present has been handed over.
function Home:showFame()
    local arrived, next = not isAway and fame.arrived(), not isAway and fame.aim()
    local level = arrived and arrived.level - 1 or isAway and HomeExport.FreeEnterLevel() or PopularityExport.GetCurLevel()
    local picture = (arrived or next or {}).picture
    self:text("Sign/Fame/Text", arrived and "Collect_Full" or next and texts.of(next.needs - next.now == 1 and "Home_Fans_Missing_One" or "Home_Fans_Missing", { count = next.needs - next.now }) or texts.of("Home_Fame", { level = level }))
    UISliderExport.SetValue(self:find("Sign/Fame"), (isAway or arrived) and 1 or PopularityExport.GetNextProgress())
    self:show("Sign/Fans/Level", (arrived or next) and true or false)
    self:text("Sign/Fans/Level/Number", level)
    self:show("Sign/Fans/Present", picture ~= nil)
    if picture then self:picture("Sign/Fans/Present/Icon", picture) end
end

--- People come for the home when nothing hides them, and somebody else may invite by now.
local function lookAround()
    if isAway or layers.front("back") ~= Home then return end
    if HomeExport.IsShowing() then return clock.after(UNTIL_SEEN, lookAround) end       -- whoever comes speaks when they are in the picture
    Home:showInvitation()
    HomeExport.GreetFans()
end

local heard = {}        -- what people outside have wished for: each asks for something else, until all of it has been named

--- The finest piece in the bag of whose kind nothing is to be seen, and that nobody has named.
local function missed() return fame.finest(function(item) return not heard[item] and HomeExport.IsMissed(item) end) end

--- Somebody outside wishes to see what waits in the bag. The picture in their bubble leads to it.
function Home:hearWish()
    clock.cancel(self.asking)
    if isAway or not self.isOpen then return end
    local isSeen = layers.front("back") == self and not HomeExport.IsShowing()
    local piece = isSeen and missed()
    if piece then HomeExport.Wish(piece.id) elseif isSeen then heard = {} end
    self.asking = clock.after(isSeen and ASKS_AGAIN or ASKS, function() self:hearWish() end)
end

events.on("WishHeard", function(item) Home.asked, heard[item] = item, true end)

events.on("ChatPictureTouched", function()
    local function isAsked(item) return item == Home.asked and HomeExport.IsMissed(item) end        -- else it has been merged meanwhile
    if Home.isOpen and fame.finest(isAsked) then Home:furnish({ Home.asked }) end
end)

events.on("PanelLeaves", function()
    if Home.isOpen then clock.after(UNTIL_SEEN, lookAround) end
end)

local gained = 0        -- fame that the player has not seen arrive yet

--- Fame flies to its counter.
function Home:arrived()
    if isAway then return end
    clock.after(UNTIL_SEEN, lookAround)
    if gained == 0 then return PopularityExport.ShowLevelTips() end
    UILabelTipsExport.ShowPopuitemTips(gained, 0, 0, 0)
    gained = 0
end

local function returnHome()
    if not isAway then return end       -- the player has logged out meanwhile
    loading.cover(function()
        HomeExport.BackHome()
        isAway = false
        Home:open()
        clock.after(0.3, loading.uncover)
    end)
end

function Home:back()
    if isAway then self:takeLeave() else fame.celebrate(function() loading.go("Garden") end) end
end

Home.clicks = {
    ["Back"] = Home.back,
    ["Doings/Leave"] = Home.back,
    ["Doings/Furnish"] = function() Home:furnish() end,
    ["Dress"] = wardrobe.enter,
    ["Doings/Merge"] = function() HomeExport.GetBagItemInfoReq(FURNITURE, TO_MERGE) end,
    ["Sign/Fans"] = function() if not isAway then PopularityExport.OpenPopularityPanel() end end,
    ["Doings/Visit"] = HomeExport.FreeEnterConfirm,
}

events.on("OnNotifyLoadEnd", function()
    isAway = false
    Home:endStaging()
    Furnish:close()
    if SceneManagerExport.GetProcedureName() ~= "Home" then return Home:close() end
    LuaGamePlayExport.NotifyGardenAudioLoaded()     -- what stands there is heard, too
    local action = arrive or function() Home:open() end
    arrive = nil
    action()
end)

places.hide(Home, "Home", "OnOpenMakeUpFreeSystem", "WardrobeClosed")

-- Visits

local UNTIL_GREETED = 1.8       -- seconds, in which the player sees the whole home, and comes through the door
local UNTIL_SHOWN = 2.8         -- seconds, in which the host greets
local UNTIL_WON = 3.2           -- seconds, in which all are glad that the guest has done it, before they get what they have won,
local UNTIL_GIVEN = 2.6         -- and in which the player reads with what words
local UNTIL_GONE = 6.5          -- seconds, in which the host says goodbye after that
local PETALS = 10004            -- in tables/CommonEffectConfig.txt
local OWED = "Visit_Owed"       -- a note of the player's: who has something for them, since which day, whether it came with something new, and the reward groups

--- Gives the player the things of so many reward groups, and returns them.
local function grant(groups)
    local gifts = {}
    for _, group in ipairs(groups) do
        local given = {}
        LuaRewardExport.GetRewardGroupInfo(group, given)
        LuaRewardExport.ReqLevelReward(group, {}, true)
        for _, gift in ipairs(given) do rewards.add(gifts, gift) end
    end
    return gifts
end

--- What the host was about to do or to give doesn't come any more.
function Home:endStaging()
    clock.cancel(self.staging)
    self.handOver = nil
end

--- Petals fly for who has touched everything. They have earned what the host gives at the door, also if the game ends before.
events.on("SightTouched", function()
    if HomeExport.CountTouchedSights() < HomeExport.CountSights() then return end
    UIEffectExport.PlayByID(Home:find("Petals"), PETALS, 0, false, "")
    local present, treat = HomeExport.GetGift(), HomeExport.GetTreat()
    if present + treat == 0 then return end
    PlayerNotesExport.Set(OWED, table.concat({ HomeExport.FreeEnterName(), clock.today(), present > 0 and "new" or "daily", present > 0 and present .. " " .. CHEST or treat }, ":"))
end)

places.entered(function(place)
    local host, day, kind, listed = PlayerNotesExport.Get(OWED, ""):match("^(.+):(.+):(%a+):(.+)$")
    if place ~= "Garden" or not host then return end
    PlayerNotesExport.Set(OWED, "")
    if kind == "new" or day == clock.today() then HomeExport.TakeOwed(host, kind == "new") end
    local groups = {}
    for group in listed:gmatch("%d+") do groups[#groups + 1] = tonumber(group) end
    local gifts = grant(groups)
    activities.present(function() rewards.showItems(gifts, activities.update, texts.of("Home_Present", { name = host })) end)
end)

--- Who has done all there was to do hears what they get there the next time, and is home after that, or as soon as they like.
--- @param isLeaving Whether the player is on their way already.
function Home:sayGoodbye(isLeaving)
    if isLeaving or not isAway or not HomeExport.HasCheered() then return returnHome() end
    HomeExport.SayGoodbye()
    self.handOver = function()
        self:endStaging()
        returnHome()
    end
    self.staging = clock.after(UNTIL_GONE, self.handOver)
end

--- Whoever has something new has a present for the way home, too, and a chest for a guest who has touched all stars: who leaves some is reminded once. It is the player's before they see it,
--- and who can't wait for the host's words sees it at once.
function Home:takeLeave()
    if self.handOver then return self.handOver() end
    self:endStaging()
    if HomeExport.RemindOfStars() then
        UITweenScaleExport.Play(self:find("Doings/Sights/Sign"), true, true)
        return popups.tip(self:find("Doings/Sights"), texts.of("Home_Sights_Left", { count = HomeExport.CountSights() - HomeExport.CountTouchedSights() }))
    end
    local touched, isNew = HomeExport.CountTouchedSights(), HomeExport.GetGift() > 0
    local present = HomeExport.TakeLeave()
    PlayerNotesExport.Set(OWED, "")
    if present == 0 then return returnHome() end
    local gifts = grant { present, isNew and touched > 0 and touched == HomeExport.CountSights() and CHEST or nil }
    self.handOver = function()
        self:endStaging()
        rewards.showItems(gifts, function(_, isLeaving) self:sayGoodbye(isLeaving) end, texts.of("Home_Present", { name = HomeExport.FreeEnterName() }))
    end
    self.staging = clock.after(UNTIL_GIVEN, self.handOver)
end

--- Nobody waits for what they have won: the host hands it over while the whole room still answers.
events.on("SightsCheered", function()
    if Home.handOver or HomeExport.GetGift() + HomeExport.GetTreat() == 0 then return end
    clock.cancel(Home.staging)
    Home.staging = clock.after(UNTIL_WON, function() Home:takeLeave() end)
end)

--- The host has said all there is to say, and hands over what the guest has won.
events.on("VisitOver", function()
    if Home.isOpen and isAway and not Home.handOver then Home:takeLeave() end
end)

--- Whoever is invited in the garden comes to the host at once, without a look at their own home.
events.on("OpenEnterFree", function()
    local function visit() loading.cover(HomeExport.FreeEnter) end
    if Home.isOpen then visit() else Home.enter(visit) end
end)

events.on("FreeEnterBackHome", function()
    if isAway then Home:takeLeave() end
end)

events.on("JumpSceneReq", function()
    isAway = true
    Home:open()
    loading.uncover()
    Home.staging = clock.after(UNTIL_GREETED, function()
        HomeExport.Welcome()
        Home.staging = clock.after(UNTIL_SHOWN, HomeExport.ShowNews)
    end)
end)

events.on("OnVisitFailed", function()
    if loading.isCovering() then loading.uncover() end
    if not Home.isOpen and SceneManagerExport.GetProcedureName() == "Home" then Home:open() end
    popups.refuse("Home_Nobody")
end)

-- Furnishing

local SHELVES = { { icon = 9101, 3, 4 }, { icon = 9120, 1, 2 }, { icon = 9160, -1, 0 }, { icon = 9134, 5 }, { icon = 9106, 6 } }      -- what is kept together in the bag: see HomeScene.KindOf
local MANY = 8          -- things that one finds without them
local ADMIRED = 1.6     -- seconds in which the player looks at what they have done, and fans fly to the sign
local LISTED = 4        -- pieces that one reads by their names
local MOVABLE = 6       -- seconds in which the button offers to move what the player has tapped

--- Whoever taps a piece may want to move it. The button shows which one; without a piece it opens the bag only.
function Home:offerMove(piece)
    clock.cancel(self.offering)
    self.movesTouched = piece ~= nil
    self:text("Doings/Furnish/Label", piece and "Home_Move" or "Home_Furnish")
    self:glint("Doings/Furnish", piece ~= nil)
    self:show("Doings/Furnish/Piece", piece ~= nil)
    if not piece then return end
    self:picture("Doings/Furnish/Piece/Icon", LuaGamePlayExport.GetItemIcon(piece))
    UITweenScaleExport.Play(self:find("Doings/Furnish/Piece"), true, true)
    self.offering = clock.after(MOVABLE, function() self:offerMove(nil) end)
end

--- Tells something about the room as soon as no present hides it. Over another panel it would hide the headline.
local function remark(text)
    rewards.whenTaken(function()
        local front = layers.front("back")
        if front == Home or front == Furnish then popups.remark(text) end
    end)
end

--- One large carpet has taken the place of another.
events.on("CarpetRolledUp", function(carpet) remark(texts.of("Home_Rolled_Up", { thing = rewards.name(carpet, 1) })) end)

--- A small carpet has changed the walls.
events.on("WallsPapered", function(carpet) remark(texts.of("Home_Papered", { thing = rewards.name(carpet, 1) })) end)

--- Names pieces whose items are listed in one text: "House fern ×2, Round table".
local function named(listed)
    local pieces, names = {}, {}
    for item in listed:gmatch("%d+") do rewards.add(pieces, { item_id = tonumber(item), count = 1 }) end
    for i, piece in ipairs(pieces) do names[i] = rewards.phrase(piece.item_id, piece.count) end
    return table.concat(names, ", ")
end

--- What stood where something new is, and found no other place, is in the bag.
events.on("PiecesMadeWay", function(listed) remark(texts.of("Home_Made_Way", { thing = named(listed) })) end)

--- The player has let go of something where it can't stand: another piece is there, or, for 0, their own character, or a table isFull.
events.on("PieceMisfits", function(piece, isFull) popups.toast(piece == 0 and "Home_Taken_You" or texts.of(isFull and "Home_Table_Full" or "Home_Taken", { thing = rewards.name(piece, 1) })) end)

--- The player drags a piece that they haven't tapped, or has never tapped one.
events.on("TapIsMissing", function()
    if layers.front("back") == Furnish then popups.remark("Home_Tap_First") end
end)

events.on("PieceHidden", function(piece) popups.toast(texts.of("Home_Hidden", { thing = rewards.name(piece, 1) })) end)

events.on("PieceTouched", function(piece)
    if Home.isOpen then Home:offerMove(piece) end
end)

--- Floors come last: the player is asked for their room, which would hide all others.
local function inTurn(pieces)
    local things, floors = {}, {}
    for _, piece in ipairs(pieces) do table.insert(HomeExport.NeedsRoom(piece) and floors or things, piece) end
    for _, piece in ipairs(floors) do things[#things + 1] = piece end
    return things
end

--- Opens the bag, and at once takes pieces out of it, if any are named.
--- @param pieces Their items; with isWished when somebody has asked for the first.
function Home:furnish(pieces)
    self.wanted = pieces and inTurn(pieces)
    if pieces and pieces.isWished then HomeExport.PromiseFan(pieces[1]) end
    HomeExport.GetBagItemInfoReq(FURNITURE, TO_FURNISH)
end

events.on("FurnitureWanted", function(pieces)
    if isAway then
        returnHome()
        return loading.whenGone(function() Home:furnish(pieces) end)
    end
    if Home.isOpen then return Home:furnish(pieces) end
    Home.enter(function()
        Home:open()
        loading.whenGone(function() Home:furnish(pieces) end)
    end)
end)

--- The player wants to see where something stands that they have made.
events.on("MadeWanted", function(piece)
    if Home.isOpen then return HomeExport.ShowMade(piece) end
    Home.enter(function()
        Home:open()
        loading.whenGone(function() HomeExport.ShowMade(piece) end)
    end)
end)

events.on("OnOpenHomeFurnitureBagSystem", function()
    if not Home.isOpen or isAway then return end
    Home:close()
    Furnish:open()
    if Home.wanted then Furnish:placeAll(Home.wanted)
    elseif Home.movesTouched then HomeExport.TakeTouched() end
    Home:offerMove(nil)
end)

--- What finds no place stays in the bag: the player decides what goes for it.
--- @param put HomeExport.PutFurniture, or what else lets it find its place.
function Furnish:place(piece, put)
    if put(piece) then return end
    self:offerRoom()
    remark(HomeExport.CanMakeRoom() and HomeExport.CanSpare() and "Home_Full_Room" or "Home_Full")
end

--- What the player has let go, or wants to put up, has found no place and is in the bag. They learn how to make room, once while they furnish.
events.on("RoomIsShort", function()
    if not Furnish.isOpen then return end
    Furnish:offerRoom()
    local canHelp = HomeExport.CanMakeRoom() and HomeExport.CanSpare()
    if canHelp and not Furnish.hasOffered then
        Furnish.hasOffered = true
        return popups.ask("Home_Crowded", "Home_Crowded_Ask", HomeExport.MakeRoom)
    end
    remark(canHelp and "Home_Full_Room" or "Home_Full")
end)

--- One after the other, as if the player tapped them in the bag. They say in which room a floor belongs. People may bring presents for them meanwhile.
function Furnish:placeAll(pieces)
    if not self.isOpen or #pieces == 0 then return end
    self:place(table.remove(pieces, 1), HomeExport.PutFurniture)
    local function goOn()
        if floor.isOpen then return clock.after(NEXT, goOn) end
        rewards.whenTaken(function() self:placeAll(pieces) end)
    end
    clock.after(pieces[1] and HomeExport.NeedsRoom(pieces[1]) and not floor.isOpen and ADMIRES or NEXT, goOn)
end

--- A tap lets a thing find its place by itself; pulled into the room, it lands where it is let go.
function Furnish:loaded()
    self.things = self:list("Sheet/Things", function(card, thing)
        card:picture("Icon", thing.icon)
        card:text("Name", thing.name)
        card:text("Count", thing.count > 1 and thing.count or "")
        card:show("Fans", thing.bringsFans)
        card:text("Fans/Count", "+" .. thing.popularity + thing.friends)
        card:show("New", thing.isNew)
    end, function(thing) self:place(thing.id, HomeExport.PutFurniture) end)
    self:listen("Sheet/Things", "OnListItemPulled", function(_, row, finger)
        self.isPulled = HomeExport.PullFurniture(self.things.things[row + 1].id, finger)
        if not self.isPulled then popups.refuse("Home_Full") end
    end)
end

function Furnish:opened()
    self.shelf, self.hasOffered = nil, false
    HomeExport.EnterAssembling()
    self:refresh()
    self:select(nil)
    self.watching = clock.every(0, function() self:watch() end)
    if not Home.wanted and not Home.movesTouched and HomeExport.CanMakeRoom() and HomeExport.HasTreasures() then remark("Home_Waiting") end
end

--- What lies on a shelf of the bag.
local function on(shelf, items)
    local things = {}
    for _, item in ipairs(items) do
        for _, kind in ipairs(shelf) do
            if item.kind == kind then things[#things + 1] = item end
        end
    end
    return things
end

function Furnish:refresh()
    local things, shelves = fame.furniture(), {}
    for _, shelf in ipairs(#things > MANY and SHELVES or {}) do
        if #on(shelf, things) > 0 then shelves[#shelves + 1] = shelf elseif shelf == self.shelf then self.shelf = nil end
    end
    if #shelves == 0 then self.shelf = nil end
    self:each("Sheet/Shelves/Shelf", shelves, function(view, shelf)
        view:picture("", shelf == self.shelf and "chosen" or "card")
        view:picture("Icon", LuaGamePlayExport.GetItemIcon(shelf.icon))
        view:listen("", "OnClick", function()
            self.shelf = shelf ~= self.shelf and shelf or nil       -- once more for all of it
            self:refresh()
        end)
    end)
    self.things:show(self.shelf and on(self.shelf, things) or things)
    self:show("Sheet/Things/Empty", #things == 0)
    self:offerRoom()
end

--- In a full room one tap puts away what the player has several of, and the piece that is missed least. Another one undoes that, as long as any of it can come back.
function Furnish:offerRoom()
    local refills = HomeExport.CanRefill()
    self:show("Sheet/Room", not self.isHanging)
    self:show("Sheet/Room/Make", HomeExport.CanMakeRoom())
    self:show("Sheet/Room/Undo", refills)
    self:text("Sheet/Room/Undo/Label", isOne and "Home_Put_Back" or "Home_Put_Back_All")
    if refills and not self.refills then UITweenScaleExport.Play(self:find("Sheet/Room/Undo"), true, true) end
    self.refills = refills
end

--- Tidying has put these pieces into the bag, so many stand elsewhere, and a newcomer has come out of the bag; 0 for none.
events.on("RoomMade", function(packed, moved, newcomer)
    local _, count = packed:gsub("%d+", "")
    isOne = count == 1 and moved == 0 and newcomer == 0
    local words = count > LISTED and texts.of("Home_Roomy_Many", { count = count }) or count > 0 and texts.of(isOne and "Home_Roomy_One" or "Home_Roomy", { things = named(packed) })
    if newcomer > 0 then words = texts.of("Home_Tidied_For", { thing = rewards.name(newcomer, 1) }) .. (words and "\n" .. words or "") end
    popups.toast(words or moved > 0 and "Home_Tidied" or "Home_Tidy")
    if Furnish.isOpen then Furnish:offerRoom() end
end)

events.on("StepsPutUp", function() popups.ask("Home_Steps", "Home_Steps_Ask", HomeExport.LineUp) end)

--- Small things have come from all over the floor to steps that are new in the home.
events.on("PiecesLineUp", function()
    if not Furnish.isOpen then return end
    Furnish:offerRoom()
    popups.toast("Home_LinedUp")
end)

--- With a piece in hand there are tools in place of the button that ends the work, unless it hangs under a finger.
function Furnish:select(piece)
    self.piece = piece
    self:show("Sheet/Tools", piece ~= nil and not self.isPulled)
    self:show("Sheet/Shelves", piece == nil)
    self:show("Sheet/Done", piece == nil)
    self.isHanging = piece ~= nil and self.isPulled
    if piece then self.isPulled = false end
    self:offerRoom()
    self:watch()
end

local place = {}

--- Whatever goes into the bag flies there from its place, with its name.
events.on("PiecePacked", function(piece)
    if not Furnish.isOpen then return end
    if Furnish.shelf then      -- it is seen where it lands
        Furnish.shelf = nil
        Furnish:refresh()
    end
    HomeExport.GetFurnitureInfoWorldPos(piece, place)
    local from = Furnish:find("Flights/From")
    UIWindowExport.SetWorldPosX(from, place.x)
    UIWindowExport.SetWorldPosY(from, place.y)
    flights.send(Furnish:find("Flights/Piece"), from, Furnish:find("Sheet/Things"), 1, function() end, LuaGamePlayExport.GetItemIcon(place.item), rewards.name(place.item, 1))
end)

--- The piece can be put down only where it has room.
function Furnish:watch()
    if not self.piece then return end
    HomeExport.GetFurnitureInfoWorldPos(self.piece, place)
    self:enable("Sheet/Tools/Put", place.CanPlace)
end

function Furnish:closed()
    flights.stop(self:find("Flights/Piece"))
    clock.cancel(self.watching)
    HomeExport.ExitAssembling()
    self.piece = nil
end

--- Escape puts the piece in hand back; without one it ends the work.
function Furnish:back()
    if self.piece then return HomeExport.CancelChanges() end
    self:close()
    PopularityExport.ShowLevelTips()        -- the sign knows who is there already
    Home:open()
    clock.after(ADMIRED, function()     -- somebody may have come for what stands there now
        if layers.front("back") == Home and not isAway then fame.celebrate(function() end) end
    end)
end

Furnish.clicks = {
    ["Sheet/Done"] = Furnish.back,
    ["Sheet/Room/Make"] = HomeExport.MakeRoom,
    ["Sheet/Room/Undo"] = HomeExport.Refill,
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
    HomeExport.ShowMade(0)
end)

events.on("UpdatePopularityInfo", function()
    if Home.isOpen then Home:showFame() end
end)

return Home
