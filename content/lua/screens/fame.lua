-- How well known the player's home is: the panel, and what people bring for each new level.
local activities = require "activities"
local aims = require "aims"
local clock = require "clock"
local events = require "events"
local fans = require "fans"
local finery = require "finery"
local guests = require "guests"
local layers = require "layers"
local levels = require "level"
local loading = require "loading"
local mending = require "mending"
local news = require "news"
local packs = require "packs"
local panels = require "panels"
local places = require "places"
local popups = require "popups"
local rewards = require "rewards"
local start = require "start"
local texts = require "texts"
local views = require "views"

local SOON = 0.4        -- seconds in which the player sees where he is
local PATIENT = 12      -- seconds that somebody with a present waits while others have news: the player may not listen
local FREE = { Hall = 3, Home = 2 }       -- panels of places in which a present may appear, and the seconds in which the player looks around there first

-- Who has come with which level of fame. With the others comes something of which the panel has the picture. When all neighbours are there, they bring what stays in it.
local CAME = { "Pip", "Willow", "Basil", "Bruno", "Hazel", "Otto", "Olive", "Iris", [13] = "Mona",
    [19] = "Willow", [20] = "Otto", [21] = "Mona", [22] = "Olive", [23] = "Pip", [24] = "Iris", [25] = "Basil", [26] = "Bruno", [27] = "Otto", [28] = "Hazel", [29] = "Willow", [30] = "Bruno" }
local MEETS = { [9] = "Wanda", [10] = "Sam", [11] = "Gus", [12] = "Pip", [14] = "Tom", [15] = "Tilda", [16] = "Suvi", [17] = "Ylva", [18] = "Fritz" }       -- and who stands before the home since then, and says so with the present
local NEIGHBOURS = 8    -- the first levels, which bring somebody each
local MET = 18          -- the last level that may bring somebody new; with each later one somebody brings something more for the picture

local GATE = { 4, 8, 1, 7, 10, 2, 6, 3, 9, 5 }      -- the places there from the left, each with its turn: those who stand side by side have different faces
local WISHES = 3        -- ways to wish for something
local WAYS = 3          -- things among which the player chooses what brings the next fans
local PRAISES = 5       -- what each neighbour says about the player
local FACES = 5         -- pictures of fans, one beside the other
local LEAST = 3         -- fans who are there in any case
local CLOUD = 120       -- as many as are seen flying to the home, a heart for every five: more would hide the garden
local CHATS = 6         -- seconds without a word, until the next one at the gate speaks up
local APART = 76        -- from one place there to the next
local HURRY, FOLLOWS, GATHERS = 0.06, 0.6, 0.16      -- seconds from one to the next: those whom the player knows, new ones, and fans at the gate
local MOST = 3          -- new ones who come one by one: for more the player would have to wait
local AT_HOME = 6       -- the level from which on there is a home that somebody could want to see
local WISHED = 2.5      -- seconds after the fans of won levels, until one of them has a wish
local SEEN = 1.5        -- seconds for which a present stays in any case
local SIZES, UP = { 1.9, 1.45, 1 }, 60         -- how large one present is, and each of several that have room side by side, and how high they stand
local BELOW = -820       -- how high the button below who brings it stands
local ASIDE = 225           -- how far it makes room for a second one
local AHEAD = 4         -- presents that are shown below the next one
local CROWD = { -330, 330, -470, 470, -620, 620, -780, 780, -930, 930, -1090, 1090 }       -- where new fans stand at the lower edge; high windows show the first
local BESIDE_BUTTONS = 500     -- from the middle: in wide windows those nearer to it would stand behind the buttons
local ARRIVES, CONFETTI = 10001, 10004      -- in tables/CommonEffectConfig.txt
local SEEN_LEVEL, SEEN_FANS = "KnownFor", "KnownBy"       -- notes of the player's: how far their fame was when they last looked,
local WAITING = "Fame_Waiting"      -- the same: presents that they have got and not seen yet
local TOLD = "Fame_Told"    -- the same: what fans have come for since then, the latest first,
local MOST_TOLD, READ = 2, 7        -- of which so many are told, for so many seconds
local PIECE = "CameFor"     -- and for which furniture somebody came, with the level

local greeted          -- the level with which somebody has just brought a present, and said what there is to say first

local Fame = panels.dialog { name = "Fame" }

--- Opens it for whoever wants to see it, after the presents that wait. By the time that all have come, the player's bag is known, out of which somebody wishes to see something.
function Fame.enter()
    HomeExport.GetBagItemInfoReq(0, 0)
    Fame:loadThen(function() Fame.celebrate(function() Fame:open() end) end)
