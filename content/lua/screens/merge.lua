-- The workshop, in which two pieces of furniture become a finer one. The game moves them about on the board. Beside it stand all pairs with what they
-- become; a tap on one tells more about it. A single pair hides on the board until the player finds it; where there are several, they shine, and all others step back. The player drags two alike together or taps one after the other. Where many wait, one button merges all that
-- become what they have had before. At the end all of it stands there together.
local activities = require "activities"
local clock = require "clock"
local collect = require "collect"
local dots = require "dots"
local events = require "events"
local layers = require "layers"
local level = require "level"
local loading = require "loading"
local packs = require "packs"
local panels = require "panels"
local places = require "places"
local popups = require "popups"
local rewards = require "rewards"
local signin = require "signin"
local texts = require "texts"

local LARGE = 2.2       -- how much larger than others the finest things are shown
local TOGETHER = 1.3    -- seconds in which others may follow
local UP = 50           -- how much higher, so that their names stand clear of the button
local ADMIRED, USUAL = 3.2, 1.4      -- seconds in which what has been made stands on the bench: something new, and anything else,
local FOUND = 1.3       -- seconds in which the player sees what comes of the pair that they have found
local MANY = 4          -- alike: to look for one pair after the other would be work
local LEAVES = 0.15     -- and until it makes room for the next
local LAST = 1000000    -- more than the copies of anything
local SOON, NEXT_LEVELS = 8, 3         -- levels that the player will have won soon, and at once
local WORK = 5          -- pairs of which merging each by hand would be work
local MOST = 4          -- things that stand together
local CELL, NAMED, ALONE, NEXT = 205, 272, 1.9, 0.14        -- the room of one of the things that stand together, its height with its name, how large it becomes at most, and seconds from one to the next
local AIRY = 1.3         -- how far they are from each other where there is room
local PAIR = { width = 356, height = 208, largest = 1.5 }        -- the room of one pair among all, and how large it becomes at most
local PAIRS, PAIRS_WIDE = { width = 868, height = 376, y = -32 }, { width = 740, height = 820, y = -44 }     -- that of all, and how high its middle is
local MOST_PAIRS = 12   -- the others come when these are merged
local TABLE, TABLE_WIDE = { width = 860, height = 280, columns = 4, y = -28 }, { width = 730, height = 610, columns = 2, y = -60 }
local FLASH, PETALS = 10108, 10004      -- in tables/CommonEffectConfig.txt
local FINEST = 3        -- the rarity that is celebrated each time
local MISSING = 0.45    -- how much is seen of what the player doesn't have yet
local FURNITURE, TO_MERGE = 7, 1        -- an item type in tables/ItemBase.txt, and what the player wants it for

local GIFT = "handful"  -- what the market stall gives each day: see tables/TableStore.txt

local ROWS, COLUMNS = "ABCDE", 5        -- of the board
local TAP = 0.6         -- seconds after which a finger that has touched a piece doesn't tap it any more, but has dragged it

local Merge = panels.dialog { name = "Merge" }

Merge.clicks = {
    ["Sheet/Actions/Unpack"] = function(self)
        if MergeExport.IsFull(self.id) then popups.tip(self:find("Sheet/Actions/Unpack"), "Merge_Full") else GameEventManagerExport.SendEvent("MeregeBagClick") end
    end,
    ["Sheet/Actions/All"] = function(self)
        self.isChoosing = false
        clock.cancel(self.admiring)
        self:enable("Sheet/Actions/All", false)         -- until there are further pairs
        GameEventManagerExport.SendEvent("MeregeOnceKeyClick")
    end,
    ["Sheet/Actions/Pair"] = function(self)
        clock.cancel(self.admiring)
        self:enable("Sheet/Actions/Pair", false)        -- until the bench shows the next
        MergeExport.MergePair(self.item, true)        -- what the game would ask stands above the button
    end,
    ["Sheet/Actions/Next"] = function(self)
        if MergeExport.HasChoice() then self:choose() else self:seek(self.next) end
    end,
    ["Sheet/Actions/Find"] = function(self) self:look(self.sought) end,
    ["Sheet/Actions/Stall"] = function(self)
        self.isShopping = true
        self:close()
    end,
    ["Sheet/Piece/Recipe/Back"] = function(self) self:choose() end,
    ["Sheet/Piece/Made/Shown"] = function(self)         -- who has seen what is new goes on
        if not self.isNews and not self.next then return end
        clock.cancel(self.admiring)
        self:goOn()
    end,
    ["Sheet/Actions/Place"] = function(self)
        local pieces = self:finished()
        self:close()
        events.raise("FurnitureWanted", pieces)
    end,
}

