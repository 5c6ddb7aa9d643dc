-- The market stall, where coins become something else. One small pack is a gift, each day anew.
local activities = require "activities"
local events = require "events"
local host = require "host"
local packs = require "packs"
local panels = require "panels"
local popups = require "popups"
local purses = require "purses"

local GIFT = "handful"      -- the pack that costs nothing

local Shop = panels.dialog { name = "Shop" }

function Shop:loaded()
    self.purse = purses.of(self)
    self.packs = self:list("Sheet/Packs", function(row, pack)
        pack.row = row
        local isGift, isLeft = pack.Price == "", pack.Left ~= 0
        row:text("Name", pack.GiftName)
        packs.show(row, "Crate", pack)
        row:show("Tag", pack.GiftTagType == 1)
        row:text("Tag/Saved", "-" .. pack.GiftContent)
        row:text("Left", packs.limit(pack))
        row:show("Take", isGift)
        row:show("Buy", not isGift)
        row:text("Buy/Price/Amount", pack.Price)
        row:enable(isGift and "Take" or "Buy", isLeft)
    end, {
        [""] = function(pack) popups.tip(pack.row:find("Crate"), packs.explain(pack)) end,
        Take = function(pack) packs.buy(pack) end,
        Buy = function(pack) packs.buy(pack) end,
    })
end

function Shop:opened()
    self.purse:open()
    self:fill()
    host.stand(self, "Idle_head1")
    StoreExport.BuyInfo()       -- another day may have begun
end

--- The gift stays in sight when it has been taken.
function Shop:fill()
    local all = packs.all()
    if all[1] and all[1].productId ~= GIFT then table.insert(all, 1, packs.named(GIFT)) end
    self.packs:show(all)
end

function Shop.enter() Shop:loadThen(function() Shop:open() end) end

activities.add(activities.SHOP, { open = Shop.enter, hasNews = function() return packs.isLeft(packs.named(GIFT)) end })

events.on("PacksChanged", function()
    if Shop.isOpen then Shop:fill() end
    activities.update()
end)

return Shop
