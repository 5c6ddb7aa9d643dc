-- Packs of things for coins, as the market stall and others offer them. The server counts how often each was bought, so nothing is sold
-- without it. "PacksChanged" tells that the packs may look different from now on.
local atHome = require "athome"
local clock = require "clock"
local events = require "events"
local places = require "places"
local popups = require "popups"
local purses = require "purses"
local rewards = require "rewards"
local texts = require "texts"

local packs = {}

local FIND, SAVED = 2, 3        -- places at the stall: see tables/TableStore.txt
local DAILY = 1                 -- of the limits there
local GIFT = "handful"          -- packs there that come anew each day, by their productId:
local FINDS = { "joke", "encore", "masterpiece", "finer", "find" }       -- what of these is new to the player, or else the first that can be merged
local EXTRAS = { "finer", "find" }       -- what of these lies there besides
local WISH = "SavesFor"         -- the player's note: the prices of what they may save for, which stays there until it is theirs, the latest first, and since when they have seen each;
local SHOWN = "Stall_Shown"     -- and the day on which they have looked last, with the price of what stood there large
local COINS = 1                 -- their item
local DEAR = 240                -- coins that nobody spends by one tap: the player sees first what it is for
local PATIENCE = 6              -- seconds until the player hears that nobody answers

local isKnown = false           -- how many packs are left
local selling                   -- runs out when nobody answers; nil while nothing is being bought

local function goodsOf(award)
    local goods = {}
    BuyResultService.GiftGoodsCorrespondData(award, goods)
    return goods
end

