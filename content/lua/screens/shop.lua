-- The market stall, where coins become something else: a gift, a find and great things to save for, most of them new each day. What the
-- player saves for stays.
local activities = require "activities"
local clock = require "clock"
local dots = require "dots"
local events = require "events"
local guests = require "guests"
local host = require "host"
local packs = require "packs"
local panels = require "panels"
local purses = require "purses"
local rewards = require "rewards"
local story = require "story"
local texts = require "texts"
local views = require "views"

local GIFT = "handful"      -- the pack that costs nothing
local PLACES, FIND, SAVED = 3, 2, 3     -- at the stall: see tables/TableStore.txt
local MOST = 3          -- things in a pack
local UNPAID, TOMORROW = 0.45, 0.7          -- how much is seen of buttons that ask for more than the player has, and of what comes tomorrow

local PONDERS = 5       -- seconds after which somebody may wonder whether today's find comes again

local Shop = panels.dialog { name = "Shop" }

local function nameOf(thing) return rewards.phrase(thing.GoodsId, thing.GoodsNum) end

--- After midnight other things lie there than the player sees. Then he looks first.
local function unlessChanged(act, pack)
    if Shop.day == clock.today() then return act(pack) end
    Shop:fill()
    StoreExport.BuyInfo()
end

function Shop:loaded()
    self.purse = purses.of(self)
    self.places = {}
    for number = 1, PLACES do
        local place = views.of(self:find("Sheet/Pack" .. number))
        place:listen("", "OnClick", function() unlessChanged(packs.look, place.pack) end)
        for _, button in ipairs { "Take", "Buy" } do place:listen(button, "OnClick", function() unlessChanged(packs.buy, place.pack) end) end
        self.places[number] = place
    end
end

