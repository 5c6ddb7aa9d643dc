-- The dressing room. What is tapped is put on at once; it is kept only when the player says so. What levels still bring can be tried on,
-- until something else is. Scenes of the story open the room, too, with the few things that they offer.
local admirers = require "admirers"
local clock = require "clock"
local events = require "events"
local finery = require "finery"
local guests = require "guests"
local interludes = require "interludes"
local level = require "level"
local panels = require "panels"
local places = require "places"
local popups = require "popups"
local texts = require "texts"

local CLOTHES, AT_HOME, IN_GARDEN = 8, 2, 3     -- an item type in tables/ItemBase.txt, and where the player wants them
local SUITS, ALL_SUITS, HAIR, HATS, TOPS, DRESSES, BOTTOMS, HELD = 1, 222, 110, 111, 220, 221, 230, 251
local SMALL = { [212] = true, [252] = true }      -- glasses and earrings, for which the camera comes as close as for hats
local OPEN = { ["Cat ears"] = true, ["Flower crown"] = true, ["Party hat"] = true, Earmuffs = true }       -- hats that hide no hair
local TURNS = "TurnAbout"      -- as with suits
local ALONE = 5         -- the view of tables/ClothingCamera.txt for a room without this screen
local EXTRAS = 25       -- a middle kind
local OPTIONAL = { [EXTRAS] = true, [15] = true }   -- middle kinds of which one can wear nothing: extras and make-up
local FACE = { [12] = true, [13] = true, [14] = true }          -- middle kinds that are no clothes
local FRONTAL = { [0] = true, [EXTRAS] = true }     -- middle kinds that one sees from the front first, however the character was turned: suits and extras
local WIDE_FROM, WIDER = 1.3, 1.25        -- a window's shape in which the kinds have one line, and how much larger all is there
local WIDTH, ALL_ACROSS, MOST_ACROSS = 1040, 2016, 3200       -- of the sheet: with two lines of kinds, and with one, where it takes what the window has
local EDGE = 70         -- beside it
local ONE_KIND, LINE = 438, 133           -- heights: of the sheet without kinds, and what each of their lines adds
local KIND, CORNER, COLORS = 163, 88, 590      -- widths: of a kind with the gap beside it, of the sheet's corner below a button, and of the colours, which lie beside the kinds where there is room
local TITLE, TOP, BESIDE, LOWER = 84, -28, 0.94, 23       -- the height that this saves, where the sheet's first line begins, and the size of the colours there, and how much lower they lie: they are less high
local STARS, PETALS = 10108, 10004     -- in tables/CommonEffectConfig.txt: around what was put on, and for who leaves in new clothes
local JOY, JOYFUL = "Happy", 1.3          -- what the character does who leaves in new clothes, and for how many seconds
local NEAR = 6          -- presents of levels that come before what neighbours may give any day
local FEWEST = 4        -- things to come that a kind shows, however few the player has
local POSES, TAP = { TURNS, "Wave", "ShowBack", "Bow" }, 0.2     -- what the character does in turn when it is tapped, and after how many seconds that was no drag
local NEWER, NEWER_GROUPS = { 22, 25, 28, 35, 44, 65 }, 39000     -- levels that players may have won before they brought an outfit, and from there to the rows of tables/TableRewardGroup.txt with that
local REMARKS = 3       -- what the character may say to something of a kind
local SEEN = "WardrobeSeen"     -- what the player has looked at, as text

local wardrobe = {}

local Wardrobe = panels.screen { name = "Wardrobe", sound = "Open" }

function wardrobe.hasNews() return TaskExport.HasNewMakeFree() end

--- The present with clothes that a level brings; 0 when it brings none.
local function presentOf(number)
    for _, gift in ipairs(level.gifts(GameLevelExport.GetIDByIndex(number))) do
        local item = {}
        LuaGamePlayExport.GetQmItemInfo(gift.item_id, item)
        if item.Type == CLOTHES then return gift.item_id end
    end
    return 0
end

--- Whoever had won a level before it brought an outfit finds that in the wardrobe.
places.entered(function(place)
    if place ~= "Garden" then return end
    for _, number in ipairs(NEWER) do
        if number < GameLevelExport.GetReachedIndex() and LuaGamePlayExport.GetItemsCountWithID(presentOf(number)) == 0 then LuaRewardExport.ReqLevelReward(NEWER_GROUPS + number, {}, true) end
    end
end)

--- Opens it wherever the player is, as soon as the server has told what there is to wear.
function wardrobe.enter()
    Wardrobe:loadThen(function() HomeExport.GetBagItemInfoReq(CLOTHES, MakeUpExport.IsInGarden() and IN_GARDEN or AT_HOME) end)
end

--- Presents of which somebody can wear several things at once, as their pictures show it.
local function outfitsOf(role, presents)
    local outfits = {}
    for order, present in ipairs(presents) do
        local clothes = {}
        MakeUpExport.GetOutfit(clothes, present.id, role)
        if #clothes > 1 then
            local picture, item = LuaGamePlayExport.GetItemPicture(present.id), {}
            LuaGamePlayExport.GetQmItemInfo(present.id, item)
            local isLock = false        -- some of it may be in other presents, too
            for _, id in ipairs(clothes) do isLock = isLock or not MakeUpExport.CheckIsHave(id) end
            table.insert(outfits, { id = present.id, clothes = clothes, clothingIcon = picture, clothingName = texts.of(item.Name), isLock = isLock, level = present.level, order = order, textureData = { data = {} } })
        end
    end
    return outfits
