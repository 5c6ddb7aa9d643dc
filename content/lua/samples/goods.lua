-- A counter with single things of tables/ShopBase.txt. Opened by: require("goods"):open()
local panels = require "panels"

local Goods = panels.dialog { name = "samples/Goods" }

function Goods:loaded()
    self.rows = self:list("Sheet/Goods", function(row, goods)
        row:picture("Icon", LuaGamePlayExport.GetShopItemIcon(goods.id))
        row:text("Name", goods.name .. " x " .. goods.packcount)
        row:text("Price/Count", goods.cost)
    end, function(goods)
        local chosen = {}
        LuaShopExport.GetShopItemByID(goods.id, chosen)
        self:text("Sheet/Words", chosen.des)
    end)
end

function Goods:opened()
    local goods = {}
    LuaShopExport.ShopItemTable(goods)
    self.rows:show(goods)
end

return Goods