function Shop:lay(place, pack, number)
    place.pack = pack
    place:show("", pack ~= nil)
    if not pack then return end
    local isGift, isLeft = pack.Price == "", pack.Left ~= 0
    local tomorrow, next = packs.tomorrow(pack)
    local goods = isLeft and packs.goods(pack, 0) or packs.goods(next, 1)
    local thing = goods[1]
    self:display(place, goods, isLeft and 1 or TOMORROW)
    place:text("Name", #goods > 1 and "Shop_Gift" or rewards.name(thing.GoodsId, thing.GoodsNum))
    place:text("Use", isGift and "Shop_Gift_Use" or "Wish_" .. thing.GoodsId)
    place:text("Words", isLeft and "" or rewards.isTwin(thing.GoodsId, 1) and "Shop_Back_Twin" or "Shop_Back")
    if number == FIND then place:show("New", isLeft) end
    if number < SAVED then self:announce(place, isLeft and tomorrow) end
    place:enable("", isLeft and not isGift and LuaGamePlayExport.IsFurniture(thing.GoodsId))
    place:show("Take", isGift)
    place:text("Take/Label", isLeft and "Shop_Take" or "Shop_Taken")
    place:show("Buy", not isGift)
    place:text("Buy/Price/Amount", isLeft and pack.Price or next.Price)
    place:enable(isGift and "Take" or "Buy", isLeft)
    self:fade(place)
end

--- Shows all that is in a pack, with amounts: a single thing large.
function Shop:display(place, goods, part)
    local isAlone = #goods == 1
    place:show("Room/Thing", isAlone)
    place:show("Room/Count", isAlone)
    place:show("Room/All", not isAlone)
    for number = 1, isAlone and 1 or MOST do
        local thing, path = goods[number], isAlone and "Room/" or "Room/All/" .. number .. "/"
        if not isAlone then place:show("Room/All/" .. number, thing ~= nil) end
        if thing then
            place:picture(path .. "Thing", LuaGamePlayExport.GetItemPicture(thing.GoodsId))
            UIImageExport.SetImageColor(place:find(path .. "Thing"), 1, 1, 1, part)
            place:text(path .. "Count", rewards.amount(thing.GoodsId, thing.GoodsNum))
        end
    end
end

--- Whether the player can pay it is seen from afar.
function Shop:fade(place)
    local pack = place.pack
    if pack then UIImageExport.SetImageColor(place:find("Buy"), 1, 1, 1, (pack.Left == 0 or packs.missing(pack) == 0) and 1 or UNPAID) end
end

--- Shows below what lies there today what comes tomorrow, and what that makes of the player's own; nothing for false.
function Shop:announce(place, next)
    place:show("Next", next and true or false)
    if not next then return end
    local isTwin, picture = rewards.isTwin(next.GoodsId, 1), LuaGamePlayExport.GetItemPicture(next.GoodsId)
    local shown = isTwin and "Next/Twin/" or "Next/Alone/"
    place:show("Next/Alone", not isTwin)
    place:show("Next/Twin", isTwin)
    place:picture(shown .. "Thing", picture)
    place:text("Next/Day", texts.of("Shop_Tomorrow", { day = texts.of("Shop_Day_" .. clock.weekday(1)) }))
    if not isTwin then return place:text("Next/Alone/Text", nameOf(next)) end
    place:picture("Next/Twin/Yours", picture)
    place:show("Next/Twin/Yours/Home", LuaGamePlayExport.CountInBag(next.GoodsId) == 0)
    local isSecret = rewards.isSecret(next.GoodsId)
    place:show("Next/Twin/Finer/Icon", not isSecret)
    place:show("Next/Twin/Finer/Secret", isSecret)
    place:picture("Next/Twin/Finer/" .. (isSecret and "Secret" or "Icon"), LuaGamePlayExport.GetItemPicture(MergeExport.GetFiner(next.GoodsId)))
end

--- How far the player is with what they save for, and what they could save for instead.
function Shop:compare(place, pack, choices, isNew)
    local missing, part = packs.missing(pack)
    place:text("Saved/Text", missing == 0 and "Shop_Saved" or texts.of("Shop_Missing", { coins = missing }))
    UISliderExport.SetValue(place:find("Saved"), part)
    place:glint("Buy", missing == 0)
    place:each("Choices/Choice", #choices > 1 and choices or {}, function(view, choice)
        view:picture("Thing", LuaGamePlayExport.GetItemPicture(packs.goods(choice, 0)[1].GoodsId))
        view:text("Price", choice.Price)
        view:picture("", choice == pack and "chosen" or "card")
        local left, saved = packs.missing(choice)
        view:show("New", isNew[choice.productId] and left == 0 and choice ~= pack and not packs.isWish(choice))
        view:show("Saved", packs.isWish(choice))
        UISliderExport.SetValue(view:find("Saved"), saved)
        view:listen("", "OnClick", function() self:choose(choice) end)
    end)
end

function Shop:choose(pack)
    packs.choose(pack)
    self:fill()
    UITweenScaleExport.Play(self.places[SAVED]:find("Room/Thing"), true, true)
end

--- @param hasCalled A dot has called the player: what they can pay at last is seen first. As long as it calls for the gift, they haven't seen that.
function Shop:opened(hasCalled)
    self.purse:open()
    local reached = packs.reached()
    if reached and (hasCalled and not packs.isLeft(packs.named(GIFT)) or dots.isNew(activities.SHOP, reached)) then packs.choose(packs.named(reached)) end
    self:fill()
    guests.speak(self, "Host/Guest", self.seller)
    self.pondering = clock.after(PONDERS, function() self:comfort() end)
    StoreExport.BuyInfo()       -- another day may have begun
end

function Shop:fill()
    self.day = clock.today()
    local all, choices, isNew = packs.all()
    for number, place in ipairs(self.places) do self:lay(place, all[number], number) end
    if all[SAVED] then
        self:compare(self.places[SAVED], all[SAVED], choices, isNew)
        self.places[SAVED]:show("New", isNew[all[SAVED].productId])
    end
    self:show("Sheet/Over", not all[SAVED])
    self:welcome(all[FIND], all[SAVED])
    host.stand(self, "Idle_head1")
end

--- Whoever has brought today's find says a word about it, or what it makes of the one that the player has. When it is sold they are glad for
--- who can pay at last what they have saved for, or know what comes tomorrow.
function Shop:welcome(find, wish)
    local thing = packs.goods(find, 0)[1].GoodsId
    local who, words = story.said("Stall_" .. thing)
    if find.Left == 0 then
        local isReady = wish and wish.Left and packs.missing(wish) == 0
        words = texts.of(isReady and "Shop_Ready" or "Shop_Next", { thing = nameOf(isReady and packs.goods(wish, 0)[1] or packs.tomorrow(find)) })
    elseif rewards.isTwin(thing, 1) then
        words = texts.of("Stall_Twin_" .. who, { thing = rewards.nameOfFiner(thing) })
    end
    self.seller = who
    guests.bring(self, "Host/Guest", who, words)
end

--- Nobody has to buy the find today: each day of the week has its own.
function Shop:comfort()
    if self.places[FIND].pack.Left == 0 then return end
    self:text("Host/Guest/Bubble/Words", texts.of("Shop_Weekly", { day = texts.of("Shop_Day_" .. clock.weekday(0)) }))
    UITweenScaleExport.Play(self:find("Host/Guest/Bubble"), true, true)
end

--- A gift waits until it is taken; what the player can pay at last, until they have seen it.
local function hasNews() return packs.isLeft(packs.named(GIFT)) or packs.reached() end

function Shop:closed()
    clock.cancel(self.pondering)
    guests.leave()
    dots.look(activities.SHOP, packs.reached())       -- the gift calls until it is taken
    activities.update()
end

function Shop.enter(_, hasCalled) Shop:loadThen(function() Shop:open(hasCalled) end) end

events.on("StallWanted", Shop.enter)

--- Whoever goes on with what they have got here leaves it.
for _, way in ipairs { "FurnitureWanted", "MergeWanted" } do
    events.on(way, function()
        if Shop.isOpen then Shop:close() end
    end)
end

activities.add(activities.SHOP, { open = Shop.enter, stays = true, hasNews = hasNews })

--- A gift from here may have brought some.
events.on("OnNotifyMoneyChanged", function()
    if not Shop.isOpen then return end
    local all, choices, isNew = packs.all()
    if all[SAVED] then Shop:compare(Shop.places[SAVED], all[SAVED], choices, isNew) end
    for _, place in ipairs(Shop.places) do Shop:fade(place) end
end)

events.on("PacksChanged", function()
    if Shop.isOpen then Shop:fill() end
    activities.update()
end)

return Shop
