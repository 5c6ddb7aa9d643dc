-- Shows what the player gets, with rays and sparkles:
--
--     rewards.show({ { picture = "coin", count = 250 }, { picture = "star" } }, function() print("taken") end, "Level 7 won")
local clock = require "clock"
local panels = require "panels"
local views = require "views"

local rewards = {}

local APPEARS, TWINKLES = 10001, 10002      -- in tables/CommonEffectConfig.txt
local FIRST, NEXT = 0.3, 0.24               -- seconds until the first thing appears, and from one to the next
local IN_A_ROW, STEP, LINE = 3, 320, 360
local MOST = 6
local SIZES = { 1.6, 1.25 }                 -- of one thing alone, and of each of two

local Rewards = panels.dialog { name = "Rewards", sound = "Whoosh", stays = true }
local waiting = {}
local later = {}        -- what is told when all is taken

--- Presents up to six things, each with a picture and, if there are several of it, a count. Rewards that are shown at once take turns.
--- @param taken Called when the player has seen them.
function rewards.show(things, taken, title)
    local given = { things = things, taken = taken, title = title or "For you!" }
    if Rewards:isSeen() then waiting[#waiting + 1] = given else Rewards:open(given) end
end

--- Calls the function as soon as the player has nothing to take.
function rewards.whenTaken(action)
    if Rewards:isSeen() then later[#later + 1] = action else action() end
end

--- The same for items, as LuaRewardExport.GetRewardGroupInfo lists them.
function rewards.showItems(items, taken, title)
    local things = {}
    for i, item in ipairs(items) do things[i] = { picture = LuaGamePlayExport.GetItemIcon(item.item_id), count = item.count } end
    rewards.show(things, taken, title)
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
    local count = math.min(#given.things, MOST)
    for i, thing in ipairs(self.places) do
        thing:show("", i <= count)
        if i <= count then self:prepare(thing, given.things[i], SIZES[count] or 1, place(i, count)) end
    end
    UITweenAlphaExport.ResetToBeginning(self:find("Thanks"))
    self.next = 1
    self.count = count
    self.later = clock.after(FIRST, function() self:present() end)
end

function Rewards:prepare(thing, reward, size, x, y)
    UIWindowExport.SetAnchoredPosition(thing.id, x * size, y)
    UITweenScaleExport.SetTo(thing.id, size, size, 1)
    thing:picture("Icon", reward.picture)
    thing:show("Count", (reward.count or 1) > 1)
    thing:text("Count", reward.count or 1)
    UITweenAlphaExport.ResetToBeginning(thing.id)
    UITweenScaleExport.ResetToBeginning(thing.id)
end

--- Lets the next thing appear; after the last one, the button.
function Rewards:present()
    if self.next > self.count then return UITweenAlphaExport.Play(self:find("Thanks"), true, false) end
    local thing = self.places[self.next]
    UITweenAlphaExport.Play(thing.id, true, false)
    UITweenScaleExport.Play(thing.id, true, false)
    UIEffectExport.PlayByID(thing.id, APPEARS, 0, false, "")
    UIEffectExport.PlayByID(thing.id, TWINKLES, 0, true, "")
    SoundEngineAudioServiceExport.Play("Reward")
    self.next = self.next + 1
    self.later = clock.after(NEXT, function() self:present() end)
end

--- What has not appeared yet is not waited for.
function Rewards:back()
    clock.cancel(self.later)
    self:close()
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
