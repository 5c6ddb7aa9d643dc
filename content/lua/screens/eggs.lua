-- What is hidden in the gardens: great things with levels of their own, and small ones that somebody has lost, a few each day. A panel shows what has been found.
local activities = require "activities"
local aims = require "aims"
local clock = require "clock"
local events = require "events"
local guests = require "guests"
local host = require "host"
local layers = require "layers"
local news = require "news"
local panels = require "panels"
local places = require "places"
local popups = require "popups"
local rewards = require "rewards"
local start = require "start"
local story = require "story"
local texts = require "texts"
local views = require "views"

local COINS = 1         -- in tables/ItemBase.txt

local ROWS, PLACES, HIGHER = 4, 5, 162      -- of the list at most, in each of them, and how much higher each makes an upright sheet,
local PRESENT = 220     -- and what is promised below it
local LARGEST = 1.6     -- times their size: where few things are hidden, wide windows show them larger

local FIVE = 5          -- so many small things given back in a garden bring one of these, the next that is new to the player: rows of tables/TableRewardGroup.txt
local PRIZES, LATER = { 34031, 34032, 34033, 34034, 34035, 34036, 34037 }, 34030
local ASIDE = 130       -- what was found makes room for it

local MEANWHILE = 0.5   -- seconds until thanks are tried again that wait for another window to close

local Eggs = panels.dialog { name = "Eggs" }
local Lost = panels.dialog { name = "Lost" }        -- thanks for what the player has given back

--- Those of the garden where the player is: see TaskExport.GetCurGardenEggs.
local function all()
    local eggs = {}
    TaskExport.GetCurGardenEggs(eggs)
    return eggs
end

local function count(eggs)
    local found = 0
    for _, egg in ipairs(eggs) do found = found + (egg.isFound and 1 or 0) end
    return found
end

