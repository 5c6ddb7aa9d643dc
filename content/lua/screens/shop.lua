-- The market stall, where coins become something else. One small pack is a gift, each day anew.
local activities = require "activities"
local events = require "events"
local host = require "host"
local packs = require "packs"
local panels = require "panels"
local popups = require "popups"
local purses = require "purses"
local texts = require "texts"

local GIFT = "handful"      -- the pack that costs nothing
local NARROW, WIDE = { columns = 1, width = 960, highest = 1380 }, { columns = 2, width = 1784, highest = 1098 }     -- how packs stand in windows of either shape
local WIDE_FROM = 1.25      -- of a window's height
local UNPAID = 0.45         -- how much is seen of buttons that ask for more than the player has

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
        row:show("Take", isGift)
        row:show("Buy", not isGift)
        row:text("Buy/Price/Amount", pack.Price)
        row:enable(isGift and "Take" or "Buy", isLeft)
        self:compare(row, pack, isLeft)
    end, {
        [""] = function(pack) popups.tip(pack.row:find("Crate"), packs.explain(pack)) end,
        Take = function(pack) packs.buy(pack) end,
        Buy = function(pack) packs.buy(pack) end,
    }):within(self:find("Sheet"))
end

--- Tells what the player can pay by now. What he saves for shines, and says how far he is.
function Shop:compare(row, pack, isLeft)
    local missing, part = packs.missing(pack)
    local isWanted, canPay = pack.isWanted == true, missing == 0
    row:show("Wanted", isWanted)
    row:show("Saved", isWanted)
    row:show("Left", not isWanted)
    row:text("Left", packs.limit(pack))
    row:text("Saved/Text", canPay and "Shop_Saved" or texts.of("Shop_Missing", { coins = missing }))
    UISliderExport.SetValue(row:find("Saved"), part)
    UIImageExport.SetImageColor(row:find("Buy"), 1, 1, 1, (canPay or not isLeft) and 1 or UNPAID)
    row:glint("Buy", isWanted and canPay)
end

function Shop:opened()
    self.purse:open()
    self:fill()
    StoreExport.BuyInfo()       -- another day may have begun
end

--- Wide windows have room for two packs side by side, and so for larger letters.
function Shop:fill()
    local shape = UIPanelServiceExport.GetScreenWidth() > WIDE_FROM * UIPanelServiceExport.GetScreenHeight() and WIDE or NARROW
    self.packs:spread(shape.columns, shape.width, shape.highest)
    self:show("Sheet/Valance", shape == NARROW)
    self:show("Sheet/Valances", shape == WIDE)
    self.packs:show(packs.all())
    host.stand(self, "Idle_head1")
end

function Shop.enter() Shop:loadThen(function() Shop:open() end) end

events.on("OnWindowResized", function()
    if Shop.isOpen then Shop:fill() end
end)

activities.add(activities.SHOP, { open = Shop.enter, hasNews = function() return packs.isLeft(packs.named(GIFT)) end })

events.on("PacksChanged", function()
    if Shop.isOpen then Shop:fill() end
    activities.update()
end)

return Shop
