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
local WISH = "SavesFor"         -- the player's note: the price of what they save for
local DREAM = "Stall_Dream"      -- that of a dear thing which stands there to be chosen until it is sold,
local GUEST = "Stall_Step"       -- and that of another between it and the first, which stays as long
local COINS = 1                 -- their item
local DEAR = 240                -- coins that nobody spends by one tap: the player sees first what it is for
local CHOICES = 3               -- of what to save for
local PLENTY = 600              -- coins with which nobody needs to begin with the smallest wish
local LATE, TWO_DAYS = 40, 3400         -- the level from which on players earn so many in two or three days. Great things shall take them as long again, whatever they have left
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

--- The first that costs more than so many coins, or else the dearest.
local function dearer(wishes, coins)
    local dearest
    for _, pack in ipairs(wishes) do
        if priceOf(pack) > coins then return pack end
        if not dearest or priceOf(pack) > priceOf(dearest) then dearest = pack end
    end
    return dearest
end

--- Up to which price anything is too near to be looked forward to for who has so many coins.
local function near(coins) return GameLevelExport.GetReachedIndex() < LATE and coins or coins + TWO_DAYS end

--- What comes next for who has so many coins: always something dearer, and for the rich something that they can't pay yet.
local function nextWish(wishes, last, coins) return dearer(wishes, near(coins) < PLENTY and last or math.max(near(coins), last)) end

--- One dear thing of which one can choose stays until it is sold, however rich the player becomes meanwhile.
local function dreamOf(wishes)
    local noted, second = PlayerNotesExport.Get(DREAM, ""), priceOf(wishes[2])
    for i = 2, #wishes do
        if wishes[i].Price == noted then return wishes[i] end
    end
    return dearer(wishes, math.max(near(purses.owned().Coins), second))
end

--- The third is a step on the way from the first to the dear one: for who has saved little it is within reach, for the rich it is about what they have.
local function guestOf(others, first, dream)
    for _, wanted in ipairs { PlayerNotesExport.Get(WISH, ""), PlayerNotesExport.Get(GUEST, ""):match("%d*") } do
        for _, pack in ipairs(others) do
            if pack.Price == wanted then return pack end
        end
    end
    local step, guest = math.max(math.sqrt(priceOf(first) * priceOf(dream)), purses.owned().Coins), others[1]
    for _, pack in ipairs(others) do
        if math.abs(priceOf(pack) - step) < math.abs(priceOf(guest) - step) then guest = pack end
    end
    PlayerNotesExport.Set(GUEST, guest.Price)
    return guest
end

--- What one could save for: the least dear thing, a dearer one, and another.
local function choicesOf(wishes)
    if #wishes <= CHOICES then return wishes end
    local first, dream, others = wishes[1], dreamOf(wishes), {}
    if PlayerNotesExport.Get(DREAM, "") ~= dream.Price then PlayerNotesExport.Set(DREAM, dream.Price) end
    for _, pack in ipairs(wishes) do
        if pack ~= first and pack ~= dream then others[#others + 1] = pack end
    end
    local choices = { first, dream, guestOf(others, first, dream) }
    table.sort(choices, function(a, b) return priceOf(a) < priceOf(b) end)
    return choices
end

--- What the player saves for of these, which stays the same until it is theirs or they choose something else.
local function wishOf(choices)
    local coins, noted = purses.owned().Coins, tonumber(PlayerNotesExport.Get(WISH, "0"))
    for _, pack in ipairs(choices) do
        if priceOf(pack) == noted then return pack end
    end
    local wish = nextWish(choices, noted, coins)
    if wish and wish.Left then packs.saveFor(wish) end      -- what never runs out gives way to anything new
    return wish
end

--- Lets the player save for it.
function packs.saveFor(pack) PlayerNotesExport.Set(WISH, pack.Price) end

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

--- What the stall has for the player: a gift, a find, and what to save for. The first two stay in sight when they are taken, and say what comes tomorrow.
--- @return Also all that the player can choose to save for.
function packs.all()
    local all, wishes = {}, {}
    StoreExport.GetStoreData(all)
    table.sort(all, function(a, b) return a.sort < b.sort end)
    for _, pack in ipairs(all) do
        local isNeeded = pack.Left or #wishes < CHOICES         -- what never runs out comes last, and only where there is nothing else
        if pack.type == SAVED and isNeeded and isOpen(pack) and not isOver(pack) then wishes[#wishes + 1] = pack end
    end
    local choices = choicesOf(wishes)
    return { packs.named(GIFT), findOf(0), wishOf(choices) }, choices
end

--- What lies tomorrow where the pack lies today, and the pack that holds it.
function packs.tomorrow(pack)
    local next = pack.type == FIND and findOf(1) or pack
    return packs.goods(next, 1)[1], next
end

--- The productId of what the player saves for once they can pay it; false before.
function packs.reached()
    local all, price = {}, PlayerNotesExport.Get(WISH, "")
    StoreExport.GetStoreData(all)
    for _, pack in ipairs(all) do
        if pack.type == SAVED and pack.Price == price and not isOver(pack) then return packs.missing(pack) == 0 and pack.productId end
    end
    return false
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
