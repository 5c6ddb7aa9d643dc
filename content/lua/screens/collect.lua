-- The party: won levels bring pieces for it, stage after stage, and each stage pays. With the last thing on the table comes the big night. After that
-- the guests wish for what they have used up, again and again.
local activities = require "activities"
local clock = require "clock"
local dance = require "dance"
local flights = require "flights"
local guests = require "guests"
local layers = require "layers"
local level = require "level"
local loading = require "loading"
local map = require "map"
local nights = require "nights"
local panels = require "panels"
local popups = require "popups"
local purses = require "purses"
local rewards = require "rewards"
local sights = require "sights"
local start = require "start"
local story = require "story"
local texts = require "texts"

local PICTURES = {      -- of the pieces that stages want
    [50001] = "red", [50002] = "yellow", [50003] = "blue", [50004] = "green", [50005] = "pink",
    [50101] = "area", [50103] = "rainbow", [50104] = "plane", [50106] = "line_v", [50107] = "line_h",
}

local COINS = 1         -- their item
local BIG_NIGHT = 20    -- the stage with which the party has all that it can have
local AGAIN = { 1, 6, 16, 19, 20 }      -- what the stages after it bring anew: the things of these,
local LOOKS = 3         -- each time with another look out of so many: art/party/part_1_2.svg is the second one of the first
local CAKE, GLITTER = 1, 2       -- the things of these stages: what lies on the cake comes and goes with it
local FEASTS = { 5, 8, 12, 15, 18, BIG_NIGHT, BIG_NIGHT + 3, BIG_NIGHT + #AGAIN }      -- the stages with which there is a dance; their presents are great, and shown large from afar
local COLOUR = 18       -- pieces of a colour that a won level brings, clearly less than on the average: who hears of two wins doesn't need a third,
local MADE = { [50101] = 1.5, [50103] = 0.7, [50104] = 3, [50106] = 2.5 }     -- and of those that the player makes of them
local BEGAN = 8         -- the first level that brings something: see tables/TableSystemUnlock.txt
local SURE = 6          -- so many wins have to show how fast a player is before that counts for half,
local FASTEST, SLOWEST = 0.9, 1.15      -- and it never counts for more: better sooner than promised
local FAINT = 0.55      -- how much is seen of the shapes of what comes later
local BARE = 0.74       -- how large signs are beside pictures of furniture, which have air around them
local ARRIVES, CONFETTI = 10001, 10004      -- in tables/CommonEffectConfig.txt
local FIRST, CARRIED, FOLLOWS = 0.8, 1, 0.5         -- seconds until something new comes, on its way to the table, and until the next,
local ALL = 1.5         -- but no more for all of it: the player waits
local BEND = -0.3       -- of that way: upwards, clear of the words beside the table
local MOST = 12         -- pieces that fly to what they are for: they stand for all that levels have brought
local ADMIRED, SWELLS = 210, 0.5         -- how large something stands there while it grows, and the seconds until then
local FILLS = 1         -- seconds that the bar takes for what levels have brought
local TREAT, KEEPSAKE = 38051, 38100        -- what dancers get once a day, and the row before those of the great dances, by their stages: see tables/TableRewardGroup.txt
local KEEPSAKES = { 5, 8, 12, 15, 18, 20, 23, 25, 26, 27, 28, 29, 30, 31 }       -- and after these others, for who has had one already
local COPIES = 6        -- coins that fly for it
local TREATED = "Party_Treated"     -- a note of the player's: the day on which they last got the first,
local DANCED = "Party_Danced"       -- and the stage of the last great dance that they have danced to its end
local INVITED = "Party_Invited"     -- and those of all for which they were asked, until they have danced them: nobody is asked twice
local WAITING = "Party_Waiting"     -- and those of all that wait for them,
local PROMISED = "Party_Promised"   -- and that of the next one, with the wins until then that they were told
local SEEN = "Party_Seen"           -- a note of the player's: how many stages' things they have seen there,
local RENEWED = "Party_Renewed_"    -- and how often something was brought anew, by its number

local GUESTS = { "Olive", "Clover", "Willow", "Bruno", "Basil", "Hazel", "Finn", "Iris" }        -- who comes, one after the other
local IN_FRONT = { Finn = guests.WHOLE, Iris = guests.WHOLE }        -- who stands before the table, below the faces of the others
local EARLY = 3         -- of them are there from the beginning; for every second thing comes another one
local HELLOS = 3        -- things that each of them says to who taps on them, one after the other
local HURRY = 0.08      -- seconds from one to the next
local GREETS = 2.6      -- seconds in which a new guest is listened to before anybody has a wish
local SAID = { x = 0, top = -16, width = 704, height = 138 }        -- the place of the bubble,
local ASIDE, BELOW = { x = 60, top = -16, width = 584, height = 138 }, { x = 60, top = -488, width = 584, height = 112 }         -- the same for who stands far from it, and its place below all: there the speaker's own face is beside it
local SKY, GROUND = 196, -140       -- what reaches higher than this hangs where the bubble usually is, and what stands lower is where it is then
local STEP = 0.8        -- seconds of a step of those who are pleased because something is there at last. Nothing that is said hides it meanwhile
local STEPS = 2         -- so many
local CHEERS = 1.2      -- seconds in which somebody's arms are up
local ASKS = 7          -- seconds without a word, after which somebody asks the player to try something that is there;
local INVITES = 2       -- and from one hop of it to the next, until it is touched
local HOPS = 0.8        -- how small it is before it hops

local ANSWERS = {       -- of what is there to who touches it: what is heard, and what comes out of it. What somebody says to that stands in the texts ("Party_Touch_1")
    "Clink Hearts", nil, "LeafRustle Petals", "Chime Hearts", "LeafRustle Leaves", "Splash Splash", "Firework Rocket", "Bounce Hearts", "Whoosh Stars", "Chime Stars",
    "LeafRustle Petals", "Firework Rocket", "Harp Notes", "Creak Hearts", "Harp Stars", "Bounce Hearts", "Chime Stars", "Chime Stars", "Quack Notes", "Firework Rocket",
}

--- How many there are of a gift: a single thing needs no number.
local function amount(text) return text == "x1" and "" or (text:gsub("^x", "")) end

local collect = {}

--- Whoever has come from a won level goes on to the garden.
local Collect = panels.dialog { name = "Collect", back = function(self)
    self:close()
    loading.toGarden()
end }

--- All stages in their order, and how many of them are over: see LuaGamePlayExport.GetAllCollectDate. None for a player who has come to
--- one that only a newer version of the game knows.
local function stages()
    local all = { items = {}, finishTaskNumber = 0 }
    LuaGamePlayExport.GetAllCollectDate(all)
    return all.items, all.finishTaskNumber, all.DqCollectMessage
end

--- The last stage whose thing the player has seen on the table, and the one that was over last. After the last of all come those after the big night again.
local function latest()
    local all, finished = stages()
    local seen = tonumber(PlayerNotesExport.Get(SEEN, "0"))
    return seen, seen > finished and finished >= BIG_NIGHT and #all or finished
end

--- Whether something stands on the table that the player hasn't seen there.
local function isNew()
    local seen, last = latest()
    return seen < last
end

--- Whether the present of a stage waits.
local function canTake() return LuaGamePlayExport.CollectActiveOpen() and LuaGamePlayExport.CanGetCollectAward() end

--- What the player comes for: a present, or something new on the table, by the stage that has brought it.
local function hasNews()
    local _, finished = stages()
    return canTake() or isNew() and "stage " .. finished
end

--- What the party gets next: "Olive's cake".
function collect.wish()
    local _, finished = stages()
    return texts.of("Party_" .. finished + 1)
end

--- How far the party is after the level that was just won, as an aim of the panel "LevelWon"; nil when there is none, or when the level has brought nothing and a present waits already.
function collect.aim()
    local hasBrought = LuaGamePlayExport.ConvertBdSuccessTask()
    if not hasBrought and (not LuaGamePlayExport.CollectActiveOpen() or LuaGamePlayExport.CanGetCollectAward()) then return end
    local before, now = {}, {}
    LuaGamePlayExport.GetOldCollectData(before)
    LuaGamePlayExport.GetDqCollectData(now)
    if not now.progressText then return end      -- a newer version knows this one
    local count, needs = now.progressText:match("(%d+)/(%d+)")
    return { piece = PICTURES[now.CollectToolIcon], tool = now.CollectToolIcon, picture = now.CollectAwardIcon, name = rewards.phrase(now.AwardItem, now.AwardCount), amount = amount(now.AwardNumber), before = hasBrought and before.progress * needs or tonumber(count), now = tonumber(count), needs = tonumber(needs) }
end

--- Shows on an "interface/Wish" of the panel what the party gets next, and how much of it is there; nothing before the party has begun.
function collect.showWish(panel, path)
    local isOn, stage = LuaGamePlayExport.CollectActiveOpen(), {}
    panel:show(path, isOn)
    if not isOn then return end
    LuaGamePlayExport.GetDqCollectData(stage)
    panel:picture(path .. "/Sign", PICTURES[stage.CollectToolIcon])
    panel:text(path .. "/Stars", stage.progressText)
    panel:text(path .. "/Name", collect.wish())
    panel:text(path .. "/News", "")
end

--- Opens the party, unless the player is there.
function collect.come()
    if not Collect.isOpen then Collect:open() end
end

--- Opens it in the place of another dialog.
function collect.follow(dialog) dialog:giveWay(Collect) end

--- What the present stage pays: item_id and count. Nil when there is no party.
function collect.gift()
    if not LuaGamePlayExport.CollectActiveOpen() then return end
    local stage = {}
    LuaGamePlayExport.GetDqCollectData(stage)
    return stage.AwardItem and { item_id = stage.AwardItem, count = stage.AwardCount }
end

--- Stages that a note holds.
local function noted(note)
    local all = {}
    for stage in PlayerNotesExport.Get(note, ""):gmatch("%d+") do all[#all + 1] = tonumber(stage) end
    return all
end

local function indexOf(stages, wanted)
    for i, stage in ipairs(stages) do
        if stage == wanted then return i end
    end
end

--- A note holds a stage no more.
local function strike(note, stages, stage)
    local index = indexOf(stages, stage)
    if index then table.remove(stages, index) end
    PlayerNotesExport.Set(note, table.concat(stages, " "))
end

--- Takes what the full stage pays, and begins the next one. Returns it.
function collect.take()
    local gift, _, finished = collect.gift(), stages()
    strike(INVITED, noted(INVITED), finished + 1)       -- its dance may have waited since the last time
    LuaGamePlayExport.GetCollectAward()
    LuaGamePlayExport.GetAwardPassedID()
    LuaGamePlayExport.SetAwardPassedIDOnNotReset(0)
    LuaGamePlayExport.ResetCollectAwardLastNumber()
    activities.update()
    return gift
end

local owed            -- a chest that the party has given for a won level

--- Somebody who has won the party's present with a level finds it there, too, if it is still closed.
function collect.owe(gift) owed = rewards.isChest(gift.item_id) and gift or nil end

--- The guests hand over what they owe.
function Collect:give(goOn)
    local gift = owed
    owed = nil
    if not gift or LuaGamePlayExport.GetItemsCountWithID(gift.item_id) == 0 then return goOn() end
    rewards.showItems({ gift }, function() if self.isOpen then goOn() end end, texts.of("Collect_Gift"))
end

--- What so many of a piece are called: "strawberries".
function collect.name(piece, count)
    return texts.of((count == 1 and "Piece_" or "Piece_Several_") .. PICTURES[piece])
end

--- The stages of the dances that have come and that the player hasn't danced to the end, one after the other.
local function waiting()
    local seen, last = latest()
    local all = noted(WAITING)
    for _, stage in ipairs(FEASTS) do
        if seen < stage and stage <= last and not indexOf(all, stage) then all[#all + 1] = stage end
    end
    return all
end

--- The first of them for which nobody has asked them yet; nil for none.
local function dancing()
    local asked = noted(INVITED)
    for _, stage in ipairs(waiting()) do
        if not indexOf(asked, stage) then return stage end
    end
end

--- The dance to which the party leads: of those that wait the one for which the player was asked last, so that who has said no finds it again, or else the first;
--- where none waits, the last one that was danced; nil for none.
local function danced()
    local all, asked, _, last = waiting(), noted(INVITED), latest()
    for i = #asked, 1, -1 do
        if indexOf(all, asked[i]) then return asked[i] end
    end
    if all[1] then return all[1] end
    for i = #FEASTS, 1, -1 do
        if FEASTS[i] <= last then return math.max(FEASTS[i], tonumber(PlayerNotesExport.Get(DANCED, "0"))) end
    end
end

--- How many won levels bring what some stages want, about. Both ends may lie within one: 5.5 is where the sixth is half full.
local function winsFor(all, from, to)
    local count = 0
    for stage = math.floor(from) + 1, math.ceil(to) do
        local wanted = all[stage].needs * (math.min(stage, to) - math.max(stage - 1, from))
        count = count + math.ceil(wanted / (MADE[all[stage].piece] or COLOUR))     -- what a win brings too much is lost
    end
    return count
end

--- The same for all that is missing up to a stage, as fast as the player has been so far.
function Collect:winsTo(all, finished, last)
    local now = finished + self.now.progress
    local pace = (GameLevelExport.GetReachedIndex() - BEGAN + SURE) / (winsFor(all, 0, now) + SURE)
    return math.floor(winsFor(all, now, last) * math.max(FASTEST, math.min(pace, SLOWEST)) + 0.5)        -- two are two, also for who is slow
end

--- How many guests there are after so many stages.
local function invited(finished) return math.min(EARLY + math.floor(finished / 2), #GUESTS) end

--- The number of what a stage adds to the party, and its place.
local function thing(stage) return AGAIN[stage - BIG_NIGHT] or stage end
local function part(stage) return "Sheet/Party/Things/Part" .. thing(stage) end

--- The picture of a thing.
--- @param more How often it is brought anew until then.
local function look(number, more)
    local turn = (tonumber(PlayerNotesExport.Get(RENEWED .. number, "0")) + more) % LOOKS
    return "party/part_" .. number .. (turn > 0 and "_" .. turn + 1 or "")
end

--- The same for what a stage brings next.
local function nextLook(stage) return look(thing(stage), stage > BIG_NIGHT and 1 or 0) end

local function seat(guest) return "Sheet/Party/Things/" .. guest end

function Collect:loaded()
    self.purse, self.hopped = purses.of(self), 0
    self.missing = {}       -- the stages of those things of which only the shape is seen, by the things' numbers
    for _, guest in ipairs(GUESTS) do
        local said = 0
        self:listen(seat(guest) .. "/Touch", "OnClick", function()
            said = said % HELLOS + 1
            self:answer(guest, "Party_Hello_" .. guest .. (said == 1 and "" or "_" .. said))
        end)
    end
    for number = 1, BIG_NIGHT do
        self:listen(part(number) .. "/Touch", "OnClick", function() self:touch(number) end)
    end
    self:listen("Sheet/Now/Gift", "OnClick", function() popups.tip(self:find("Sheet/Now/Gift"), rewards.phrase(self.now.AwardItem, self.now.AwardCount)) end)
end

--- Somebody answers a tap.
--- @param stage That of the thing which was tapped; nil when it was somebody.
function Collect:answer(guest, words, stage)
    self.isGreeted = true
    self:text("Sheet/Party/Bubble/Words", words)
    self:speak(guest, stage)
end

--- What is there can be tried. Of what isn't, one hears the name.
function Collect:touch(number)
    local missing = self.missing[number]
    if missing then return popups.tip(self:find(part(number)), "Party_" .. missing) end
    local sound, effect = ANSWERS[number]:match("(%a+) (%a+)")
    self:hop(number)
    if number == self.asked then self:praise() end
    SoundEngineAudioServiceExport.Play(sound)
    UIEffectExport.PlayByID(self:find(part(number)), sights.effects[effect], 0, false, "")
    local guest, words = story.said("Party_Touch_" .. number)
    if self.here[guest] then self:answer(guest, words, number) end
end

function Collect:hop(number) self:swell(number, HOPS, 1) end

--- Somebody asks the player to try one thing after the other. It shines and hops until it is touched.
function Collect:invite()
    if self.isAtDance or self.isAdmired or layers.front("back") ~= self then return end
    if clock.now > self.heard + ASKS then self:askFor(self:nextThing()) end
    if self.asked then self:hop(self.asked) end
end

--- The next one that is there and answers, as does whoever asks for it; nil for none.
function Collect:nextThing()
    for _ = 1, BIG_NIGHT do
        self.hopped = self.hopped % BIG_NIGHT + 1
        if ANSWERS[self.hopped] and not self.missing[self.hopped] and self.here[story.said("Party_Try_" .. self.hopped)] then return self.hopped end
    end
end

--- @param number That of the thing; nil when nothing is asked for any more.
function Collect:askFor(number)
    if self.asked then self:glint(part(self.asked), false) end
    self.asked = number
    if not number then return end
    self:glint(part(number), true)
    local guest, words = story.said("Party_Try_" .. number)
    self:text("Sheet/Party/Bubble/Words", words)
    self:speak(guest, number)
end

--- The player has done what was asked for, and all are pleased.
function Collect:praise()
    self:askFor()
    self:cheer()
    self:lighten()
end

function Collect:opened()
    self.heard = clock.now
    self.inviting = clock.every(INVITES, function() self:invite() end)
    self.purse:open()
    self.isAtDance = false
    self.here = {}
    for _, guest in ipairs(GUESTS) do UITweenScaleExport.ResetToBeginning(self:find(seat(guest))) end
    self:refresh()
end

--- @param hasDanced The player comes from a dance: for another one they are asked next time.
function Collect:refresh(hasDanced)
    local all, finished, message = stages()
    local known, last = latest()
    self.isAdmired, self.hasDanced = known < last, false
    self.follows = math.min(FOLLOWS, ALL / math.max(last - known, 1))
    self.isNight = self.isAdmired and thing(last) == BIG_NIGHT
    self.next, self.now = finished + 1, {}
    LuaGamePlayExport.GetDqCollectData(self.now)
    self.isGreeted = false
    self.speaker, self.words = story.said(message .. (self.now.progress >= 0.5 and "_Half" or ""))
    self:text("Sheet/Party/Bubble/Words", self.words)
    self:hush()
    self:count(finished)
    local asked = not hasDanced and not canTake() and dancing()       -- who has a present to take isn't asked before
    self:promise(all, finished, asked)
    self:welcome(known, last)
    self:lay(known, last)
    self:offer()
    self:feast(asked, function()
        if not self.isOpen then return end
        self:promise(all, finished)
        self:offer()
        self.laying = clock.after(FIRST, function() self:bring(known + 1, last) end)
    end)
end

--- Whether the player has danced in a stage's night to its end. After the big night the same nights come again.
local function hasDanced(stage)
    return not indexOf(waiting(), stage) and PlayerNotesExport.Get(DANCED, "") == tostring(stage)
end

--- The keepsake of a night, as the row that holds it. Where the player has had the piece, perhaps because they have merged others, it is the next one that is new to them.
local function keepsakeOf(stage)
    local own = indexOf(KEEPSAKES, stage)
    for i = own, own + #KEEPSAKES - 1 do
        local row = KEEPSAKE + KEEPSAKES[(i - 1) % #KEEPSAKES + 1]
        if not LuaGamePlayExport.HasHadFurniture(rewards.best(row).item_id) then return row end
    end
    return KEEPSAKE + stage
end

--- What the guests have for who dances in a stage's night, as rewards.of has it, and the reward group that holds it. Each great dance has a keepsake, and dancing again brings coins once a day; nil for nothing.
local function treatFor(stage)
    if hasDanced(stage) and PlayerNotesExport.Get(TREATED, "") == clock.today() then return end
    local group = hasDanced(stage) and TREAT or keepsakeOf(stage)
    local gift = rewards.best(group)
    return rewards.of(gift.item_id, gift.count), group
end

--- One button takes a present, if there is one, and else leads to the levels; the other one leads to a dance.
function Collect:offer()
    self:text("Sheet/Take/Label", canTake() and "Collect_Take" or level.areAllWon() and "Hall_Levels" or "Level_Play")
    self:glint("Sheet/Take", canTake())
    local stage = danced()
    local treat = stage and treatFor(stage)
    self:text("Sheet/Dance/Label", stage and hasDanced(stage) and "Collect_Dance_Again" or "Collect_Dance")        -- no name: above it stands that of the next one
    self:picture("Sheet/Dance/Night", nights[stage or FEASTS[1]].picture)
    self:show("Sheet/Dance/Night", not treat)
    self:show("Sheet/Dance/Treat", treat and true or false)
    self:glint("Sheet/Dance", treat and true or false)
    if not treat then return end
    self:picture("Sheet/Dance/Treat/Icon", treat.picture)
    self:text("Sheet/Dance/Treat/Count", (treat.count == "" and "" or "+") .. treat.count)
end

--- What the present stage has. The bar goes on from where the player last saw it.
function Collect:count(finished)
    self:text("Sheet/Heading/Title", finished < BIG_NIGHT and texts.of("Collect_Title_Of", { done = finished, all = BIG_NIGHT }) or "Collect_Title")
    self:picture("Sheet/Now/Piece", PICTURES[self.now.CollectToolIcon] or "icon_party")
    self:text("Sheet/Now/Words/Done/Text", self.now.progress < 1 and self.now.progressText or "Collect_Full")
    local piece = self.now.CollectToolIcon
    self:text("Sheet/Now/Words/Name", collect.wish())
    self:text("Sheet/Now/Words/Way", self.now.progress >= 1 and "Collect_Take_It" or MADE[piece] and "Collect_Make_" .. PICTURES[piece] or "Collect_Make")
    self:picture("Sheet/Now/Gift/Icon", self.now.CollectAwardIcon)
    self:text("Sheet/Now/Gift/Count", amount(self.now.AwardNumber))
    local last, bar = LuaGamePlayExport.GetLastCollectPlayerData(), self:find("Sheet/Now/Words/Done")
    self.before = last.finished == finished and last.progress or 0
    UITweenSliderExport.Reset(bar, FILLS, self.before, self.now.progress)
    UITweenSliderExport.Play(bar, true, true)
    last.finished, last.progress = finished, self.now.progress
end

--- The stage with the next great present, or the last one.
local function feast(finished)
    local next = 1
    while FEASTS[next] <= finished and FEASTS[next + 1] do next = next + 1 end
    return FEASTS[next]
end

--- About how many wins it is to a dance: whoever was told that never hears of more.
function Collect:winsToDance(all, finished, stage)
    local count = self:winsTo(all, finished, stage)
    local promised, least = PlayerNotesExport.Get(PROMISED, ""):match("(%d+) (%d+)")
    if promised == tostring(stage) and count > 0 then count = math.max(1, math.min(count, tonumber(least))) end
    PlayerNotesExport.Set(PROMISED, stage .. " " .. count)
    return count
end

--- Large the great present that comes with the next dance, and how far it is to that, and to the present before it: a near one is told in words. A dance that
--- waits is the next one, with what the guests have for it: it is the one to which the button leads.
--- @param asked The one for which the player is about to be asked.
function Collect:promise(all, finished, asked)
    local great, next = feast(finished), self:winsTo(all, finished, finished + 1)
    local isNear = (next == 1 or next == 2) and not MADE[self.now.CollectToolIcon]
    if isNear then self:text("Sheet/Now/Words/Way", "Collect_Near_" .. next) end
    self:text("Sheet/Now/Wins", (next == 0 or isNear or great == finished + 1) and "" or texts.of(next == 1 and "Collect_Win" or "Collect_Wins", { count = next }))
    local ready = asked or #waiting() > 0 and danced()
    if ready then
        PlayerNotesExport.Set(PROMISED, "")
        return self:herald(ready, "Collect_Soon_Now", (treatFor(ready)))
    end
    local count = self:winsToDance(all, finished, great)
    self:herald(great, count == 0 and "Collect_Take_It" or texts.of(count == 1 and "Collect_Soon_Next" or "Collect_Soon", { less = count - 1, count = count }), { item = all[great].AwardItem, number = all[great].AwardCount })
end

function Collect:herald(stage, soon, gift)
    self:text("Sheet/Later/Feast", "Party_Dance_" .. stage)
    self:text("Sheet/Later/Soon", soon)
    self:picture("Sheet/Later/Crown/Prize/Icon", LuaGamePlayExport.GetItemPicture(gift.item))
    local size = LuaGamePlayExport.IsFurniture(gift.item) and 1 or BARE
    UIWindowExport.SetLocalScale(self:find("Sheet/Later/Crown/Prize"), size, size, 1)
    self:text("Sheet/Later/Crown/Name", rewards.phrase(gift.item, gift.number))
end

--- Lets those come to the table who aren't there yet. Whom the player hasn't met there comes after what is new on it, and with what levels have
--- brought for the next thing comes another one each time.
function Collect:welcome(known, last)
    local late = 0
    self.newcomer = invited(last) > invited(known) and GUESTS[invited(last)] or nil
    local turn = level.next() % invited(known)
    self.bringer = GUESTS[turn + 1] ~= self.speaker and GUESTS[turn + 1] or GUESTS[(turn + 1) % invited(known) + 1]
    for i = 1, invited(last) do
        local guest = GUESTS[i]
        local isLate = guest == self.newcomer or guest == self.bringer and not self.isAdmired and self.now.progress > self.before
        if not self.here[guest] and not isLate then
            self.here[guest], late = true, late + 1
            clock.after(HURRY * late, function() self:sit(guest) end)
        end
    end
end

function Collect:sit(guest)
    self:pose(guest, "Idle")
    UITweenScaleExport.Play(self:find(seat(guest)), true, true)
end

--- A new guest has the first word, before anybody wishes for the next stage.
function Collect:meet()
    local guest = self.newcomer
    self.newcomer = nil
    self:hear(guest, "Party_Hello_" .. guest, self.wish)
end

--- Somebody says something, and comes to the table for it if they aren't there.
--- @param stage That of the thing which it is about; nil for none.
function Collect:hear(guest, words, goOn, stage)
    if not self.here[guest] then
        self.here[guest] = true
        self:sit(guest)
        UIEffectExport.PlayByID(self:find(seat(guest)), ARRIVES, 0, false, "")
        SoundEngineAudioServiceExport.Play("Reward")
    end
    self:text("Sheet/Party/Bubble/Words", words)
    self:speak(guest, stage)
    self.laying = clock.after(GREETS, function()
        if not self.isGreeted then self:text("Sheet/Party/Bubble/Words", self.words) end
        goOn(self)
    end)
end

function Collect:pose(guest, animation)
    if self.isOpen and not dance:isSeen() then guests.pose(self:find(seat(guest) .. "/Figure"), guest, animation, IN_FRONT[guest]) end
end

--- Everybody who is there is pleased.
function Collect:cheer()
    for guest in pairs(self.here) do UITweenScaleExport.Play(self:find(seat(guest) .. "/Figure"), true, true) end
end

--- It gets light behind them, and petals fly.
function Collect:lighten()
    local light = self:find("Sheet/Party/Light")
    UITweenAlphaExport.Play(light, true, true)
    UIEffectExport.PlayByID(light, CONFETTI, 0, false, "")
end

--- Something is there at last, and all arms go up.
function Collect:celebrate()
    self:lighten()
    SoundEngineAudioServiceExport.Play("Restored")
    for guest in pairs(self.here) do self:pose(guest, "Happy") end
    self:leap(STEPS)
end

function Collect:leap(times)
    self.leaping = clock.after(STEP, function()
        if times > 0 then
            self:cheer()
            return self:leap(times - 1)
        end
        for guest in pairs(self.here) do self:pose(guest, "Idle") end
    end)
end

local comesToDance      -- the dance for which the player has said in the garden already that they come

--- Somebody asks the player for a dance, each time somebody else.
local function ask(stage, yes, no)
    local speaker, words = story.said("Party_Dance_Ask_" .. stage)
    PlayerNotesExport.Set(INVITED, PlayerNotesExport.Get(INVITED, "") .. " " .. stage)
    local night, toys = nights[stage], {}
    for i, place in ipairs(night.asks or nights.air) do
        toys[i] = { picture = night.trick.toys[(i - 1) % #night.trick.toys + 1], x = place[1], y = place[2], turn = place[3] }
    end
    popups.ask("Party_Dance_" .. stage, words, yes, no, false, night.picture, speaker, toys)
end

--- With a great present there is a dance, before anything else: whoever wants to dance waits for nothing. Then they go on.
--- @param stage The one for which the player is to be asked; nil or false for none.
function Collect:feast(stage, goOn)
    if comesToDance then return self:dance(comesToDance, goOn) end
    if not stage then return goOn() end
    ask(stage, function() self:dance(stage, goOn) end, goOn)
end

--- @param feast The stage whose night it is.
function Collect:dance(feast, goOn)
    comesToDance = nil
    self:hush()
    clock.cancel(self.leaping)
    local _, last = latest()
    self.isAtDance = true
    local treat, group = treatFor(feast)
    local party = { things = math.min(last, BIG_NIGHT), look = function(number) return look(number, 0) end, people = GUESTS, guests = invited(last), feast = feast, isAgain = hasDanced(feast), treat = treat }
    function party.pay()
        strike(WAITING, waiting(), feast)
        strike(INVITED, noted(INVITED), feast)
        PlayerNotesExport.Set(party.isAgain and TREATED or DANCED, party.isAgain and clock.today() or tostring(feast))
        LuaRewardExport.ReqLevelReward(group, {}, true)
        if treat.item == COINS then self.purse:open { Coins = treat.number } end
    end
    function party.after(isTreated, isSeen)
        if not self.isOpen then return end
        self.isAtDance, self.hasDanced = false, true
        for guest in pairs(self.here) do self:pose(guest, "Idle") end
        if isTreated then self:offer() end
        if not isTreated then return goOn() end
        if treat.item == COINS then return self:treat(treat.number, goOn) end
        if isSeen then return goOn() end
        rewards.show({ rewards.of(treat.item, treat.number) }, function(_, isLeaving)        -- they have left before it was handed over
            if self.isOpen and not isLeaving then goOn() end
        end, texts.of("Party_Dance_" .. feast))
    end
    dance:loadThen(function()
        if self.isOpen then dance:open(party) end
    end)
end

--- The coins that the guests have handed over fly to the purse.
function Collect:treat(coins, goOn)
    flights.send(self:find("Sheet/Flying"), self:find("Sheet/Party"), self.purse:icon("Coins"), COPIES, function(landed)
        self.purse:take("Coins", coins / COPIES)
        if landed == COPIES then goOn() end
    end, "coin")
end

--- Whoever wished for it says thank you, unless somebody new has the word.
function Collect:thank(stage, goOn)
    if self.newcomer then return goOn() end
    local speaker, words = story.said("Party_Thanks_" .. stage)
    self:text("Sheet/Party/Bubble/Words", words)
    self:speak(speaker, stage)
    self.laying = clock.after(GREETS, goOn)
end

--- What somebody has just said isn't seen any more.
function Collect:hush()
    clock.cancel(self.said)
    UITweenAlphaExport.ResetToBeginning(self:find("Sheet/Party/Bubble"))
end

--- Whether what came last stands where the lower bubble would hide it.
function Collect:isNewestLow()
    return self.next > 1 and UIWindowExport.GetAnchoredPosY(self:find(part(self.next - 1))) < GROUND
end

--- Somebody at the table throws up their arms and says what stands in the bubble, which leaves free what it is about and what is new.
--- @param stage That of this thing; nil for none.
function Collect:speak(guest, stage)
    clock.cancel(self.said)
    self.said, self.heard = guests.say(self, "Sheet/Party", seat(guest), guest), clock.now
    local thing, bubble = stage and self:find(part(stage)), self:find("Sheet/Party/Bubble")
    local isHigh = thing and UIWindowExport.GetAnchoredPosY(thing) + UIWindowExport.GetHeight(thing) / 2 > SKY
    local isBelow = isHigh and not self:isNewestLow()
    local isAside = isBelow or IN_FRONT[guest] ~= nil
    local place = isBelow and BELOW or isAside and ASIDE or SAID
    UIWindowExport.SetAnchoredPosition(bubble, place.x, place.top)
    UIWindowExport.SetWidth(bubble, place.width)
    UIWindowExport.SetHeight(bubble, place.height)
    self:show("Sheet/Party/Bubble/Tail", not isAside)
    self:show("Sheet/Party/Bubble/Face", isAside)
    self:picture("Sheet/Party/Bubble/Face/Picture", guests.face(guest))
    self:pose(guest, "Happy")
    clock.after(CHEERS, function() self:pose(guest, "Idle") end)
end

--- What levels have won for the party stands on the table and around it. Of all that is still to come one sees the shape, faint where it
--- takes long, and of what comes next also how much of it is won.
function Collect:lay(known, last)
    flights.stop(self:find("Sheet/Flying"))
    for stage = 1, BIG_NIGHT do
        self:shape(stage, stage > known)
        UIWindowExport.SetLocalScale(self:find(part(stage)), 1, 1, 1)
        UIImageExport.SetImageColor(self:find(part(stage)), 1, 1, 1, stage <= self.next and 1 or FAINT)
    end
    for stage = math.max(known, BIG_NIGHT) + 1, last do
        local note = RENEWED .. thing(stage)
        PlayerNotesExport.Set(note, tostring(tonumber(PlayerNotesExport.Get(note, "0")) + 1))
        self:shape(stage, true)
    end
    for _, number in ipairs(AGAIN) do self:picture(part(number), look(number, 0)) end
    if self.full then self:show(part(self.full) .. "/Won", self.full > known) end
    self:show("Sheet/Party/Things/Next", false)
    if not self.isNight then self:expect() end      -- else all of it is there for once
    PlayerNotesExport.Set(WAITING, table.concat(waiting(), " "))
    PlayerNotesExport.Set(SEEN, tostring(self.next - 1))
    clock.cancel(self.laying)
    self:show("Sheet/Carried", false)
end

--- Shows something as it is, or only its shape.
function Collect:shape(stage, isShape)
    local shade = isShape and UIImageExport.EnableOneSingleColor or UIImageExport.DisableOneSingleColor
    shade(self:find(part(stage)))
    self.missing[thing(stage)] = isShape and stage or nil
    self:show(part(stage) .. "/Won", false)
    if thing(stage) == CAKE then self:show(part(GLITTER), not isShape) end
end

--- Lets the shape of what comes next glow.
function Collect:expect()
    local shape = self:find(part(self.next))
    self:show("Sheet/Party/Things/Next", true)
    UIWindowExport.SetAnchoredPosition(self:find("Sheet/Party/Things/Next"), UIWindowExport.GetAnchoredPosX(shape), UIWindowExport.GetAnchoredPosY(shape))
    self:shape(self.next, true)
    self:show(part(self.next) .. "/Won", true)
    for _, shown in ipairs { "", "/Won" } do self:picture(part(self.next) .. shown, nextLook(self.next)) end
    self:fill(self.next, self.before)
end

function Collect:fill(stage, amount)
    UIImageExport.SetFillAmount(self:find(part(stage) .. "/Won"), amount)
end

--- Lets one new thing after another appear; the newest is carried to its place, unless the player has seen it grow there or at the dance. Then all celebrate it.
function Collect:bring(stage, last)
    if stage > last then
        activities.update()
        local function give()
            self:give(function()
                if self.isAdmired then self:thank(last, function() self:goOn() end) else self:wish() end
            end)
        end
        if not self.isAdmired or self.hasDanced then return give() end         -- whoever has danced has celebrated it
        self:celebrate()
        self.laying = clock.after((STEPS + 1) * STEP, give)
        return
    end
    if stage < last or stage == self.full or self.hasDanced then return self:place(stage, last) end
    local carried, from, to = self:find("Sheet/Carried"), self:find("Sheet/Now/Piece"), self:find(part(stage))
    self:picture("Sheet/Carried", look(thing(stage), 0))
    UIWindowExport.SetWidth(carried, UIWindowExport.GetWidth(to))
    UIWindowExport.SetHeight(carried, UIWindowExport.GetHeight(to))
    UITweenBezierExport.SetStart(carried, UIWindowExport.GetWorldPosX(from), UIWindowExport.GetWorldPosY(from), UIWindowExport.GetWorldPosZ(from))
    UITweenBezierExport.SetEnd(carried, UIWindowExport.GetWorldPosX(to), UIWindowExport.GetWorldPosY(to), UIWindowExport.GetWorldPosZ(to))
    UITweenBezierExport.CreateMiddle(carried, BEND, 0)
    self:show("Sheet/Carried", true)
    UITweenBezierExport.Play(carried, true, true)
    UITweenScaleExport.Play(carried, true, true)
    self.laying = clock.after(CARRIED, function() self:place(stage, last) end)
end

--- After all that there is a new guest, or a new wish.
function Collect:goOn()
    if not self.isOpen then return end
    self.isAdmired = false
    local all, finished = stages()
    self:promise(all, finished)
    self:offer()
    self:expect()       -- what was laid anew on the way may be what comes next
    self:text("Sheet/Party/Bubble/Words", self.words)
    if self.newcomer then self:meet() else self:wish() end
end

--- Somebody brings what levels have won for the next thing since the player last looked. Then another one says what it is.
function Collect:wish()
    local count = math.floor((self.now.progress - self.before) * stages()[self.next].needs + 0.5)
    if count <= 0 then return self:ask() end
    self:grow(self.next, count)
    self:hear(self.bringer, texts.of("Party_Brings_" .. self.bringer, { pieces = count .. " " .. collect.name(self.now.CollectToolIcon, count) }), self.ask, self.next)
end

function Collect:ask()
    if not self.isGreeted then self:speak(self.speaker, self.next) end     -- else the player listens to somebody else
end

--- It is there, and everybody is pleased.
function Collect:place(stage, last)
    self:show("Sheet/Carried", false)
    self:shape(stage, false)
    if stage == self.full then self.full = nil end
    self:swell(stage, 0, 1)
    UIEffectExport.PlayByID(self:find(part(stage)), ARRIVES, 0, false, "")
    SoundEngineAudioServiceExport.Play("Collect")
    self:cheer()
    self.laying = clock.after(stage < last and self.follows or 0, function() self:bring(stage + 1, last) end)
end

--- So many pieces fly to what they are for, and fill its shape. Small things are seen large meanwhile.
function Collect:grow(stage, count)
    local before, more, copies = self.before, self.now.progress - self.before, math.min(count, MOST)
    local shape, size = self:find(part(stage)), self:largest(stage)
    self.before = self.now.progress
    self:swell(stage, 1, size)
    flights.send(self:find("Sheet/Flying"), self:find("Sheet/Now/Piece"), shape, copies, function(landed)
        self:fill(stage, before + more * landed / copies)
        SoundEngineAudioServiceExport.Play("Gather")
        if landed < copies then return end
        self.full = self.now.progress >= 1 and stage or nil
        UIEffectExport.PlayByID(shape, ARRIVES, 0, false, "")
        self:cheer()
        clock.after(STEP, function() self:swell(stage, size, 1) end)
    end, PICTURES[self.now.CollectToolIcon])
end

--- How large something can be seen at its place within the picture.
function Collect:largest(stage)
    local shape, picture = self:find(part(stage)), self:find("Sheet/Party/Things")
    local width, height = UIWindowExport.GetWidth(shape), UIWindowExport.GetHeight(shape)
    local across = UIWindowExport.GetWidth(picture) - 2 * math.abs(UIWindowExport.GetAnchoredPosX(shape))
    local up = UIWindowExport.GetHeight(picture) - 2 * math.abs(UIWindowExport.GetAnchoredPosY(shape))
    return math.max(1, math.min(ADMIRED / math.max(width, height), across / width, up / height))
end

function Collect:swell(stage, from, to)
    UITweenScaleExport.Reset(self:find(part(stage)), SWELLS, from, from, 1, to, to, 1)
    UITweenScaleExport.Play(self:find(part(stage)), true, true)
end

function Collect:closed()
    comesToDance = false
    clock.cancel(self.inviting)
    self:askFor()
    clock.cancel(self.laying)
    clock.cancel(self.said)
    clock.cancel(self.leaping)
    flights.stop(self:find("Sheet/Flying"))
    guests.leave()
end

Collect.clicks = {}

--- Who has learned the first steps dances the last of the great dances again whenever they like.
Collect.clicks["Sheet/Dance"] = function(self)
    local stage = danced()
    if self.isAtDance then return end
    if not stage then return popups.tip(self:find("Sheet/Dance"), texts.of("Party_Dance_Later", { dance = texts.of("Party_Dance_" .. FEASTS[1]) })) end
    clock.cancel(self.laying)
    self:dance(stage, function() self:refresh(true) end)      -- the dance may have cut short what was going on at the table
end

--- Goes where more pieces are.
function Collect:play()
    if not self.isOpen then return end
    if not level.areAllWon() then return self:giveWay(start, level.next()) end
    self:close()
    map:come()
end

--- Takes the gift, or goes on.
Collect.clicks["Sheet/Take"] = function(self)
    if self.isAtDance then return end
    if not canTake() then
        clock.cancel(self.laying)
        return self:play()
    end
    local gift = collect.take()
    local coins = gift.item_id == COINS and gift.count or 0
    self.purse:open { Coins = coins }
    rewards.showItems({ gift }, function()
        if coins > 0 then self.purse:take("Coins", coins) end
        self:refresh()
    end, texts.of("Collect_Gift"), "chest_present_pink")
end

activities.add(activities.COLLECTING, {
    open = function() collect.come() end,
    isThere = function()
        local all = stages()
        return #all > 0 and LuaGamePlayExport.CollectActiveOpen()
    end,
    hasNews = hasNews,
    calls = function()          -- for a dance all wait for who went to the garden first; what is only new waits behind its dot
        return canTake() and "present " .. select(2, stages()) or dancing() and "dance " .. dancing()
    end,
    invite = function(open)
        local stage = not canTake() and not Collect.isOpen and dancing()
        if not stage then return open() end
        ask(stage, function()
            comesToDance = stage
            open()
        end, function() end)
    end,
    progress = function()
        if not LuaGamePlayExport.CollectActiveOpen() then return "" end
        local stage = {}
        LuaGamePlayExport.GetDqCollectData(stage)
        return stage.progressText
    end,
})

return collect
