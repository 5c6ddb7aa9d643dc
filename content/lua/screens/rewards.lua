-- Shows what the player gets, with rays and sparkles:
--
--     rewards.show({ { picture = "coin", count = 250 }, { picture = "star" } }, function() print("taken") end, "Level 7 won")
local clock = require "clock"
local panels = require "panels"
local texts = require "texts"
local views = require "views"

local rewards = { MOST = 6 }        -- things that are shown together

local APPEARS, TWINKLES, BURSTS = 10001, 10002, 10004      -- in tables/CommonEffectConfig.txt
local FIRST, NEXT = 0.3, 0.24               -- seconds until the first thing appears, and from one to the next
local IN_A_ROW, STEP, LINE = 3, 320, 360
local DAY = 24 * 60 * 60                -- seconds
local SIZES = { 1.6, 1.25 }                 -- of one thing alone, and of each of two
local HEADING, MIDDLE, BUTTON = 470, 0, -520                    -- heights
local CHEST = { heading = 720, middle = 320, button = -740 }    -- the same with a chest
local SHAKES, OPENS = 0.45, 1.25        -- seconds until a chest shakes, and until it opens
local UP = 0.5                  -- seconds that things fly out of it
local BEFORE_PETALS = 3         -- orders from the panel to the things: their names can be read while petals fall

local Rewards = panels.dialog { name = "Rewards", sound = "Whoosh", stays = true }
local waiting = {}
local later = {}        -- what is told when all is taken

--- What so many of an item are called, where the catalogue has such a name: "Planes for 2 levels".
local function several(item, count)
    local key = "Item_Several_" .. item
    local name = texts.of(key, { count = count })
    return count > 1 and name ~= key and name or nil
end

function rewards.name(item, count)
    local info = {}
    LuaGamePlayExport.GetQmItemInfo(item, info)
    return several(item, count) or info.Name
end

--- What to write below a thing: how many there are, how long it helps, or nothing for a single one.
function rewards.amount(item, count)
    local seconds = LuaGamePlayExport.GetBuffSeconds(item)
    if seconds >= DAY then return texts.of("Item_Day") end
    if seconds > 0 then return texts.of("Item_Minutes", { minutes = math.floor(seconds * count / 60) }) end
    return count <= 1 and "" or several(item, count) and count or "×" .. count
end

--- Both in a few words: "100 coins", "Planes for 2 levels", "House fern ×2".
function rewards.phrase(item, count)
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

--- An item as it is presented: with its name, and a sign on what is for the home, which pictures alone don't say.
function rewards.of(item, count)
    return { picture = LuaGamePlayExport.GetItemPicture(item), count = rewards.amount(item, count), name = rewards.name(item, count), isFurniture = LuaGamePlayExport.IsFurniture(item), isTwin = rewards.isTwin(item, 2) }
end

