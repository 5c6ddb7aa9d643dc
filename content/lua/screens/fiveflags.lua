-- The fifth win in a row: a flag for each goes up, the prize comes forward from their end, and somebody cheers. It stays until the player has seen it.
local chests = require "chests"
local clock = require "clock"
local guests = require "guests"
local panels = require "panels"
local rewards = require "rewards"
local story = require "story"
local streak = require "streak"
local texts = require "texts"

local FIRST, NEXT = 0.3, 0.16       -- seconds until the first flag goes up, and from one to the next
local COMES, CHEERS = 0.2, 0.3      -- until the prize comes after the last one, and until somebody has words for it

-- Where the prize and those who cheer are: one above the other in high windows, side by side in wide ones, and as large as there is room.
-- name: how wide it is beside the prize; people: how large they are, by how many there are; crowd: the middle of the ground on which they stand
-- thanks: how low the button is
local HIGH = { thanks = -880, prize = { x = 0, y = 55, size = 2.4 }, name = 430, crowd = { x = 0, y = -785 }, people = { 0.68, 0.6, 0.52, 0.5 } }
local WIDE = { thanks = -745, prize = { x = 440, y = -125, size = 2.9 }, name = 340, crowd = { x = -480, y = -640 }, people = { 1.1, 0.9, 0.66, 0.5 } }

local FEASTS = {        -- how the first prize of a row is celebrated, the second, and so on: what they all do, and a burst for each of them, a row of tables/CommonEffectConfig.txt
    { does = "Happy", burst = 10004 }, { does = "DanceHop", burst = 10214 }, { does = "DanceStar", burst = 10005 }, { does = "DanceTwist", burst = 10214 }, { does = "DanceJump", burst = 10004 },
}
local BURSTS = 0.7              -- seconds from one to the next
local WORDS = 12                -- so many prizes each have words of their own in the catalogue; then they begin anew
local CROWD, APART = 4, 464     -- so many cheer at the most, and from one to the next
local TALL, ABOVE = 600, 56     -- how tall they are, and how far above their heads the middle of what is said is
local TAIL, LEFTMOST = 8, -300  -- how low the tail of that hangs, and how far to the left it still does

local FiveFlags = panels.dialog { name = "FiveFlags", sound = "Whoosh", back = function(self) self:goOn() end }

