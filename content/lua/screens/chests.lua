-- The player's treasure chests: what may be in each kind, and opening them. The server draws what is.
local activities = require "activities"
local clock = require "clock"
local collect = require "collect"
local events = require "events"
local level = require "level"
local loading = require "loading"
local panels = require "panels"
local popups = require "popups"
local rewards = require "rewards"
local texts = require "texts"

local KINDS = { { id = 601, picture = "chest_wood" }, { id = 602, picture = "chest_silver" }, { id = 603, picture = "chest_gold" } }

local TOOL, BOOSTER = 2, 3          -- item types in tables/ItemBase.txt
local BOOSTERS = { [6] = "Avion", [7] = "Bomb", [8] = "Rainbow" }       -- which the player has outside the bag, too: what LuaGamePlayExport.GetPlayerData calls them
local MOST = 24             -- things that have room in the list
local ROOM, ACROSS, DOWN, LARGEST = 840, 6, 4, 2        -- the width that they have, how many have room in it side by side, and in how many lines, and how large few are at most
local MISSING = 0.45        -- how much is seen of those that the player doesn't have
local AHEAD = 12            -- levels that the player looks forward to
local NEW = 10              -- by how much a piece that the player has never had is worth more than any other
local AGAIN = 0.3           -- seconds until the server is asked once more for given chests of which it hasn't heard yet,
local PATIENCE = 6          -- and until what follows them doesn't wait any more

local Chests = panels.dialog { name = "Chests" }

local isOpening = false     -- until the player has seen what was in them
local closed = {}           -- the chests that are still to be opened, one after the other
local opened                -- the one that is being opened
local given                 -- chests that the player has just got, and opens without a look at the others
local whenOpen              -- what follows then
local before                -- what they came with
local beside                -- what is shown as if it had been in the first of them
local isBusy                -- the player has more to do before they can go home with it
local asking                -- runs out when the server doesn't answer
local later = {}            -- what opens other given chests, one after the other

local function owned(kind) return LuaGamePlayExport.GetItemsCountWithID(kind.id) end

