-- What is hidden in the gardens: secrets with levels of their own, and small things that somebody has lost, a few each day. A panel shows what can be found today.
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
local prizes = require "prizes"
local rewards = require "rewards"
local start = require "start"
local story = require "story"
local texts = require "texts"
local views = require "views"

local COINS = 1         -- in tables/ItemBase.txt

local THREE = 3         -- so many small things given back in a garden bring a piece for the player's home; as many hide each day
local ASIDE = 130       -- what was found makes room for it

local HINTED = "Eggs_Hinted"    -- the player's note of things that they have asked for, each as often as they have
local ASKS = { "Eggs_Ask_First", "Eggs_Ask_Where", "Eggs_Ask" }

local MEANWHILE = 0.5   -- seconds until thanks are tried again that wait for another window to close

local Eggs = panels.dialog { name = "Eggs" }
local Lost = panels.dialog { name = "Lost", sound = "Reward" }        -- tells what the player has just found

--- Those of the garden where the player is: see TaskExport.GetCurGardenEggs.
local function all()
    local eggs = {}
    TaskExport.GetCurGardenEggs(eggs)
    return eggs
end

--- What small things lead to, as an aim (see aims.lua); nil when too few are left here.
--- @param more How many more are just given back.
local function three(more)
    local returned, total = more, 0
    for _, egg in ipairs(all()) do
        if egg.isSmall then returned, total = returned + (egg.isFound and 1 or 0), total + 1 end
    end
    local before = (returned - more) % THREE
    if returned - more - before + THREE > total then return end
    return aims.of(rewards.best(prizes.next()), "icon_hidden", before, before + more, THREE)
end

--- What all secrets of the garden lead to, in the same way; nil when the player has it.
local function garden()
    if TaskExport.IsCurGardenRewarded() or TaskExport.GetCurGardenReward() == 0 then return end
    local found, total = 0, 0
    for _, egg in ipairs(all()) do
        if not egg.isSmall then found, total = found + (egg.isFound and 1 or 0), total + 1 end
    end
    return aims.of(rewards.best(prizes.next(true)), "icon_hidden", found, found, total)
end

local function find(id)
    for _, egg in ipairs(all()) do
        if egg.id == id then return egg end
    end
end

local function canBeFound(egg) return egg.isOpen and not egg.isFound and not egg.isWaiting end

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
local function isCalling()
    for _, egg in ipairs(all()) do
        if canBeFound(egg) or egg.isWaiting then return true end
    end
    return Eggs.isReady()
end

--- The garden has something to say about them, and its button is behind "More".
function Eggs.isNeeded() return TaskExport.CurrentSelectedGardenShowEggTips() and not isCalling() end

activities.add(activities.HIDDEN, {
    open = function() Eggs:open() end,
    isThere = isCalling,
    hasNews = Eggs.isReady,
    progress = function() return Eggs.left() > 0 and tostring(Eggs.left()) or "" end,
})

events.on("EggsChanged", activities.update)

--- Who has lost something small, or was there when a secret was found, and what they say about it.
local function thanks(egg) return story.said("Egg_" .. egg.id .. "_Thanks") end

--- What the player can see of it today, or has seen.
local function isKnown(egg) return egg.isOpen or egg.isFound or egg.isWaiting end

--- Things that nobody has seen yet share a place, which says how many they are.
local function add(place, egg)
    place = place or egg
    place.count = (place.count or 0) + 1
    return place
end