--- @param prize A list of item_id and count.
--- @param wins How long the row is.
--- @param isLongest Whether none was longer before.
--- @param follow The dialog that takes its place, and what that shows.
function FiveFlags:opened(prize, wins, isLongest, follow, shown)
    UIWindowExport.SetCanvasOrder(self:find("Stage/Heading"), self.order + rewards.BEFORE_PETALS)
    self.follow, self.shown, self.flags, self.gifts = follow, shown, {}, {}
    self:text("Stage/Heading/Title", texts.of(isLongest and "Streak_Longest" or "Streak_Prize", { wins = wins }))
    local colors = streak.flags(wins)
    self:each("Stage/Flags/Flag", colors, function(flag, color)
        self.flags[#self.flags + 1] = flag.id
        UIImageExport.SetImageColor(flag:find("Cloth"), table.unpack(color))
        UITweenScaleExport.ResetToBeginning(flag.id)
    end)
    local things = {}
    self:each("Stage/Prize/Thing", prize, function(view, item)
        self.gifts[#self.gifts + 1] = view
        local thing = rewards.of(item.item_id, item.count)
        things[#things + 1] = thing
        rewards.lay(view, thing, #self.gifts, #prize)
        view:show("Furniture", false)       -- its sign would hide a flag, and the next panel says it
    end)
    self.chests = LoginModuleExport.WhetherPlayerConnected() and rewards.chestsAmong(things) or {}
    self:text("Stage/Thanks/Label", #self.chests > 0 and "Chest_Open" or "Lovely!")
    self:gather(math.floor(wins / #colors), prize[1].item_id)
    self:inEveryWindow(function() self:lay(panels.areWide() and WIDE or HIGH) end)
    self.isThere, self.canLeave = false, false
    self.later = clock.after(FIRST, function() self:raiseFlag(1) end)
end

--- Whoever has cheered for the last prizes of the row comes, too. The newest is the first of them, and speaks, unless the gift is somebody's own.
function FiveFlags:gather(prizes, gift)
    local words
    self.people, self.figures, self.feast = {}, {}, FEASTS[(prizes - 1) % #FEASTS + 1]
    for i = math.min(prizes, CROWD), 1, -1 do self.people[i], words = story.said("Flags_" .. (prizes - i) % WORDS + 1) end
    local giver, own = story.said("Flags_Of_" .. gift)
    if giver ~= "" then
        for i, who in ipairs(self.people) do
            if who == giver then self.people[i] = self.people[1] end
        end
        self.people[1], words = giver, own
    end
    self:text("Stage/Bubble/Words", words)
    self:each("Stage/Crowd/Person", self.people, function(view, who)
        local figure = view:find("Figure")
        self.figures[#self.figures + 1] = figure
        guests.pose(figure, who, self.feast.does)
        UITweenScaleExport.ResetToBeginning(figure)
    end)
    UITweenAlphaExport.ResetToBeginning(self:find("Stage/Bubble"))
end

--- Puts a single prize and the crowd where the window has room for them. Several things lie as rewards always do.
function FiveFlags:lay(places)
    local prize, ground, size = places.prize, places.crowd, places.people[#self.people]
    UIWindowExport.SetAnchoredPosition(self:find("Stage/Thanks"), 0, places.thanks)
    if #self.gifts == 1 then
        local thing = self.gifts[1]
        UIWindowExport.SetAnchoredPosition(thing.id, prize.x, prize.y)
        UITweenScaleExport.SetTo(thing.id, prize.size, prize.size, 1)       -- on its way there,
        UIWindowExport.SetLocalScale(thing.id, prize.size, prize.size, 1)   -- and when it has arrived
        UIWindowExport.SetWidth(thing:find("Name"), places.name)
    end
    UIWindowExport.SetAnchoredPosition(self:find("Stage/Crowd"), ground.x, ground.y)
    UIWindowExport.SetLocalScale(self:find("Stage/Crowd"), size, size, 1)
    UIWindowExport.SetAnchoredPosition(self:find("Stage/Bubble"), ground.x, ground.y + TALL * size + ABOVE)
    UIWindowExport.SetAnchoredPosition(self:find("Stage/Bubble/Tail"), math.max(-APART * size * (#self.people - 1) / 2, LEFTMOST), TAIL)
end

function FiveFlags:raiseFlag(number)
    UITweenScaleExport.Play(self.flags[number], true, true)
    if self.figures[number] then UITweenScaleExport.Play(self.figures[number], true, true) end
    SoundEngineAudioServiceExport.Play("Gather")
    local isLast = number == #self.flags
    self.later = clock.after(isLast and COMES or NEXT, function()
        if isLast then self:bring() else self:raiseFlag(number + 1) end
    end)
end

function FiveFlags:bring()
    self.isThere = true
    UITweenPositionExport.Play(self:find("Stage/Prize"), true, true)
    for _, view in ipairs(self.gifts) do rewards.appear(view) end
    self:celebrate(#self.people)
    SoundEngineAudioServiceExport.Play("Reward")
    self.later = clock.after(CHEERS, function() self:cheer() end)
end

function FiveFlags:celebrate(bursts)
    if bursts == 0 then return end
    UIEffectExport.PlayByID(self:find("Stage/Petals"), self.feast.burst, 0, false, "")
    self.bursting = clock.after(BURSTS, function() self:celebrate(bursts - 1) end)
end

function FiveFlags:cheer()
    self.canLeave = true
    UITweenAlphaExport.Play(self:find("Stage/Bubble"), true, true)
    guests.speak(self, "Stage", self.people[1])
end

--- A touch shows at once how it ends, and the next one leads on: whoever still taps the board doesn't miss the prize.
function FiveFlags:hurry()
    if self.canLeave then return self:unpack() end
    if self.isThere then return end
    clock.cancel(self.later)
    for _, all in ipairs { self.flags, self.figures } do
        for _, window in ipairs(all) do UITweenScaleExport.Play(window, true, false) end
    end
    self:bring()
end

--- A chest is opened here, before the player sees what else the level has brought.
function FiveFlags:unpack()
    local found = self.chests
    self.chests = nil
    if not found then return end        -- it is being opened
    if #found == 0 then return self:goOn() end
    chests.openGiven(found, function()
        if self.isOpen then self:goOn() end
    end, true)
end

function FiveFlags:goOn() self:giveWay(self.follow, self.shown) end

function FiveFlags:closed()
    clock.cancel(self.later)
    clock.cancel(self.bursting)
    guests.leave()
end

function FiveFlags:gone()
    for _, view in ipairs(self.gifts) do UIEffectExport.ClearLoopEffect(view.id) end
end

FiveFlags.clicks = {
    ["Touch"] = FiveFlags.hurry,
    ["Stage/Thanks"] = FiveFlags.hurry,
}

return FiveFlags
