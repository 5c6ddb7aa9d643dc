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

--- Where a pack stands: what is sold out lies below all goods, and what comes back tomorrow before it.
local function shelf(pack) return pack.Left ~= 0 and 1 or pack.TimeLimitType == DAILY and 2 or 3 end

--- The packs in the shop that the player can use by now, in their order, but for what he saves for, which only today's gift precedes: see
--- StoreExport.GetStoreData. That leaves out what has just been sold out; here it stays in sight, as all do that are.
function packs.all()
    local all, sold, isThere = {}, {}, bought == nil
    StoreExport.GetStoreData(all)
    for _, pack in ipairs(all) do isThere = isThere or pack.productId == bought end
    if not isThere then all[#all + 1] = packs.named(bought) end
    for _, pack in ipairs(all) do
        if pack.type == SHOP and (pack.GiftType == 0 or SystemUnlockExport.CheckOutLevelGuide(pack.GiftType)) then sold[#sold + 1] = pack end
    end
    table.sort(sold, function(a, b)
        local first, second = shelf(a), shelf(b)
        return first < second or first == second and a.sort < b.sort
    end)
    local wanted = goal(sold)
    if wanted then table.insert(sold, sold[1].Price == "" and 2 or 1, table.remove(sold, wanted)) end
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

--- How often the player can have the pack, in words; or that he has what it is about.
function packs.limit(pack)
    if not pack.Left then return "" end
    local isDaily = pack.TimeLimitType == DAILY
    if pack.Left == 0 then return isDaily and "Shop_Tomorrow" or "Shop_Sold" end
    return isDaily and "Shop_Daily" or isOwned(goodsOf(pack.AwardId)[1]) and "Shop_Owned" or "Shop_Once"
end

local function isDear(pack) return (tonumber(pack.Price) or 0) >= DEAR end

--- Shows what is in the pack on a "shop/Crate" of the panel, with a mark on what the player has already. What makes it dear stands large before the crate.
function packs.show(panel, path, pack)
    local goods, isLed = goodsOf(pack.AwardId), isDear(pack)
    local function fill(view, thing)
        view:picture("", LuaGamePlayExport.GetItemIcon(thing.GoodsId))
        view:show("Has", pack.TimeLimitType ~= DAILY and isOwned(thing))
    end
    panel:picture(path .. "/Front", "crate_" .. pack.GiftQuality)
    panel:show(path .. "/Lead", isLed)
    if isLed then fill(views.of(panel:find(path .. "/Lead")), table.remove(goods, 1)) end
    for part, height in pairs { Goods = 52, Counts = 14 } do UIWindowExport.SetAnchoredPosition(panel:find(path .. "/" .. part), isLed and ASIDE or 0, height) end
    panel:each(path .. "/Goods/Thing", goods, fill)
    panel:each(path .. "/Counts/Count", goods, function(view, thing) view:text("", rewards.amount(thing.GoodsId, thing.GoodsNum)) end)
end

local function nameOf(thing)
    local info = {}
    LuaGamePlayExport.GetQmItemInfo(thing.GoodsId, info)
    return (thing.GoodsNum > 1 and thing.GoodsNum .. " × " or "") .. info.Name
end

--- Tells what is in the pack, and what of it the player has already.
function packs.explain(pack)
    local lines = {}
    for _, thing in ipairs(goodsOf(pack.AwardId)) do
        local name = nameOf(thing)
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
    local price = tonumber(pack.Price) or 0
    local lacking = price - purses.owned().Coins
    if lacking > 0 then return popups.refuse(texts.of("Coins_Missing", { coins = lacking })) end
    if not LoginModuleExport.WhetherPlayerConnected() then return popups.refuse(texts.of("NoNetworkConnection_Tips")) end
    if not isDear(pack) then return pay(pack, activity) end
    local things = {}
    for i, thing in ipairs(goodsOf(pack.AwardId)) do things[i] = nameOf(thing) end
    popups.ask(pack.GiftName, texts.of("Shop_Ask", { things = table.concat(things, ", "), coins = price, left = -lacking }), function() pay(pack, activity) end)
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
    local goods = goodsOf(award)
    for _, thing in ipairs(goods) do StoreExport.AwardDistribution(thing.GoodsId, thing.GoodsNum) end
    if price > 0 then StoreExport.AwardDistribution(COINS, -price) end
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