--- Presents things, six at a time, each with a picture and, if it has them, an amount and a name. They may also have x and y, their places
--- seen from the middle of the screen, and a size; if the first one isFeast, petals burst up behind it. Rewards that are shown at once take turns.
--- @param taken Called when the player has seen them.
--- @param chest The picture of a chest that opens, and from which they fly: "chest_wood".
function rewards.show(things, taken, title, chest)
    if #things > rewards.MOST then
        rewards.show({ table.unpack(things, 1, rewards.MOST) }, nil, title, chest)
        return rewards.show({ table.unpack(things, rewards.MOST + 1) }, taken, title)
    end
    local given = { things = things, taken = taken, title = title or "For you!", chest = chest }
    if Rewards:isSeen() then waiting[#waiting + 1] = given else Rewards:open(given) end
end

--- Calls the function as soon as the player has nothing to take.
function rewards.whenTaken(action)
    if Rewards:isSeen() then later[#later + 1] = action else action() end
end

--- The same for items, as LuaRewardExport.GetRewardGroupInfo lists them.
function rewards.showItems(items, taken, title, chest)
    local things = {}
    for i, item in ipairs(items) do things[i] = rewards.of(item.item_id, item.count) end
    rewards.show(things, taken, title, chest)
end

--- Where a thing stands: up to three side by side, in one line or two.
local function place(number, count)
    local lines = math.ceil(count / IN_A_ROW)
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
    view:text("Count", thing.count ~= 1 and thing.count or "")
    view:text("Name", thing.name or "")
    view:show("Furniture", thing.isFurniture == true)
    if thing.isFurniture then view:picture("Furniture/Icon", thing.isTwin and "icon_merge" or "icon_furnish") end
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
    for i = 2, rewards.MOST do self.places[i] = views.of(UIWindowExport.Clone(first)) end
end

function Rewards:opened(given)
    self.given = given
    self:text("Heading/Title", given.title)
    UIWindowExport.SetCanvasOrder(self:find("Things"), self.order + BEFORE_PETALS)
    self:setHeights(given.chest and CHEST or { heading = HEADING, middle = MIDDLE, button = BUTTON })
    local count = math.min(#given.things, rewards.MOST)
    for i, thing in ipairs(self.places) do
        thing:show("", i <= count)
        if i <= count then rewards.lay(thing, given.things[i], i, count) end
    end
    UITweenAlphaExport.ResetToBeginning(self:find("Thanks"))
    self.next = 1
    self.count = count
    self.canLeave = false
    self:show("Chest", given.chest ~= nil)
    if given.chest then return self:shake(given.chest) end
    self.later = clock.after(FIRST, function() self:present() end)
end

function Rewards:setHeights(heights)
    UIWindowExport.SetAnchoredPosition(self:find("Heading"), 0, heights.heading)
    UIWindowExport.SetAnchoredPosition(self:find("Things"), 0, heights.middle)
    UIWindowExport.SetAnchoredPosition(self:find("Thanks"), 0, heights.button)
end

--- Something in the chest wants to get out.
function Rewards:shake(chest)
    self:picture("Chest/Box/Front", chest:gsub("chest", "chest_front"))
    self:picture("Chest/Box/Lid", chest:gsub("chest", "chest_lid"))
    self:picture("Chest/Box/Open", chest:gsub("chest", "chest_open"))
    self:show("Chest/Box/Lid", true)
    self:show("Chest/Box/Open", false)
    self:show("Chest/Light", false)
    UITweenScaleExport.Play(self:find("Chest"), true, true)
    UITweenRotationExport.ResetToBeginning(self:find("Chest/Box"))
    self.later = clock.after(SHAKES, function()
        UITweenRotationExport.Play(self:find("Chest/Box"), true, true)
        SoundEngineAudioServiceExport.Play("ChestRattle")
        self.later = clock.after(OPENS - SHAKES, function() self:burst() end)
    end)
end

--- It opens, and things fly out.
function Rewards:burst()
    self:lift()
    UITweenScaleExport.Play(self:find("Chest/Box/Open"), true, true)
    UIEffectExport.PlayByID(self:find("Chest/Mouth"), BURSTS, 0, false, "")
    SoundEngineAudioServiceExport.Play("ChestOpen")
    self:present()
end

function Rewards:lift()
    self:show("Chest/Box/Lid", false)
    self:show("Chest/Box/Open", true)
    self:show("Chest/Light", true)
end

--- Lets the next thing appear; after the last one, the button.
function Rewards:present()
    if self.next > self.count then
        self.canLeave = true
        return UITweenAlphaExport.Play(self:find("Thanks"), true, false)
    end
    local thing = self.places[self.next]
    if self.given.chest then self:fly(thing) end
    rewards.appear(thing)
    local isFeast = self.next == 1 and self.given.things[1].isFeast
    if isFeast then UIEffectExport.PlayByID(self:find("Petals"), BURSTS, 0, false, "") end
    SoundEngineAudioServiceExport.Play(isFeast and "Win" or self.next == 1 and not self.given.chest and "Reward" or "Collect")      -- one fanfare is enough
    self.next = self.next + 1
    self.later = clock.after(NEXT, function() self:present() end)
end

--- Out of the chest to its place.
function Rewards:fly(thing)
    local x, y = UIWindowExport.GetAnchoredPosX(thing.id), UIWindowExport.GetAnchoredPosY(thing.id)
    local mouth = UIWindowExport.GetAnchoredPosY(self:find("Chest")) - UIWindowExport.GetAnchoredPosY(self:find("Things"))
    UITweenPositionExport.Reset(thing.id, UP, 0, mouth, 0, x, y, 0)
    UITweenPositionExport.Play(thing.id, true, true)
end

--- Whoever can't wait sees all of it at once. Only then it can be left: nobody shall miss what they got.
function Rewards:back()
    if self.canLeave then return self:close() end
    if self.next == 1 and self.given.chest then self:hurry(self.burst) end
    while self.next <= self.count do self:hurry(self.present) end
end

function Rewards:hurry(step)
    clock.cancel(self.later)
    step(self)
end

Rewards.clicks = { Thanks = Rewards.back }

function Rewards:gone()
    for _, thing in ipairs(self.places) do UIEffectExport.ClearLoopEffect(thing.id) end
    if self.given.taken then self.given.taken() end
    if self.isOpen then return end
    if #waiting > 0 then return self:open(table.remove(waiting, 1)) end
    local actions = later
    later = {}
    for _, action in ipairs(actions) do action() end
end

return rewards