end

--- The presents with clothes that levels have brought, from the last one back, and then those that they still bring.
local function allPresents()
    local presents, reached = {}, GameLevelExport.GetReachedIndex()
    local function add(number)
        local id = presentOf(number)
        if id ~= 0 then presents[#presents + 1] = { id = id, level = number } end
    end
    for number = reached - 1, 1, -1 do add(number) end
    presents.near = #presents + NEAR + 0.5
    for number = reached, GameLevelExport.GetLastLevelIndex() do add(number) end
    return presents
end

--- The number of the level that brings a thing, and the place of its present; nil for what none does.
local function levelOf(thing, presents)
    for order, present in ipairs(presents) do
        if MakeUpExport.IsClothingOf(present.id, thing.id) then return present.level, order end
    end
end

local function sort(things)
    table.sort(things, function(a, b)
        if a.rank ~= b.rank then return a.rank < b.rank end
        if a.isLock ~= b.isLock then return b.isLock end
        if a.place ~= b.place then return a.place < b.place end
        return a.id < b.id
    end)
end

--- The things of a kind: first what the player has, as the table has it, then what is still to come, the next first, and no more of it: far goals leave no choice in sight. Of outfits and suits the one that was won last comes first.
local function thingsOf(kind, role, presents)
    local areWhole = kind.smallData[1].type == SUITS
    local things = areWhole and outfitsOf(role, presents) or {}
    for _, small in ipairs(kind.smallData) do
        local type = small.type == SUITS and ALL_SUITS or small.type
        for _, list in ipairs { "GetClothingConfigsForSmallType", "GetLockedClothing" } do
            local found = {}
            MakeUpExport[list](found, type, role)
            for _, thing in ipairs(found) do
                thing.isLock = list == "GetLockedClothing"
                if thing.isLock or areWhole then thing.level, thing.order = levelOf(thing, presents) end
                thing.giver = thing.isLock and finery.giver(thing.id)
                thing.kind = small.name
                thing.isSuit = areWhole
                thing.isOfHead = small.type == HATS or small.type == HAIR
                thing.isNear = small.type < TOPS and not areWhole or SMALL[small.type]
                things[#things + 1] = thing
            end
        end
    end
    local open = 0
    for i, thing in ipairs(things) do
        thing.rank, thing.place = 0, (thing.isLock or areWhole) and (thing.order or thing.giver and presents.near or math.huge) or i
        if not thing.isLock then open = open + 1 end
    end
    sort(things)
    for i = #things, open + math.max(open, FEWEST) + 1, -1 do things[i] = nil end
    return things
end

--- "Level 26"
local function titleOf(number) return level.title(level.info(number)) end

--- Whether all of a thing is worn; with an outfit the player may have kept a hat of their own.
local function isWorn(thing)
    for _, id in ipairs(thing.clothes or { thing.id }) do
        if not MakeUpExport.CheckClothIdDressUp(id) and not (thing.hat and thing.hat.id == id) then return false end
    end
    return true
end

--- What shows a thing: of outfits, suits, hats and hair how the character looks in them, else a picture.
local function pictureOf(thing) return thing.clothes or (thing.isSuit or thing.isOfHead) and { thing.id } or thing.clothingIcon end

function Wardrobe:loaded()
    self.list = self:list("Sheet/Things", function(card, thing)
        local picture = pictureOf(thing)
        local isOnCharacter = type(picture) == "table"
        card:show("Icon", not isOnCharacter)
        card:show("Outfit", isOnCharacter)
        if isOnCharacter then MakeUpExport.ShowOutfit(card:find("Outfit"), picture) else card:picture("Icon", picture) end
        card:text("Name", thing.isLock and "" or thing.clothingName)
        local from = thing.isLock and (thing.level and titleOf(thing.level) or thing.giver)
        card:show("Waits", from and true or false)
        if from then card:text("Waits/Level", from) end
        card:picture("", self:wears(thing) and "chosen" or thing.isLock and "inset" or "card")
        card:show("Worn", self:wears(thing) and not thing.isLock)
        card:show("Lock", thing.isLock)
        card:show("New", not thing.isLock and self:isNew(thing))
        card:show("Wanted", self:isWanted(thing))
        if self:isWanted(thing) then card:picture("Wanted/Face", guests.face(self:admirerOf(thing))) end
    end, function(thing) self:try(thing) end)
end

--- Hats and dresses have a tab of their own: nobody looks for them behind all the hair and shirts.
local function apart(kind)
    local first = kind.smallData[1].type
    if first ~= HAIR and first ~= TOPS then return { kind } end
    local kinds = {}
    for i, small in ipairs(kind.smallData) do kinds[i] = { type = kind.type, name = small.name, icon = small.icon, smallData = { small } } end
    return kinds
end

--- All that the player has or could have, by kinds.
local function allKinds(who, presents)
    local kinds = {}
    for _, list in ipairs { who.midTypes, who.others } do
        for _, middle in ipairs(list) do
            for _, kind in ipairs(apart(middle)) do
                kind.things = thingsOf(kind, who.id, presents)
                if #kind.things > 0 then table.insert(kinds, kind) end
            end
        end
    end
    return kinds
end

--- @param who Somebody's id and the kinds of clothes; a scene has opened the room already and gives the kinds with their things.
function Wardrobe:opened(who)
    self.role, self.isStory, self.task = who.id, who.kinds ~= nil, who.task
    self:show("Sheet", false)       -- until it is filled: what it showed last is no choice now
    self:show("Next", false)
    self.shown = nil        -- what was put on last for somebody who would love to see it
    self.seen = PlayerNotesExport.Get(SEEN, "")
    self.isFirst = self.seen == "" or self.isStory
    if not self.isStory then MakeUpExport.InitMakeUp(who.id, true) end
    clock.later(function()
        if not self.isOpen then return end
        self.presents = self.isStory and {} or allPresents()
        local kinds = who.kinds or allKinds(who, self.presents)
        clock.later(function()      -- to find them takes as long as to show them
            if self.isOpen then self:fill(kinds) end
        end)
    end)
end

function Wardrobe:fill(kinds)
    self:show("Sheet", true)
    self:move(true)         -- what was hidden has had no part in the panel's motion
    self.kinds = kinds
    for _, hat in ipairs(self:kindOf(HATS).things) do
        for _, outfit in ipairs(self:kindOf(SUITS).things) do
            for _, id in ipairs(outfit.clothes or {}) do outfit.hat = id == hat.id and hat or outfit.hat end
        end
    end
    self.before = not self.isStory and self:names()
    self:askAround()
    self:showGoal()
    if self.isFirst then self:greet() end
    self:lookAtWorn()
    self:each("Sheet/Kinds/Kind", self.kinds, function(tab, kind)
        tab:picture("Icon", kind.icon)
        tab:text("Name", kind.name)
        if not tab.isReady then tab:listen("", "OnClick", function() self:choose(tab.kind) end) end
        tab.isReady, tab.kind = true, kind
    end)
    self:show("Sheet/Kinds", #self.kinds > 1)
    self:inEveryWindow(function() self:lay() end)
    self:choose(self:newOutfit() or self:newKind() or self.kinds[1])
end

--- Lays the sheet out as the window's shape allows.
function Wardrobe:lay()
    local sheet, hasKinds = self:find("Sheet"), #self.kinds > 1
    local isWide = UIPanelServiceExport.GetScreenWidth() > WIDE_FROM * UIPanelServiceExport.GetScreenHeight()
    local size = isWide and WIDER or 1
    local free = panels.across() / WIDER - EDGE
    local width, kinds = isWide and hasKinds and math.max(ALL_ACROSS, math.min(free, MOST_ACROSS)) or WIDTH, #self.kinds * KIND
    self.isLong = isWide and hasKinds and width >= CORNER + kinds + COLORS
    UIWindowExport.SetWidth(sheet, width)
    UIWindowExport.SetHeight(sheet, ONE_KIND + (hasKinds and (isWide and LINE or 2 * LINE) or 0) - (self.isLong and TITLE or 0))
    UIWindowExport.SetLocalScale(sheet, size, size, 1)
    UIWindowExport.SetAnchoredPosition(self:find("Sheet/Kinds"), self.isLong and CORNER + (kinds - width) / 2 or 0, self.isLong and TOP or TOP - TITLE)
    local colors = self.isLong and { x = (CORNER + kinds) / 2, y = TOP - LOWER, size = BESIDE } or { x = 0, y = TOP, size = 1 }
    UIWindowExport.SetAnchoredPosition(self:find("Sheet/Looks"), colors.x, colors.y)
    UIWindowExport.SetLocalScale(self:find("Sheet/Looks"), colors.size, colors.size, 1)
    if self.kind then self:showLooks() end
end

--- The kind with the outfit that was won last, as long as it is new.
function Wardrobe:newOutfit()
    for _, kind in ipairs(self.kinds) do
        local first = kind.things[1]
        if kind.smallData[1].type == SUITS and not first.isLock and self:isNew(first) then return kind end
    end
end

--- The first kind with something that the player hasn't seen, else the outfit that they wear.
function Wardrobe:newKind()
    local worn
    for _, kind in ipairs(self.isStory and {} or self.kinds) do
        for _, thing in ipairs(kind.things) do
            if not thing.isLock and self:isNew(thing) then return kind end
            if thing.clothes and isWorn(thing) then worn = worn or kind end
        end
    end
    return worn
end

--- The present with clothes that a level has brought last, and that isn't worn yet; 0 when none has.
local function lastPresent()
    for number = GameLevelExport.GetReachedIndex() - 1, 1, -1 do
        local present, clothes = presentOf(number), {}
        MakeUpExport.GetWearable(clothes, present)
        if present ~= 0 and (#clothes == 0 or not isWorn { clothes = clothes }) then return present end
    end
    return 0
end

--- On the first visit all is new, and only what was won last needs to say so; in a scene nothing does.
function Wardrobe:greet()
    local last = self.isStory and 0 or lastPresent()
    for _, kind in ipairs(self.kinds) do self:look(kind, last) end
end

function Wardrobe:isNew(thing)
    return not self.seen:find(" " .. thing.id .. " ", 1, true)
end

--- Shows the things of a kind, and comes close to where they are worn. Extras are worn anywhere: for these one sees all of the character, until one is chosen.
function Wardrobe:choose(kind)
    self:endTrial()
    self:look(self.kind)
    self.kind = kind
    self.thing = nil
    if not (self.isStory or kind.isInOrder) then self:putInOrder(kind) end
    local worn
    for i, thing in ipairs(kind.things) do
        if not self.thing and isWorn(thing) then self.thing, worn = thing, i end
    end
    self.list:show(kind.things)
    self.list:from(worn or 1)
    self.list:arrive()
    self:refresh()
    MakeUpExport.ClearCameraAnimationState()
    MakeUpExport.PlayerClothingWithAnimationForMinType(kind.type == EXTRAS and HELD or kind.smallData[1].type)
end

--- What the player has seen of a kind is no news any more.
--- @param news A present that is left out, with its things.
function Wardrobe:look(kind, news)
    for _, thing in ipairs(kind and kind.things or {}) do
        if not thing.isLock and self:isNew(thing) and thing.id ~= news and not MakeUpExport.IsClothingOf(news or 0, thing.id) then self.seen = self.seen .. " " .. thing.id .. " " end
    end
end

--- Nor is what the player wears.
function Wardrobe:lookAtWorn()
    for _, kind in ipairs(self.kinds) do
        for _, thing in ipairs(kind.things) do
            if not thing.isLock and self:isNew(thing) and isWorn(thing) then self.seen = self.seen .. " " .. thing.id .. " " end
        end
    end
end

function Wardrobe:refresh()
    self:each("Sheet/Kinds/Kind", self.kinds, function(tab, kind)
        tab:picture("", kind == self.kind and "chosen" or "card")
        local isNew, isWanted = false, false
        for _, thing in ipairs(kind.things) do
            isNew = isNew or not thing.isLock and self:isNew(thing)
            isWanted = isWanted or self:isWanted(thing)
        end
        tab:show("New", isNew)
        tab:show("Wanted", isWanted)
    end)
    self:showLooks()
end

--- What somebody wears of a kind, as a suit; nil for nothing.
local function wornOf(kind)
    for _, thing in ipairs(kind.things) do
        if MakeUpExport.CheckClothIdDressUp(thing.id) then return thing end
    end
end

--- What has the colours to choose from. With a hat that brings its own hair they are those of the hat, but nobody looks for them there.
function Wardrobe:colored()
    local type = self.kind.smallData[1].type
    if self.tried or type == HATS and not self.isStory then return nil end
    return self.thing or type == HAIR and wornOf(self:kindOf(HATS)) or nil
end

--- The name of the kind, or of what is tried on, whose card names only its level; with the colours of what is worn, and the player's.
function Wardrobe:showLooks()
    local thing = self:colored()
    local looks = thing and thing.textureData.data or {}
    if #looks < 2 then looks = {} end
    self:show("Sheet/Looks/Kind", #self.kinds > 1 and (not self.isLong or self.tried ~= nil))      -- beside the kinds the chosen one tells its own name
    self:text("Sheet/Looks/Kind", self.tried and self.tried.clothingName or self.kind.name or "")
    local chosen = thing and MakeUpExport.ClothingTextureIndexForId(thing.id)
    for i, look in ipairs(looks) do look.index = i - 1 end
    self:each("Sheet/Looks/Look", looks, function(card, look)
        card:picture("", look.index == chosen and "chosen" or "slot")
        card:show("Worn", look.index == chosen)
        card:picture("Icon", look.icon)
        if not card.isReady then card:listen("", "OnClick", function() self:dye(card.look.index) end) end
        card.isReady, card.look = true, look
    end)
end

local function worn()
    local ids = {}
    MakeUpExport.ClothingId(ids)
    return ids
end

--- Says something above the character.
--- @param picture That of a thing, or all that belongs to an outfit.
--- @param who The neighbour whom it is about, if there is one.
function Wardrobe:say(picture, text, who)
    self:show("Next", true)
    self:show("Next/Who", who ~= nil)
    if who then self:picture("Next/Who/Face", guests.face(who)) end
    local isOutfit = type(picture) == "table"
    self:show("Next/Picture/Icon", not isOutfit)
    self:show("Next/Picture/Outfit", isOutfit)
    if isOutfit then MakeUpExport.ShowOutfit(self:find("Next/Picture/Outfit"), picture) else self:picture("Next/Picture/Icon", picture) end
    self:text("Next/Plate/Text", text)
    if text ~= self.said then UITweenScaleExport.Play(self:find("Next/Picture"), true, true) end
    self.said = text
end

--- Says what is still to come, and when.
--- @param words A text with a gap for the level.
function Wardrobe:promise(words, picture, level)
    self:say(picture, level and texts.of(words, { level = titleOf(level) }) or "Wardrobe_Locked")
end

--- The next present with clothes is always in sight, with the level that brings it; nothing when all have come.
function Wardrobe:showGoal()
    self.goal = nil
    for _, present in ipairs(self.presents) do
        if not self.goal and present.level >= GameLevelExport.GetReachedIndex() then self.goal = present end
    end
    self:show("Sheet/Goal", self.goal ~= nil)
    if not self.goal then return end
    local item = {}
    LuaGamePlayExport.GetQmItemInfo(self.goal.id, item)
    self:picture("Sheet/Goal/Icon", LuaGamePlayExport.GetItemPicture(self.goal.id))
    MakeUpExport.ShowPresent(self:find("Sheet/Goal/Icon"), self.goal.id)
    self:text("Sheet/Goal/Name", item.Name)
    self:text("Sheet/Goal/Waits/Level", titleOf(self.goal.level))
end

--- Says what is known of an outfit.
function Wardrobe:introduce(outfit)
    if outfit.isSuit then return self:say(pictureOf(outfit), outfit.clothingName) end
    local item = {}
    LuaGamePlayExport.GetQmItemInfo(outfit.id, item)
    self:say(outfit.clothes, texts.of(item.Des))
end

--- A thing by the name that neighbours have for it.
local function nameOf(thing) return (thing.clothingName:gsub(" ", "_")) end

--- Neighbours come up with what they would love to see on the player. Nobody asks for another face.
function Wardrobe:askAround()
    local things = {}
    self.admirers = {}
    if self.isStory then return end
    local function each(act)
        for _, kind in ipairs(self.kinds) do
            for _, thing in ipairs(FACE[kind.type] and {} or kind.things) do
                if not thing.isLock and not thing.clothes then act(thing) end
            end
        end
    end
    each(function(thing) things[nameOf(thing)] = isWorn(thing) end)
    admirers.ask(things)
    each(function(thing) self.admirers[thing.id] = admirers.of(nameOf(thing)) end)
end

--- What the character wears lies first among its kind, then what neighbours would love to see on it, and then what is new: the player finds all of that at once. It stays so as long as the room is open.
function Wardrobe:putInOrder(kind)
    kind.isInOrder = true
    local areWhole = kind.smallData[1].type == SUITS
    for _, thing in ipairs(kind.things) do
        thing.rank = self:wears(thing) and 1 or not areWhole and self.admirers[thing.id] and 2 or not thing.isLock and self:isNew(thing) and 3 or 4
    end
    sort(kind.things)
end

--- Whether the character has a thing on; with a hat also the hair below it.
function Wardrobe:wears(thing)
    return isWorn(thing) or self.kind.smallData[1].type == HAIR and MakeUpExport.GetHat() ~= 0 and thing == self:hairBelow()
end

--- Who would love to see a thing, or something of an outfit, but no hat that is left out of it; nil when nobody would.
function Wardrobe:admirerOf(thing)
    local left = thing.hat and isWorn(thing) and not isWorn(thing.hat) and thing.hat.id
    for _, id in ipairs(thing.clothes or { thing.id }) do
        if self.admirers[id] and id ~= left then return self.admirers[id] end
    end
end

--- Whether somebody would love to see a thing that the player has, and hasn't put on.
function Wardrobe:isWanted(thing) return not thing.isLock and not isWorn(thing) and self:admirerOf(thing) ~= nil end

--- Whether a thing of that kind would take the place of a piece of the suit that is worn: who has chosen a costume hears of none.
function Wardrobe:endsCostume(kind)
    return kind.type ~= EXTRAS and kind.smallData[1].type ~= HAIR and wornOf(self:kindOf(SUITS)) ~= nil
end

--- What somebody would love to see, and whether the player wears it: such a thing comes before others, and the one that was put on last before those.
function Wardrobe:firstWanted()
    local first
    if self.shown and isWorn(self.shown) then return self.shown, true end
    for _, kind in ipairs(self.kinds) do
        for _, thing in ipairs(kind.things) do
            local isWanted = self.admirers[thing.id] ~= nil
            if isWanted and isWorn(thing) then return thing, true end
            first = first or isWanted and not self:endsCostume(kind) and thing or nil
        end
    end
    return first, false
end

--- Who waits to see what the player has put on for them, or what somebody would love to see; nothing when nobody does.
function Wardrobe:lookAhead()
    self:show("Next", false)
    local wanted, isShown = self:firstWanted()
    self.next = not isShown and wanted      -- a tap on what is worn tries nothing on
    if isShown then return self:say(pictureOf(wanted), texts.of("Wardrobe_Worn", { who = self:admirerOf(wanted) }), self:admirerOf(wanted)) end
    if wanted then return self:say(pictureOf(wanted), texts.of("Wardrobe_Wanted", { who = self.admirers[self.next.id] }), self.admirers[self.next.id]) end
end

--- Whether something of a kind could join what is worn, and take the place of nothing that came in the same present. A dress goes with neither tops nor trousers.
function Wardrobe:hasRoomFor(kind, present)
    local type, now = kind.smallData[1].type, wornOf(kind)
    if kind.type == self.kind.type or FACE[kind.type] or type == HAIR or type == DRESSES or self:endsCostume(kind) then return false end
    if (type == TOPS or type == BOTTOMS) and wornOf(self:kindOf(DRESSES)) then return false end
    return kind.type == EXTRAS or not now or not MakeUpExport.IsClothingOf(present.id, now.id)
end

--- Names something that came with what was just put on, and goes well with it, where the camera shows its place. Returns whether there is anything.
function Wardrobe:match(thing)
    for _, present in ipairs(FACE[self.kind.type] and {} or self.presents) do
        for _, kind in ipairs(MakeUpExport.IsClothingOf(present.id, thing.id) and self.kinds or {}) do
            for _, other in ipairs(self:hasRoomFor(kind, present) and kind.things or {}) do
                if not other.isLock and not other.clothes and not isWorn(other) and (other.isNear or not thing.isNear) and MakeUpExport.IsClothingOf(present.id, other.id) then
                    self.next = other
                    self:say(pictureOf(other), texts.of("Wardrobe_Match", { name = other.clothingName }))
                    return true
                end
            end
        end
    end
    return false
end

--- Shows the character in what somebody would love to see, in what goes with their clothes, or in what the next present brings: all of it, if there is more than one thing.
function Wardrobe:tryNext()
    for _, kind in ipairs(self.kinds) do
        for _, thing in ipairs(kind.things) do
            if thing == self.next or thing.isLock and thing.level == self.next then
                self:choose(kind)
                for place, other in ipairs(kind.things) do
                    if other == thing then self.list:from(place) end
                end
                return self:try(thing)
            end
        end
    end
end

--- Shows the character in what the player doesn't have yet, and tells where it comes from.
function Wardrobe:preview(thing)
    self.tried = thing
    MakeUpExport.BeginTrial()
    if thing.isSuit then MakeUpExport.LeaveLook() end
    if thing.clothes then self:putOn(thing.clothes) else self:change(thing) end
    if thing.giver then return self:say(thing.clothingIcon, texts.of("Wardrobe_Given", { who = thing.giver }), thing.giver) end
    self:promise("Wardrobe_Waits", pictureOf(thing), thing.level)
end

--- The character has on again what it wore before.
function Wardrobe:endTrial()
    if self.tried then MakeUpExport.EndTrial() end
    self.tried = nil
    self:lookAhead()
end

function Wardrobe:try(thing)
    local wasTried = self.tried == thing
    self:endTrial()
    local clash = {}
    MakeUpExport.IsProhibitText(thing.id, clash)
    if clash.flag then return popups.refuse("Wardrobe_Clash") end
    if FRONTAL[self.kind.type] then MakeUpExport.ResetPeopleRotate() end
    local costume = not self.isStory and not thing.isLock and wornOf(self:kindOf(SUITS))
    local hat = self.kind.smallData[1].type == HAIR and wornOf(self:kindOf(HATS))
    local swapped
    if thing.isLock then
        if not wasTried then self:preview(thing) end
    elseif thing.clothes and isWorn(thing) then     -- with all that the player has put on since
        self.thing = thing
        if thing.hat and not isWorn(thing.hat) then     -- a second tap is for its hat
            swapped = wornOf(self:kindOf(HATS))
            MakeUpExport.OnlyChangePartData(thing.hat.id)
        end
        MakeUpExport.PlayerAnimation(TURNS)
    elseif thing.clothes then
        self:uncover()      -- the player may have chosen some of it
        self.thing = thing
        self:putOn(thing.clothes)
    elseif isWorn(thing) and OPTIONAL[self.kind.type] then
        self.thing = nil
        MakeUpExport.TakeOff(thing.id)
    elseif isWorn(thing) and thing.isSuit then
        self.thing = nil
        if not self:uncover() then MakeUpExport.LeaveLook() end
    elseif isWorn(thing) and self.kind.smallData[1].type == HATS and not self.isStory then
        self.thing = self:hairBelow()
        MakeUpExport.ChangePart(self.thing.id, false)
    else
        self.thing = thing
        self:wear(thing)
    end
    SoundEngineAudioServiceExport.Play("Cloth")
    if not thing.isLock then self:lookAtWorn() end
    self.list:show(self.kind.things)
    self:refresh()
    if thing.isLock then return end
    if isWorn(thing) then self:glitter() end
    if isWorn(thing) and not self.isStory then self:remark(thing) end
    if costume and self.kind.smallData[1].type ~= SUITS and not isWorn(costume) then        -- wings and all
        self.next = costume
        return self:say(pictureOf(costume), texts.of("Wardrobe_Ended", { name = costume.clothingName }))
    end
    if isWorn(thing) and self:admirerOf(thing) then self.shown = thing end
    if hat and not isWorn(hat) then
        self.next = hat
        return self:say(pictureOf(hat), "Wardrobe_Bared")
    end
    local isOn = isWorn(thing) and self.shown ~= thing
    local left = isOn and (thing.hat and not isWorn(thing.hat) and thing.hat or swapped or thing.isSuit and self.coveredHat)
    if left then
        self.next = left
        return self:say(pictureOf(left), left == thing.hat and "Wardrobe_Hat" or texts.of("Wardrobe_Covered", { name = left.clothingName }))
    end
    if isOn and (thing.clothes or thing.isSuit) then return self:introduce(thing) end
    if not isOn or not self:match(thing) then self:lookAhead() end
end

--- The tab of a type, such as hats; empty where a scene offers something else.
function Wardrobe:kindOf(type)
    for _, kind in ipairs(self.kinds) do
        if kind.smallData[1].type == type then return kind end
    end
    return { things = {} }
end

--- The hair that lies below the hat, or somebody's own.
function Wardrobe:hairBelow()
    local all = self:kindOf(HAIR)
    local found = wornOf(all)
    for _, hair in ipairs(all.things) do
        if not found and hair.id == MakeUpExport.GetOwnHair(self.role) then found = hair end
    end
    return found
end

--- Puts a thing on. A second tap on a suit brings back what it has covered.
function Wardrobe:wear(thing)
    if not thing.isSuit then return self:change(thing) end
    local before, hat, isCovering = worn(), wornOf(self:kindOf(HATS)), wornOf(self.kind) == nil
    MakeUpExport.LeaveLook()
    MakeUpExport.ChangePart(thing.id, false)
    if not isCovering then return end
    self.suit, self.covered, self.coveredHat = self.kind, before, hat
    for id in pairs(worn()) do before[id] = nil end
end

--- Puts on a thing that is no suit. Who chooses hair sees it: the hat goes off, unless it hides none. That of a costume stays above it, too, until a second tap.
function Wardrobe:change(thing)
    local hat, chosen = MakeUpExport.GetHat(), wornOf(self:kindOf(HATS))
    local stays = chosen and OPEN[chosen.clothingName] or not chosen and not isWorn(thing)
    if hat == 0 or not stays or self.isStory or self.kind.smallData[1].type ~= HAIR then return MakeUpExport.ChangePart(thing.id, false) end
    MakeUpExport.ChangePart(thing.id, true)
    MakeUpExport.ChangePart(hat, false)
end

--- What a suit has covered comes back, if all of the suit is still worn. Returns whether it does.
function Wardrobe:uncover()
    local covered, last = self.covered, nil
    self.covered = nil
    if not covered or not wornOf(self.suit) then return false end
    MakeUpExport.LeaveLook()        -- also what covers nothing, such as a crown above the hair
    for id in pairs(covered) do
        MakeUpExport.ChangePart(id, true)
        last = id
    end
    if self.coveredHat then last = self.coveredHat.id end       -- on top of the hair
    if last then MakeUpExport.OnlyChangePartData(last) end
    return last ~= nil
end

--- The character has a word about what it has put on: about that thing, or else about its kind.
function Wardrobe:remark(thing)
    local key = "Wear_" .. nameOf(thing)
    local words = texts.of(key)
    if words == key then
        self.word = (self.word or math.random(REMARKS)) % REMARKS + 1         -- never the same twice running
        words = texts.of("Wear_" .. self.kind.name .. "_" .. self.word)
    end
    clock.cancel(self.remarked)
    self:text("Word/Words", words)
    self.remarked = guests.show(self:find("Word"))
end

--- Puts a whole outfit on, and shows it from all sides.
function Wardrobe:putOn(clothes)
    MakeUpExport.PutOnOutfit(clothes)
    MakeUpExport.PlayerAnimation(TURNS)
end

function Wardrobe:glitter() UIEffectExport.PlayByID(self:find("Spark"), STARS, 0, false, "") end

function Wardrobe:dye(index)
    MakeUpExport.ChangePartTexture(self:colored().id, index)
    if self.kind.smallData[1].type == HAIR and not self.isStory then self.list:show(self.kind.things) end     -- all of it is seen in that colour
    self:showLooks()
    self:glitter()
end

--- The scene shows how the character gets its new look, with something that happens before it. The look changes in the middle of that.
function Wardrobe:reveal()
    local task, chosen = self.task, 1
    for i, thing in ipairs(self.kinds[1].things) do
        if thing == self.thing then chosen = i end
    end
    self:show("Sheet", false)
    MakeUpExport.PlayerClothingWithAnimationForCameraId(ALONE)
    if task.camearaAnimation ~= "" then MakeUpExport.PlayerCameraAnimation(task.camearaAnimation, false) end
    if task.bgAnimation ~= "" then MakeUpExport.PlayerBgAnimation(task.bgAnimation) end
    local seconds = MakeUpExport.PlayerAnimationWithOtherThings(task.characterAnimation, task.otherThings, task.otherThingsTime, task.taskId, chosen)
    self.revealing = clock.after(seconds, function() self:leave(true) end)
end

--- The names of all that is worn, and those of their kinds.
function Wardrobe:names()
    local names = {}
    for _, kind in ipairs(self.kinds) do
        for _, thing in ipairs(kind.things) do
            if thing.kind and isWorn(thing) then names[thing.clothingName] = thing.kind end
        end
    end
    return names
end

--- Neighbours may have a word about what is new on the player, or what they have wanted to see, and none about what was taken off: things by their name, then kinds by theirs. See news.lua. Returns whether anything is.
function Wardrobe:tell()
    local things, kinds, worn = {}, {}, {}
    local wanted, isShown = self:firstWanted()
    local promised = isShown and self:admirerOf(wanted)       -- the room has just said who waits: they come first
    for name, kind in pairs(self:names()) do
        local thing, sort = name:gsub(" ", "_"), kind:gsub(" ", "_")
        worn[thing], worn[sort] = true, true
        local who = admirers.of(thing)
        if who or not self.before[name] then
            table.insert(things, who and who == promised and 1 or #things + 1, thing)
            kinds[#kinds + 1] = sort
        end
    end
    events.raise("Dressed", table.concat(things, " ") .. " " .. table.concat(kinds, " "), worn)
    return #things > 0
end

--- Nothing stands before who is glad of new clothes.
function Wardrobe:rejoice()
    self:show("Sheet", false)
    self:show("Next", false)
    MakeUpExport.ResetPeopleRotate()
    MakeUpExport.PlayerClothingWithAnimationForCameraId(ALONE)
    MakeUpExport.PlayerAnimation(JOY)
    SoundEngineAudioServiceExport.Play("Reward")
    UIEffectExport.PlayByID(self:find("Spark"), PETALS, 0, false, "")
    self.revealing = clock.after(JOYFUL, function() self:close() end)
end

--- Leaves the room; without taking the clothes along, the character is as it was.
function Wardrobe:leave(isKept)
    if isKept and self.isStory and not self.revealing and self.task.characterAnimation ~= "" and MakeUpExport.CheckClothingIsChange() then return self:reveal() end
    if isKept and self.isStory then
        MakeUpExport.SaveMakeUp(self.role)
    elseif isKept then
        MakeUpExport.SaveMakeupFree(self.role)
        if self:tell() then return self:rejoice() end
    end
    self:close()
    if self.isStory then interludes.goOn() end
end

function Wardrobe:back()
    if not self.revealing then return self:leave(false) end
    if not self.isStory then self:close() end       -- the new clothes are on already
end

function Wardrobe:closed()
    clock.cancel(self.remarked)
    self:look(self.kind)
    if self.kind and not self.isStory then PlayerNotesExport.Set(SEEN, self.seen .. " ") end
    self.kind, self.covered, self.tried = nil, nil, nil
    self.list:show {}       -- it is scrolled before the room is there again, and its things ask who wears them
    clock.cancel(self.revealing)
    self.revealing = nil
    MakeUpExport.ChangeEv()
    if self.isStory then
        MakeUpExport.OutMakeUp()
        return MakeUpExport.RecoverCSCamera()
    end
    TaskExport.SetHasNewMakeFree(0, true)
    MakeUpExport.OutMakeupFree()
    events.raise("WardrobeClosed")
end

Wardrobe.clicks = {
    ["Sheet/Done"] = function(self)
        local tried = self.tried
        if not tried then return self:leave(true) end
        self:endTrial()         -- the player sees first what there is to keep
        self:promise("Wardrobe_Later", pictureOf(tried), tried.level)
        self.list:show(self.kind.things)
        self:showLooks()
    end,
    ["Sheet/Close"] = Wardrobe.back,
    ["Next"] = function(self)
        if not self.tried then self:tryNext() end
    end,
    ["Sheet/Goal"] = function(self)
        self.next = self.goal.level
        for _, outfit in ipairs(self:kindOf(SUITS).things) do
            if outfit.id == self.goal.id then self.next = outfit end
        end
        self:tryNext()
    end,
}

events.on("OnOpenMakeUpFreeSystem", function(who) Wardrobe:open(who) end)

--- A scene lets the player dress somebody.
for _, event in ipairs { "OnOpenMakeUpSystem", "OnOpenMakeUpRoleSystem" } do
    interludes.on(event, function(task)
        local kind = task.data
        kind.things, kind.smallData = kind.datas, { { type = kind.type } }
        for _, thing in ipairs(kind.things) do thing.isLock = false end
        events.raise("DisableMovieStyle")       -- the upper bar would lie on the hat
        Wardrobe:open { id = task.id, kinds = { kind }, task = task }
    end)
end
local function leaveStory()
    if not Wardrobe.isOpen or not Wardrobe.isStory then return end
    if Wardrobe.revealing then MakeUpExport.SaveMakeUp(Wardrobe.role) end     -- the player has chosen
    Wardrobe:close()
end
events.on("OnLevelUI", leaveStory)
interludes.whenOver(leaveStory)

events.on("onRotateMakeUp", function(direction, degrees)
    clock.cancel(Wardrobe.posing)
    if Wardrobe.isOpen then MakeUpExport.Rotate(direction, degrees) end
end)

--- A tap on the character lets it show itself.
events.on("OnMakeUpScreenClick", function()
    clock.cancel(Wardrobe.posing)
    Wardrobe.posing = clock.after(TAP, function()
        if not Wardrobe.isOpen or Wardrobe.isStory or Wardrobe.revealing then return end
        Wardrobe.pose = (Wardrobe.pose or 0) % #POSES + 1
        MakeUpExport.ResetPeopleRotate()
        MakeUpExport.PlayerAnimation(POSES[Wardrobe.pose])
    end)
end)

return wardrobe