events.on("OnOpenMergeSystem", function() Merge:open() end)

--- Somebody has got the twin of something, and wants to see at once what can come of all that waits.
events.on("MergeWanted", function()
    clock.later(function()      -- a guest may be on the way home by then
        loading.whenGone(function() HomeExport.GetBagItemInfoReq(FURNITURE, TO_MERGE) end)
    end)
end)

--- What can become finer and comes soon: the items, the next first, the words that say what brings each, and those about several alike that come together, by item, and the "first" with its "item".
local function coming()
    local items, ways, both = {}, {}, {}
    local function add(gifts, way)
        for _, gift in ipairs(gifts) do
            local item = gift.item_id
            if LuaGamePlayExport.CanMerge(item) and not ways[item] then
                items[#items + 1], ways[item] = item, way
            end
        end
    end
    local gift, next = packs.named(GIFT), GameLevelExport.GetReachedIndex()
    local function addGift(ahead, way, together)
        for _, thing in ipairs(packs.goods(gift, ahead)) do
            add({ { item_id = thing.GoodsId } }, texts.of(way))
            if thing.GoodsNum > 1 and LuaGamePlayExport.CanMerge(thing.GoodsId) and LuaGamePlayExport.GetItemsCountWithID(thing.GoodsId) == 0 then        -- else one of them is enough
                local words = texts.of(together, { things = rewards.phrase(thing.GoodsId, thing.GoodsNum), name = rewards.nameOfFiner(thing.GoodsId) })
                if not both.first then both.first, both.item = words, thing.GoodsId end
                if ways[thing.GoodsId] == texts.of(way) then both[thing.GoodsId] = words end
            end
        end
    end
    local function addLevels(from, to)
        for number = next + from, math.min(next + to, GameLevelExport.GetLastLevelIndex()) do
            add(level.gifts(GameLevelExport.GetIDByIndex(number)), texts.of("Merge_From_Level", { level = number }))
        end
    end
    if packs.isLeft(gift) then addGift(0, "Merge_From_Stall", "Merge_Hope_Stall") end
    addLevels(0, NEXT_LEVELS - 1)
    add({ collect.gift() }, texts.of("Merge_From_Party"))
    if gift.Left == 0 then addGift(1, "Merge_From_Stall_Tomorrow", "Merge_Hope_Stall_Tomorrow") end
    for day, gifts in ipairs(signin.coming()) do add(gifts, texts.of(day == 1 and "Merge_From_Gift" or "Merge_From_Gift_Later")) end
    addLevels(NEXT_LEVELS, SOON - 1)
    return items, ways, both
end

function Merge:loaded()
    for row in ROWS:gmatch(".") do
        for column = 1, COLUMNS do
            local cell = "Sheet/Board/Cells/" .. row .. column
            self:listen(cell, "OnPointerClick", function() self:tap(cell) end)
        end
    end
end

--- Who taps one piece and then another one like it merges them, as long as the bench says so.
function Merge:tap(cell)
    local item, first = clock.now - self.touchedAt < TAP and self.touched or nil, self.first
    local isTwin = item ~= nil and first ~= nil and first.item == item and first.cell ~= cell and LuaGamePlayExport.GetItemsCountWithID(item) > 1
    self.touched, self.first = nil, not isTwin and item and { item = item, cell = cell } or nil
    if self.sought then
        if first then self:show(first.cell .. "/Match", false) end
        if isTwin then self:discover(item) else self:point(item, cell) end
    elseif isTwin then MergeExport.MergePair(item, false) end
end

--- Who looks for the pair has tapped one piece, or none.
function Merge:point(item, cell)
    local seek, hasTwin = "Sheet/Piece/Seek/", item and LuaGamePlayExport.GetItemsCountWithID(item) > 1
    self:text(seek .. "Words", not item and "Merge_Seek" or hasTwin and "Merge_Tap_Twin" or "Merge_Seek_Single")
    self:show(seek .. "One/Icon", item ~= nil)
    self:show(seek .. "One/Ask", not item)
    if not item then return end
    self:picture(seek .. "One/Icon", LuaGamePlayExport.GetItemIcon(item))
    self:show(cell .. "/Match", true)
end

--- The player has found the pair, and sees what comes of it. What stands in the home waits for their word.
function Merge:discover(item)
    self:look(item)
    self:text("Sheet/Piece/Recipe/Name", "Merge_Found")
    if self.isFromHome then return end
    for _, button in ipairs { "All", "Pair" } do self:show("Sheet/Actions/" .. button, false) end
    self.isFound = true
    self.admiring = clock.after(FOUND, function()
        self.isFound = false
        MergeExport.MergePair(item, false)
    end)
end

function Merge:opened()
    self.touched, self.touchedAt, self.first, self.isLaid, self.isFound, self.isShopping = nil, 0, nil, false, false, false
    self.made, self.came = {}, {}       -- at this visit, by item: whether it was new, and how many there are that haven't been merged on
    self.coming, self.ways, self.both = coming()
    self:begin()
    self:refresh()
end

--- What doesn't stand in the home, what has just come first.
local function waiting()
    local bag = {}
    LuaGamePlayExport.GetHomeFurniture(bag)
    return bag.items
end

--- A piece that waits with its twin, those that become something new last; one whose twin stands in the home; and what came last. Pairs of which
--- there are few lie on the board, others may still be in the box.
local function nextPair()
    local pair, fewest, twin, newest = nil, math.huge
    for _, thing in ipairs(waiting()) do
        if thing.nextLevelId ~= 0 then
            newest = newest or thing.id
            if LuaGamePlayExport.GetItemsCountWithID(thing.id) > 1 then twin = twin or thing.id end
            if thing.count > 1 then
                local isNew = rewards.isSecret(thing.id)
                local rank = isNew and LAST + thing.count or thing.count
                if rank < fewest then pair, fewest = thing.id, rank end
            end
        end
    end
    return pair, twin, newest
end

--- What can be merged of all, what stands at home last: its id, and how many of it are free; nil for nothing.
local function anyPair()
    local all = {}
    MergeExport.GetPairs(all)
    if all[1] then return all[1].id, all[1].free end
end

--- Without a choice the player looks for the pair, or the bench shows what is most promising.
function Merge:begin()
    local pair = anyPair()
    if MergeExport.HasChoice() then self:choose() elseif pair then self:seek(pair) else self:look(self:promising()) end
end

--- Whether the player can find it: it is the only pair, and doesn't wait in the box. Who has begun to merge isn't held up any more.
function Merge:isHiding(pair)
    return pair ~= nil and not next(self.made) and not MergeExport.HasChoice() and LuaGamePlayExport.GetItemsCountWithID(pair) < MANY and (not self.isLaid or MergeExport.IsLaid(pair))
end

--- The only pair hides among all others.
function Merge:seek(pair)
    if not self:isHiding(pair) then return self:look(pair) end
    clock.cancel(self.admiring)
    self.item, self.isUniting, self.isNews, self.first = nil, false, false, nil
    MergeExport.Hide()
    self:use("Seek")
    self.sought = pair
    self:text("Sheet/Piece/Name", "")
    self:text("Sheet/Piece/Text", "")
    self:text("Sheet/Tip", "")
    self:point()
    self:offer()
end

--- What gets its twin soonest.
function Merge:soonest()
    for _, item in ipairs(self.coming) do
        if LuaGamePlayExport.GetItemsCountWithID(item) == 1 then return item end        -- of two that stand at home nothing more is needed
    end
end

--- Something to look forward to: what lies at the stall today, what gets its twin soon, else what came last or stands at home; nil for nothing at all.
function Merge:promising()
    local _, _, newest = nextPair()
    local hope, soonest = MergeExport.GetHope(), self:soonest()
    if packs.isLeft(packs.named(GIFT)) and self.ways[soonest or 0] ~= texts.of("Merge_From_Stall") then soonest = self.both.item or soonest end
    return soonest or newest or hope > 0 and hope or nil
end

--- Once the sheet is at rest, everything that is new flies out of the box.
function Merge:arrived()
    GameEventManagerExport.SendEvent("MeregeBagClick")
    self.isLaid = true
end

function Merge:gone()
    if self.isShopping then events.raise("StallWanted") end
end

function Merge:closed()
    clock.cancel(self.admiring)
    dots.look("Merge", MergeExport.CountTwins())
    events.raise("MergeClosed")
end

local info = {}

function Merge:refresh()
    MergeExport.GetInfo(self.id, info)
    local hasMore = info.BagCount > 0 and MergeExport.HasPairs()        -- what is left without pairs has no like, or stands in the home
    self:text("Sheet/Actions/Unpack/Count", hasMore and texts.of("Merge_Waiting", { count = info.BagCount }) or "")
    self:show("Sheet/Actions/Unpack", hasMore)
    self:show("Sheet/Actions/Unpack/Waiting", hasMore)
    if hasMore then self:picture("Sheet/Actions/Unpack/Waiting/Piece", LuaGamePlayExport.GetItemIcon(info.BagNext)) end
    if self.isChoosing then self:begin() else self:offer() end
end

--- The bench shows one thing: all pairs, what one of them becomes, or what has been made.
function Merge:use(part)
    self.isChoosing, self.next, self.sought = part == "Pairs", nil, nil
    self:show("Sheet/Piece", true)
    for _, other in ipairs { "Pairs", "Seek", "Recipe", "Made" } do self:show("Sheet/Piece/" .. other, other == part) end
end

--- Shows all pairs at once, each with what it becomes, as large as there is room for. On the board they shine: what counts is with which the player begins. A tap on one here tells more, and calls the two.
function Merge:choose()
    clock.cancel(self.admiring)
    self.item, self.isUniting, self.isNews, self.first, self.isFound = nil, false, false, nil, false
    MergeExport.Present(0)
    self:use("Pairs")
    self:text("Sheet/Piece/Name", "")
    self:text("Sheet/Piece/Text", "")
    self:text("Sheet/Tip", "")
    local room, all, place = panels.areWide() and PAIRS_WIDE or PAIRS, {}, 0
    MergeExport.GetPairs(all)
    local shown = { table.unpack(all, 1, MOST_PAIRS) }
    local size, columns = rewards.fit(#shown, room.width / PAIR.width, room.height / PAIR.height, PAIR.largest, 1)
    local rows = math.ceil(#shown / columns)
    self.cards = {}
    self:each("Sheet/Piece/Pairs/Pair", shown, function(card, pair)
        local row = math.floor(place / columns)
        local inRow = math.min(#shown - row * columns, columns)
        UIWindowExport.SetAnchoredPosition(card.id, (place % columns - (inRow - 1) / 2) * PAIR.width * size, room.y + ((rows - 1) / 2 - row) * PAIR.height * size)
        UIWindowExport.SetLocalScale(card.id, size, size, 1)
        self:fill(card, pair)
        self.cards[pair.id] = card
        place = place + 1
    end)
    self:offer()
end

function Merge:fill(card, pair)
    local picture, isHidden, finer = LuaGamePlayExport.GetItemIcon(pair.id), rewards.isSecret(pair.id), MergeExport.GetFiner(pair.id)
    card:picture("All/One", picture)
    card:picture("All/Other", picture)
    card:show("All/Home", pair.free < 2)
    card:show("All/Glow", isHidden)
    card:show("All/Icon", not isHidden)
    card:show("All/Secret", isHidden)
    card:picture(isHidden and "All/Secret" or "All/Icon", LuaGamePlayExport.GetItemIcon(finer))
    card:text("All/Count", pair.free > 3 and "×" .. math.floor(pair.free / 2) or "")
    card:listen("", "OnClick", function()
        if self.isChoosing then self:look(pair.id) end
    end)
end

--- While the player looks on, a pair shows that it belongs together, and the bench comes back to what can be merged, unless it shows a pair that they have chosen.
events.on("OnPairBeckons", function(item)
    if Merge.isChoosing then
        if Merge.cards[item] then UITweenScaleExport.Play(Merge.cards[item]:find("All"), true, true) end
    elseif Merge:isPair() then return
    elseif Merge.item or UIWindowExport.GetVisible(Merge:find("Sheet/Piece/Pairs")) then      -- nothing has come of a tap; what has been made has its moment
        if MergeExport.HasChoice() then Merge:choose() else Merge:look(item) end
    end
end)

--- What can be taken home now: one of all that has been made and doesn't stand there yet, else the piece on the bench.
function Merge:finished()
    local bag, pieces, shown = waiting(), {}, {}
    table.sort(bag, function(a, b) return a.popularity > b.popularity end)      -- a finer one may take the place of a lesser one, also of one that has just come
    for _, thing in ipairs(bag) do
        local isMissing = LuaGamePlayExport.GetItemsCountWithID(thing.id) == thing.count
        if self.made[thing.id] ~= nil and isMissing then pieces[#pieces + 1] = thing.id end
        if thing.id == self.item then shown[1] = thing.id end
    end
    return #pieces > 0 and pieces or shown
end

--- Whether the bench shows two that the player can merge by themselves: one button for all pairs is enough where there are many of one kind, which is known and doesn't stand in the home.
function Merge:isPair()
    return self.item ~= nil and (MergeExport.IsTwin(self.item) or rewards.isTwin(self.item, 2) and (rewards.isSecret(self.item) or MergeExport.HasChoice() or MergeExport.CountKnownPairs() < WORK))
end

--- Whether the bench shows what has been made, and all of that stands at home already.
function Merge:isAtHome() return not self.item and not self.isUniting and #self:finished() == 0 and #self:works() > 0 end

--- What the button says that merges many pairs at once: how many, and which. Few are for the player's hand. It leaves what would be new, and what stands in the home: without words that tell the player which pairs it takes, they tap them one by one.
function Merge:wordsForAll()
    local known, all = MergeExport.CountKnownPairs(), {}
    if self.isNews or known < WORK then return end
    MergeExport.GetPairs(all)
    local words, isAnyHome = "Merge_All", false
    for _, pair in ipairs(all) do
        if pair.free == 1 and not rewards.isSecret(pair.id) then return end
        if pair.free == 0 then isAnyHome = true elseif rewards.isSecret(pair.id) then words = "Merge_All_Known" end
    end
    if isAnyHome then words = words == "Merge_All" and "Merge_All_Free" or nil end
    return words and texts.of(words, { count = known })
end

--- Such a pair is merged by itself. Else the button merges all others, and then takes home what has come of it, or leads to it. Nothing is offered
--- while something new has its moment: a second tap on the button would take that away.
function Merge:offer()
    local isSought = self.sought ~= nil
    local all, isPair, pieces = not isSought and self:wordsForAll() or nil, self:isPair(), (self.isUniting or isSought) and {} or self:finished()
    self:show("Sheet/Actions/Find", isSought)
    self:show("Sheet/Actions/All", all ~= nil and not isPair)
    if all then self:text("Sheet/Actions/All/Label", all) end
    self:enable("Sheet/Actions/All", all ~= nil)
    self:show("Sheet/Actions/Pair", isPair)
    self:enable("Sheet/Actions/Pair", isPair)
    local isAtHome = not isSought and self:isAtHome()
    local canPlace = not self.isNews and not self.isChoosing and (#pieces > 0 or isAtHome) and not all and not isPair
    local isStuck = not isSought and not self.isNews and not self.isUniting and not all and not isPair and not anyPair()
    local isSoldThere = not self.item and self.both.first ~= nil or self.ways[self.item or self:soonest()] == texts.of("Merge_From_Stall")       -- two alike lie there, or the twin of what the bench shows
    local hasStall = isStuck and isSoldThere and packs.isLeft(packs.named(GIFT)) and activities.news()[activities.SHOP]
    self:show("Sheet/Actions/Stall", hasStall)
    self:show("Sheet/Actions/Place", canPlace and not (hasStall and not next(self.made)))         -- who has come to merge isn't sent home
    self:show("Sheet/Actions/Next", canPlace and self.next ~= nil)
    self:show("Sheet/Others", isStuck and self.item ~= nil and not canPlace and not hasStall)
    self:text("Sheet/Others", self.both.first or "Merge_Others")
    self:text("Sheet/Actions/Place/Label", isAtHome and "Merge_See" or rewards.wordsToPlace(pieces))
end

events.on("OnNotifyRefreshBagItems", function()
    if Merge.isOpen then Merge:refresh() end
end)

--- What the player can do for the finer piece.
function Merge:way(item, finer, free, owned)
    local name = rewards.nameOfFiner(item)
    if owned > 1 and rewards.isSecret(item) then return free < 2 and "Merge_Secret_Home" or "Merge_Secret" end
    if owned > 1 then return texts.of(free < 2 and "Merge_Twin_Way" or "Merge_Next", { name = name }) end
    return self.both[item] or texts.of("Merge_One_More", { name = name, way = self.ways[item] or texts.of("Merge_From_Somewhere") })
end

--- Shows on the bench what two of a piece become, and what can come of that. Without one the player reads what else can be done.
function Merge:look(item)
    clock.cancel(self.admiring)
    self.item, self.isUniting, self.isNews = item, false, false
    MergeExport.Present(item or 0)
    self:use("Recipe")
    self:show("Sheet/Piece", item ~= nil)
    self:text("Sheet/Tip", item and "" or "OnceMergeTip_Message")
    self:offer()
    if not item then return end

    local finer, line = MergeExport.GetFiner(item), {}
    if finer == 0 then return self:admire(item, false) end
    local free, owned = LuaGamePlayExport.CountInBag(item), LuaGamePlayExport.GetItemsCountWithID(item)
    self.isFromHome = owned > 1 and free < 2
    local later = MergeExport.GetFiner(finer)
    while later ~= 0 do
        line[#line + 1] = later
        later = MergeExport.GetFiner(later)
    end
    local recipe, picture = "Sheet/Piece/Recipe/", LuaGamePlayExport.GetItemIcon(item)
    self:show(recipe .. "Back", MergeExport.HasChoice())
    self:text("Sheet/Piece/Name", "")
    self:text(recipe .. "Name", rewards.name(item, 1))
    self:picture(recipe .. "One", picture)
    self:show(recipe .. "One/Home", owned > 0 and free == 0)
    UIImageExport.SetImageColor(self:find(recipe .. "One"), 1, 1, 1, owned > 0 and 1 or MISSING)
    self:show(recipe .. "Other/Icon", owned > 1)
    self:show(recipe .. "Other/Missing", owned < 2)
    self:show(recipe .. "Other/Home", owned > 1 and free < 2)
    self:picture(recipe .. "Other/" .. (owned > 1 and "Icon" or "Missing"), picture)
    local isHidden = rewards.isSecret(item)
    self:show(recipe .. "Finer/Icon", not isHidden)
    self:show(recipe .. "Finer/Secret", isHidden)
    self:picture(recipe .. "Finer/" .. (isHidden and "Secret" or "Icon"), LuaGamePlayExport.GetItemIcon(finer))
    self:text("Sheet/Piece/Text", self:way(item, finer, free, owned))
    local needed = 2
    self:each(recipe .. "Line/Step", line, function(step, thing)
        local isKnown = LuaGamePlayExport.HasHadFurniture(thing)
        needed = 2 * needed
        local words = texts.of(isKnown and "Merge_Step" or "Merge_Step_Secret", { count = needed, name = rewards.name(thing, 1) })
        step:listen("", "OnClick", function() popups.tip(step.id, words) end)
        step:show("Finest", thing == line[#line])
        step:show("Icon", isKnown)
        step:show("Shadow", not isKnown)
        step:picture(isKnown and "Icon" or "Shadow", LuaGamePlayExport.GetItemIcon(thing))
    end)
    UITweenScaleExport.Play(self:find(recipe .. "Finer/" .. (isHidden and "Secret" or "Icon")), true, true)
end

events.on("OnFurnitureTouched", function(item)
    if Merge.isFound then return end        -- it is merged in a moment
    if Merge.touched then Merge.first = nil end        -- the last one was dragged
    Merge.touched, Merge.touchedAt = item, clock.now
    if Merge:isHiding(Merge.next) then Merge:seek(Merge.next) end
    if Merge.sought then return end
    Merge:look(item)
    if MergeExport.GetFiner(item) ~= 0 and LuaGamePlayExport.GetItemsCountWithID(item) > 1 then Merge:text("Sheet/Piece/Recipe/Name", "Merge_Tap_Twin") end
end)

--- Two pieces are on their way to the bench. What was made just before stands there a little longer, above its name.
events.on("OnFurnitureMeets", function(isNew)
    Merge.first = nil
    local wasMade = UIWindowExport.GetVisible(Merge:find("Sheet/Piece/Made"))
    Merge.item, Merge.isUniting, Merge.isNews = nil, true, isNew
    Merge:offer()
    Merge:clear()
    local function leave()
        Merge:show("Sheet/Piece/Made/Shown", false)
        Merge:text("Sheet/Piece/Name", "")
    end
    if wasMade then Merge.admiring = clock.after(LEAVES, leave) else leave() end
end)

function Merge:clear()
    clock.cancel(self.admiring)
    self:use("Made")
    self:show("Sheet/Piece/Made/Together", false)
    self:text("Sheet/Piece/Text", "")
    self:text("Sheet/Tip", "")
end

local function rank(item) return MergeExport.IsMasterpiece(item) and "Merge_Masterpiece" or "Merge_Finest" end

--- Whether a piece deserves to be presented, also if two of it would become something finer still.
local function isGreat(item) return MergeExport.GetFiner(item) == 0 or MergeExport.IsMasterpiece(item) end

--- What is said about one of the finest pieces: how many there are, for who has it already, or what two of them become.
local function praise(item)
    local count = LuaGamePlayExport.GetItemsCountWithID(item)
    if count < 2 then return rank(item) end
    return MergeExport.GetFiner(item) == 0 and texts.of("Merge_Another", { count = count }) or texts.of("Merge_Next", { name = rewards.nameOfFiner(item) })
end

--- A piece stands on the bench by itself.
function Merge:admire(item, isNew)
    local made = "Sheet/Piece/Made/Shown"
    self:clear()
    self:show(made, true)
    self:show(made .. "/New", isNew)
    self:picture(made .. "/Icon", LuaGamePlayExport.GetItemIcon(item))
    self:text("Sheet/Piece/Name", texts.of("Merge_Made", { name = rewards.name(item, 1) }))
    self:text("Sheet/Piece/Text", isGreat(item) and praise(item) or "")
    UITweenScaleExport.Play(self:find(made), true, true)
end

--- A new masterpiece stands there until the player goes on by themselves.
function Merge:keep()
    self.item, self.isUniting, self.isNews = nil, false, false
    self.next = anyPair()
    if not self.next then return self:goOn() end
    self:offer()
end

--- The player chooses the next pair. After the last one all that has been made stands there together until it is taken home.
function Merge:goOn()
    local pair, twin = nextPair()
    if pair and MergeExport.HasChoice() then return self:choose() end
    if pair then return self:look(pair) end
    self.item, self.isUniting, self.isNews = nil, false, false
    if twin and #self:finished() == 0 then return self:look(twin) end
    self:gather()
    self.next = anyPair()
    MergeExport.Present(self.next or 0)
    self:offer()
end

--- All that has been made at this visit, what is new first. Some of it stands at home already, in the place of what it came of.
function Merge:works()
    local works = {}
    for piece in pairs(self.made) do
        if self.came[piece] > 0 and LuaGamePlayExport.GetItemsCountWithID(piece) > 0 then works[#works + 1] = piece end
    end
    table.sort(works, function(a, b)
        if self.made[a] ~= self.made[b] then return self.made[a] end
        local level, other = TreasureChestExport.GetRewardLevel(a), TreasureChestExport.GetRewardLevel(b)
        return level > other or level == other and a > b
    end)
    return works
end

--- What the player can look forward to: what comes of the next two, of which one or both stand at home, else what they can come back for, which is
--- something new or another one of what they have.
function Merge:hope()
    local pair, free = anyPair()
    if pair then return texts.of(free == 0 and "Merge_Hope_Home" or "Merge_Hope_Twin", { thing = rewards.name(pair, 1), name = rewards.nameOfFiner(pair) }) end
    local next = self:soonest()
    if self.both.first and (not next or self.ways[next] ~= texts.of("Merge_From_Stall")) then return self.both.first end
    if not next then return "" end
    local finer = MergeExport.GetFiner(next)
    local words = LuaGamePlayExport.GetItemsCountWithID(finer) > 0 and "Merge_Hope_Another" or "Merge_Hope"
    return texts.of(words, { thing = rewards.name(next, 1), name = rewards.nameOfFiner(next), way = self.ways[next] })
end

--- Adds a piece to those that have come of others, of which there are two less.
function Merge:note(item, isNew)
    self.latest = item
    self.made[item] = isNew or self.made[item] or false
    for lesser, count in pairs(self.came) do
        if MergeExport.GetFiner(lesser) == item then self.came[lesser] = math.max(count - 2, 0) end
    end
    self.came[item] = (self.came[item] or 0) + 1
end

--- How many pieces have come of it all.
function Merge:count(shown)
    local all = 0
    for _, count in pairs(self.came) do all = all + count end
    local words = all < 2 and "Merge_Together" or shown == MOST and all > MOST and "Merge_Together_Finest" or "Merge_Together_All"
    return texts.of(words, { count = all })
end

--- The finest things stand side by side, as large as there is room for, and come one after the other. The player reads what comes next.
function Merge:gather()
    local room, place = panels.areWide() and TABLE_WIDE or TABLE, 0
    local shown = { table.unpack(self:works(), 1, MOST) }
    local rows = math.ceil(#shown / room.columns)
    local columns = math.ceil(#shown / rows)
    local size = math.min(room.width / columns / CELL, room.height / rows / NAMED, ALONE)
    local across = math.min(room.width / columns, CELL * size * AIRY)
    self:clear()
    self:show("Sheet/Piece/Made/Shown", false)
    self:show("Sheet/Piece/Made/Together", true)
    self:text("Sheet/Piece/Name", "")
    self:text("Sheet/Piece/Made/Together/Hope", self:hope())
    self:text("Sheet/Piece/Made/Together/Count", self:count(#shown))
    self:each("Sheet/Piece/Made/Together/Thing", shown, function(thing, piece)
        local row = math.floor(place / columns)
        local inRow = math.min(#shown - row * columns, columns)
        UIWindowExport.SetAnchoredPosition(thing.id, (place % columns - (inRow - 1) / 2) * across, room.y + (((rows - 1) / 2 - row) * NAMED + (NAMED - CELL) / 2) * size)
        UIWindowExport.SetLocalScale(thing.id, size, size, 1)
        thing:picture("Shown/Icon", LuaGamePlayExport.GetItemIcon(piece))
        thing:text("Shown/Name", rewards.name(piece, 1))
        thing:show("Shown/New", self.made[piece])
        local from = #shown == 1 and 1 or 0         -- the player looks at a single one already
        UIWindowExport.SetLocalScale(thing:find("Shown"), from, from, 1)        -- it is there, though: its name counts for the size of all letters
        if from == 1 then return end
        clock.after(place * NEXT, function()
            UITweenScaleExport.Play(thing:find("Shown"), true, true)
        end)
        place = place + 1
    end)
end

local unseen, best = {}, nil        -- the finest pieces that were made while the board was closed, and one that is a masterpiece if any is
local presenting

--- Nothing is shown over what the player does by now: it waits until they look around at home, or come to the garden.
local function present()
    if #unseen == 0 then return activities.update() end
    unseen[1].isFeast = true
    if #unseen == 1 then unseen[1].size, unseen[1].y, unseen[1].isFurniture = LARGE, UP, false end
    rewards.show(unseen, activities.update, #unseen == 1 and praise(best) or rank(best), nil, nil, true)
    unseen, best = {}, nil
end

local function presentAtHome()
    clock.cancel(presenting)
    presenting = clock.after(TOGETHER, function()
        local front = layers.front("back")
        if front and front.name == "Home" and #unseen > 0 then present() end
    end)
end

events.on("PanelLeaves", function()
    if #unseen > 0 then presentAtHome() end
end)

places.entered(function(place)
    if place == "Garden" and #unseen > 0 then activities.present(present) end
end)

--- What has been made stands on the bench for a while. Whoever leaves before sees the best of it all the same.
events.on("OnFurnitureMade", function(item, isNew)
    if Merge.isOpen then
        local isFeast = isNew or MergeExport.IsMasterpiece(item)
        Merge:note(item, isNew)
        Merge:admire(item, isNew)
        local isGrand = isFeast or TreasureChestExport.GetRewardLevel(item) == FINEST
        UIEffectExport.PlayByID(Merge:find("Sheet/Piece/Made/Effects"), isGrand and PETALS or FLASH, 0, false, "")
        SoundEngineAudioServiceExport.Play(isGrand and "Reward" or "Furniture_Merge")
        local goOn = isNew and MergeExport.IsMasterpiece(item) and Merge.keep or Merge.goOn
        Merge.admiring = clock.after(isFeast and ADMIRED or USUAL, function() goOn(Merge) end)
    elseif isGreat(item) then
        unseen[#unseen + 1] = rewards.of(item, 1)
        if not best or MergeExport.IsMasterpiece(item) then best = item end
        presentAtHome()
    end
end)

return Merge