--- What is in the pack so many days from now, each with GoodsId and GoodsNum.
function packs.goods(pack, ahead)
    local days = {}
    for award in pack.TimeLimitContent:gmatch("%d+") do days[#days + 1] = tonumber(award) end
    return goodsOf(days[clock.weekday(ahead)] or pack.AwardId)
end

--- Whether the player has it for good, or soon will: what is sold once is on its way then.
local function isOver(pack)
    local thing = packs.goods(pack, 0)[1].GoodsId
    return pack.Left == 0 or LuaGamePlayExport.IsFurniture(thing) and LuaGamePlayExport.GetItemsCountWithID(thing) > 0
end

local function isOpen(pack) return pack.GiftType == 0 or SystemUnlockExport.CheckOutLevelGuide(pack.GiftType) end

local function priceOf(pack) return tonumber(pack.Price) or 0 end

--- All that the player may save for, the latest first: the price of each, and since which day they have known it.
local function wishes()
    local all = {}
    for price, since in PlayerNotesExport.Get(WISH, ""):gmatch("(%d+) ?([^|]*)") do all[#all + 1] = { price = price, since = since } end
    return all
end

--- The latest wish among these packs, and since which day the player has known it; nil for none.
local function wishedOf(all)
    for _, wish in ipairs(wishes()) do
        for _, pack in ipairs(all) do
            if pack.Price == wish.price then return pack, wish.since end
        end
    end
end

--- Whether the player may save for it.
function packs.isWish(pack) return wishedOf { pack } ~= nil end

--- What else can be merged, for who has today's find already; nil when that is sold, too.
local function extra(find)
    for _, product in ipairs(EXTRAS) do
        local pack = packs.named(product)
        if isOpen(pack) and pack.Left ~= 0 and product ~= find.productId then return pack end
    end
end

--- What lies there to be chosen: something small, and in each step of prices one piece after the other, day by day, or what the player may save for.
--- @return Also which of them are new today, by productId.
local function choicesOf(all, find)
    local choices, steps, isNew = { extra(find) }, {}, {}
    if choices[1] then isNew[choices[1].productId] = true end
    for _, pack in ipairs(all) do
        if pack.type == SAVED then
            local step = steps[pack.GiftTagType] or {}
            steps[pack.GiftTagType] = step
            if isOpen(pack) and not isOver(pack) then
                if pack.Left then step[#step + 1] = pack else step.endless = pack end       -- what never runs out comes only where nothing else is left
            end
        end
    end
    for _, step in ipairs(steps) do
        local choice, wished, since = step[clock.day() % math.max(#step, 1) + 1] or step.endless, wishedOf(step)
        if #step > 1 then isNew[choice.productId] = true end
        if wished then choice, isNew[wished.productId] = wished, isNew[wished.productId] and since == clock.today() end
        choices[#choices + 1] = choice
    end
    return choices, isNew
end

--- What of these stands there large: what the player has chosen today, or else saves for, or something new, the first that they have to save for if any is.
local function shownOf(choices, isNew)
    local today, noted, news = clock.today(), PlayerNotesExport.Get(SHOWN, ""), {}
    for _, pack in ipairs(choices) do
        if noted == today .. " " .. pack.Price then return pack end
        if isNew[pack.productId] then news[#news + 1] = pack end
    end
    local shown = wishedOf(choices)
    for _, pack in ipairs(shown and {} or #news > 0 and news or choices) do
        shown = pack
        if packs.missing(pack) > 0 then break end
    end
    if shown then packs.choose(shown) end
    return shown
end

--- Shows it large for today. What the player can't pay yet they may save for: it stays until it is theirs.
function packs.choose(pack)
    PlayerNotesExport.Set(SHOWN, clock.today() .. " " .. pack.Price)
    if pack.type ~= SAVED or packs.missing(pack) == 0 then return end
    local _, since = wishedOf { pack }
    local noted = { pack.Price .. " " .. (since or clock.today()) }
    for _, wish in ipairs(wishes()) do
        if wish.price ~= pack.Price then noted[#noted + 1] = wish.price .. " " .. wish.since end
    end
    PlayerNotesExport.Set(WISH, table.concat(noted, "|"))
end

--- What lies there for coins so many days from now. What was sold today stays until tomorrow.
local function findOf(ahead)
    local pair
    for _, product in ipairs(FINDS) do
        local pack = packs.named(product)
        local thing = packs.goods(pack, ahead)[1].GoodsId
        if isOpen(pack) then
            if ahead == 0 and pack.Left == 0 or not LuaGamePlayExport.HasHadFurniture(thing) then return pack end
            pair = pair or LuaGamePlayExport.CanMerge(thing) and pack
        end
    end
    return pair
end

--- Today's find, all that the player can choose to save for, and which of it is new today, by productId.
local function lying()
    local all, find = {}, findOf(0)
    StoreExport.GetStoreData(all)
    table.sort(all, function(a, b) return a.sort < b.sort end)
    return find, choicesOf(all, find)
end

--- All that lies there for coins, for who asks without being at the stall: nothing of it counts as seen.
function packs.forSale()
    local find, all = lying()
    all[#all + 1] = find
    return all
end

--- What the stall has for the player: a gift, a find, and what to save for. The first two stay in sight when they are taken, and say what comes tomorrow.
--- @return Also all that the player can choose to save for, and which of it is new today, by productId.
function packs.all()
    local find, choices, isNew = lying()
    return { packs.named(GIFT), find, shownOf(choices, isNew) }, choices, isNew
end

--- What lies tomorrow where the pack lies today, and the pack that holds it.
function packs.tomorrow(pack)
    local next = pack.type == FIND and findOf(1) or pack
    return packs.goods(next, 1)[1], next
end

--- The productId of the dearest that the player may have saved for and can pay at last; false for nothing.
function packs.reached()
    local all, found, most = {}, false, 0
    StoreExport.GetStoreData(all)
    for _, pack in ipairs(all) do
        local price = priceOf(pack)
        if pack.type == SAVED and pack.Left and not isOver(pack) and price > most and packs.missing(pack) == 0 and packs.isWish(pack) then found, most = pack.productId, price end
    end
    return found
end

--- A pack by its productId, whether or not there are any left.
function packs.named(product)
    local found = {}
    ActivityGiftExport.ActivityGiftData(product, found)
    return found[1]
end

--- Whether the player can have the pack: not before the server has told how many are left.
function packs.isLeft(pack)
    return isKnown and pack ~= nil and pack.Left ~= 0
end

--- How many coins the player lacks for the pack, and what part of its price he has.
function packs.missing(pack)
    local price, coins = priceOf(pack), purses.owned().Coins
    return math.max(price - coins, 0), price > 0 and math.min(coins / price, 1) or 1
end

--- Shows what is in the pack on a "shop/Crate" of the panel.
function packs.show(panel, path, pack)
    local goods = packs.goods(pack, 0)
    panel:picture(path .. "/Front", "crate_" .. pack.GiftQuality)
    panel:each(path .. "/Goods/Thing", goods, function(view, thing) view:picture("", LuaGamePlayExport.GetItemIcon(thing.GoodsId)) end)
    panel:each(path .. "/Counts/Count", goods, function(view, thing) view:text("", rewards.amount(thing.GoodsId, thing.GoodsNum)) end)
end

local function pay(pack, activity)
    selling = clock.after(PATIENCE, function()
        selling = nil
        popups.refuse(texts.of("Shop_Silence"))
    end)
    StoreExport.Pay(pack.id, pack.type, activity or 0)
end

--- Buys a pack, unless something is in the way, which the player is told. Returns whether it is on its way.
local function take(pack, activity)
    if selling then return end
    if pack.Left == 0 then return popups.refuse(texts.of(pack.TimeLimitType == DAILY and "Shop_Again" or "Shop_Sold")) end
    local lacking = packs.missing(pack)
    if lacking > 0 then return popups.refuse(texts.of("Coins_Missing", { coins = lacking })) end
    if not LoginModuleExport.WhetherPlayerConnected() then return popups.refuse(texts.of("NoNetworkConnection_Tips")) end
    pay(pack, activity)
    return true
end

--- Shows furniture that is for sale as it looks at home.
function packs.look(pack, activity)
    local thing, price = packs.goods(pack, 0)[1].GoodsId, priceOf(pack)
    if pack.Left == 0 or not LuaGamePlayExport.IsFurniture(thing) then return end
    local _, part = packs.missing(pack)
    local today = clock.today()
    atHome:open { item = thing, price = price, keeps = purses.owned().Coins - price, part = part, take = function()
        if clock.today() ~= today then return atHome:close() end        -- by now there is something else in the pack
        return take(pack, activity)
    end }
end

--- Buys a pack: a dear piece after a look at it, all else that is dear after a question. What was in the pack appears when the server has agreed.
--- @param activity The id of the activity that offers it; none for the shop.
function packs.buy(pack, activity)
    local thing, price = packs.goods(pack, 0)[1], priceOf(pack)
    if price < DEAR or pack.Left == 0 then return take(pack, activity) end
    if LuaGamePlayExport.IsFurniture(thing.GoodsId) then return packs.look(pack, activity) end
    if packs.missing(pack) > 0 then return take(pack, activity) end         -- which says so
    popups.ask(rewards.phrase(thing.GoodsId, thing.GoodsNum), texts.of("Shop_Ask", { coins = price, left = purses.owned().Coins - price }), function() take(pack, activity) end)
end

local function sold()
    clock.cancel(selling)
    selling = nil
end

--- Shows what was bought. Dear furniture comes out of a box with a bow.
local function present(goods, price)
    local isWrapped = price >= DEAR and LuaGamePlayExport.IsFurniture(goods[1].GoodsId)
    local things, places = {}, {}
    BuyResultService.BuyResultInfo(#goods, places)
    for i, thing in ipairs(goods) do
        local shown = rewards.of(thing.GoodsId, thing.GoodsNum)
        if places[1] and not isWrapped then shown.x, shown.y = places[1].X[i], places[1].Y[i] end
        table.insert(things, isWrapped and 1 or i, shown)       -- the best comes out last
    end
    rewards.show(things, nil, "Shop_Bought", isWrapped and "chest_present_pink" or nil)
end

--- All of it changes hands before this event ends, or the server would send it once more.
events.on("BuyResult", function(award, price)
    sold()
    local goods = goodsOf(award)
    for _, thing in ipairs(goods) do StoreExport.AwardDistribution(thing.GoodsId, thing.GoodsNum) end
    if price > 0 then StoreExport.AwardDistribution(COINS, -price) end
    SoundEngineAudioServiceExport.Play("Buy")
    present(goods, price)
    events.raise("PacksChanged")
end)

events.on("BuyRefused", function()
    sold()
    popups.refuse(texts.of("Shop_Sold"))
    StoreExport.BuyInfo()
end)

events.on("StoreData", function()
    isKnown = true
    events.raise("PacksChanged")
end)

places.entered(function(place)
    if place == "Garden" and LoginModuleExport.WhetherPlayerConnected() then StoreExport.BuyInfo() end
end)

return packs
