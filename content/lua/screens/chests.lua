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
local NEW = 10              -- by how much a piece that the player has never had is worth more than any other,
local PROMISED = 20         -- and what they have waited for
local AGAIN = 0.3           -- seconds until the server is asked once more for given chests of which it hasn't heard yet,
local PATIENCE = 6          -- and until what follows them doesn't wait any more

local Chests = panels.dialog { name = "Chests" }

local isOpening = false     -- until the player has seen what was in them
local closed = {}           -- the chests that are still to be opened, one after the other
local opened                -- the one that is being opened
local found = {}            -- all that was in those that were opened now
local openings = 0          -- how many those were
local beside = {}           -- what the player was promised in a chest, and has by now: by the chest's item, a list
local given                 -- chests that the player has just got, and opens without a look at the others
local whenOpen              -- what follows then
local before                -- what they came with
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

--- In how many levels the road brings something, by its item, and 0 for what the party brings next.
local function awaited()
    local present, comes, next = collect.gift(), {}, GameLevelExport.GetReachedIndex()
    if present then comes[present.item_id] = 0 end
    for number = next, GameLevelExport.GetLastLevelIndex() do
        for _, gift in ipairs(level.gifts(GameLevelExport.GetIDByIndex(number))) do comes[gift.item_id] = comes[gift.item_id] or number - next end
    end
    return comes
end

--- The player has one, and two become something that they have never had.
local function isTwin(id) return LuaGamePlayExport.GetItemsCountWithID(id) == 1 and rewards.isSecret(id) end

--- Whether the server still gives the furniture: something new or a twin, and no chest spoils what comes soon, or ever if nobody needs two.
local function canCome(id, comes)
    local soon = LuaGamePlayExport.CanMerge(id) and AHEAD or math.huge
    return (comes[id] or math.huge) >= soon and (isTwin(id) or not LuaGamePlayExport.HasHadFurniture(id))
end

local function showThing(tile, thing)
    tile:picture("", "furniture_rank" .. math.min(thing.level, 3))
    tile:picture("Icon", LuaGamePlayExport.GetItemIcon(thing.id))
    local hasTwin = LuaGamePlayExport.HasHadFurniture(thing.id) and LuaGamePlayExport.CanMerge(thing.id)
    tile:show("Twin", hasTwin)
    if isKnown(thing) then UITweenScaleExport.ResetToBeginning(tile:find("Icon")) end
    UITweenScaleExport.SetEnabled(tile:find("Icon"), not isKnown(thing))
    tile:text("Count", thing.max == 1 and "" or thing.min == thing.max and thing.max or thing.min .. "-" .. thing.max)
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
    self:text("Sheet/Buttons/All/Label", texts.of("Chest_All", { count = count }))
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

