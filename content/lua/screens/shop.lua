-- The market stall, where coins become something else. One thing is a gift, each day anew.
local activities = require "activities"
local events = require "events"
local grids = require "grids"
local host = require "host"
local packs = require "packs"
local panels = require "panels"
local purses = require "purses"
local rewards = require "rewards"

local CARD_STEP, LARGEST_CARD = { 436, 202 }, 1.8

local Shop = panels.dialog { name = "Shop" }

function Shop:loaded() self.purse = purses.of(self) end

function Shop:opened()
    self.purse:open()
    host.stand(self, "Idle_head1")
    StoreExport.BuyInfo()       -- another day may have begun
end

function Shop:fit()
    grids.fill(self, "Sheet/Packs", packs.all(), CARD_STEP, LARGEST_CARD, function(card, pack)
        local thing, isLeft = packs.goods(pack.AwardId)[1], pack.Left ~= 0
        local button = pack.Price == "" and "Take" or "Buy"
        card:picture("Room/Thing", LuaGamePlayExport.GetItemPicture(thing.GoodsId))
        card:text("Room/Count", rewards.amount(thing.GoodsId, thing.GoodsNum))
        card:text("Name", rewards.name(thing.GoodsId, thing.GoodsNum))
        card:text("Limit", packs.limit(pack))
        card:show("Take", button == "Take")
        card:show("Buy", button == "Buy")
        card:text("Buy/Price/Amount", pack.Price)
        card:enable(button, isLeft)
        card:listen(button, "OnClick", function() packs.buy(pack) end)
    end)
end

local function hasGift()
    for _, pack in ipairs(packs.all()) do
        if pack.Price == "" and packs.isLeft(pack) then return true end
    end
    return false
end

activities.add(activities.SHOP, { open = function() Shop:loadThen(function() Shop:open() end) end, hasNews = hasGift })

events.on("PacksChanged", function()
    if Shop.isOpen then Shop:fit() end
    activities.update()
end)

return Shop
