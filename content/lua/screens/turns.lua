-- Two arrows and a button: the player looks at one after the other, or at one thing from all sides, which a finger turns, too, and takes it. So they choose who they
-- are in the story, and look at what carries things away.
local clock = require "clock"
local events = require "events"
local interludes = require "interludes"
local panels = require "panels"

local DEGREES_A_SECOND = 50
local PROP = 2          -- a kind of picture: see UIImageExport.Set3DSprite

local Turns = panels.screen { name = "Turns" }

--- @param choice Title and button, and the functions turn, with -1 or 1, take, and closed.
function Turns:opened(choice)
    self.choice, self.turnsByItself = choice, true
    self:text("Heading/Title", choice.title)
    self:text("Sheet/Words", choice.words or "")
    self:show("Stage", choice.thing ~= nil)
end

function Turns:turn(by)
    self.turnsByItself = true
    self.choice.turn(by)
end

--- A finger stops the thing and turns it.
events.on("OnIsRotation", function(turnsByItself) Turns.turnsByItself = turnsByItself end)
events.on("RotateCar", function(direction, speed)
    if Turns.isOpen and Turns.choice.thing then BuyCarExport.RotateGameobj(Turns.choice.thing, direction, speed) end
end)

--- Whoever turns away takes what is seen.
function Turns:back()
    self.choice.take()
    self:close()
end

--- A thing hangs in the air, and what lies behind it would only confuse.
local function offer(choice)
    Turns.dims = choice.thing ~= nil
    Turns:open(choice)
end

function Turns:closed()
    if self.choice.closed then self.choice.closed() end
end

Turns.clicks = {
    ["Sheet/Before"] = function(self) self:turn(-1) end,
    ["Sheet/After"] = function(self) self:turn(1) end,
    ["Sheet/Take"] = Turns.back,
}

interludes.whenOver(function() Turns:close() end)

--- Everybody whom the player can be stands in the garden. The question comes together with the first of them.
interludes.on("OnOpenRoleSelect", function()
    if RoleSelectExport.GetCountRole() == 0 then return interludes.goOn() end
    RoleSelectExport.initRole()
end)
interludes.on("OnRoleReady", function()
    local shown = RoleSelectExport.SetCameraForIndex(0)
    offer {
        title = "Role_Title",
        words = "Role_Words",
        turn = function(by) shown = RoleSelectExport.SetCameraForIndex(shown + by) end,
        take = RoleSelectExport.ConfirmRealRoleId,
    }
end)
interludes.on("OnRoleConfirmed", interludes.goOn)

interludes.on("OnOpenChooseCarSystem", function(id, isOwned)
    local car = {}
    BuyCarExport.LuaGetCarMaterial(id, car)
    if not car[1] then return interludes.goOn() end
    local name, direction, turning = car[1].name, 1, nil
    offer {
        title = "Car_" .. id,
        words = "Car_Words_" .. id,
        thing = name,
        turn = function(by) direction = by end,
        take = function()
            if isOwned == 1 or BuyCarExport.CanBuyCar(id) then BuyCarExport.AddBuyingCar(id, 1) end
            interludes.goOn()
        end,
        closed = function()
            clock.cancel(turning)
            BuyCarExport.DestroyChooseCar()
        end,
    }
    local function show() UIImageExport.Set3DSprite(Turns:find("Stage"), name, "", PROP, car.pos.x, car.pos.y, car.pos.z) end
    show()
    BuyCarExport.SetCarInitialRot(id, name)
    turning = clock.every(0, function()
        if Turns.turnsByItself then BuyCarExport.RotateGameobj(name, direction, DEGREES_A_SECOND) end
        show()
    end)
end)