end
local Tip = panels.dialog { name = "FameTip", sound = "Whoosh", back = function(self)
    if clock.now > self.since + SEEN then self:take() end       -- else Escape was meant for what was there before
end }

--- The level with whose place in the picture somebody speaks: who has come before keeps that one.
local function seat(level)
    if level <= MET then return level end
    for first = 1, MET do
        if CAME[first] == CAME[level] then return first end
    end
end

local function place(level) return "Sheet/Yard/Came/Level" .. level end

local function seen(note) return tonumber(PlayerNotesExport.Get(note, "0")) end

--- What is told of a level of fame, out of PopularityExport.GetPopularityPanelData, which has the last one first.
local function levelOf(fame, level) return fame.popularityItem[#fame.popularityItem + 1 - level] end

local presents = {}     -- that nobody has handed over yet, or that the player looks at: they own them, and a note keeps them until they have been looked at

--- Whether the player will see only later what they have got for a level.
local function isWrapped(level)
    for _, gift in ipairs(presents) do
        if gift.level == level then return true end
    end
    return false
end

--- What somebody is about to hand over, as the home's sign shows it until then: the level and its picture; nil when nobody is there with anything.
function Fame.arrived()
    local gift = presents[1]
    return gift and { level = gift.level, picture = LuaGamePlayExport.GetItemPicture(gift.items[1].itemid) }
end

--- What people bring for a level: its picture, its name and the item. With the first one come only fans.
local function presentOf(fame, level)
    local gift = levelOf(fame, level).icon[1]
    if not gift then return "fans", "", 0 end
    return gift.icon, rewards.phrase(gift.itemid, gift.num), gift.itemid
end

--- What people bring for the next level of fame, as an aim (see aims.lua); nil when nobody is more famous, or it is on its way.
--- Fans are counted from the last present on.
function Fame.aim()
    local fame = {}
    PopularityExport.GetPopularityPanelData(fame)
    if fame.nextLV <= 0 then return end
    local needs = math.floor(fame.nextLV / (1 - fame.progress) + 0.5)
    if fame.progress < 0 then needs = tonumber(fame.nextValue:match("/(%d+)")) end       -- levels have become harder to reach since: all fans count
    local picture, name, item = presentOf(fame, fame.levelText + 1)
    return { piece = "fans", picture = picture, item = item, name = name, amount = "", before = needs - fame.nextLV, now = needs - fame.nextLV, needs = needs }
end

function Fame:loaded()
    local fame = {}
    PopularityExport.GetPopularityPanelData(fame)
    self.places = #fame.popularityItem
    for level = 1, self.places do
        self:listen(place(level) .. "/Touch", "OnClick", function()
            if level <= MET then self:speak(level) else self:remember(level) end
        end)
    end
    self:listen("Sheet/Yard/Came/Player/Touch", "OnClick", function() self:answer() end)
    self.fans = {}
    self:each("Sheet/Yard/Gate/Fan", GATE, function(view, turn)
        self.fans[turn] = view
        view:picture("Figure", "fame/fan_" .. (turn - 1) % FACES + 1)
        view:listen("Figure", "OnClick", function() self:hear(turn) end)
    end)
end

--- How many fans the next level of the road brings; nil when all are won.
local function fansAhead()
    if levels.areAllWon() then return end
    local gifts = {}
    LuaRewardExport.GetRewardGroupInfo(levels.gift(GameLevelExport.GetIDByIndex(levels.next())), gifts)
    return #gifts > 0 and gifts[#gifts].count or nil
end

--- Who brings the next present, and for how many fans.
--- @param aim That present, as the bar above shows it.
local function promiseOf(level, aim)
    local who = CAME[level]
    return texts.of(who and "Fame_Next" or "Fame_Next_Thing", { who = who, left = aim.needs - aim.now })
end

--- What the home is known for with so much fame.
function Fame:rank(level)
    self:text("Sheet/Rank/Badge/Level", level)
    self:text("Sheet/Rank/Known", levelOf(self.fame, level).name)
end

--- A new level is celebrated when all who have come with it are there.
function Fame:rise()
    UITweenScaleExport.Play(self:find("Sheet/Rank/Badge"), true, true)
    SoundEngineAudioServiceExport.Play("Win")
    UIEffectExport.PlayByID(self:find("Sheet/Yard/Petals"), CONFETTI, 0, false, "")
end

function Fame:opened()
    UIWindowExport.SetCanvasOrder(self:find("Sheet/Yard/Bubble"), self.order + rewards.BEFORE_PETALS)
    self.fame = {}
    PopularityExport.GetPopularityPanelData(self.fame)
    local level, last = self.fame.levelText, #self.fame.popularityItem
    self.unheard, self.chats = {}, 0
    self:rank(level)
    PopularityExport.InitMakeUpBase(self:find("Sheet/Yard/Came/Player/Figure"))
    self:promise(level, last)
    self:offer()
    self:welcome(level)
end

--- Fans have come for something. The player reads it when they look at their fame the next time.
function Fame.tell(what, count)
    local all = { "+" .. count .. " " .. what }
    for told in PlayerNotesExport.Get(TOLD, ""):gmatch("[^|]+") do
        if #all < MOST_TOLD then all[#all + 1] = told end
    end
    PlayerNotesExport.Set(TOLD, table.concat(all, "|"))
end

--- First what the new fans have come for, then how many are missing.
function Fame:showWay()
    local level = self.fame.levelText
    if self.told then return self:text("Sheet/Next/Words", self.told) end
    self:text("Sheet/Next/Words", self.next and promiseOf(level + 1, self.next) or level == #self.fame.popularityItem and "Fame_Last" or "")        -- the next one is on its way
end

events.on("OnNotifyRefreshBagItems", function()         -- only now it is known what else waits in the bag
    if not Fame.isOpen then return end
    local last, next = Fame.next, Fame.aim()
    if last and next and last.needs == next.needs and last.now < next.now then      -- and how many fans have come for what stands there
        next.before, Fame.next = last.now, next
        aims.show(views.of(Fame:find("Sheet/Next")), next, 0)
    end
    Fame:showWay()
    Fame:offer()
end)

--- The next present and how near it is, with so many fans at the gate, and what follows; at the end, what has come last.
function Fame:promise(level, last)
    local next = Fame.aim()
    local shown = next
    if next then
        next.before = seen(SEEN_LEVEL) == level and math.min(seen(SEEN_FANS), next.now) or 0
        PlayerNotesExport.Set(SEEN_FANS, tostring(next.now))
    else
        local picture, name, item = presentOf(self.fame, math.min(level + 1, last))
        shown = { piece = "fans", picture = picture, item = item, name = name, amount = "", before = 1, now = 1, needs = 1 }
    end
    self.next = next
    local told = PlayerNotesExport.Get(TOLD, "")
    self.told = told ~= "" and told:match("[^|]+|?[^|]*"):gsub("|", "\n") or nil
    PlayerNotesExport.Set(TOLD, "")
    self:showWay()
    self.telling = clock.after(READ, function()
        self.told = nil
        self:showWay()
    end)
    aims.show(views.of(self:find("Sheet/Next")), shown, FOLLOWS)
    self:text("Sheet/Next/Name", shown.name)
    self:text("Sheet/Next/Badge/Level", math.min(level + 1, last))

    local others = {}
    for number = level + 2, math.min(level + 1 + AHEAD, last) do others[#others + 1] = number end
    for number = math.min(level, last - 1), 1, -1 do
        if #others < AHEAD then table.insert(others, 1, number) end
    end
    local great = level + AHEAD < last and (finery.famedAfter(level + AHEAD) or last) or nil       -- the player looks forward to something to wear, and to the last of all, from afar
    others[AHEAD] = great or others[AHEAD]
    self:each("Sheet/Later/Gift", others, function(view, number)
        local picture, name, item = presentOf(self.fame, number)
        view:text("Badge/Level", number)
        view:text("Name", rewards.isChest(item) and "Fame_Chest_" .. item or name)        -- of a chest what is in it
        view:picture("Slot/Icon", picture)
        MakeUpExport.ShowPresent(view:find("Slot/Icon"), item)
        view:picture("Slot", number == great and "chosen" or "slot")
        view:show("Check", number <= level and not isWrapped(number))
    end)

    for _, fan in ipairs(self.fans) do UITweenScaleExport.ResetToBeginning(fan.id) end
    local function share(count) return next and math.max(math.floor(count / next.needs * #GATE), LEAST) or #GATE end
    local known = share(next and next.before)
    self.atGate = share(next and next.now)
    self.newest = self.atGate > known and self.atGate or nil
    self:gather(1, known, self.atGate)
end

--- Fans take their places at the gate, those first whom the player has seen there.
function Fame:gather(number, known, last)
    if number > last then return end
    UITweenScaleExport.Play(self.fans[number].id, true, true)
    if number > known then SoundEngineAudioServiceExport.Play("Collect") end
    self.gathering = clock.after(number < known and HURRY or GATHERS, function() self:gather(number + 1, known, last) end)
end

--- What would bring most fans of all that waits in the bag; nil when all of it has stood in the home.
--- @param suits Tells of a piece whether it counts; nil for all.
function Fame.finest(suits)
    local best
    for _, thing in ipairs(Fame.furniture()) do
        if thing.bringsFans and (not best or thing.popularity > best.popularity) and (not suits or suits(thing.id)) then best = thing end
    end
    return best
end

--- How many friends come with somebody whose wish comes true. They come with the second level only: before that nobody stands there who could bring them.
local function friends() return 0 end

--- The pack with the new piece at the stall that brings most fans, of those that the player can pay; nil for none.
local function affordable()
    if not activities.isThere(activities.SHOP) then return end
    local finest, most = nil, 0
    for _, pack in ipairs(packs.forSale()) do
        local thing = packs.goods(pack, 0)[1].GoodsId
        local fans = LuaGamePlayExport.CountFansOf(thing)
        if fans > most and packs.isLeft(pack) and packs.missing(pack) == 0 and LuaGamePlayExport.IsFurniture(thing) and not LuaGamePlayExport.HasHadFurniture(thing) then finest, most = pack, fans end
    end
    return finest
end

--- What brings fans now: the finest pieces in the bag, which those at the gate wish to see, and where these are few, one at the stall and the next level.
local function ways()
    local all, known = {}, {}
    while #all < WAYS do
        local piece = Fame.finest(function(item) return not known[item] end)
        if not piece then break end
        known[piece.id] = true
        all[#all + 1] = { name = piece.name, picture = piece.icon, from = "fame/fan_" .. #all + 1, fans = piece.popularity, friends = friends(), go = function() events.raise("FurnitureWanted", { piece.id, isWished = true }) end }
    end
    local offered, ahead = #all < WAYS and affordable(), fansAhead()
    if offered then
        local thing = packs.goods(offered, 0)[1].GoodsId
        all[#all + 1] = { name = rewards.name(thing, 1), picture = LuaGamePlayExport.GetItemPicture(thing), from = "icon_stall", fans = LuaGamePlayExport.CountFansOf(thing), go = function() packs.look(offered) end }
    end
    if #all < WAYS and ahead then
        local number = levels.next()
        all[#all + 1] = { name = levels.title(levels.info(number)), picture = "icon_road", fans = ahead, go = function() start:come(number) end }
    end
    return all
end

--- One tap leads to each of them.
function Fame:offer()
    local all = ways()
    self.hasChoice = #all > 1
    self:each("Sheet/Ways/Way", all, function(view, way)
        view:picture("Icon", way.picture)
        view:show("From", way.from ~= nil)
        if way.from then view:picture("From", way.from) end
        view:text("Friends", (way.friends or 0) > 0 and texts.of("Fame_Friends", { count = way.friends }) or "")
        view:text("Name", way.name)
        view:text("Fans/Count", "+" .. way.fans)
        view:listen("", "OnClick", function()
            self:close()
            way.go()
        end)
    end)
end

--- Which of all fans has that place at the gate: each day it is somebody else.
--- @param ahead Days from now; none for today.
function Fame:numberOf(turn, ahead) return (clock.day() + (ahead or 0)) * #GATE + turn end

--- The fan there leaps up, and what is said comes from them.
function Fame:point(bubble, turn)
    local tail = self:find("Sheet/Yard/" .. bubble .. "/Tail")
    for at, number in ipairs(GATE) do
        if number == turn then UIWindowExport.SetAnchoredPosition(tail, (at - (#GATE + 1) / 2) * APART, UIWindowExport.GetAnchoredPosY(tail)) end
    end
    UITweenScaleExport.Play(self.fans[turn]:find("Figure"), true, true)
end

--- Somebody at the gate says who they are and why they have come, and whoever asks again hears something else.
--- @param words What they say in place of that; none for that.
function Fame:hear(turn, words)
    self:text("Sheet/Yard/Fan/Words", words or fans.words(self:numberOf(turn)))
    self:point("Fan", turn)
    self:quieten()
    self.said = guests.show(self:find("Sheet/Yard/Fan"))
end

--- Nobody has to be tapped to be heard: who has come with the newest one, then all at the gate. The first one there also tells who comes tomorrow.
function Fame:chat()
    local new = table.remove(self.unheard, 1)
    if new then return self:speak(seat(new), 1) end
    self.chats = self.chats % (self.atGate + 1) + 1
    local turn = math.max(self.chats - 1, 1)
    self:hear(turn, self.chats == 2 and fans.announce(self:numberOf(turn), self:numberOf(math.random(LEAST), 1)) or nil)
end

--- Whoever has spoken is silent: one is heard at a time.
function Fame:quieten()
    clock.cancel(self.said)
    clock.cancel(self.chatting)
    self.chatting = clock.after(CHATS, function() self:chat() end)
    for _, bubble in ipairs { "Bubble", "Fan" } do UITweenAlphaExport.Play(self:find("Sheet/Yard/" .. bubble), false, false) end
end

--- Everybody who has come stands before the home. Those whom the player hasn't seen there come after the others, one by one.
function Fame:welcome(level)
    local known = math.max(math.min(seen(SEEN_LEVEL), level), level - MOST)
    PlayerNotesExport.Set(SEEN_LEVEL, tostring(level))
    self:quieten()
    for number = 1, self.places do UITweenScaleExport.ResetToBeginning(self:find(place(number))) end
    self:come(1, known, level)
end

--- The newest one speaks first; when the player knows them all, a fan at the gate asks them to choose, or anybody speaks who has something to tell.
function Fame:come(number, known, level)
    if number > level then
        if known < level then
            self:rise()
            return self:speak(seat(level), level == greeted and level > NEIGHBOURS and 2 or 1)
        end
        if self.hasChoice then
            local turn = self.newest or math.random(self.atGate)
            return self:hear(turn, fans.ask(self:numberOf(turn)))
        end
        if self.newest or self.atGate > 0 and math.random(2) == 1 then return self:hear(self.newest or math.random(self.atGate)) end
        return self:speak(math.random(math.min(level, NEIGHBOURS)))
    end
    if number <= MET and CAME[number] then guests.pose(self:find(place(number) .. "/Figure"), CAME[number], "Idle") end
    UITweenScaleExport.Play(self:find(place(number)), true, true)
    if number > known then
        SoundEngineAudioServiceExport.Play("Reward")
        UIEffectExport.PlayByID(self:find(place(number)), ARRIVES, 0, false, "")
        if number < level then self.unheard[#self.unheard + 1] = number end
    end
    self.coming = clock.after(number < known and HURRY or FOLLOWS, function() self:come(number + 1, known, level) end)
end

--- For which piece of furniture somebody has come; nil when nobody knows.
local function reason(level)
    local piece = seen(PIECE .. level)
    return piece > 0 and texts.of("Fame_Piece_" .. CAME[level], { piece = rewards.name(piece, 1) }) or nil
end

--- What somebody has to say, or is said of something: first what the home is known for since they came last, then for which piece they have come, and about the latest deed.
function Fame:words(level)
    local who, all = CAME[level], {}
    if not who then return { levelOf(self.fame, level).name2, texts.of("Fame_Again_" .. level) } end
    for came = self.fame.levelText, level, -1 do
        if CAME[came] == who then
            all[#all + 1] = levelOf(self.fame, came).name2
            if came > MET then all[#all + 1] = texts.of("Fame_Again_" .. came) end
        end
    end
    local done = TaskExport.GetTaskProgress().latest
    all[#all + 1] = reason(level)
    if done ~= "" then all[#all + 1] = texts.of("Fame_Deed_" .. who, { deed = done }) end
    return all
end

--- Whoever speaks again says something else, and whoever is tapped speaks of the player first.
--- @param turn Which of their words about the home; nil for the next of all.
function Fame:speak(level, turn)
    local all = self:words(level)
    if not turn then
        for praise = CAME[level] and PRAISES or 0, 1, -1 do table.insert(all, 1, texts.of("Fame_Of_" .. CAME[level] .. "_" .. praise)) end
    end
    self:say(level, fans.freshest(turn and { all[(turn - 1) % #all + 1] } or all))
end

--- The player's character has something to say, too.
function Fame:answer()
    local all = {}
    for answer = 1, PRAISES do all[answer] = texts.of("Fame_Of_Player_" .. answer) end
    self:quieten()
    self:text("Sheet/Yard/Bubble/Words", fans.freshest(all))
    self.said = guests.say(self, "Sheet/Yard", "Sheet/Yard/Came/Player")
end

--- Whoever has brought something for the picture has more to say about it.
function Fame:remember(level)
    self:say(seat(level), fans.freshest { texts.of("Fame_Again_" .. level), levelOf(self.fame, level).name2 })
    UITweenScaleExport.Play(self:find(place(level) .. "/Figure"), true, true)
end

function Fame:say(level, words)
    self:quieten()
    self:text("Sheet/Yard/Bubble/Words", words)
    self.said = guests.say(self, "Sheet/Yard", place(level), CAME[level])
end

function Fame:closed()
    for _, later in ipairs { "gathering", "coming", "said", "chatting", "telling" } do clock.cancel(self[later]) end
    guests.leave()
end

function Fame:gone() PopularityExport.RelasePopularityMakeupBase() end

events.on("OnOpenPopularity", Fame.enter)

--- The first fans come with the first level. Furniture makes the home known, too.
local function isKnown()
    local player = {}
    LuaGamePlayExport.GetPlayerData(player)
    return (player.FansCount or 0) > 0 or PopularityExport.GetCurLevel() > 1
end

--- Somebody or something stands before the home that the player hasn't seen there.
local function hasNews()
    local level = PopularityExport.GetCurLevel()
    return level > math.max(seen(SEEN_LEVEL), 1) and "level " .. level
end

activities.add(activities.FAME, { open = PopularityExport.OpenPopularityPanel, isThere = isKnown, hasNews = hasNews, stays = true, progress = function() return tostring(PopularityExport.GetCurLevel()) end })

local won = 0           -- fans that have not flown yet
local isHigher = false  -- one has been shown, but not what has changed before the home
local coming, since     -- for who has a present: the player looks around since then
local ahead             -- what the player was about to do when there was a present for them
local isAsked = true    -- whether presents wait that nobody has shown, as the player had left

local function remember()
    local all = {}
    for _, gift in ipairs(presents) do all[#all + 1] = gift.level .. ":" .. gift.items[1].itemid .. ":" .. gift.items[1].num end
    PlayerNotesExport.Set(WAITING, table.concat(all, " "))
end

--- The furniture that doesn't stand in the home, as LuaGamePlayExport.GetHomeFurniture lists it, but for presents that nobody has handed over yet.
function Fame.furniture()
    local bag, things, wrapped = {}, {}, {}
    for _, gift in ipairs(presents) do
        for _, item in ipairs(gift.items) do wrapped[item.itemid] = (wrapped[item.itemid] or 0) + item.num end
    end
    LuaGamePlayExport.GetHomeFurniture(bag)
    for _, thing in ipairs(bag.items) do
        thing.count = thing.count - (wrapped[thing.id] or 0)
        if thing.count > 0 then things[#things + 1] = thing end
    end
    return things
end

local recalled = {}     -- levels whose presents the note has kept: a server that hasn't heard of them gives them now, and they aren't shown twice

--- Who has ended the game before they were shown sees them the next time.
local function recall()
    if #presents > 0 then return end
    for level, item, count in PlayerNotesExport.Get(WAITING, ""):gmatch("(%d+):(%d+):(%d+)") do
        presents[#presents + 1] = { level = tonumber(level), items = { { itemid = tonumber(item), num = tonumber(count) } } }
        recalled[tonumber(level)] = true
    end
end

--- Whether the player only looks around: nothing lies before them, nothing is shown to them, and nothing waits for its place at home.
local function isAtLeisure()
    local front = layers.front("back")
    return front ~= nil and FREE[front.name] and not front.wanted and not loading.isCovering() and not mending.isUnderWay()
end

--- What has come together is handed over together.
--- @param isSudden Whether the player may be about to tap something else.
local function handOver(isSudden)
    clock.cancel(coming)
    coming = nil
    Tip.dims = true
    if isSudden then views.settle(true) end
    Tip:open { table.unpack(presents, 1, #SIZES) }
end

--- Whoever has a present never steps between the player and what they have just won, made or chosen: they come when the player has looked around for a while, or is about to go on.
local function await()
    if coming or #presents == 0 then return end
    since = clock.now
    coming = clock.every(SOON, function()
        if not isAtLeisure() then
            since = clock.now
        elseif clock.now - since >= (news.isUnderWay() and PATIENT or FREE[layers.front("back").name]) then
            handOver(true)
        end
    end)
end

local isAnnounced = false

--- In the garden who has a present comes before anything that opens by itself: whatever leads the player away would push them aside. But the player sees first what a star has mended.
local function announce()
    if isAnnounced then return end
    isAnnounced = true
    activities.present(function()
        isAnnounced = false
        if #presents > 0 and not Tip.isOpen and not mending.isUnderWay() then handOver() else activities.goOn() end
    end, true)
end

events.on("PieceTouched", function() since = clock.now end)     -- the player tries what they have put up
events.on("EggWanted", function(seconds) since = clock.now + seconds end)

--- Whoever has a present, from a won level or for what they have put up, sees it before they go on.
--- @param goOn Called at once when there is none, and else after the last one, unless the player goes where it is of use.
function Fame.celebrate(goOn)
    PopularityExport.ShowLevelTips()
    if #presents == 0 then return goOn() end
    ahead = goOn
    handOver(true)
end

local calledFor         -- the piece of which the player has heard there

--- Somebody has a wish also where the player is in the garden, once for each piece; the panel tells it again, and leads there.
function Fame.callFor()
    local piece = GameLevelExport.GetReachedIndex() >= AT_HOME and Fame.finest()
    if piece and piece.id ~= calledFor and isAtLeisure() and not news.isUnderWay() then
        calledFor = piece.id
        popups.toast(texts.of("Fame_Wish_" .. math.random(WISHES), { who = fans.name(Fame:numberOf(1)), what = piece.name }) .. " " .. texts.of("Fame_Brings", { count = piece.popularity + friends() }), piece.icon)
    end
end

--- A new piece has brought fans, or somebody their friends, as their wish has come true.
events.on("OnShowPopularityItem", function(count, level)
    local piece = level and 0 or 0
    local what = piece > 0 and rewards.name(piece, 1) or texts.of("Fame_Granted")
    if count > 0 then Fame.tell(what, count) end
end)

--- What levels have won flies to its button in the garden, and the server tells what that brings. It waits until nothing else lies before the player.
--- The panel itself waits until the player wants to see it: by itself it would come between them and what they are about to do.
local function goOn()
    if Tip.isOpen then return end
    local front = layers.front("back") or {}
    if won > 0 and front.name == "Hall" then
        UILabelTipsExport.ShowPopuitemTips(math.min(won, CLOUD), 0, 0, 0)
        won = 0
        HomeExport.GetBagItemInfoReq(0, 0)      -- else it isn't known what there is to wish for
        clock.after(WISHED, Fame.callFor)
    elseif isHigher then
        if #presents > 0 and isAtLeisure() then return handOver() end       -- who comes next was right behind
        if front.name ~= "Hall" then return end     -- the player goes on when they are back
        isHigher = false
        activities.goOn()
    elseif not isAsked and front.name == "Hall" then
        isAsked = true
        if #presents == 0 then PopularityExport.ShowLevelTips() end
    end
end

places.entered(function(place)
    isAsked = place ~= "Garden"
    if place == "Login" then
        clock.cancel(coming)
        coming = nil
        return
    end
    if not isAsked then
        recall()
        if #presents == 0 then PopularityExport.ShowLevelTips() end
        if #presents > 0 then announce() end
    end
    await()
    if not isAsked then loading.whenGone(function() clock.after(SOON, goOn) end) end
end)

events.on("HallUpAniFansCollect", function(count)
    won = won + count
    PopularityExport.OnFansChanged()
    loading.whenGone(function() clock.after(SOON, goOn) end)
end)
events.on("PanelLeaves", function()
    if won > 0 or isHigher or not isAsked then clock.after(SOON, goOn) end
end)

-- The present for a new level

local function read(level)
    local fame = {}
    PopularityExport.GetPopularityPanelData(fame)
    return levelOf(fame, level)
end

--- Clothes can be put on at once; nil where there are none.
local function wearing(things)
    for _, thing in ipairs(things) do
        local clothes = {}
        MakeUpExport.GetWearable(clothes, thing.item)
        if #clothes > 0 then return { words = "Level_Wear", clothes = clothes, item = thing.item } end
    end
end

--- @param gifts What has come for one level or several, of which the last one is celebrated.
function Tip:opened(gifts)
    local level, things = gifts[#gifts].level, {}
    for _, gift in ipairs(gifts) do
        for _, item in ipairs(gift.items) do things[#things + 1] = rewards.of(item.itemid, item.num) end
    end
    self.isTaken, self.since, self.gifts, self.views = false, clock.now, gifts, {}
    UIWindowExport.SetCanvasOrder(self:find("Tip/Heading"), self.order + rewards.BEFORE_PETALS)
    for _, part in ipairs { "Heading", "Rays", "Items" } do UIWindowExport.SetLocalScale(self:find("Tip/" .. part), 1, 1, 1) end    -- the last present has left nothing
    for _, part in ipairs { "Next", "Thanks", "Guest", "Crowd" } do self:show("Tip/" .. part, true) end
    self:text("Tip/Heading/Title", texts.of("Home_Famous", { level = level, name = read(level).name }))
    self:showNext(level + 1)
    self.way = nil
    self:each("Tip/Items/Item", things, function(view, thing)
        self.views[#self.views + 1] = view
        thing.size, thing.y = SIZES[#things], UP
        rewards.lay(view, thing, #self.views, #things)
        view:show("Furniture", false)       -- the button says it
        PopularityExport.SetPopulevelItemData(view.id, thing.item)
        rewards.appear(view)
    end)
    self.clothes = wearing(things)
    self.choice = rewards.wayOn(things) or self.clothes
    self:show("Tip/Thanks/Place", self.choice ~= nil)
    if self.choice then self:text("Tip/Thanks/Place/Label", self.choice.words) end
    for _, gift in ipairs(gifts) do
        if gift.level <= MET and CAME[gift.level] then PlayerNotesExport.Set(PIECE .. gift.level, "0") end
    end
    self:greet(level)
    SoundEngineAudioServiceExport.Play("Win")
    UIEffectExport.PlayByID(self:find("Tip/Petals"), CONFETTI, 0, false, "")
    self.crowd = {}
    local places = {}
    for _, x in ipairs(CROWD) do
        if not panels.areWide() or math.abs(x) > BESIDE_BUTTONS then places[#places + 1] = x end
    end
    self:each("Tip/Crowd/Fan", places, function(view, x)
        self.crowd[#self.crowd + 1] = view.id
        view:picture("Figure", "fame/fan_" .. #self.crowd % FACES + 1)
        UIWindowExport.SetAnchoredPosition(view.id, x, 0)
        UITweenScaleExport.ResetToBeginning(view.id)
    end)
    self.gathering = clock.after(FOLLOWS, function() self:gather(1) end)
end

function Tip:showNext(level)
    local fame = {}
    PopularityExport.GetPopularityPanelData(fame)
    self:show("Tip/Next", level <= #fame.popularityItem)
    if level > #fame.popularityItem then return end
    local picture, name, item = presentOf(fame, level)
    self:picture("Tip/Next/Icon", picture)
    MakeUpExport.ShowPresent(self:find("Tip/Next/Icon"), item)
    self:text("Tip/Next/Words", texts.of("Fame_Ahead", { level = level, name = name }))
end

--- The level is a feast for those who have made it: they come one after the other.
function Tip:gather(number)
    if not self.crowd[number] then return end
    UITweenScaleExport.Play(self.crowd[number], true, true)
    self.gathering = clock.after(GATHERS, function() self:gather(number + 1) end)
end

--- Who has come with the level brings its present.
function Tip:greet(level)
    local who = CAME[level] or MEETS[level]
    UIWindowExport.SetAnchoredPosition(self:find("Tip/Thanks"), self.choice and -ASIDE or 0, BELOW)
    greeted = level
    guests.bring(self, "Tip/Guest", who, level <= NEIGHBOURS and reason(level) or MEETS[level] and "Fame_Meets_" .. level or read(level).name2, true)       -- later the heading has said what it is about
    guests.speak(self, "Tip/Guest", who)
end

--- What a change of place has hidden comes once more.
function Tip:closed()
    if self.isTaken then
        for _ = 1, #self.gifts do table.remove(presents, 1) end
        if self.clothes then finery.keep(self.clothes.item) end
        events.raise("UpdatePopularityInfo")        -- the home's sign names the next one only now
        mending.celebrate(self.gifts[#self.gifts].level)
    end
    remember()
    clock.cancel(self.gathering)
    guests.leave()
end

--- The presents fly to where they belong, which is seen again.
function Tip:take()
    if not self.dims then return end
    self.dims, self.isTaken = false, true
    layers.dim()
    clock.cancel(self.gathering)
    for _, part in ipairs { "Next", "Thanks", "Guest", "Crowd" } do self:show("Tip/" .. part, false) end
    guests.leave()
    for _, view in ipairs(self.views) do
        UIEffectExport.ClearLoopEffect(view.id)
        view:text("Name", "")       -- only the thing itself flies
    end
    PopularityExport.PlayerAnimation(self:find("Tip"))
end

--- Takes the player to where the present is of use. The button of the panel tells of what has changed before the home.
function Tip:goOn()
    if not self.dims then return end
    if self.choice.clothes then
        finery.wear(self.choice.clothes)
        self.clothes = nil
        SoundEngineAudioServiceExport.Play("Cloth")
        return self:take()
    end
    self.way, self.isTaken = self.choice, true
    self:close()
end

function Tip:gone()
    for _, view in ipairs(self.views) do UIEffectExport.ClearLoopEffect(view.id) end
    local way, next = self.way, self.isTaken and ahead or nil
    self.way = nil
    if next and not way and #presents > 0 then return handOver() end
    ahead = nil
    if way then
        way.go(function(_, leaves)      -- chests are opened here
            if next and not leaves then next() end
        end)
    elseif next then next() end
    await()
end

Tip.clicks = { ["Tip/Thanks"] = Tip.take, ["Tip/Thanks/Place"] = Tip.goOn }

--- Fans or a present have arrived where they belong.
local function follow()
    if not Tip.isOpen then return goOn() end
    if Tip.dims then return end     -- the player still looks at it
    isHigher = true
    Tip:close()
end

events.on("OnShowPopuItemLevelTips", function(gift)
    if recalled[gift.level] then return PopularityExport.ShowLevelTips() end
    table.insert(presents, gift)
    events.raise("UpdatePopularityInfo")        -- the home's sign stays with the level until then
    remember()
    await()
    PopularityExport.ShowLevelTips()        -- who comes next may be right behind: they are celebrated together
end)
events.on("OnShowPopuItemLevelTipsHide", follow)

return Fame
