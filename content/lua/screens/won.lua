-- A level is won: its star and coins fly to their counters, gifts appear, and the next level waits. Nobody has to wait for any of it.
local aims = require "aims"
local chests = require "chests"
local clock = require "clock"
local collect = require "collect"
local events = require "events"
local fame = require "fame"
local finery = require "finery"
local fiveflags = require "fiveflags"
local flights = require "flights"
local guests = require "guests"
local host = require "host"
local level = require "level"
local loading = require "loading"
local map = require "map"
local mending = require "mending"
local news = require "news"
local panels = require "panels"
local purses = require "purses"
local rewards = require "rewards"
local start = require "start"
local story = require "story"
local streak = require "streak"
local tasks = require "tasks"
local texts = require "texts"
local views = require "views"

local APPEARS, TWINKLES, CONFETTI = 10001, 10002, 10004       -- in tables/CommonEffectConfig.txt
local FIRST, ALONE_FOR, NEXT, FLIES = 0.35, 0.55, 0.3, 0.45      -- seconds until the first thing appears, for which nothing else does, from one to the next, and until they fly
local MOST, FEW = 10, 3         -- copies that fly, and of fans, whose way leads over the presents
local PRAISES = 5
local HEARD = 1         -- seconds after which the server is asked once more how well known the player is now
local SIZES = { Stars = 1.75, Coins = 0.9, Fans = 0.84 }     -- the level was played for its star; the larger, the sooner they appear and fly: fans last, as they may have nowhere to go
local FOLLOWS = 0.55            -- seconds from the start of one kind's flight to that of the next
local READS = 0.5       -- seconds for each thing that was won, before a new level of fame covers them
local GATHERED = 2              -- seconds after which the player is praised, whatever still flies
local ABOVE_SHEET = 7
local COINS, FANS = 1, 9        -- items that are counted
local GAINS, PRAISE = 400, 56       -- how high what every level has is, and each line below it
local TALK = { Moves = { from = 0, each = 4 }, Row = { from = 2, each = 1, most = 2 } }     -- what people hear of: moves to spare from so many on, and wins in a row; so many of them bring five fans,
local SHARE, FIVES = 20, 5  -- and five at most for so many that the level itself brings, and no more of them than that
local TALKED = 36210        -- before the rows of tables/TableRewardGroup.txt with these fans
local COUNTED = {               -- what levels have of them, and what flies
    { kind = "Coins", picture = "coin", flies = "Coin" }, { kind = "Stars", picture = "star", flies = "Star" }, { kind = "Fans", picture = "fans", flies = "Fan" },
}
local ROOM, STEP, APART, LINE = 712, 250, 500, 296      -- for presents side by side, from one to the next at least and at most, and from one line to the next
local IN_A_LINE = 3     -- presents, else there are two lines
local USE = 92          -- more where clothes can be put on at once, or chests opened
-- Name and button of a present: how far beside it they are, how large, how high each is, and how much higher the name above a button
-- A single present has a place of its own, as large as it gets, in a line as high and as wide as these words need.
local SEVERAL = { beside = 0, words = 1, name = 10, use = -84, above = 0 }
local ALONE = { beside = 336, words = 1.2, name = 137, use = 70, above = USE / 2, x = -172, y = -46, size = 1.55, line = 300, width = 268 }
local ALONE_BELOW = { beside = 0, words = 1, name = 0, use = -62, above = 0, y = 20, lower = USE / 2, size = 1.35, line = LINE + USE }        -- and where nothing stands below it; lower without a button
local LARGEST, ROOMY = { 1.12, 0.86 }, 1.4      -- how large they get in one line, and in two; and in one with nothing below it
local FREE = { 190, 238 }       -- what stays free below the sheet for the next level, also in wide windows
local ROW = "Host/Row"           -- the flags of the wins in a row,
local PLACES = { -212, -128, -44, 40, 124 }
local FAR, NEARER, GROWS = 0.68, 0.1, 0.6       -- how large the prize is before the first flag, how much larger with each, and the seconds for that
local WORDS = 16        -- so many of them have somebody with words for them in the catalogue; then they begin anew
local BESIDE = { { x = -335, y = -44 }, { x = -650, y = 0 } }        -- and the player on their left, in high windows below the counters
local BELOW = { "Soon", "End", "Wish" }       -- what may stand below presents
local PARTS = { "Gains", "Gifts", "Soon", "End", "Wish", "Others" }     -- of the sheet, from above
local FORM = { top = 84, gap = 22, bottom = 72, beside = { Gifts = true, Soon = true, End = true, Wish = true } }
local FULL = { top = 84, gap = 22, bottom = 72, beside = { Gifts = true } }        -- two lines of presents have a side for themselves
local CARRIED = 251         -- a type in tables/ClothingConfig.txt, with which the numbers of such things begin

