-- Shows what the player gets, with rays and sparkles:
--
--     rewards.show({ { picture = "coin", count = 250 }, { picture = "star" } }, function() print("taken") end, "Level 7 won")
local clock = require "clock"
local panels = require "panels"
local texts = require "texts"
local views = require "views"

local rewards = {}

local APPEARS, TWINKLES, BURSTS = 10001, 10002, 10004      -- in tables/CommonEffectConfig.txt
local FIRST, NEXT = 0.3, 0.24               -- seconds until the first thing appears, and from one to the next
local IN_A_ROW, STEP, LINE = 3, 320, 360
local MOST = 6
local DAY = 24 * 60 * 60                -- seconds
local SIZES = { 1.6, 1.25 }                 -- of one thing alone, and of each of two
local HEADING, MIDDLE, BUTTON = 470, 0, -520                    -- heights
local CHEST = { heading = 720, middle = 320, button = -740 }    -- the same with a chest
local SHAKES, OPENS = 0.45, 1.25        -- seconds until a chest shakes, and until it opens
local UP = 0.5                  -- seconds that things fly out of it

local Rewards = panels.dialog { name = "Rewards", sound = "Whoosh", stays = true }
local waiting = {}
local later = {}        -- what is told when all is taken

--- What to write below a thing: how many there are, how long it helps, or nothing for a single one.
function rewards.amount(item, count)
    local seconds = LuaGamePlayExport.GetBuffSeconds(item)
    if seconds >= DAY then return texts.of("Item_Day") end
    return seconds > 0 and texts.of("Item_Minutes", { minutes = math.floor(seconds * count / 60) }) or count > 1 and count or ""
end

--- What so many of an item are called: "Pairs of planes", where the catalogue has such a name.
function rewards.name(item, count)
    local key = "Item_Several_" .. item
    local several = texts.of(key)
    if count > 1 and several ~= key then return several end
    local info = {}
    LuaGamePlayExport.GetQmItemInfo(item, info)
    return info.Name
end

--- Both in a few words: "100 coins", "House fern ×2".
function rewards.phrase(item, count)
    if count == 1 then return rewards.name(item, 1) end
    local name = rewards.name(item, count)
    return LuaGamePlayExport.IsFurniture(item) and name .. " ×" .. count or name:find("%d") and name or count .. " " .. name:gsub("^%u", string.lower)
end

--- Adds an item to a list of them, each with item_id and count. Equal ones are told as one.
function rewards.add(items, new)
    for _, item in ipairs(items) do
        if item.item_id == new.item_id then
            item.count = item.count + new.count
            return
        end
    end
    items[#items + 1] = new
end

--- An item as it is presented: with its name, and a sign on what is for the home, which pictures alone don't say.
function rewards.of(item, count)
    return { picture = LuaGamePlayExport.GetItemIcon(item), count = rewards.amount(item, count), name = rewards.name(item, count), isFurniture = LuaGamePlayExport.IsFurniture(item) }
end

--- Presents things, six at a time, each with a picture and, if it has them, an amount and a name. They may also have x and y, their places
--- seen from the middle of the screen. Rewards that are shown at once take turns.
--- @param taken Called when the player has seen them.
--- @param chest The picture of a chest that opens, and from which they fly: "chest_wood".
function rewards.show(things, taken, title, chest)
    if #things > MOST then
        rewards.show({ table.unpack(things, 1, MOST) }, nil, title, chest)
        return rewards.show({ table.unpack(things, MOST + 1) }, taken, title)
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

--- Lays a thing out on an "interface/Reward". It is not seen before it appears.
function rewards.lay(view, thing)
    view:picture("Icon", thing.picture)
    view:text("Count", thing.count ~= 1 and thing.count or "")
    view:text("Name", thing.name or "")
    view:show("Furniture", thing.isFurniture == true)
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
    for i = 2, MOST do self.places[i] = views.of(UIWindowExport.Clone(first)) end
end

--- Where a thing stands: up to three side by side, in one line or two.
local function place(number, count)
    local lines = math.ceil(count / IN_A_ROW)
    local line = math.ceil(number * lines / count)
    local before = math.floor((line - 1) * count / lines)
    local inLine = math.floor(line * count / lines) - before
    return (number - before - (inLine + 1) / 2) * STEP, ((lines + 1) / 2 - line) * LINE
end

function Rewards:opened(given)
    self.given = given
    self:text("Heading/Title", given.title)
    self:arrange(given.chest and CHEST or { heading = HEADING, middle = MIDDLE, button = BUTTON })
    local count = math.min(#given.things, MOST)
    for i, thing in ipairs(self.places) do
        thing:show("", i <= count)
        if i <= count then self:prepare(thing, given.things[i], given.chest and 1 or SIZES[count] or 1, place(i, count)) end
    end
    UITweenAlphaExport.ResetToBeginning(self:find("Thanks"))
    self.next = 1
    self.count = count
    self.canLeave = false
    self:show("Chest", given.chest ~= nil)
    if given.chest then return self:shake(given.chest) end
    self.later = clock.after(FIRST, function() self:present() end)
end

function Rewards:arrange(heights)
    UIWindowExport.SetAnchoredPosition(self:find("Heading"), 0, heights.heading)
    UIWindowExport.SetAnchoredPosition(self:find("Things"), 0, heights.middle)
    UIWindowExport.SetAnchoredPosition(self:find("Thanks"), 0, heights.button)
end

function Rewards:prepare(thing, reward, size, x, y)
    UIWindowExport.SetAnchoredPosition(thing.id, reward.x or x * size, reward.y or y)
    UITweenScaleExport.SetTo(thing.id, size, size, 1)
    rewards.lay(thing, reward)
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
    SoundEngineAudioServiceExport.Play(self.next == 1 and not self.given.chest and "Reward" or "Collect")      -- one fanfare is enough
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
