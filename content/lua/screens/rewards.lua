-- Shows what the player gets, with rays and sparkles:
--
--     rewards.show({ { picture = "coin", count = 250 }, { picture = "star" } }, function() print("taken") end, "Level 7 won")
local clock = require "clock"
local events = require "events"
local panels = require "panels"
local places = require "places"
local texts = require "texts"
local views = require "views"

local rewards = {
    MOST = 6,           -- things that are shown together in their full size
    BEFORE_PETALS = 3,  -- orders from a panel to what can be read while petals fall
}

local APPEARS, TWINKLES, BURSTS = 10001, 10002, 10004      -- in tables/CommonEffectConfig.txt
local FIRST, NEXT, QUICK = 0.3, 0.24, 0.09  -- seconds until the first thing appears, and from one to the next, also of many
local IN_A_ROW, STEP, LINE = 3, 320, 360
local DAY = 24 * 60 * 60                -- seconds
local TREASURE = 6                      -- an item type in tables/ItemBase.txt
local NAME, WIDE_NAME = 288, 560         -- how wide names are, and that of one thing alone
local GOLDEN = "chest_gold"
local SIZES = { 1.6, 1.25 }                 -- of one thing alone, and of each of two
local PLAIN, PLAIN_WIDE = { heading = { 0, 470 }, button = { 0, -520 } }, { heading = { 0, 760 }, button = { 0, -750 }, size = 1.7, large = 1.35 }
local MANY, MANY_WIDE = { heading = { 0, 800 }, button = { 0, -830 }, room = { 1040, 1360, 1 } }, { heading = { 0, 800 }, button = { 0, -810 }, room = { 2900, 1240, 1.8 } }
local CHEST = { heading = { 0, 868 }, button = { 0, -830 }, chest = { 0, -537, 0.85 }, best = { 0, 489, 1.78 }, others = { 0, -90, 1060, 290 } }
local BESIDE_CHEST, MOST_BESIDE, EDGE = -260, 1800, 20      -- where the room beside a chest begins in wide windows, how broad it is at most, and what stays free at the window's edges
local HEADING_WIDE = 1.5
local BESIDE, BELOW, LARGE = 450, 152, 1.5      -- from the button to the second one, and its size in wide windows
local LOWER, ALONE = 60, 1.2        -- how much lower and larger it is when it is all that was in there
local SHAKES, OPENS = 0.35, 1.1         -- seconds until a chest shakes, and from then on until it opens
local UP = 0.5                  -- seconds that things fly out of it,
local FOLLOWS, LAST = 0.5, 0.9  -- from one to the next, and to the best one: it has to be shaken out
local SEEN = 0.8          -- seconds for which everything stays in its place, however quickly the player taps: nobody shall miss the best
local READY = 1.3         -- seconds that chests are seen before they open by themselves
local PATIENCE = 5          -- seconds until nobody waits for that any more
local SOON, QUICKER = 0.55, 0.6         -- seconds until such a next one opens, and how much faster things follow out of it

local Rewards = panels.dialog { name = "Rewards", sound = "Whoosh", stays = true }
local waiting = {}
local later = {}        -- what is told when all is taken
local isOpening = false -- chests that the player has just got come next

--- What so many of an item are called, where the catalogue has such a name: "Planes for 2 levels". How long it helps is told by its amount.
local function several(item, count)
    local key = "Item_Several_" .. item
    local name = texts.of(key, { count = count })
    return (count > 1 or LuaGamePlayExport.GetBuffSeconds(item) > 0) and name ~= key and name or nil
end

local function one(item)
    local info = {}
    LuaGamePlayExport.GetQmItemInfo(item, info)
    return info.Name
end

function rewards.name(item, count) return several(item, count) or one(item) end

--- What to write below a thing: how many there are, how long it helps, or nothing for a single one.
function rewards.amount(item, count)
    local seconds = LuaGamePlayExport.GetBuffSeconds(item)
    if seconds >= DAY then return texts.of("Item_Day") end
    if seconds > 0 then return texts.of("Item_Minutes", { minutes = math.floor(seconds * count / 60) }) end
    return count <= 1 and "" or several(item, count) and count or "×" .. count
end

--- The same beside its name, which may say it: "Planes for 2 levels".
function rewards.amountBeside(item, count)
    local amount = rewards.amount(item, count)
    return amount == count and rewards.name(item, count):find("%d") and "" or amount
