-- The workshop, in which two pieces of furniture become a finer one. The game moves them about on the board.
local clock = require "clock"
local collect = require "collect"
local dots = require "dots"
local events = require "events"
local level = require "level"
local panels = require "panels"
local popups = require "popups"
local rewards = require "rewards"
local signin = require "signin"
local texts = require "texts"

local LARGE = 2.2       -- how much larger than others the finest things are shown
local TOGETHER = 1.3    -- seconds in which others may follow
local UP = 50           -- how much higher, so that their names stand clear of the button
local ADMIRED = 1.8     -- seconds in which what has been made stands on the bench,
local LEAVES = 0.15     -- and until it makes room for the next
local SOON = 3          -- levels that the player will have won soon
local FLASH, PETALS = 10108, 10004      -- in tables/CommonEffectConfig.txt

local Merge = panels.dialog { name = "Merge" }

Merge.clicks = {
    ["Sheet/Unpack"] = function(self)
        if MergeExport.IsFull(self.id) then popups.refuse("Merge_Full") else GameEventManagerExport.SendEvent("MeregeBagClick") end
    end,
    ["Sheet/All"] = function(self)
        self:enable("Sheet/All", false)         -- until there are further pairs
        GameEventManagerExport.SendEvent("MeregeOnceKeyClick")
    end,
    ["Sheet/Twin"] = function(self) MergeExport.MergeTwin(self.item) end,
    ["Sheet/Place"] = function(self)
        local pieces = self:finished()
        self:close()
        events.raise("FurnitureWanted", pieces)
    end,
}

events.on("OnOpenMergeSystem", function() Merge:open() end)