--- What the panel shows: what was lost today, and all secrets.
local function sorted()
    local lost, secrets, later, soon = {}, {}, nil, nil
    for _, egg in ipairs(all()) do
        if egg.isSmall then
            if egg.isToday then lost[#lost + 1] = egg
            elseif not egg.isFound then soon = add(soon, egg) end
        elseif isKnown(egg) then secrets[#secrets + 1] = egg
        else later = add(later, egg) end
    end
    secrets[#secrets + 1] = later
    lost[1] = lost[1] or soon
    return lost, secrets
end

function Eggs:opened()
    self.chosen = nil
    self:update()
end

function Eggs:update()
    local lost, secrets = sorted()
    local left, first, isAnyFound = self.left(), nil, false
    for _, eggs in ipairs { lost, secrets } do
        for _, egg in ipairs(eggs) do
            if canBeFound(egg) then first = first or egg end
            isAnyFound = isAnyFound or egg.isToday
        end
    end
    self.chosen = self.chosen or (first or lost[1] or secrets[1] or {}).id
    self:text("Sheet/Heading/Title", left > 0 and texts.of("Eggs_Title", { left = left }) or "Eggs_Heading")
    self:text("Sheet/Words", self.isReady() and "Eggs_Present" or first and "Eggs_Search" or isAnyFound and self.tomorrow() or "")
    self:list("Sheet/Lost", lost, three(0), "Eggs_Aim")
    self:list("Sheet/Secrets", secrets, garden(), "Eggs_Aim_Levels")
    self:show("Sheet/Secrets/Take", self.isReady())
    self:glint("Sheet/Secrets/Take", self.isReady())
end

--- What to look forward to when nothing is left today.
function Eggs.tomorrow()
    local waiting = 0
    for _, egg in ipairs(all()) do waiting = waiting + (egg.isSmall and not egg.isFound and 1 or 0) end
    return waiting > 0 and "Eggs_Tomorrow" or "Eggs_Wait"
end

--- Shows things of one kind, and in some words what they lead to together.
function Eggs:list(path, eggs, aim, words)
    self:show(path .. "/Aim", aim ~= nil)
    if aim then aims.show(views.of(self:find(path .. "/Aim")), aim) end
    self:text(path .. "/Words", aim and texts.of(words, { count = aim.needs, gift = aim.name }) or "")        -- what is still missing would be one number too many
    self:each(path .. "/All/Thing", eggs, function(view, egg)
        view:show("Picture", isKnown(egg))
        view:show("Unknown", not isKnown(egg))
        view:text("Unknown", "+" .. (egg.count or 0))
        view:show("Found", egg.isFound)
        view:show("Level", egg.isWaiting)
        view:picture("Picture", "egg_" .. egg.id)
        view:show("Hidden", canBeFound(egg))
        view:show("Chosen", egg.id == self.chosen)
        view:listen("", "OnClick", function()
            self.chosen = egg.id
            self:update()
        end)
        if egg.id == self.chosen then self:tell(egg) end
    end)
end

local hasSearched = false       -- in vain, for long

local function note(id) PlayerNotesExport.Set(HINTED, PlayerNotesExport.Get(HINTED, "") .. " " .. id) end

--- How many hints the player has had: words that say where, then that part of the garden, and at last the thing itself. Who has searched in vain gets the first, and keeps it.
local function hints(id)
    local _, count = PlayerNotesExport.Get(HINTED, ""):gsub("%f[%d]" .. id .. "%f[%D]", "")
    if count > 0 or not hasSearched then return count end
    note(id)
    return 1
end

--- What is known of a thing: a riddle as long as it is hidden. Who has asked, or searched in vain for long, reads where it leads.
function Eggs:tell(egg)
    self:picture("Sheet/Told/Picture", isKnown(egg) and "egg_" .. egg.id or "icon_hidden")
    self:text("Sheet/Told/Name", isKnown(egg) and "Egg_" .. egg.id or "? ? ?")
    local who, words = nil, "Egg_" .. egg.id .. (hints(egg.id) > 0 and "_Clue" or "_Riddle")
    if egg.isFound or egg.isWaiting then
        who, words = thanks(egg)
        words = who .. ": " .. words
    elseif not isKnown(egg) then
        words = "Eggs_Later"
    end
    self:text("Sheet/Told/Riddle", words)
    self:show("Sheet/Told/Ask", canBeFound(egg))
    self:text("Sheet/Told/Ask/Label", ASKS[math.min(hints(egg.id) + 1, #ASKS)])
    self:show("Sheet/Told/Play", egg.isWaiting)
end

--- The first hint is read at once. For others the panel makes way, as it hides the garden.
local function ask(self)
    local had = hints(self.chosen)
    note(self.chosen)
    if had > 0 then
        self.asked = { id = self.chosen, isAgain = had > 1 }
        return self:close()
    end
    SoundEngineAudioServiceExport.Play("Pop")
    self:update()
end

function Eggs:gone()
    local asked = self.asked
    self.asked = nil
    if not asked then return end
    if not asked.isAgain then popups.toast("Eggs_Around") end
    events.raise("EggWanted", asked.isAgain and TaskExport.ShowEgg(asked.id) or TaskExport.HintAtEgg(asked.id))
end

--- The level behind a secret that was found before.
local function play(self)
    local info = {}
    OuesideLevelGuideExport.LuaGetEasterEggsInfo(self.chosen, info)
    self:close()
    start.play(info.level_id)
end

--- What the garden has for all its secrets.
local function take(self)
    if not self.isReady() then return end
    local group, prize, items = TaskExport.GetCurGardenReward(), prizes.take(true), {}
    LuaRewardExport.ReqCurGardenReward(group, {})
    LuaRewardExport.ReqLevelReward(prize, {}, true)
    LuaRewardExport.GetRewardGroupInfo(group, items)
    items[#items + 1] = rewards.best(prize)
    self:close()
    rewards.showItems(items, function() events.raise("EggsChanged") end, "Eggs_All")
end

Eggs.clicks = { ["Sheet/Told/Ask"] = ask, ["Sheet/Told/Play"] = play, ["Sheet/Secrets/Take"] = take }

--- How many are missing until they bring what. Secrets count when their levels are won.
local function ahead(aim, isSmall)
    local missing, words = aim.needs - aim.now, isSmall and "Eggs_Ahead" or "Eggs_Levels"
    return missing > 0 and texts.of(missing == 1 and words .. "_One" or words, { left = missing, gift = aim.name }) or ""
end

--- @param egg What was found.
--- @param coins What its owner gives for it; nil for what is shown afterwards, and for secrets.
--- @param aim What it counts towards; nil for nothing.
--- @param taken Called when the player has read what somebody says about it, with whether they have pressed the button for that.
function Lost:opened(egg, coins, aim, taken)
    self.taken, self.goesOn, self.answer = taken, false, nil
    self:show("Sheet/Thing/Coins", coins ~= nil)
    self:text("Sheet/Thing/Coins/Count", "+" .. (coins or 0))
    self:picture("Sheet/Thing/Picture", "egg_" .. egg.id)
    self:show("Sheet/Aim", aim ~= nil)
    if aim then aims.show(views.of(self:find("Sheet/Aim")), aim, MEANWHILE) end
    UIWindowExport.SetAnchoredPosition(self:find("Sheet/Thing"), aim and ASIDE or 0, 0)
    self:text("Sheet/Name", "Egg_" .. egg.id)
    local left = Eggs.left()        -- as the button in the garden says
    local hidden = texts.of(left == 0 and "Eggs_Last" or left == 1 and "Eggs_One" or "Eggs_Left", { left = left })
    local promise = aim and ahead(aim, egg.isSmall) or ""
    self:text("Sheet/Left", promise == "" and hidden or egg.isSmall and hidden .. "\n" .. promise or promise)
    local who, words = thanks(egg)
    if coins then self.answer = texts.of("Eggs_Returned", { name = who, coins = coins }) end
    self:text("Sheet/Take/Label", egg.isSmall and texts.of("Eggs_Return", { name = who }) or "Eggs_Play")
    guests.bring(self, "Host/Guest", who, words)
    host.stand(self, "Idle_head1")
    guests.speak(self, "Host/Guest", who)
end

--- What follows is there at once: whoever taps on finds no present over the next panel.
function Lost:closed()
    guests.leave()
    if self.answer then popups.remark(self.answer) end
    self.taken(self.goesOn)
end

Lost.clicks = { ["Sheet/Take"] = function(self)
    self.goesOn = true
    self:close()
end }

--- The camera would follow the main character; but the scene has something to show.
events.on("EasterEggsPlayCinematic", function()
    LuaGamePlayExport.ResetCameraInGarden()
    LuaGamePlayExport.DisableCameraInGarden()
end)

local coming        -- the level that the scene leads to, and what was found

local function offer()
    local level, egg = coming and coming.level, coming and coming.egg
    coming = nil
    if not level or SceneManagerExport.GetProcedureName() ~= "Garden" then return end
    if not egg then return start:open(level) end
    Lost:open(egg, nil, garden(), function(goesOn)
        if goesOn then start.play(level) end
    end)
end

--- Its story leads to its level: when the scene is over, the player hears what they have found. Later taps lead straight to the level.
events.on("EasterEggsEnterLevel", function(id, level)
    local isNew = GameCinematicExport.IsPlaying()
    coming = { level = level, egg = isNew and find(id) }
    if not isNew then offer() end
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
    hasSearched = true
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
    local found = find(id)
    if found and found.isFound then return end
    PlayerNotesExport.Set(FOUND, clock.today())
    hasSearched = false
    rest()
    local counts, gifts = {}, {}
    local aim = found and found.isSmall and three(1) or nil
    local prize
    if not (found and found.isSmall) then group, prize = prizes.of(group) end       -- small ones lead to pieces together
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
    local isThird = aim ~= nil and aims.isReached(aim)
    local function show() rewards.showItems(gifts, goOn, isThird and "Eggs_Three" or isSmall and "Eggs_Thanks" or "Eggs_Gift") end
    local function give(piece)
        gifts[#gifts + 1] = rewards.best(piece)
        LuaRewardExport.ReqLevelReward(piece, {}, true)
    end
    if not isSmall then         -- at once, before anything else opens by itself
        if prize then give(prize) end
        return show()
    end
    local coins = gifts[1].item_id == COINS and gifts[1].count or nil
    if coins then gifts = {} end
    if isThird then give(prizes.take()) end
    thankFor(found, coins, aim, #gifts == 0 and goOn or show)
end)

--- Whoever comes back from a hidden level goes on along the road.
places.entered(function(place)
    if place == "Garden" then LuaGamePlayExport.ResetGamePlayLevel() end
end)

return Eggs
