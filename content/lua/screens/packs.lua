-- Packs of things for coins, as the market stall and others offer them. The server counts how often each was bought, so nothing is sold
-- without it. "PacksChanged" tells that the packs may look different from now on.
local clock = require "clock"
local events = require "events"
local places = require "places"
local popups = require "popups"
local purses = require "purses"
local rewards = require "rewards"
local texts = require "texts"
local views = require "views"

local packs = {}

local SHOP, DAILY = 1, 1        -- of the types and the limits in tables/TableStore.txt
local COINS = 1                 -- their item
local DEAR = 240                -- coins that nobody spends by one tap
local ASIDE = 96                -- so far what is in a crate moves to the right for what stands before it
local LEFT, ALONE = 4, 129      -- where that stands: beside other things, and by itself
local UNWRAPPED = {             -- where things stand above the box from which they came, by how many they are: the great piece is the largest
    [2] = { { x = -180, y = 70, size = 1.5 }, { x = 270, y = 0, size = 1 } },
    [3] = { { x = 0, y = 90, size = 1.5 }, { x = -365, y = -20, size = 0.95 }, { x = 365, y = -20, size = 0.95 } },
}
local PATIENCE = 6              -- seconds until the player hears that nobody answers

local isKnown = false           -- how many packs are left
local bought                    -- the pack that was asked for last, by its productId
local selling                   -- runs out when nobody answers; nil while nothing is being bought

local function goodsOf(award)
    local goods = {}
    BuyResultService.GiftGoodsCorrespondData(award, goods)
    return goods
end

local function isOwned(thing) return LuaGamePlayExport.IsFurniture(thing.GoodsId) and LuaGamePlayExport.GetItemsCountWithID(thing.GoodsId) > 0 end

--- What the player saves for: the first of the packs that are sold only once whose great piece is still missing at home. It stays that until he has it, whatever he can pay.
local function goal(all)
    for i, pack in ipairs(all) do
        if pack.Left == 1 and pack.TimeLimitType ~= DAILY and not isOwned(goodsOf(pack.AwardId)[1]) then return i end
    end
end

local function bringsNews(pack)
    for _, thing in ipairs(goodsOf(pack.AwardId)) do
        if not isOwned(thing) then return true end
    end
    return false
end

--- Where a pack stands: what one can look forward to, what comes back tomorrow, what the player has all of, and what is sold out.
local function shelf(pack)
    if pack.Left == 0 then return pack.TimeLimitType == DAILY and 2 or 4 end
    return bringsNews(pack) and 1 or 3
end