--- What can become finer and comes soon: the items, the next first, and the words that say what brings each.
local function coming()
    local items, ways = {}, {}
    local function add(gifts, way)
        for _, gift in ipairs(gifts) do
            local item = gift.item_id
            if LuaGamePlayExport.CanMerge(item) and not ways[item] then
                items[#items + 1], ways[item] = item, way
            end
        end
    end
    local next = GameLevelExport.GetReachedIndex()
    for number = next, math.min(next + SOON - 1, GameLevelExport.GetLastLevelIndex()) do
        local gifts = {}
        LuaRewardExport.GetRewardGroupInfo(level.gift(GameLevelExport.GetIDByIndex(number)), gifts)
        add(gifts, texts.of("Merge_From_Level", { level = number }))
    end
    add(signin.coming(), texts.of("Merge_From_Gift"))
    add({ collect.gift() }, texts.of("Merge_From_Party"))
    return items, ways
end

local FROM_HOME = "MergeItemTip_Message"     -- what the game asks before it merges something that stands in the home

--- Who has said yes once isn't asked again at this visit to the workshop.
events.on("MergeItemServiceButtonConfirm", function() popups.agree(FROM_HOME, true) end)
events.on("OnFurnitureLeavesHome", function() popups.agree(FROM_HOME, false) end)      -- of two that stand there one goes: that is asked each time

function Merge:opened()
    popups.agree(FROM_HOME, false)
    self.made = {}      -- items, at this visit
    self.coming, self.ways = coming()
    self:look(self:promising())
    self:refresh()
end

--- What doesn't stand in the home, what has just come first.
local function waiting()
    local bag = {}
    LuaGamePlayExport.GetHomeFurniture(bag)
    return bag.items
end

--- A piece that waits with its twin, else one whose twin stands in the home, else none; and what came last. Pairs of which there are few
--- lie on the board, others may still be in the box.
local function nextPair()
    local pair, twin, newest = { count = math.huge }, nil, nil
    for _, thing in ipairs(waiting()) do
        if thing.nextLevelId ~= 0 then
            newest = newest or thing.id
            if LuaGamePlayExport.GetItemsCountWithID(thing.id) > 1 then twin = twin or thing.id end
            if thing.count > 1 and thing.count < pair.count then pair = thing end
        end
    end
    return pair.id or twin, newest
end

--- Something to look forward to: a pair, else what gets its twin soon, else what came last.
function Merge:promising()
    local pair, newest = nextPair()
    if pair then return pair end
    for _, item in ipairs(self.coming) do
        if LuaGamePlayExport.GetItemsCountWithID(item) > 0 then return item end
    end
    return newest
end

--- Once the sheet is at rest, everything that is new flies out of the box.
function Merge:arrived()
    GameEventManagerExport.SendEvent("MeregeBagClick")
end

function Merge:closed()
    clock.cancel(self.admiring)
    dots.look("Merge", MergeExport.HasPairs() or MergeExport.CountTwins())
    events.raise("MergeClosed")
end

local info = {}

function Merge:refresh()
    MergeExport.GetInfo(self.id, info)
    self:text("Sheet/Unpack/Count", info.BagCount > 0 and "+" .. info.BagCount or "")
    self:enable("Sheet/Unpack", info.BagCount > 0)
    self:offer()
end

--- What can be taken home now: the piece on the bench, and if it has just been made, also one of all others that have been and don't stand there yet.
function Merge:finished()
    local bag, pieces = waiting(), {}
    table.sort(bag, function(a, b) return a.popularity > b.popularity end)      -- a finer one may take the place of a lesser one, also of one that has just come
    for _, thing in ipairs(bag) do
        local isMissing = LuaGamePlayExport.GetItemsCountWithID(thing.id) == thing.count
        if thing.id == self.item or self.made[self.item] and self.made[thing.id] and isMissing then pieces[#pieces + 1] = thing.id end
    end
    return pieces
end

--- Whether the bench shows two that the player can merge where they stand, and nothing else waits to be taken home.
function Merge:isTwin(pieces)
    return self.item ~= nil and #pieces < 2 and (pieces[1] or self.item) == self.item and MergeExport.IsTwin(self.item)
end

--- Two on the bench of which one stands at home, or both, are merged by themselves. Else the button merges all pairs, and then takes home what has come of it.
function Merge:offer()
    local canMerge, pieces = MergeExport.HasPairs(), self.item and self:finished() or {}
    local count, isTwin = #pieces, self:isTwin(pieces)
    self:show("Sheet/All", canMerge and not isTwin)
    self:enable("Sheet/All", canMerge)
    self:show("Sheet/Twin", isTwin)
    self:show("Sheet/Place", count > 0 and not canMerge and not isTwin)
    self:text("Sheet/Place/Label", count > 1 and "Merge_Place_All" or "Merge_Place")
end

events.on("OnNotifyRefreshBagItems", function()
    if Merge.isOpen then Merge:refresh() end
end)

--- What the player can do for the finer piece.
function Merge:way(item, finer, free, owned)
    local name = rewards.name(finer, 1)
    if free > 1 then return texts.of("Merge_Next", { name = name }) end
    if owned > 1 then return texts.of(self:isTwin(self:finished()) and "Merge_Twin_Way" or "Merge_At_Home") end
    return texts.of("Merge_One_More", { name = name, way = self.ways[item] or texts.of("Merge_From_Somewhere") })
end

--- Shows on the bench what two of a piece become, and what can come of that. Without one the player reads what else can be done.
function Merge:look(item)
    clock.cancel(self.admiring)
    self.item = item
    self:show("Sheet/Piece", item ~= nil)
    self:text("Sheet/Tip", item and "" or "OnceMergeTip_Message")
    self:offer()
    if not item then return end

    local finer, line = MergeExport.GetFiner(item), {}
    if finer == 0 then return self:admire(item, false) end
    local free, owned = 0, LuaGamePlayExport.GetItemsCountWithID(item)
    for _, thing in ipairs(waiting()) do
        if thing.id == item then free = thing.count end
    end
    local later = MergeExport.GetFiner(finer)
    while later ~= 0 do
        line[#line + 1] = later
        later = MergeExport.GetFiner(later)
    end
    local recipe, picture = "Sheet/Piece/Recipe/", LuaGamePlayExport.GetItemIcon(item)
    self:show("Sheet/Piece/Recipe", true)
    self:show("Sheet/Piece/Made", false)
    self:text("Sheet/Piece/Name", "")
    self:text(recipe .. "Name", rewards.name(item, 1))
    self:picture(recipe .. "One", picture)
    self:show(recipe .. "One/Home", free == 0)
    self:show(recipe .. "Other/Icon", owned > 1)
    self:show(recipe .. "Other/Missing", owned < 2)
    self:show(recipe .. "Other/Home", owned > 1 and free < 2)
    self:picture(recipe .. "Other/" .. (owned > 1 and "Icon" or "Missing"), picture)
    self:picture(recipe .. "Finer/Icon", LuaGamePlayExport.GetItemIcon(finer))
    self:text("Sheet/Piece/Text", self:way(item, finer, free, owned))
    self:each(recipe .. "Line/Step", line, function(step, thing)
        local isKnown = LuaGamePlayExport.HasHadFurniture(thing)
        step:show("Icon", isKnown)
        step:show("Shadow", not isKnown)
        step:picture(isKnown and "Icon" or "Shadow", LuaGamePlayExport.GetItemIcon(thing))
    end)
    UITweenScaleExport.Play(self:find(recipe .. "Finer/Icon"), true, true)
end

events.on("OnFurnitureTouched", function(item) Merge:look(item) end)

--- Two pieces are on their way to the bench. What was made just before stands there a little longer, above its name.
events.on("OnFurnitureMeets", function()
    local wasMade = UIWindowExport.GetVisible(Merge:find("Sheet/Piece/Made"))
    Merge.item = nil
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
    self:show("Sheet/Piece", true)
    self:show("Sheet/Piece/Recipe", false)
    self:show("Sheet/Piece/Made", true)
    self:text("Sheet/Piece/Text", "")
    self:text("Sheet/Tip", "")
end

local function rank(item) return MergeExport.IsMasterpiece(item) and "Merge_Masterpiece" or "Merge_Finest" end

--- Whether a piece deserves to be presented, also if two of it would become something finer still.
local function isGreat(item) return MergeExport.GetFiner(item) == 0 or MergeExport.IsMasterpiece(item) end

--- What is said about one of the finest pieces: how many there are, for who has it already.
local function praise(item)
    local count = LuaGamePlayExport.GetItemsCountWithID(item)
    return count > 1 and texts.of("Merge_Another", { count = count }) or rank(item)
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

--- What has been made stays on the bench until it is taken home. If it stands there already, the bench shows what else the button takes, or the next pair.
function Merge:goOn(made)
    self.item = made
    local pieces = self:finished()
    for _, piece in ipairs(pieces) do
        if piece == made then return self:look(made) end
    end
    self:look(pieces[1] or nextPair() or made)
end

local unseen, best = {}, nil        -- the finest pieces that were made while the board was closed, and one that is a masterpiece if any is
local presenting

local function present()
    unseen[1].isFeast = true
    if #unseen == 1 then unseen[1].size, unseen[1].y, unseen[1].isFurniture = LARGE, UP, false end
    rewards.show(unseen, nil, #unseen == 1 and praise(best) or rank(best))
    unseen, best = {}, nil
end

--- What has been made stands on the bench for a while. Whoever leaves before sees the best of it all the same.
events.on("OnFurnitureMade", function(item, isNew)
    if Merge.isOpen then
        local isFeast = isNew or MergeExport.IsMasterpiece(item)
        Merge.made[item] = true
        Merge:admire(item, isNew)
        UIEffectExport.PlayByID(Merge:find("Sheet/Piece/Made/Effects"), isFeast and PETALS or FLASH, 0, false, "")
        SoundEngineAudioServiceExport.Play(isFeast and "Reward" or "Furniture_Merge")
        Merge.admiring = clock.after(ADMIRED, function() Merge:goOn(item) end)
    elseif isGreat(item) then
        unseen[#unseen + 1] = rewards.of(item, 1)
        if not best or MergeExport.IsMasterpiece(item) then best = item end
        clock.cancel(presenting)
        presenting = clock.after(TOGETHER, present)
    end
end)

return Merge