end

--- Both in a few words: "100 coins", "Planes for 2 levels", "House fern ×2".
function rewards.phrase(item, count)
    if count == 1 then return one(item) end
    local name, amount = rewards.name(item, count), rewards.amount(item, count)
    if amount == "×" .. count then return name .. " " .. amount end
    if amount ~= count or name:find("%d") then return name end
    return count .. " " .. name:gsub("^%u", string.lower)
end

--- Adds an item to a list of them, each with item_id and count. Equal ones are told as one.
--- @param place Where a new one goes; none for the end.
function rewards.add(items, new, place)
    for _, item in ipairs(items) do
        if item.item_id == new.item_id then
            item.count = item.count + new.count
            return
        end
    end
    table.insert(items, place or #items + 1, new)
end

--- Whether the player has so many of a thing of which two become a finer one.
function rewards.isTwin(item, count) return LuaGamePlayExport.CanMerge(item) and LuaGamePlayExport.GetItemsCountWithID(item) >= count end

--- Whether two of a piece become something that the player has never had.
function rewards.isSecret(item)
    local finer = MergeExport.GetFiner(item)
    return finer ~= 0 and not LuaGamePlayExport.HasHadFurniture(finer)
end

--- What two of a piece become, which isn't named before the player has had it.
function rewards.nameOfFiner(item) return rewards.isSecret(item) and texts.of("Merge_Unknown") or rewards.name(MergeExport.GetFiner(item), 1) end

--- Words that promise a gift. Who has such a piece hears what a second one is good for.
function rewards.promise(words, item)
    return rewards.isTwin(item, 1) and words .. " " .. texts.of("Reward_Twin", { name = rewards.nameOfFiner(item) }) or words
end

--- The best of what a row of tables/TableRewardGroup.txt brings, which comes first there.
function rewards.best(group)
    local gifts = {}
    LuaRewardExport.GetRewardGroupInfo(group, gifts)
    return gifts[1]
end

function rewards.isChest(item)
    local info = {}
    LuaGamePlayExport.GetQmItemInfo(item, info)
    return info.Type == TREASURE
end

--- An item as it is presented: with its name, and a sign on what is for the home, which pictures alone don't say.
function rewards.of(item, count)
    return { item = item, number = count, picture = LuaGamePlayExport.GetItemPicture(item), count = rewards.amountBeside(item, count), name = rewards.name(item, count), isFurniture = LuaGamePlayExport.IsFurniture(item), isTwin = rewards.isTwin(item, 2) }
end

--- The items of all chests among things that are presented, each as often as there are.
function rewards.chestsAmong(things)
    local chests = {}
    for _, thing in ipairs(things) do
        for _ = 1, thing.item and rewards.isChest(thing.item) and thing.number or 0 do chests[#chests + 1] = thing.item end
    end
    return chests
end

--- What a button says that opens several chests.
function rewards.wordsToOpen(count) return texts.of(count == 2 and "Chest_Both" or "Chest_All", { count = count }) end

--- What a button says that leads to furniture in its place.
function rewards.wordsToPlace(pieces) return #pieces > 1 and "Merge_Place_All" or "Merge_Place" end

--- What the player can do at once with what they got, and in which words: open the chests, take furniture home, or go to the workshop when two alike have come, or
--- all of it has a twin, or the best, which is seen large. Nil where nothing leads on. Chests tell the function that "go" is given when the player has seen what was in them.
function rewards.wayOn(things, best)
    if SceneManagerExport.GetProcedureName() == "Login" then return end         -- the player has left meanwhile
    local chests, pieces, twins, isPair = rewards.chestsAmong(things), {}, {}, false
    for _, all in ipairs { things.before or {}, things } do
        for _, thing in ipairs(all) do
            local sort = thing.isTwin and twins or pieces
            for _ = 1, thing.isFurniture and thing.number or 0 do sort[#sort + 1] = thing.item end
            isPair = isPair or thing.isTwin and thing.number > 1
        end
    end
    if #chests > 0 and LoginModuleExport.WhetherPlayerConnected() then return { words = #chests > 1 and rewards.wordsToOpen(#chests) or "Chest_Open", chests = chests, go = function(taken) events.raise("ChestsWanted", chests, taken, things) end } end
    if best and best.isTwin or not best and (isPair or #twins > 0 and #pieces == 0) then return { words = "Merge_Twins", go = function() events.raise("MergeWanted") end } end
    if #pieces == 0 then pieces = twins end
    if #pieces > 0 then return { words = rewards.wordsToPlace(pieces), go = function() events.raise("FurnitureWanted", pieces) end } end
end

--- Presents things together, each with a picture and, if it has them, an amount and a name. They may also have x and y, their places
--- seen from the middle of the screen, and a size; if one isFeast, petals burst up behind it. With "before", what the player has just seen goes home with them. Rewards that are shown at once take turns.
--- @param taken Called when the player has seen them, with false if they left by Escape.
--- @param chest The picture of a chest that opens: "chest_wood". They fly out of it, and the last one, the best, is seen large.
--- @param thanks What the button says when more is to come, which waits for it: a tap that comes late can't hit what nobody has seen; none for "Lovely!".
--- @param stays Whether the player has more to do here. Otherwise the button opens chests, and a second one leads on with what else they got; taken then hears that they leave.
function rewards.show(things, taken, title, chest, thanks, stays)
    local given = { things = things, taken = taken, title = title or "For you!", chest = chest, thanks = thanks or "Lovely!", hasMore = thanks, place = not thanks and not stays and rewards.wayOn(things, chest and things[#things]) or nil }
    if Rewards.isResting then return Rewards:opened(given) end
    if Rewards:isSeen() then waiting[#waiting + 1] = given else Rewards:open(given) end
end

--- Calls the function as soon as the player has nothing to take.
function rewards.whenTaken(action)
    if Rewards:isSeen() or isOpening then later[#later + 1] = action else action() end
end

--- The same for items, as LuaRewardExport.GetRewardGroupInfo lists them.
function rewards.showItems(items, taken, title, chest)
    local things = {}
    for i, item in ipairs(items) do things[i] = rewards.of(item.item_id, item.count) end
    rewards.show(things, taken, title, chest)
end

--- Where a thing stands, in lines that are about equally long.
--- @param most How many stand side by side; none for three.
local function place(number, count, most)
    local lines = math.ceil(count / (most or IN_A_ROW))
    local line = math.ceil(number * lines / count)
    local before = math.floor((line - 1) * count / lines)
    local inLine = math.floor(line * count / lines) - before
    return (number - before - (inLine + 1) / 2) * STEP, ((lines + 1) / 2 - line) * LINE
end

--- Lays one of so many things out on an "interface/Reward". It is not seen before it appears.
function rewards.lay(view, thing, number, count)
    local size = thing.size or SIZES[count] or 1
    local x, y = place(number, count)
    UIWindowExport.SetAnchoredPosition(view.id, thing.x or x * size, thing.y or y)
    UITweenScaleExport.SetTo(view.id, size, size, 1)
    view:picture("Icon", thing.picture)
    MakeUpExport.ShowPresent(view:find("Icon"), thing.item or 0)
    view:text("Count", thing.count ~= 1 and thing.count or "")
    UIWindowExport.SetWidth(view:find("Name"), count == 1 and WIDE_NAME or NAME)
    view:text("Name", thing.name or "")
    view:show("New", thing.isNew == true)
    view:show("Furniture", thing.isFurniture == true)
    if thing.isFurniture then view:picture("Furniture/Icon", thing.isTwin and "icon_merge" or "icon_home") end
    UITweenAlphaExport.ResetToBeginning(view.id)
    UITweenScaleExport.ResetToBeginning(view.id)
end

--- Lets it pop up with sparkles, which go on until UIEffectExport.ClearLoopEffect.
function rewards.appear(view)
    UITweenAlphaExport.Play(view.id, true, false)
    UITweenScaleExport.Play(view.id, true, false)
    UIEffectExport.PlayByID(view.id, APPEARS, 0, false, "")
    UIEffectExport.PlayByID(view.id, TWINKLES, 0, true, "")
end

function Rewards:loaded()
    local first = self:find("Things/Thing")
    self.places = { views.of(first) }
end

function Rewards:opened(given)
    self.given, self.count, self.next, self.canLeave = given, #given.things, 1, false
    clock.cancel(self.later)
    self.isRunning, self.isResting = self.isResting and given.hasMore ~= nil, false
    self.pace = self.isRunning and QUICKER or 1
    for i = #self.places + 1, self.count do self.places[i] = views.of(UIWindowExport.Clone(self.places[1].id)) end
    self:text("Heading/Title", given.title)
    local opensChests = given.place ~= nil and given.place.chests ~= nil
    self.onward, self.choice = opensChests and given.place or nil, not opensChests and given.place or nil       -- where the button leads, and the second one
    self.areChests = opensChests
    for _, thing in ipairs(given.things) do self.areChests = self.areChests and thing.item ~= nil and rewards.isChest(thing.item) end
    self:text("Thanks/Label", opensChests and given.place.words or given.thanks)
    self:show("Thanks/Place", self.choice ~= nil)
    if self.choice then self:text("Thanks/Place/Label", self.choice.words) end
    UIWindowExport.SetCanvasOrder(self:find("Things"), self.order + rewards.BEFORE_PETALS)
    for i, thing in ipairs(self.places) do
        thing:show("", i <= self.count)
        if i <= self.count then rewards.lay(thing, given.things[i], i, self.count) end
    end
    self:inEveryWindow(function() self:layOut() end)
    UITweenAlphaExport.ResetToBeginning(self:find("Thanks"))
    self:show("Chest", given.chest ~= nil)
    if given.chest then self:bring(given.chest) else self:after(FIRST, self.present) end
end

--- Goes on after so many seconds, or as soon as the player can't wait.
function Rewards:after(seconds, step)
    self.step = step
    self.later = clock.after(seconds, function() step(self) end)
end

function Rewards:hurry()
    clock.cancel(self.later)
    self:step()
end

--- In wide windows a chest stands at the left, and what was in it has the middle of the rest.
local function besideChest()
    local across = math.min(MOST_BESIDE, panels.across() / 2 - EDGE - BESIDE_CHEST)
    local middle = BESIDE_CHEST + across / 2
    return { heading = { 0, 850 }, button = { middle, -790 }, chest = { -760, -130, 1.75 }, best = { middle, 430, 2.7 }, others = { middle, -400, across, 360 } }
end

--- Everything has a place that suits the window. With a chest the best thing has the largest one.
function Rewards:layOut()
    local isWide, hasChest = panels.areWide(), self.given.chest ~= nil
    local hasMany = not hasChest and self.count > (isWide and IN_A_ROW or rewards.MOST)
    local shape = hasChest and (isWide and besideChest() or CHEST) or hasMany and (isWide and MANY_WIDE or MANY) or isWide and PLAIN_WIDE or PLAIN
    local heading, large = self:find("Heading"), isWide and HEADING_WIDE or 1
    UIWindowExport.SetAnchoredPosition(heading, table.unpack(shape.heading))
    UITweenScaleExport.SetTo(heading, large, large, 1)
    UIWindowExport.SetLocalScale(heading, large, large, 1)
    local left, low = table.unpack(shape.button)
    local isBeside = hasChest or hasMany or isWide      -- below it is no room for the second one
    if isBeside and self.choice then left = left - BESIDE * (isWide and LARGE or 1) / 2 end
    UIWindowExport.SetAnchoredPosition(self:find("Thanks"), left, low)
    UIWindowExport.SetAnchoredPosition(self:find("Thanks/Place"), table.unpack(isBeside and { BESIDE, 0 } or { 0, -BELOW }))
    if hasMany then
        local width, height, largest = table.unpack(shape.room)
        return self:fill(math.min(width, panels.across() - 2 * EDGE), height, largest)
    end
    local size = self.given.things[1].size and shape.large or shape.size or 1
    UIWindowExport.SetLocalScale(self:find("Things"), size, size, 1)
    if not hasChest then return end
    local chest, left, low, large = self:find("Chest"), table.unpack(shape.chest)
    UIWindowExport.SetAnchoredPosition(chest, left, low)
    UITweenScaleExport.SetTo(chest, large, large, 1)
    UIWindowExport.SetLocalScale(chest, large, large, 1)
    local x, y, size = table.unpack(shape.best)
    if self.count == 1 then self:seat(1, x, y - LOWER, size * ALONE) else self:seat(self.count, x, y, size) end
    local middle, line, across, most = table.unpack(shape.others)
    local step = math.min(across / (self.count - 1), most)
    for i = 1, self.count - 1 do self:seat(i, middle + (i - self.count / 2) * step, line, step / STEP) end
end

--- Many things stand in as many lines as let them be largest. Returns how large they are, and how many stand side by side.
--- @param across How many have room side by side as they are, and "down" how many lines.
--- @param least How many stand side by side at least.
function rewards.fit(count, across, down, largest, least)
    local size, most = 0, nil
    for inLine = least, math.max(count, least) do
        local fits = math.min(largest, across / inLine, down / math.ceil(count / inLine))
        if fits > size then size, most = fits, inLine end
    end
    return size, most
end

--- The same here, where they get no larger than a few would be.
function Rewards:fill(width, height, largest)
    local size, most = rewards.fit(self.count, width / STEP, height / LINE, largest, IN_A_ROW)
    UIWindowExport.SetLocalScale(self:find("Things"), size, size, 1)
    for i = 1, self.count do UIWindowExport.SetAnchoredPosition(self.places[i].id, place(i, self.count, most)) end
end

function Rewards:seat(number, x, y, size)
    local thing = self.places[number].id
    UIWindowExport.SetAnchoredPosition(thing, x, y)
    UITweenScaleExport.SetTo(thing, size, size, 1)
    if number < self.next then UIWindowExport.SetLocalScale(thing, size, size, 1) end
end

--- A chest comes.
function Rewards:bring(chest)
    self:picture("Chest/Box/Front", chest:gsub("chest", "chest_front"))
    self:picture("Chest/Box/Lid", chest:gsub("chest", "chest_lid"))
    self:picture("Chest/Box/Opened", chest:gsub("chest", "chest_open"))
    self:show("Chest/Box/Lid", true)
    self:show("Chest/Box/Gap", true)
    self:show("Chest/Box/Opened", false)
    self:show("Chest/Light", false)
    UITweenScaleExport.Play(self:find("Chest"), true, true)
    UITweenRotationExport.ResetToBeginning(self:find("Chest/Box"))
    UITweenPositionExport.ResetToBeginning(self:find("Chest/Box/Lid"))
    if not self.isRunning then return self:after(SHAKES, self.shake) end
    self:rattle()       -- whoever opens many has seen how it struggles
    self:after(SOON, self.burst)
end

--- Something in it wants to get out: the lid jumps, and light falls through the gap.
function Rewards:shake()
    self:rattle()
    UITweenPositionExport.Play(self:find("Chest/Box/Lid"), true, true)
    self:after(OPENS, self.burst)
end

function Rewards:rattle()
    UITweenRotationExport.Play(self:find("Chest/Box"), true, true)
    SoundEngineAudioServiceExport.Play("ChestRattle")
end

--- It opens, and things fly out.
function Rewards:burst()
    self:show("Chest/Box/Lid", false)
    self:show("Chest/Box/Gap", false)
    self:show("Chest/Box/Opened", true)
    self:show("Chest/Light", true)
    UITweenScaleExport.Play(self:find("Chest/Box/Opened"), true, true)
    UIEffectExport.PlayByID(self:find("Chest/Mouth"), BURSTS, 0, false, "")
    SoundEngineAudioServiceExport.Play("ChestOpen")
    if self.given.chest == GOLDEN then     -- whoever has waited for one shall see and hear it
        UIEffectExport.PlayByID(self:find("Petals"), BURSTS, 0, false, "")
        SoundEngineAudioServiceExport.Play("Win")
    end
    self:present()
end

--- Lets the next thing appear; after the last one, the button.
function Rewards:present()
    if self.next > self.count then
        self.canLeave, self.complete = true, clock.now
        UITweenAlphaExport.Play(self:find("Thanks"), true, false)
        if self.areChests then self:after(READY, self.accept) end
        return
    end
    local thing, isFirst, isLast = self.places[self.next], self.next == 1, self.next == self.count
    if self.given.chest then self:fly(thing) end
    rewards.appear(thing)
    self.latest = clock.now
    local isFeast = self.given.things[self.next].isFeast
    if isFeast then UIEffectExport.PlayByID(self:find("Petals"), BURSTS, 0, false, "") end
    local isBest = isLast and self.given.chest and not isFirst      -- for a first one the chest itself has sounded
    if isBest then UIEffectExport.PlayByID(self:find("Chest/Mouth"), BURSTS, 0, false, "") end
    SoundEngineAudioServiceExport.Play(isFeast and "Win" or (isBest or isFirst and not self.given.chest) and "Reward" or "Collect")
    self.next = self.next + 1
    if not self.given.chest or isLast then return self:after(self.count > rewards.MOST and QUICK or NEXT, self.present) end
    if self.next < self.count then return self:after(FOLLOWS * self.pace, self.present) end
    self:after(FOLLOWS * self.pace, function()
        self:rattle()
        self:after(LAST, self.present)
    end)
end

--- Leads on: chests are there to be opened, and by themselves they do so without a tap.
function Rewards:accept()
    if self.canLeave then self.way = self.onward end
    self:leave(true)
end

--- Out of the chest to its place. It says its name when it is there: on the way it passes those of others.
function Rewards:fly(thing)
    local name = thing:find("Name")
    UIWindowExport.SetLocalScale(name, 0, 0, 1)        -- it counts for the size of all names, though
    clock.after(UP, function() UIWindowExport.SetLocalScale(name, 1, 1, 1) end)
    local x, y, chest = UIWindowExport.GetAnchoredPosX(thing.id), UIWindowExport.GetAnchoredPosY(thing.id), self:find("Chest")
    UITweenPositionExport.Reset(thing.id, UP, UIWindowExport.GetAnchoredPosX(chest), UIWindowExport.GetAnchoredPosY(chest), 0, x, y, 0)
    UITweenPositionExport.Play(thing.id, true, true)
end

--- Whoever wants to leave sees all of it at once. Only then they can, and a moment later: nobody shall miss what they got.
--- @param goesOn Whether the button was pressed, and not Escape.
function Rewards:leave(goesOn)
    self.goesOn = goesOn
    if not self.canLeave then return self:hurryAll() end
    if goesOn and self.isResting then return end
    clock.cancel(self.later)
    local unseen = self.latest + (self.given.chest and UP or 0) + SEEN - clock.now
    if unseen > 0 then return self:after(unseen, function() self:leave(goesOn) end) end
    if goesOn and self.given.hasMore then self:makeRoom() else self:close() end
end

--- Makes room for what comes next. If nobody sends it, the panel goes.
function Rewards:makeRoom()
    self.isResting = true
    for i = 1, self.count do
        UIEffectExport.ClearLoopEffect(self.places[i].id)
        UITweenAlphaExport.ResetToBeginning(self.places[i].id)
    end
    self:after(PATIENCE, self.close)
    local taken = self.given.taken
    self.given.taken = nil
    taken(true)
end

function Rewards:closed() self.isResting = false end

function Rewards:hurryAll()
    while not self.canLeave do self:hurry() end
end

function Rewards:back()
    self.way = nil
    self:leave(false)
end

Rewards.clicks = {
    Thanks = Rewards.accept,
    ["Thanks/Place"] = function(self)
        if self.canLeave then self.way = self.choice end
        self:leave(true)
    end,
    Touch = function(self)      -- step by step; of many chests all that is in one, and then the next
        if not self.canLeave then
            if self.given.hasMore then self:hurryAll() else self:hurry() end
        elseif self.given.hasMore and clock.now > self.complete + SEEN then
            self:leave(true)
        end
    end,
}

local function tellLater()
    if Rewards:isSeen() or isOpening or #waiting > 0 then return end
    local actions = later
    later = {}
    for _, action in ipairs(actions) do action() end
end

--- Chests are opened first, here. Who leaves is on their way when others hear of it.
function Rewards:goOn(way, taken)
    self.way = nil
    if way and way.chests then
        isOpening = true
        return way.go(function(...)
            isOpening = false
            taken(...)
            tellLater()         -- the server may have had none
        end)
    end
    if way then way.go() end
    taken(self.goesOn, way ~= nil)
end

function Rewards:gone()
    for _, thing in ipairs(self.places) do UIEffectExport.ClearLoopEffect(thing.id) end
    self:goOn(self.way, self.given.taken or function() end)
    if self.isOpen then return end
    if #waiting > 0 then return self:open(table.remove(waiting, 1)) end
    tellLater()
end

--- The title is no place for presents: they are the player's already.
places.entered(function(place)
    if place ~= "Login" then return end
    local unseen = waiting
    waiting = {}
    if Rewards.isOpen then
        clock.cancel(Rewards.later)
        Rewards.goesOn, Rewards.way = false, { go = function() end }
        Rewards:close()
    end
    for _, given in ipairs(unseen) do
        if given.taken then given.taken(false, true) end
    end
end)

return rewards