--- The packs in the shop that the player can use by now, in their order, but for what he saves for, which only today's gift precedes and which
--- has "isWanted": see StoreExport.GetStoreData. That leaves out what has just been sold out; here it stays in sight, as all do that are.
function packs.all()
    local all, sold, isThere = {}, {}, bought == nil
    StoreExport.GetStoreData(all)
    for _, pack in ipairs(all) do isThere = isThere or pack.productId == bought end
    if not isThere then all[#all + 1] = packs.named(bought) end
    for _, pack in ipairs(all) do
        if pack.type == SHOP and (pack.GiftType == 0 or SystemUnlockExport.CheckOutLevelGuide(pack.GiftType)) then
            pack.shelf = shelf(pack)
            sold[#sold + 1] = pack
        end
    end
    table.sort(sold, function(a, b) return a.shelf < b.shelf or a.shelf == b.shelf and a.sort < b.sort end)
    local wanted = goal(sold)
    if wanted then
        sold[wanted].isWanted = true
        table.insert(sold, sold[1].Price == "" and 2 or 1, table.remove(sold, wanted))
    end
    return sold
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

--- How often the player can have the pack, in words; or how much of it he has.
function packs.limit(pack)
    if not pack.Left then return "" end
    local isDaily = pack.TimeLimitType == DAILY
    if pack.Left == 0 then return isDaily and "Shop_Tomorrow" or "Shop_Sold" end
    if isDaily then return "Shop_Daily" end
    local goods, count = goodsOf(pack.AwardId), 0
    for _, thing in ipairs(goods) do count = count + (isOwned(thing) and 1 or 0) end
    return count > 0 and texts.of("Shop_Owned", { count = count, all = #goods }) or "Shop_Once"
end

local function priceOf(pack) return tonumber(pack.Price) or 0 end

--- How many coins the player lacks for the pack, and what part of its price he has.
function packs.missing(pack)
    local price, coins = priceOf(pack), purses.owned().Coins
    return math.max(price - coins, 0), price > 0 and math.min(coins / price, 1) or 1
end

--- Shows what is in the pack on a "shop/Crate" of the panel, with a mark on what the player has already. What makes it dear stands large before
--- the crate, and so does what is alone in it.
function packs.show(panel, path, pack)
    local goods = goodsOf(pack.AwardId)
    local isAlone = #goods == 1
    local isLed = isAlone or priceOf(pack) >= DEAR
    local function fill(view, thing)
        view:picture("", LuaGamePlayExport.GetItemIcon(thing.GoodsId))
        view:show("Has", pack.TimeLimitType ~= DAILY and isOwned(thing))
    end
    panel:picture(path .. "/Front", "crate_" .. pack.GiftQuality)
    panel:show(path .. "/Lead", isLed)
    if isLed then fill(views.of(panel:find(path .. "/Lead")), table.remove(goods, 1)) end
    for part, x in pairs { Lead = isAlone and ALONE or LEFT, Goods = isLed and ASIDE or 0, Counts = isLed and ASIDE or 0 } do
        local window = panel:find(path .. "/" .. part)
        UIWindowExport.SetAnchoredPosition(window, x, UIWindowExport.GetAnchoredPosY(window))
    end
    panel:each(path .. "/Goods/Thing", goods, fill)
    panel:each(path .. "/Counts/Count", goods, function(view, thing) view:text("", rewards.amount(thing.GoodsId, thing.GoodsNum)) end)
end

--- Tells what is in the pack, and what of it the player has already.
function packs.explain(pack)
    local lines = {}
    for _, thing in ipairs(goodsOf(pack.AwardId)) do
        local name = rewards.phrase(thing.GoodsId, thing.GoodsNum)
        lines[#lines + 1] = isOwned(thing) and texts.of("Shop_Has", { thing = name }) or name
    end
    return table.concat(lines, "\n")
end

local function pay(pack, activity)
    bought = pack.productId
    selling = clock.after(PATIENCE, function()
        selling = nil
        popups.refuse(texts.of("Shop_Silence"))
    end)
    StoreExport.Pay(pack.id, pack.type, activity or 0)
end

--- Buys a pack, a dear one after a question. What was in it appears when the server has agreed.
--- @param activity The id of the activity that offers it; none for the shop.
function packs.buy(pack, activity)
    if selling then return end
    if pack.Left == 0 then return popups.refuse(texts.of(packs.limit(pack))) end
    local lacking = packs.missing(pack)
    if lacking > 0 then return popups.refuse(texts.of("Coins_Missing", { coins = lacking })) end
    if not LoginModuleExport.WhetherPlayerConnected() then return popups.refuse(texts.of("NoNetworkConnection_Tips")) end
    local price = priceOf(pack)
    if price < DEAR then return pay(pack, activity) end
    local things = {}
    for i, thing in ipairs(goodsOf(pack.AwardId)) do things[i] = rewards.phrase(thing.GoodsId, thing.GoodsNum) end
    popups.ask(pack.GiftName, texts.of("Shop_Ask", { things = table.concat(things, "\n"), coins = price, left = purses.owned().Coins - price }), function() pay(pack, activity) end)
end

local function sold()
    clock.cancel(selling)
    selling = nil
end

--- Where so many bought things appear on the screen.
local function placesOf(count, isWrapped)
    if isWrapped then return UNWRAPPED[count] or {} end
    local found, places = {}, {}
    BuyResultService.BuyResultInfo(count, found)
    for i, x in ipairs(found[1] and found[1].X or {}) do places[i] = { x = x, y = found[1].Y[i] } end
    return places
end

--- Shows what was bought. Dear furniture comes out of a box with a bow.
local function present(goods, price)
    local isWrapped = price >= DEAR and LuaGamePlayExport.IsFurniture(goods[1].GoodsId)
    local things, places = {}, placesOf(#goods, isWrapped)
    for i, thing in ipairs(goods) do
        local shown, place = rewards.of(thing.GoodsId, thing.GoodsNum), places[i] or {}
        shown.x, shown.y, shown.size = place.x, place.y, place.size
        things[i] = shown
    end
    rewards.show(things, nil, "Shop_Bought", isWrapped and "chest_present" or nil)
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
