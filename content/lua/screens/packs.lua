-- Packs of things for coins, as the market stall and others offer them. The server counts how often each was bought, so nothing is sold
-- without it. "PacksChanged" tells that the packs may look different from now on.
local clock = require "clock"
local events = require "events"
local places = require "places"
local popups = require "popups"
local purses = require "purses"
local rewards = require "rewards"
local texts = require "texts"

local packs = {}

local SHOP, DAILY = 1, 1        -- of the types and the limits in tables/TableStore.txt
local PACKS_OF_A_STEP = 2
local COINS_ITEM = 1
local SECONDS_FOR_ANSWER = 6

local isKnown = false           -- how many packs are left
local selling                   -- runs out when nobody answers; nil while nothing is being bought
local wanted, latest            -- the pack that the player has asked for last, and the one that was sold last

--- What is in a pack by its AwardId, each with GoodsId and GoodsNum.
function packs.goods(award)
    local goods = {}
    BuyResultService.GiftGoodsCorrespondData(award, goods)
    return goods
end

--- All packs of the table. StoreExport.GetStoreData leaves out the last one that was bought when there are no more.
local function known()
    local all, isListed = {}, latest == nil
    StoreExport.GetStoreData(all)
    for _, pack in ipairs(all) do isListed = isListed or pack.id == latest.id end
    if not isListed then
        latest.Left = 0
        all[#all + 1] = latest
    end
    return all
end

--- Whether the player can use it by now, and lacks it if one is enough.
local function isUseful(pack)
    if pack.type ~= SHOP or pack.GiftType ~= 0 and not SystemUnlockExport.CheckOutLevelGuide(pack.GiftType) then return false end
    local thing = packs.goods(pack.AwardId)[1].GoodsId
    return pack.TimeLimitType == DAILY or pack.Left ~= 0 and not (LuaGamePlayExport.IsFurniture(thing) and LuaGamePlayExport.GetItemsCountWithID(thing) > 0)
end

--- The packs at the stall in their order: what comes anew each day, and the next ones of each step of prices (GiftTagType).
function packs.all()
    local all, sold, shown = known(), {}, {}
    table.sort(all, function(a, b) return a.sort < b.sort end)
    for _, pack in ipairs(all) do
        if isUseful(pack) then
            local step = pack.GiftTagType
            shown[step] = (shown[step] or 0) + 1
            if pack.TimeLimitType == DAILY or shown[step] <= PACKS_OF_A_STEP then sold[#sold + 1] = pack end
        end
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

--- How often the player can have the pack, in words.
function packs.limit(pack)
    if not pack.Left then return "" end
    local isDaily = pack.TimeLimitType == DAILY
    if pack.Left == 0 then return isDaily and "Shop_Tomorrow" or "Shop_Sold" end
    return isDaily and "Shop_Daily" or "Shop_Once"
end

--- Shows what is in the pack on a "shop/Crate" of the panel.
function packs.show(panel, path, pack)
    local goods = packs.goods(pack.AwardId)
    panel:picture(path .. "/Front", "crate_" .. pack.GiftQuality)
    panel:each(path .. "/Goods/Thing", goods, function(view, thing) view:picture("", LuaGamePlayExport.GetItemIcon(thing.GoodsId)) end)
    panel:each(path .. "/Counts/Count", goods, function(view, thing) view:text("", rewards.amount(thing.GoodsId, thing.GoodsNum)) end)
end

--- Buys a pack. What was in it appears when the server has agreed.
--- @param activity The id of the activity that offers it; none for the shop.
function packs.buy(pack, activity)
    if selling then return end
    if pack.Left == 0 then return popups.refuse(texts.of(packs.limit(pack))) end
    local lacking = (tonumber(pack.Price) or 0) - purses.owned().Coins
    if lacking > 0 then return popups.refuse(texts.of("Coins_Missing", { coins = lacking })) end
    if not LoginModuleExport.WhetherPlayerConnected() then return popups.refuse(texts.of("NoNetworkConnection_Tips")) end
    wanted = pack
    selling = clock.after(SECONDS_FOR_ANSWER, function()
        selling = nil
        popups.refuse(texts.of("Shop_Silence"))
    end)
    StoreExport.Pay(pack.id, pack.type, activity or 0)
end

local function sold()
    clock.cancel(selling)
    selling = nil
end

--- Shows what was bought, each thing at its place on the screen.
local function present(goods)
    local things, found = {}, {}
    BuyResultService.BuyResultInfo(#goods, found)
    for i, thing in ipairs(goods) do
        things[i] = rewards.of(thing.GoodsId, thing.GoodsNum)
        if found[1] then things[i].x, things[i].y = found[1].X[i], found[1].Y[i] end
    end
    rewards.show(things, nil, "Shop_Bought")
end

--- All of it changes hands before this event ends, or the server would send it once more.
events.on("BuyResult", function(award, price)
    sold()
    latest = wanted
    local goods = packs.goods(award)
    for _, thing in ipairs(goods) do StoreExport.AwardDistribution(thing.GoodsId, thing.GoodsNum) end
    if price > 0 then StoreExport.AwardDistribution(COINS_ITEM, -price) end
    SoundEngineAudioServiceExport.Play("Buy")
    present(goods)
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