--- Every chest that the player has, the most precious last.
local function allOwned()
    local all = {}
    for _, kind in ipairs(KINDS) do
        for _ = 1, owned(kind) do all[#all + 1] = kind end
    end
    return all
end

local function best()
    for i = #KINDS, 1, -1 do
        if owned(KINDS[i]) > 0 then return KINDS[i] end
    end
end

--- Whether the player has it, or something finer that was made of it.
local function isKnown(thing) return not LuaGamePlayExport.IsFurniture(thing.id) or LuaGamePlayExport.HasHadFurniture(thing.id) end

--- In how many levels the road brings something, by its item, and 0 for what the party brings next, and fame at any time.
local function awaited()
    local present, comes, next, fame = collect.gift(), {}, GameLevelExport.GetReachedIndex(), {}
    PopularityExport.GetPopularityPanelData(fame)
    for level = fame.levelText + 1, #fame.popularityItem do
        local gift = fame.popularityItem[#fame.popularityItem + 1 - level].icon[1]     -- the last one comes first there
        if gift and not LuaGamePlayExport.CanMerge(gift.itemid) then comes[gift.itemid] = 0 end
    end
    if present then comes[present.item_id] = 0 end
    for number = next, GameLevelExport.GetLastLevelIndex() do
        for _, gift in ipairs(level.gifts(GameLevelExport.GetIDByIndex(number))) do comes[gift.item_id] = comes[gift.item_id] or number - next end
    end
    return comes
end

--- No chest spoils what comes soon, or ever if nobody needs two.
local function canCome(id, comes) return (comes[id] or math.huge) >= (LuaGamePlayExport.CanMerge(id) and AHEAD or math.huge) end

--- What the player has for which a twin may come.
local function lonely(comes)
    local singles, things = {}, {}
    TreasureChestExport.GetPromisingSingles(singles)
    for _, id in ipairs(singles) do
        if canCome(id, comes) then things[#things + 1] = { id = id, min = 1, max = 1, level = TreasureChestExport.GetRewardLevel(id) } end
    end
    return things
end

local function showThing(tile, thing)
    tile:picture("", "furniture_rank" .. math.min(thing.level, 3))
    tile:picture("Icon", LuaGamePlayExport.GetItemIcon(thing.id))
    if isKnown(thing) then UITweenScaleExport.ResetToBeginning(tile:find("Icon")) end
    UITweenScaleExport.SetEnabled(tile:find("Icon"), not isKnown(thing))
    tile:text("Count", thing.max == 1 and "" or thing.min == thing.max and thing.max or thing.min .. "+")        -- a range would be wider than the tile
    tile:listen("", "OnClick", function() popups.tip(tile.id, rewards.name(thing.id, 1)) end)
end

function Chests:opened()
    self:choose(best() or KINDS[1])
end

function Chests:choose(chosen)
    self.chosen = chosen
    self:each("Sheet/Shelf/Chest", KINDS, function(view, kind)
        view:picture("Picture", kind.picture)
        view:show("Halo", kind == chosen)
        view:show("Count", owned(kind) > 0)
        view:text("Count/Number", owned(kind))
        UIImageExport.SetImageColor(view:find("Picture"), 1, 1, 1, owned(kind) > 0 and 1 or MISSING)
        if kind == chosen and owned(kind) > 0 then UITweenRotationExport.Play(view:find("Picture"), true, true) end     -- something rattles in it
        view:listen("", "OnClick", function() if not isOpening then self:choose(kind) end end)      -- the list would tell what is about to come out
    end)
    local info = {}
    LuaGamePlayExport.GetQmItemInfo(chosen.id, info)
    self:text("Sheet/Name", info.Name)
    self:text("Sheet/Words", owned(chosen) > 0 and info.Des or "Chest_None")
    self:showContents()
    self:enable("Sheet/Buttons/Open", owned(chosen) > 0)
    self:glint("Sheet/Buttons/Open", owned(chosen) > 0)
    local count = #allOwned()
    self:show("Sheet/Buttons/All", count > 1)
    self:text("Sheet/Buttons/All/Label", rewards.wordsToOpen(count))
end

--- Of boosters each chest has only what the player has least of.
local function leaveScarce(things)
    local scarce, fewest, player = nil, math.huge, {}
    LuaGamePlayExport.GetPlayerData(player)
    for i = #things, 1, -1 do
        local info, id = {}, things[i].id
        LuaGamePlayExport.GetQmItemInfo(id, info)
        if info.Type == TOOL or info.Type == BOOSTER then
            local count = player[BOOSTERS[id]] or LuaGamePlayExport.GetItemsCountWithID(id)
            local thing = table.remove(things, i)
            if count <= fewest then scarce, fewest = thing, count end
        end
    end
    things[#things + 1] = scarce
end

--- What every chest of a kind holds, what may be in there that the player has never had, and last what comes in place of that when there is nothing, by its
--- item. What else only merging makes comes when nothing else is new, and isn't told before.
local function contents(kind, comes)
    local levels, sure, new, late, more = {}, {}, {}, {}, {}
    TreasureChestExport.GetChestReward(kind.id, levels)
    for level, things in ipairs(levels) do
        for _, thing in ipairs(things) do
            thing.level = level
            if thing.min > 0 then
                sure[#sure + 1] = thing
            elseif not LuaGamePlayExport.IsFurniture(thing.id) then
                more[thing.id] = thing.max
            elseif canCome(thing.id, comes) and not isKnown(thing) then
                local list = MergeExport.IsMasterpiece(thing.id) and late or new
                thing.min, list[#list + 1] = 1, thing
            end
        end
    end
    leaveScarce(sure)
    return sure, #new > 0 and new or late, more
end

--- What is in each such chest, and what may still be. Wooden ones have a twin for something of the player's. The others hold something new; when they have nothing new
--- any more, that comes from the plainest that has. The colour of the tiles tells how precious things are.
function Chests:showContents()
    local comes = awaited()
    local sure, new, more = contents(self.chosen, comes)
    for _, kind in ipairs(KINDS) do
        if #new == 0 and kind.id < self.chosen.id then new = select(2, contents(kind, comes)) end
    end
    local twins = (self.chosen == KINDS[1] or #new == 0) and lonely(comes) or {}
    local maybe, hint = #twins > 0 and twins or new, #twins > 0 and "Chest_Pair" or "Chest_New"
    local isSure = #maybe == 0
    if isSure then
        for _, thing in ipairs(sure) do thing.min, thing.max = thing.min + (more[thing.id] or 0), thing.max + (more[thing.id] or 0) end
    end
    local things = isSure and sure or { table.unpack(maybe, 1, MOST) }     -- which have all the room then
    self:show("Sheet/Contents/Sure", not isSure)
    self:each("Sheet/Contents/Sure/Thing", sure, showThing)
    self:each("Sheet/Contents/Maybe/Thing", things, showThing)
    local size, list = rewards.fit(#things, ACROSS, DOWN, LARGEST, 1), self:find("Sheet/Contents/Maybe")
    UIWindowExport.SetLocalScale(list, size, size, 1)
    UIWindowExport.SetWidth(list, ROOM / size + 1)          -- which decides how many stand in a line
    self:text("Sheet/Contents/Hint", isSure and "Chest_Over" or #maybe == 1 and hint .. "_One" or hint)
end

--- Goes on after given chests, also when the server had none. Then it is the turn of the next.
local function follow(goesOn, leaves)
    local action, next, unseen = whenOpen, table.remove(later, 1), beside or {}
    clock.cancel(asking)
    given, whenOpen, before, beside, isBusy = nil, nil, nil, nil, nil
    local function goOn(...)
        if action then action(...) end
        if next then next() end
    end
    if #unseen > 0 then rewards.showItems(unseen, goOn) else goOn(goesOn, leaves) end        -- the chests themselves wait
end

local function openNext()
    opened = table.remove(closed, 1)
    TreasureChestExport.OpenTreasureChestReq(opened.id)
end

--- Opens chests, one after the other without another word from the player: half the joy is not to know what comes.
local function open(chests)
    if isOpening or #chests == 0 then return end
    isOpening, closed = true, chests
    openNext()
end

--- Opens chests that the player has just got, as soon as the server knows of them and no others are being opened, and then calls the function.
--- @param stays Whether the player has more to do where they are: see rewards.show.
--- @param things What the player has just seen them among; none where that doesn't matter.
--- @param more What they have got with them and is shown with what was in them, each with item_id and count.
function Chests.openGiven(items, opened, stays, things, more)
    if isOpening or whenOpen then
        later[#later + 1] = function() Chests.openGiven(items, opened, stays, things, more) end
        return
    end
    given, whenOpen, isBusy, before, beside = {}, opened, stays, things, more
    for _, kind in ipairs(KINDS) do
        for _, item in ipairs(items) do
            if item == kind.id then given[#given + 1] = kind end
        end
    end
    asking = clock.after(PATIENCE, follow)
    LuaGamePlayExport.ReqTreasureChest()
end

--- The player has just seen them among what they got.
events.on("ChestsWanted", function(items, taken, things) Chests.openGiven(items, taken, false, things) end)

Chests.clicks = {
    ["Sheet/Buttons/Open"] = function(self) open(owned(self.chosen) > 0 and { self.chosen } or {}) end,
    ["Sheet/Buttons/All"] = function() open(allOwned()) end,
}

--- How precious something is. Furniture outlasts all else, and nothing is like the first of its kind.
local function worth(thing) return LuaGamePlayExport.IsFurniture(thing.id) and thing.level + (thing.isNew and NEW or 0) or 0 end

local function finish(goesOn, leaves)
    isOpening = false
    GameEventQueueManagerExport.SetBlock(false)
    activities.update()
    follow(goesOn, leaves)
    if not Chests.isOpen then return end
    if best() then Chests:choose(owned(Chests.chosen) > 0 and Chests.chosen or best()) else Chests:close() end
end

--- Things as they are presented, with a sign on what the player has never had.
local function shown(items)
    local things = { before = before }
    for i, item in ipairs(items) do
        things[i] = rewards.of(item.item_id, item.count)
        things[i].isNew = item.isNew
    end
    return things
end

--- The best comes last. Who has gone back to the title meanwhile finds it where it belongs.
events.on("TreasureChestRsp", function(things)
    if SceneManagerExport.GetProcedureName() == "Login" then return finish(false, true) end
    if #things == 0 then
        isOpening = false
        if Chests.isOpen then Chests:choose(best() or Chests.chosen) end
        follow()
        return popups.refuse(texts.of("Chest_Stuck"))
    end
    local items = {}
    for i, thing in ipairs(things) do items[i] = { item_id = thing.id, count = thing.num, isNew = thing.isNew, worth = worth(thing), place = i } end
    table.sort(items, function(a, b) return a.worth < b.worth or a.worth == b.worth and a.place < b.place end)
    for _, gift in ipairs(beside or {}) do rewards.add(items, gift, 1) end
    beside = nil
    local thanks = #closed > 0 and texts.of("Chest_Next", { count = #closed }) or nil
    local found = shown(items)
    rewards.show(found, function(goesOn, leaves)
        if not goesOn or #closed == 0 then return finish(goesOn, leaves) end        -- the others stay closed
        before = { table.unpack(before or {}) }
        for _, thing in ipairs(found) do before[#before + 1] = thing end        -- it goes home with what comes next
        openNext()
    end, found[#found].isTwin and "Reward_Pair" or "Chest_Title", opened.picture, thanks, isBusy)
end)

--- Whether the server knows of the given chests: what else the player has done may be on its way there before them.
local function areKnown(owned)
    local missing = {}
    for _, kind in ipairs(given) do missing[kind.id] = (missing[kind.id] or 0) + 1 end
    for _, chest in ipairs(owned) do
        if missing[chest.id] and missing[chest.id] <= chest.num then missing[chest.id] = nil end
    end
    return next(missing) == nil
end

--- The server has told which chests there are. Who has gone back to the title meanwhile isn't kept from playing on.
events.on("OpenTreasureChestPanel", function(owned)
    if loading.isCovering() or SceneManagerExport.GetProcedureName() == "Login" then return end
    if given and not areKnown(owned) then
        clock.after(AGAIN, function() if given then LuaGamePlayExport.ReqTreasureChest() end end)
        return
    end
    local chests = given
    clock.cancel(asking)
    given = nil
    if chests then open(chests) elseif not isOpening then Chests:open() end
end)

--- One has come, from wherever that may be.
events.on("OnNotifyGameItemCountChanged", function(_, item)
    if item >= KINDS[1].id and item <= KINDS[#KINDS].id then activities.update() end
end)

activities.add(activities.CHESTS, { open = LuaGamePlayExport.ReqTreasureChest, isThere = function() return best() ~= nil end, hasNews = function() return #allOwned() end })

return Chests