--- What every chest of a kind holds, what may be in there that the player has never had, and what makes a pair that becomes such a thing; last what comes in
--- place of each of them that is missing, by its item. What else only merging makes comes when nothing else is new, and isn't told before.
local function contents(kind, comes)
    local levels, sure, new, late, twins, more = {}, {}, {}, {}, {}, {}
    TreasureChestExport.GetChestReward(kind.id, levels)
    for level, things in ipairs(levels) do
        for _, thing in ipairs(things) do
            thing.level = level
            if thing.min > 0 then
                sure[#sure + 1] = thing
            elseif not LuaGamePlayExport.IsFurniture(thing.id) then
                more[thing.id] = thing.max
            elseif canCome(thing.id, comes) then
                local list = isKnown(thing) and twins or MergeExport.IsMasterpiece(thing.id) and late or new
                thing.min, list[#list + 1] = 1, thing
            end
        end
    end
    leaveScarce(sure)
    return sure, #new > 0 and new or late, twins, more
end

--- What is in each such chest, and what may still be, first what is new. When this kind has nothing new any more, that comes from the plainest that has;
--- what only finer ones hold waits for them. The colour of the tiles tells how precious things are.
function Chests:showContents()
    local comes = awaited()
    local sure, new, twins, more = contents(self.chosen, comes)
    for _, kind in ipairs(KINDS) do
        if #new == 0 and kind.id < self.chosen.id then new = select(2, contents(kind, comes)) end
    end
    local missing = (#new == 0 and 1 or 0) + (#twins == 0 and 1 or 0)
    for _, thing in ipairs(sure) do
        local extra = (more[thing.id] or 0) * missing
        thing.min, thing.max = thing.min + extra, thing.max + extra
    end
    local things = { table.unpack(new, 1, math.min(#new, MOST - #twins)) }
    for _, twin in ipairs(twins) do things[#things + 1] = twin end
    local isSure = #things == 0
    if isSure then things = sure end        -- which has all the room then
    self:show("Sheet/Contents/Sure", not isSure)
    self:each("Sheet/Contents/Sure/Thing", sure, showThing)
    self:each("Sheet/Contents/Maybe/Thing", things, showThing)
    local size, list = rewards.fit(#things, ACROSS, DOWN, LARGEST, 1), self:find("Sheet/Contents/Maybe")
    UIWindowExport.SetLocalScale(list, size, size, 1)
    UIWindowExport.SetWidth(list, ROOM / size + 1)          -- which decides how many stand in a line
    local hint = missing == 0 and "Chest_Maybe" or #new > 0 and "Chest_New" or #twins > 0 and "Chest_Twin" or "Chest_Over"
    self:text("Sheet/Contents/Hint", not isSure and #things == 1 and hint .. "_One" or hint)
end

--- Goes on after given chests, also when the server had none. Then it is the turn of the next.
local function follow(goesOn, leaves)
    local action, next = whenOpen, table.remove(later, 1)
    clock.cancel(asking)
    given, whenOpen, before, isBusy = nil, nil, nil, nil
    if action then action(goesOn, leaves) end
    if next then next() end
end

local function openNext()
    opened, openings = table.remove(closed, 1), openings + 1
    TreasureChestExport.OpenTreasureChestReq(opened.id)
end

--- Opens chests, one after the other without another word from the player: half the joy is not to know what comes.
local function open(chests)
    if isOpening or #chests == 0 then return end
    isOpening, closed, found, openings = true, chests, {}, 0
    openNext()
end

--- Opens chests that the player has just got, as soon as the server knows of them and no others are being opened, and then calls the function.
--- @param with What is seen to come out of them besides, by the chest's item: a list, each with item_id, count and isNew.
--- @param stays Whether the player has more to do where they are: see rewards.show.
--- @param things What the player has just seen them among; none where that doesn't matter.
function Chests.openGiven(items, opened, with, stays, things)
    if isOpening or whenOpen then
        later[#later + 1] = function() Chests.openGiven(items, opened, with, stays, things) end
        return
    end
    given, whenOpen, beside, isBusy, before = {}, opened, with, stays, things
    for _, kind in ipairs(KINDS) do
        for _, item in ipairs(items) do
            if item == kind.id then given[#given + 1] = kind end
        end
    end
    asking = clock.after(PATIENCE, follow)
    LuaGamePlayExport.ReqTreasureChest()
end

--- The player has just seen them among what they got.
events.on("ChestsWanted", function(items, taken, things) Chests.openGiven(items, taken, {}, false, things) end)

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

--- What was promised in the chest that is being opened.
local function takePromised()
    local things = beside[opened.id] or {}
    beside[opened.id] = nil
    return things
end

--- The best comes last. Whoever has opened several sees once more all that was in them, the best first. Who has gone back to the title meanwhile finds it where it belongs.
events.on("TreasureChestRsp", function(things)
    if SceneManagerExport.GetProcedureName() == "Login" then
        takePromised()
        return finish(false, true)
    end
    if #things == 0 then
        isOpening = false
        if Chests.isOpen then Chests:choose(best() or Chests.chosen) end
        local promised = takePromised()
        if #promised > 0 then rewards.showItems(promised) end
        follow()
        return popups.refuse(texts.of("Chest_Stuck"))
    end
    local items = {}
    for i, thing in ipairs(things) do items[i] = { item_id = thing.id, count = thing.num, isNew = thing.isNew, worth = worth(thing), place = i } end
    for _, thing in ipairs(takePromised()) do
        thing.worth, thing.place = PROMISED, #items + 1
        items[#items + 1] = thing
    end
    table.sort(items, function(a, b) return a.worth < b.worth or a.worth == b.worth and a.place < b.place end)
    local thanks = #closed > 0 and texts.of("Chest_Next", { count = #closed }) or openings > 1 and "Chest_All_Of_It" or nil
    rewards.show(shown(items), function(goesOn, leaves)
        if goesOn and #closed > 0 then return openNext() end        -- else the others stay closed
        if openings == 1 or leaves then return finish(goesOn, leaves) end
        table.sort(found, function(a, b) return a.worth > b.worth or a.worth == b.worth and a.item_id < b.item_id end)
        local all = shown(found)
        all[1].isFeast = true
        rewards.show(all, finish, "Chest_Together", nil, nil, isBusy)
    end, "Chest_Title", opened.picture, thanks, isBusy)
    for _, item in ipairs(items) do rewards.add(found, item) end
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