local Won = panels.dialog { name = "LevelWon", sound = "Win" }

function Won:loaded()
    self.purse = purses.of(self)
end

local function layOut(view, thing)
    thing.view, thing.sparkles = view, thing.kind and view.id or view:find("Sparkles")
    view:picture("Icon", thing.picture)
    MakeUpExport.ShowPresent(view:find("Icon"), thing.item or 0)
    view:text("Count", thing.amount == 1 and "" or thing.kind == "Fans" and texts.of("Level_Fans", { count = thing.amount }) or thing.amount)
    if thing.name then view:text("Name", thing.name) end
    local size = thing.size or SIZES[thing.kind] or 1
    for _, part in ipairs { "Icon", "Rays", "Halo" } do UIWindowExport.SetLocalScale(view:find(part), size, size, 1) end
    UITweenAlphaExport.ResetToBeginning(view.id)
    UITweenScaleExport.ResetToBeginning(view.id)
end

--- Another win like this one reaches it.
local function isNear(aim) return aim.needs - aim.now <= aim.now - aim.before end

--- @param win What the level was and gave: number, whether it isFirst, Coins, Stars, Fans and gifts, a list of item_id and count;
--- the words "praise" for what some of the fans have come for, the aim fame, and surprise, the coins that fall out of a flag. The prize of a row, which the player has just seen, is in "flags", such a list as gifts.
function Won:opened(win)
    self.isFamous = win.fame ~= nil and aims.isReached(win.fame)
    self:showWays(not self.isFamous)
    if self.isFamous then       -- its present is there when all else has been seen
        PopularityExport.OnFansChanged()
        clock.after(HEARD, PopularityExport.OnFansChanged)      -- the server may have answered before it has counted the level
    end
    self:takeCollected(win)
    self.surprise = win.surprise
    self.purse:open { Coins = win.Coins + (win.surprise or 0), Stars = win.Stars }
    UIWindowExport.SetCanvasOrder(self:find("Flights"), self.order + ABOVE_SHEET)
    local info = level.info(win.number)
    local isLast = win.number == GameLevelExport.GetLastLevelIndex()
    local isEnd = isLast and win.isFirst
    self.way = not isEnd and not tasks:isCalling() and self:wayHome(win) or nil
    self:text("Sheet/Heading/Title", isEnd and "Level_Last" or level.title(info))
    self:showGarden(isEnd, win.Stars > 0)
    self.praise = (self.praise or math.random(PRAISES)) % PRAISES + 1         -- never the same twice running
    self:text("Sheet/Gains/Praise", isEnd and "Level_Praise" or isLast and "Level_Harvested" or "Level_Praise" .. self.praise)
    UITweenScaleExport.SetEnabled(self:find("Way/Next"), false)
    local aim = not isEnd and aims.nearest(win.aims) or nil
    if aim and (#win.gifts > 1 or #win.gifts == 1 and not isNear(aim)) then aim = nil end        -- presents come first
    self.hasAim = aim ~= nil
    self.hasMuch = #win.gifts + (aim and 1 or 0) > 1        -- then it has no other words beside it
    self:show("Sheet/Soon", self.hasAim)
    self:prepare(win)
    local praise = not self.hasMuch and win.praise or nil
    self:text("Sheet/Gains/Why", praise or "")
    UIWindowExport.SetHeight(self:find("Sheet/Gains"), GAINS + (praise and PRAISE * (select(2, praise:gsub("\n", "")) + 1) or 0))
    self:showAim(aim)
    host.stand(self, "Process_win", FREE, self:showRow() and BESIDE or nil)
    self:carry()
    UIEffectExport.PlayByID(self:find("Host/Confetti"), CONFETTI, 0, false, "")
    for _, part in ipairs { "Gifts", "Soon" } do UITweenAlphaExport.ResetToBeginning(self:find("Sheet/" .. part)) end
    self.later = clock.after(FIRST, function() self:present(1) end)
end

--- The prize of a row can be taken home from here, and the level's own furniture with it.
function Won:wayHome(win)
    if not win.flags or not LoginModuleExport.WhetherPlayerConnected() then return end
    local things = {}
    for _, all in ipairs { win.flags, win.gifts } do
        for _, gift in ipairs(all) do
            if LuaGamePlayExport.IsFurniture(gift.item_id) then things[#things + 1] = rewards.of(gift.item_id, gift.count) end
        end
    end
    local way = rewards.wayOn(things)
    if not way then return end
    self:picture("Sheet/Others/Home/Icon", things[1].picture)
    self:text("Sheet/Others/Home/Label", way.words)
    return way
end

--- What the garden wants next, and the way there if it can have that, if somebody has something to tell, or if the star mends something.
--- Beside the next level one more way is enough: a wish that can begin has it, then the prize of a row, then what comes with this win only, and after the next one who has news.
function Won:showGarden(isEnd, hasStar)
    local told, wish, isReady, isWorking = news.unheard(), tasks.next()
    self.isEnd, self.isWish = isEnd, tasks:isCalling()
    local toHome = self.way ~= nil
    self.toParty = self.hasHelped and not self.way and not self.isWish
    local isEnough = toHome or self.toParty
    self.isCalled = self.isWish or told ~= nil and not isEnd and not isEnough
    local mends = hasStar and wish and not isWorking and mending.promise(wish, purses.owned().Stars) or nil
    local isOffered = self.isCalled or not isEnd and not isEnough and (mends ~= nil or level.areAllWon())     -- no level has to be played any more
    tasks.showNext(self, "Sheet/Wish")
    if isEnd or self.isCalled or isEnough or mends then self:show("Sheet/Wish", false) end        -- one thing of the garden's is enough
    self:show("Sheet/End", isEnd)
    self.arrival = not level.areAllWon() and map:arrival()
    self:show("Way/Next/Find", self.arrival)
    self:text("Way/Next/Label", isEnd and "Level_Garden" or level.areAllWon() and "Level_Road" or "Level_Next")
    self:show("Sheet/Others", isOffered or isEnough)
    self:show("Sheet/Others/Home", toHome)
    self:show("Sheet/Others/Party", self.toParty)
    self:show("Sheet/Others/Garden", isOffered)
    if not isOffered then return end
    if self.isCalled and not self.isWish then news.promise(told) end
    local isSaving = wish ~= nil and not isReady and not isWorking and not self.isWish
    self:picture("Sheet/Others/Garden/Icon", wish and "wish_" .. wish.id or told and "thought" or "icon_map")
    self:show("Sheet/Others/Garden/Stars", isSaving)
    if isSaving then self:text("Sheet/Others/Garden/Stars/Count", tasks.progress(wish)) end
    self:text("Sheet/Others/Garden/Label", self.isWish and (isReady and "Task_Look" or wish.name) or self.isCalled and texts.of("Level_News", { who = told.who })
        or mends and texts.of("Level_Mends", { what = mends }) or "Level_Garden")
end

--- The row of wins has a flag for this one, which goes up when all else is there.
--- @return Whether there is a row.
function Won:showRow()
    local isOn, cloths = streak.hang(self, ROW)
    self.flag = nil
    if not isOn then return false end
    local prize = streak.aim()
    local left = prize.needs - prize.now
    self:each(ROW .. "/Flags/Flag", PLACES, function(flag, x)
        UIWindowExport.SetAnchoredPosition(flag.id, x, 0)
    end)
    for _, cloth in ipairs(cloths) do UIWindowExport.SetLocalScale(cloth, 1, 1, 1) end
    if prize.now > prize.before then self.flag = cloths[prize.now] end
    self:show(ROW .. "/Cheer", self.flag ~= nil and not self.hasMuch)
    self:show(ROW .. "/Surprise", self.surprise ~= nil)
    self:text(ROW .. "/Surprise/Count", "+" .. (self.surprise or 0))
    UITweenScaleExport.ResetToBeginning(self:find(ROW .. "/Surprise"))
    local size, grown = FAR + NEARER * (self.flag and prize.before or prize.now), FAR + NEARER * prize.now
    UITweenScaleExport.Reset(self:find(ROW .. "/Prize/Icon"), GROWS, size, size, 1, grown, grown, 1)
    if self.flag then
        UITweenScaleExport.ResetToBeginning(self.flag)
        self:cheer(LuaGamePlayExport.GetRepeatWinNum())
    end
    self:text(ROW .. "/Left", texts.of(left == 1 and "Level_Row_One" or "Level_Row", { left = left, gift = prize.name }))
    return true
end

--- With each flag before the prize somebody else looks in, and has a word about it.
function Won:cheer(wins)
    local who, words = story.said("Flag_Up_" .. (wins - math.floor(wins / #PLACES) - 1) % WORDS + 1)
    self:picture(ROW .. "/Cheer/Shown/Face", guests.face(who))
    self:text(ROW .. "/Cheer/Shown/Bubble/Words", words)
    UITweenScaleExport.ResetToBeginning(self:find(ROW .. "/Cheer/Shown"))
end

--- How many coins are a present, and seen as one: they fly with the others.
local function given(win, kind)
    for _, gift in ipairs(win.gifts) do
        if kind == "Coins" and gift.item_id == COINS then return gift.count end
    end
    return 0
end

--- Lays out what the level gives: large what every level has, and below that presents with their names. Nothing is seen yet.
function Won:prepare(win)
    self.things = {}
    for _, sort in ipairs(COUNTED) do
        local count = win[sort.kind] or 0
        if count > 0 then self.things[#self.things + 1] = { kind = sort.kind, picture = sort.picture, flies = sort.flies, count = count, amount = count - given(win, sort.kind) } end
    end
    self:each("Sheet/Gains/Things/Thing", self.things, layOut)
    table.sort(self.things, function(one, other) return SIZES[one.kind] > SIZES[other.kind] end)
    self:showGifts(win.gifts)
end

--- Clothes can be put on at once, chests opened, and furniture taken home.
local function offerUse(panel, view, gift)
    view:show("Use", gift.isOfUse)
    view:text("Use/Label", #gift.chests > 0 and "Chest_Open" or gift.way and gift.way.words or "Level_Wear")
    view:text("Used/Words", #gift.chests > 0 and "Level_Opened" or "Level_Worn")
    view:show("Used", false)
    view.gift = gift
    if view.isReady then return end
    view.isReady = true
    view:listen("Use", "OnClick", function()
        if view.gift.way then
            panel.way = view.gift.way
            return panel:goHome()
        end
        view:show("Use", false)
        view:show("Used", true)
        UITweenScaleExport.Play(view:find("Used"), true, true)
        if #view.gift.chests > 0 then return panel:unpack(view.gift.chests) end
        finery.wear(view.gift.clothes)
        host.renew(panel, "Process_win")
        panel:carry()
        SoundEngineAudioServiceExport.Play("Cloth")
    end)
end

--- What the player has in their hands is seen there.
function Won:carry()
    local worn, held = {}, nil
    MakeUpExport.GetWornNames(worn)
    for thing in pairs(worn) do
        if math.floor(thing / 100) == CARRIED then held = thing end
    end
    self:show("Host/Held", held ~= nil)
    if held then self:picture("Host/Held", "clothes_" .. held) end
end

--- What was in a chest is counted above, too.
function Won:unpack(found)
    self:hurry()
    chests.openGiven(found, function()
        if self.isOpen then self.purse:open() end
    end)
end

--- What has been merged meanwhile says so.
events.on("OnFurnitureMade", function(made)
    if not Won.isOpen then return end
    for _, gift in ipairs(Won.things) do
        if gift.way and MergeExport.GetFiner(gift.item) == made then
            gift.way = nil
            gift.view:show("Use", false)
            gift.view:show("Used", true)
            gift.view:text("Used/Words", "Level_Merged")
        end
    end
end)

function Won:showGifts(items)
    self:show("Sheet/Gifts", #items > 0)
    self.isFull = #items > IN_A_LINE
    local isRoomy = not self.isFull
    for _, below in ipairs(BELOW) do isRoomy = isRoomy and not UIWindowExport.GetVisible(self:find("Sheet/" .. below)) end
    local lines, height, form = self.isFull and 2 or 1, LINE, #items > 1 and SEVERAL or isRoomy and ALONE_BELOW or ALONE
    local across = math.ceil(#items / lines)
    local size = math.min(isRoomy and ROOMY or LARGEST[lines], ROOM / (across * STEP))
    local step = math.min(APART, ROOM / (across * size))
    local gifts = {}
    for i, item in ipairs(items) do
        local line = math.ceil(i / across)
        local before = (line - 1) * across
        local middle = (math.min(across, #items - before) + 1) / 2
        local clothes = {}
        MakeUpExport.GetWearable(clothes, item.item_id)
        local isConnected, things = LoginModuleExport.WhetherPlayerConnected(), { rewards.of(item.item_id, item.count) }
        local found = isConnected and rewards.chestsAmong(things) or {}
        local way = isConnected and not self.way and #found == 0 and rewards.wayOn(things) or nil       -- else all goes home together
        local isOfUse = #clothes > 0 or #found > 0 or way ~= nil
        if isOfUse then height = LINE + USE end
        gifts[i] = {
            item = item.item_id, picture = LuaGamePlayExport.GetItemPicture(item.item_id), name = item.isFromParty and texts.of("Level_Party_Gift", { gift = rewards.name(item.item_id, item.count) }) or item.item_id == COINS and texts.of("Level_Extra") or rewards.name(item.item_id, item.count), amount = rewards.amountBeside(item.item_id, item.count), clothes = clothes, chests = found, way = way, isOfUse = isOfUse,
            x = form.x or (i - before - middle) * step, line = line, size = form.size,
        }
        self.things[#self.things + 1] = gifts[i]
    end
    height = form.line or height
    self:each("Sheet/Gifts/All/Gift", gifts, function(view, gift)
        UIWindowExport.SetWidth(view.id, form.width or step)
        UIWindowExport.SetAnchoredPosition(view.id, gift.x, (form.y or ((lines + 1) / 2 - gift.line) * height + (height - LINE) / 2) - (gift.isOfUse and 0 or form.lower or 0))
        for part, high in pairs { Name = form.name + (gift.isOfUse and form.above or 0), Use = form.use, Used = form.use } do
            UIWindowExport.SetAnchoredPosition(view:find(part), form.beside, high)
            UIWindowExport.SetLocalScale(view:find(part), form.words, form.words, 1)
        end
        layOut(view, gift)
        offerUse(self, view, gift)
    end)
    UIWindowExport.SetLocalScale(self:find("Sheet/Gifts/All"), size, size, 1)
    UIWindowExport.SetHeight(self:find("Sheet/Gifts"), lines * height * size)
end

function Won:fit() host.lay(self, PARTS, self.isFull and FULL or FORM) end

--- When what the level has brought for the party was all that was missing, the guests have a present for the player, which is among the level's own. The player may see what the party has got.
function Won:takeCollected(win)
    local party = collect.aim()
    win.aims = { party }
    win.aims[#win.aims + 1] = win.fame
    self.hasHelped = party ~= nil and LuaGamePlayExport.CanGetCollectAward()
    if not self.hasHelped then return end
    local gift = collect.take()
    collect.owe(gift)
    if rewards.isChest(gift.item_id) then        -- which looks like others, and has been promised
        table.insert(win.gifts, 1, { item_id = gift.item_id, count = gift.count, isFromParty = true })
    else
        rewards.add(win.gifts, gift)
    end
    if gift.item_id == COINS then win.Coins = win.Coins + gift.count end
end

--- What the player gets next, how far this win has led there, and in words what is still missing.
function Won:showAim(aim)
    self.fans = aim and aim.piece == "fans" and self:find("Sheet/Soon/Aim/Piece") or nil
    if not aim then return end
    aims.show(views.of(self:find("Sheet/Soon/Aim")), aim, FIRST + ALONE_FOR + NEXT * #self.things + FLIES)
    local left = aim.needs - aim.now
    local things = aim.tool and collect.name(aim.tool, left) or texts.of("Level_Soon_" .. aim.piece .. (left == 1 and "_One" or ""))
    self:text("Sheet/Soon/Words", texts.of(aim.tool and "Level_Soon_Party" or "Level_Soon", { left = left, things = things, gift = aim.name }))
end

--- Lets one thing after another appear. Then what can be counted flies.
function Won:present(number)
    local thing = self.things[number]
    if not thing then
        self:raiseFlag()
        self.later = clock.after(FLIES, function() self:fly() end)
        return
    end
    self:appear(thing)
    UIEffectExport.PlayByID(thing.view.id, APPEARS, 0, false, "")
    SoundEngineAudioServiceExport.Play("Collect")
    self.later = clock.after(number == 1 and ALONE_FOR or NEXT, function() self:present(number + 1) end)
end

function Won:appear(thing)
    if not thing.kind then UITweenAlphaExport.Play(self:find("Sheet/Gifts"), true, false) end
    UITweenAlphaExport.Play(thing.view.id, true, false)
    UITweenScaleExport.Play(thing.view.id, true, false)
    UIEffectExport.PlayByID(thing.sparkles, TWINKLES, 0, true, "")
end

--- Last comes what is still ahead: the next aim, and the flag on the way to the row's prize.
function Won:raiseFlag()
    if self.hasAim then UITweenAlphaExport.Play(self:find("Sheet/Soon"), true, false) end
    if not self.flag then return end
    UITweenScaleExport.Play(self.flag, true, true)
    UITweenScaleExport.Play(self:find(ROW .. "/Cheer/Shown"), true, true)
    UITweenScaleExport.Play(self:find(ROW .. "/Prize/Icon"), true, true)
    UIEffectExport.PlayByID(self:find(ROW .. "/Prize"), APPEARS, 0, false, "")
    SoundEngineAudioServiceExport.Play("Gather")
    if self.surprise then
        UIEffectExport.PlayByID(self:find(ROW .. "/Petals"), CONFETTI, 0, false, "")
        UITweenScaleExport.Play(self:find(ROW .. "/Surprise"), true, true)
        self:pour("Coins", "Coin", self.surprise, self.flag, MOST)
    end
    self.flag = nil
end

--- Lets so much of a kind fly to its counter.
function Won:pour(kind, flies, count, from, copies)
    flights.send(self:find("Flights/" .. flies), from, self.purse:icon(kind), copies, function(landed)
        self.purse:take(kind, math.floor(count * landed / copies) - math.floor(count * (landed - 1) / copies))
    end)
end

function Won:fly()
    self:invite()
    self:send(1)
end

--- Lets one kind after another fly to its counter, and fans to what they bring, if there is anything.
function Won:send(number)
    local thing = self.things[number]
    local isFan = thing and thing.kind == "Fans"
    if not thing or not thing.kind or isFan and not self.fans then
        self.later = clock.after(READS * #self.things, function() self:celebrate() end)
        return
    end
    local copies = math.min(thing.count, isFan and FEW or MOST)
    if isFan then
        flights.send(self:find("Flights/Fan"), thing.view:find("Icon"), self.fans, copies, function() SoundEngineAudioServiceExport.Play("Heart") end)
    else
        self:pour(thing.kind, thing.flies, thing.count, thing.view:find("Icon"), copies)
    end
    self.later = clock.after(FOLLOWS, function() self:send(number + 1) end)
end

--- What a new level of fame has brought comes before the way to the next level, and not between the two.
function Won:celebrate()
    if not self.isFamous or not self.isOpen then return end
    self:clearWay()
    fame.celebrate(function() end)      -- the panel is still there
end

--- The player can go on from now on.
function Won:clearWay()
    self.isFamous = false
    self:showWays(true)
end

--- All ways on come together: whoever was about to press one would find a present in its place. The sheet keeps room for those on it.
function Won:showWays(areThere)
    self:show("Way", areThere)
    UIWindowExport.SetLocalScale(self:find("Sheet/Others"), areThere and 1 or 0, areThere and 1 or 0, 1)
end

function Won:invite() UITweenScaleExport.SetEnabled(self:find("Way/Next"), true) end

--- Shows at once how all of it ends.
function Won:finish()
    clock.cancel(self.later)
    for _, sort in ipairs(COUNTED) do flights.stop(self:find("Flights/" .. sort.flies)) end
    for _, thing in ipairs(self.things) do self:appear(thing) end
    self:raiseFlag()
    self.purse:open()
    self:invite()
end

--- The same for who has chosen what to do next.
function Won:hurry()
    self:finish()
    self:clearWay()
end

function Won:gone()
    flights.stop(self:find("Flights/Coin"))      -- a flag may have sent them for who has just left
    for _, thing in ipairs(self.things) do UIEffectExport.ClearLoopEffect(thing.sparkles) end
end

function Won:leave()
    self:close()
    loading.toGarden()
end

--- Before the player goes on, they get what a new level of fame has brought, if they haven't yet. Who goes to something that the panel has named sees that first: the present comes after it.
local function onward(go)
    return function(self)
        self:hurry()
        fame.celebrate(function() go(self) end)
    end
end

Won.back = onward(Won.leave)

--- At once: who brings a present for a new level of fame comes there.
function Won:goHome()
    self:hurry()
    self.way.go()       -- the panel stays until there is a way
end

Won.clicks = {
    Touch = function(self)
        self:finish()
        self:celebrate()
    end,
    ["Sheet/Others/Garden"] = function(self)
        self:hurry()
        local isThere = SceneManagerExport.GetProcedureName() == "Garden"      -- he has left before the panel came
        self:leave()
        if not isThere then
            tasks.isAwaited, news.isAwaited, mending.isAwaited = self.isWish, self.isCalled and not self.isWish, not self.isCalled
        elseif self.isWish then
            tasks:follow(true)
        end
    end,
    ["Way/Next"] = onward(function(self)
        if self.isEnd then
            news.isAwaited = true       -- Marigold comes before anything opens by itself
            return self:leave()
        end
        if not level.areAllWon() and not self.arrival then return self:giveWay(start, level.next()) end
        self:close()
        map:come()
    end),
    ["Sheet/Others/Home"] = Won.goHome,
    ["Sheet/Others/Party"] = function(self)
        self:hurry()
        news.isAwaited = self.isEnd      -- from the party he comes to the garden
        collect.follow(self)
    end,
}

local open, opening     -- shows what the level gives; and what does so at last
local before        -- what the player had when the level was decided; nil when he has not won

events.on("OnNotifyGameResult", function(result)
    before = result.Result and purses.owned() or nil
    if before then before.number, before.reached, before.moves = level.current(), GameLevelExport.GetReachedIndex(), result.StepLeft or 0 end
end)

--- Takes the gift of the level, which comes with its star, or another one. Fans are told apart.
local function takeGift(group)
    local gifts, counts = {}, {}
    LuaRewardExport.ReqLevelReward(group, counts, true)
    TaskExport.SetHasNewMakeFree(group, false)      -- the way to the dressing room tells of it
    LuaRewardExport.GetRewardGroupInfo(group, gifts)
    local fans = 0
    for i = #gifts, 1, -1 do
        gifts[i].count = counts[i]
        if gifts[i].item_id == FANS then fans = counts[i] end
        if gifts[i].item_id == FANS then table.remove(gifts, i) end
    end
    return gifts, fans
end

--- People also hear how a level was won. Where it brings few fans nobody does yet.
local function takePraise(win, moves, wins)
    local lines, most = {}, math.min(math.floor(win.Fans / SHARE), FIVES)
    for _, told in ipairs { { "Moves", moves }, { "Row", wins } } do
        local kind, count = TALK[told[1]], told[2]
        local fives = math.min(math.floor((count - kind.from) / kind.each), most, kind.most or most)
        if fives > 0 then
            local _, fans = takeGift(TALKED + fives)
            win.Fans = win.Fans + fans
            lines[#lines + 1] = texts.of("Level_Fans_" .. told[1], { count = count, fans = fans })
        end
    end
    win.praise = #lines > 0 and table.concat(lines, "\n") or nil
end

--- What a hidden level is good for, the garden shows.
local function goOnInGarden()
    if not SceneManagerExport.IsSwitching() and SceneManagerExport.GetProcedureName() == "Battle" then loading.go("Garden") end
end

--- All that the level gives is the player's from now on, whatever he does.
events.on("OnBattleEnd", function()
    if not before then return end
    local win = { number = before.number, gifts = {}, Fans = 0, Stars = purses.owned().Stars - before.Stars }
    win.isFirst = win.Stars > 0 or before.reached ~= GameLevelExport.GetReachedIndex()
    win.fame = fame.aim()
    if win.isFirst then win.gifts, win.Fans = takeGift(level.gift(GameLevelExport.GetIDByIndex(win.number))) end
    local isHidden = GameLevelExport.IsEggLevelFinish(0)
    local prize, isLongest
    if not isHidden then prize, isLongest = streak.takePrize() end
    win.flags = prize and takeGift(prize)
    local surprise = not isHidden and streak.surprise()
    win.surprise = surprise and takeGift(surprise)[1].count or nil
    local wins = LuaGamePlayExport.GetRepeatWinNum()
    takePraise(win, before.moves, isHidden and 0 or wins)
    if win.Fans > 0 then fame.tell(level.title(level.info(win.number)), win.Fans) end
    if win.fame then win.fame.now = win.fame.now + win.Fans end
    win.Coins = purses.owned().Coins - before.Coins - (win.surprise or 0)
    for _, gift in ipairs(win.flags or {}) do
        if gift.item_id == COINS then win.Coins = win.Coins - gift.count end        -- they are shown with the flags
    end
    before = nil
    open = function()
        open = nil
        clock.cancel(opening)
        if isHidden then
            events.raise("HiddenLevelWon", win.Coins)
            return goOnInGarden()
        end
        loading.whenUncovered(function()        -- he may be on his way to the road already, or back at the title, where nothing is to be won
            if SceneManagerExport.GetProcedureName() == "Login" then return end
            if win.flags then fiveflags:open(win.flags, wins, isLongest, Won, win) else Won:open(win) end
        end)
    end
    if SceneManagerExport.IsSwitching() then return open() end      -- nobody looks at the board any more
    opening = clock.after(GATHERED, open)
    LuaGamePlayExport.GameWaitToReturnHall()
end)

--- What was left of the board is gathered, or the player has no time for that.
events.on("OnBattleGathered", function() if open then open() end end)

return Won