--- @param isGarden It is for all of a garden: that brings the last of them first, so that both promise something else.
local function nextPrize(isGarden)
    for i = 1, #PRIZES do
        local prize = PRIZES[isGarden and #PRIZES + 1 - i or i]
        if not LuaGamePlayExport.HasHadFurniture(rewards.best(prize).item_id) then return prize end
    end
    return LATER
end

--- What small things lead to, as an aim (see aims.lua), when one more is given back; nil when too few are left here.
local function five()
    local returned, total = 1, 0
    for _, egg in ipairs(all()) do
        if egg.isSmall then returned, total = returned + (egg.isFound and 1 or 0), total + 1 end
    end
    local before = (returned - 1) % FIVE
    if returned - 1 - before + FIVE > total then return end
    return aims.of(rewards.best(nextPrize()), "icon_hidden", before, before + 1, FIVE)
end

local function canBeFound(egg) return egg.isOpen and not egg.isFound end

--- How many can be found now: others come with the days and the story.
function Eggs.left()
    local left = 0
    for _, egg in ipairs(all()) do left = left + (canBeFound(egg) and 1 or 0) end
    return left
end

--- All that have a level are found, and the garden's present waits.
function Eggs.isReady()
    local isAny = false
    for _, egg in ipairs(all()) do
        if not egg.isSmall and not egg.isFound then return false end
        isAny = true
    end
    return isAny and not TaskExport.IsCurGardenRewarded()
end

--- Its button is at the garden's side.
local function isCalling() return Eggs.left() > 0 or Eggs.isReady() end

--- The garden has something to say about them, and its button is behind "More".
function Eggs.isNeeded() return TaskExport.CurrentSelectedGardenShowEggTips() and not isCalling() end

activities.add(activities.HIDDEN, {
    open = function() Eggs:open() end,
    isThere = isCalling,
    hasNews = Eggs.isReady,
    progress = function() return Eggs.left() > 0 and tostring(Eggs.left()) or "" end,
})

events.on("EggsChanged", activities.update)

--- Who has lost something small, and what they say when they have it again.
local function thanks(egg) return story.said("Egg_" .. egg.id .. "_Thanks") end

--- What can be found now comes first, above all small things, which are gone tomorrow; then what the player has found. For the rest there are empty places.
local function rank(egg) return canBeFound(egg) and (egg.isSmall and 0 or 1) or egg.isFound and 2 or 3 end

local function sorted()
    local eggs = all()
    table.sort(eggs, function(one, other)
        if rank(one) ~= rank(other) then return rank(one) < rank(other) end
        return one.id < other.id
    end)
    return eggs
end

function Eggs:opened()
    local eggs = sorted()
    self.chosen = (eggs[1] or {}).id
    if panels.areWide() then self:spread(#eggs) else self:shorten((ROWS - math.ceil(#eggs / PLACES)) * HIGHER) end
    self:update()
end

--- In an upright window the sheet ends below what it shows.
--- @param spare The height of the rows that this garden doesn't need.
function Eggs:shorten(spare)
    local sheet, things = self:find("Sheet"), self:find("Sheet/Things")
    self.full = self.full or { sheet = UIWindowExport.GetHeight(sheet), things = UIWindowExport.GetHeight(things) }
    UIWindowExport.SetHeight(things, self.full.things - spare)
    UIWindowExport.SetHeight(sheet, self.full.sheet - spare - (TaskExport.IsCurGardenRewarded() and PRESENT or 0))
end

--- In a wide one they fill the sheet's right half.
function Eggs:spread(count)
    local list, size, across = self:find("Sheet/Things/All"), rewards.fit(count, PLACES, ROWS, LARGEST, 1)
    UIWindowExport.SetLocalScale(list, size, size, 1)
    UIWindowExport.SetWidth(list, across * HIGHER)          -- which decides how many stand in a line
end

local function isKnown(egg) return egg.isOpen or egg.isFound end

function Eggs:update()
    local eggs = sorted()
    local found, left, isReady = count(eggs), self.left(), self.isReady()
    self:text("Sheet/Heading/Title", texts.of("Eggs_Title", { found = found, total = #eggs }))
    local aim = five()
    local missing = aim and aim.needs - aim.before
    local search = aim and texts.of(missing == 1 and "Eggs_Ahead_One" or "Eggs_Ahead", { left = missing, gift = aim.name }) or "Eggs_Search"
    self:text("Sheet/Words", isReady and "Eggs_Present" or found == #eggs and "Eggs_Done" or left > 0 and search or "Eggs_Wait")
    self:each("Sheet/Things/All/Thing", eggs, function(view, egg)
        view:show("Picture", isKnown(egg))
        view:show("Unknown", not isKnown(egg))
        view:show("Found", egg.isFound)
        view:picture("Picture", "egg_" .. egg.id)
        view:show("Great", not egg.isSmall)         -- in the colour of the present that is for them
        view:show("Hidden", canBeFound(egg))
        view:show("Chosen", egg.id == self.chosen)
        view:listen("", "OnClick", function()
            self.chosen = egg.id
            self:update()
        end)
        if egg.id == self.chosen then self:tell(egg) end
    end)
    self:promise(eggs)
    self:glint("Sheet/Present/Take", isReady)
end

--- Shows what the garden has for whoever finds all that have a level, until they have it.
function Eggs:promise(eggs)
    local gifts, isMissing, coins = {}, false, 0
    LuaRewardExport.GetRewardGroupInfo(TaskExport.GetCurGardenReward(), gifts)
    for _, gift in ipairs(gifts) do
        if gift.item_id == COINS then coins = gift.count end
    end
    for _, egg in ipairs(eggs) do isMissing = isMissing or not egg.isSmall and not egg.isFound end
    local isPromised = #gifts > 0 and not TaskExport.IsCurGardenRewarded()
    self:show("Sheet/Present", isPromised)
    if not isPromised then return end
    local best = rewards.best(nextPrize(true)).item_id
    self:picture("Sheet/Present/Picture", LuaGamePlayExport.GetItemPicture(best))
    self:text("Sheet/Present/Name", texts.of("Eggs_Prize", { name = rewards.name(best, 1), coins = coins }))
    self:show("Sheet/Present/Missing", isMissing)
    self:show("Sheet/Present/Take", not isMissing)
end

--- What is known of a thing: a riddle as long as it is hidden.
function Eggs:tell(egg)
    self:show("Sheet/Told/Picture", isKnown(egg))
    self:picture("Sheet/Told/Picture", "egg_" .. egg.id)
    self:text("Sheet/Told/Name", isKnown(egg) and "Egg_" .. egg.id or "? ? ?")
    local who, words = nil, "Egg_" .. egg.id .. "_Riddle"
    if egg.isFound and egg.isSmall then
        who, words = thanks(egg)
        words = who .. ": " .. words
    elseif not isKnown(egg) then
        words = egg.isSmall and "Eggs_Tomorrow" or "Eggs_Later"
    end
    self:text("Sheet/Told/Riddle", words)
    self:show("Sheet/Told/Ask", canBeFound(egg))
    self:text("Sheet/Told/Ask/Label", self.hinted[egg.id] and "Eggs_Ask" or "Eggs_Ask_First")
end

Eggs.hinted = {}        -- things of which the player has seen in which part of the garden they hide

--- Who needs help sees where to look when the panel no longer hides the garden, and the thing itself when they ask again.
local function ask(self)
    self.asked = self.chosen
    self:close()
end

function Eggs:gone()
    if self.asked then
        if not self.hinted[self.asked] then popups.toast("Eggs_Around") end
        events.raise("EggWanted", self.hinted[self.asked] and TaskExport.ShowEgg(self.asked) or TaskExport.HintAtEgg(self.asked))
        self.hinted[self.asked] = true
    end
    self.asked = nil
end

Eggs.clicks = { ["Sheet/Told/Ask"] = ask, ["Sheet/Present/Take"] = function(self)
    if not self.isReady() then return end
    local group, prize, items = TaskExport.GetCurGardenReward(), nextPrize(true), {}
    LuaRewardExport.ReqCurGardenReward(group, {})
    LuaRewardExport.ReqLevelReward(prize, {}, true)
    LuaRewardExport.GetRewardGroupInfo(group, items)
    items[#items + 1] = rewards.best(prize)
    self:close()
    rewards.showItems(items, function() events.raise("EggsChanged") end, "Eggs_All")
end }

--- @param egg What was found.
--- @param coins What its owner gives for it; nil for what is shown afterwards.
--- @param aim What it counts towards; nil for nothing.
--- @param taken Called when the player has read what its owner says.
function Lost:opened(egg, coins, aim, taken)
    self.taken = taken
    self:show("Sheet/Thing/Coins", coins ~= nil)
    self:text("Sheet/Thing/Coins/Count", "+" .. (coins or 0))
    self:picture("Sheet/Thing/Picture", "egg_" .. egg.id)
    self:show("Sheet/Five", aim ~= nil)
    if aim then aims.show(views.of(self:find("Sheet/Five")), aim, MEANWHILE) end
    UIWindowExport.SetAnchoredPosition(self:find("Sheet/Thing"), aim and ASIDE or 0, 0)
    self:text("Sheet/Name", "Egg_" .. egg.id)
    local left = Eggs.left()
    self:text("Sheet/Left", left > 0 and texts.of(left == 1 and "Eggs_One" or "Eggs_Left", { left = left }) or "Eggs_Wait")
    local who, words = thanks(egg)
    self:text("Sheet/Take/Label", texts.of("Eggs_Return", { name = who }))
    guests.bring(self, "Host/Guest", who, words)
    host.stand(self, "Idle_head1")
    guests.speak(self, "Host/Guest", who)
end

function Lost:closed() guests.leave() end

function Lost:gone() self.taken() end

Lost.clicks = { ["Sheet/Take"] = function(self) self:close() end }

--- The camera would follow the main character; but the scene has something to show.
events.on("EasterEggsPlayCinematic", function()
    LuaGamePlayExport.ResetCameraInGarden()
    LuaGamePlayExport.DisableCameraInGarden()
end)

local coming        -- the level that the scene leads to

local function offer()
    local id = coming
    coming = nil
    if id and SceneManagerExport.GetProcedureName() == "Garden" then start:open(id) end
end

--- Its story leads to its level. That begins when the scene is over.
events.on("EasterEggsEnterLevel", function(_, id)
    coming = id
    if not GameCinematicExport.IsPlaying() then offer() end
end)

for _, ending in ipairs { "OnMainCinematicFinish", "OnMainCinematicStop" } do
    events.on(ending, function() clock.after(0, offer) end)
end

local FOUND = "Egg_Found"       -- a note of the player's: the day on which they last found something
local SEARCHES, SOON = 90, 8       -- seconds in which the player looks for themselves before somebody helps, and until that is tried again
local leading

--- Whoever has found nothing for long is shown the way to one thing.
local function lead()
    leading = nil
    if Eggs.left() == 0 then return end
    local isShown = (layers.front("back") or {}).name == "Hall" and not news.isUnderWay() and TaskExport.ShowWayToEgg()       -- nobody follows petals behind a panel
    if not isShown then leading = clock.after(SOON, lead) end
end

local function rest()
    clock.cancel(leading)
    leading = nil
end

local function wait()
    rest()
    leading = clock.after(SEARCHES, lead)
end

--- Who has read the riddles searches, also when they have found something today.
Eggs.closed = wait

--- After a scene the player looks at what is new in the garden.
for _, ending in ipairs { "OnMainCinematicFinish", "OnMainCinematicStop" } do
    events.on(ending, function() if leading then wait() end end)
end

places.entered(function(place)
    rest()
    if place == "Garden" and PlayerNotesExport.Get(FOUND, "") ~= clock.today() then wait() end
end)

--- Who comes by the map sees how a won one ends, too. A journey would come before it.
events.on("StartGardenTransition", function(from)
    if from == 0 then TaskExport.CheckEggCinematic() end
end)

--- Shows thanks as soon as the player has nothing open: they may have gone on meanwhile.
local function thankFor(egg, coins, aim, taken)
    if (layers.front("back") or {}).name == "Hall" then return Lost:open(egg, coins, aim, taken) end
    clock.after(MEANWHILE, function() thankFor(egg, coins, aim, taken) end)
end

local won = 0       -- coins of the hidden level, which are shown with what was found there
events.on("HiddenLevelWon", function(coins) won = coins end)

--- Its story is over, or it has none. The gift comes once, however often somebody sees the end.
events.on("EasterEggsOpenReward", function(id, group)
    local found
    for _, egg in ipairs(all()) do
        if egg.id == id then found = egg end
    end
    if found and found.isFound then return end
    PlayerNotesExport.Set(FOUND, clock.today())
    rest()
    local counts, gifts = {}, {}
    local aim = found and found.isSmall and five() or nil
    LuaRewardExport.ReqEasterEggsReward(id, group, counts)
    LuaRewardExport.GetRewardGroupInfo(group, gifts)
    for i, gift in ipairs(gifts) do gift.count = counts[i] end
    local isSmall = found and found.isSmall
    if won > 0 and not isSmall then
        rewards.add(gifts, { item_id = COINS, count = won }, 1)
        won = 0
    end
    local function goOn(_, leaves)
        events.raise("EggsChanged")
        if not leaves then TaskExport.FindNextEgg() end
    end
    local isFifth = aim ~= nil and aims.isReached(aim)
    local function show() rewards.showItems(gifts, goOn, isFifth and "Eggs_Five" or isSmall and "Eggs_Thanks" or "Eggs_Gift") end
    if not isSmall then return show() end       -- at once, before anything else opens by itself
    local coins = gifts[1].item_id == COINS and gifts[1].count or nil
    if coins then gifts = {} end
    if isFifth then
        local prize = nextPrize()
        gifts[#gifts + 1] = rewards.best(prize)
        LuaRewardExport.ReqLevelReward(prize, {}, true)
    end
    thankFor(found, coins, aim, #gifts == 0 and goOn or show)
end)

--- Whoever comes back from a hidden level goes on along the road.
places.entered(function(place)
    if place == "Garden" then LuaGamePlayExport.ResetGamePlayLevel() end
end)

return Eggs
