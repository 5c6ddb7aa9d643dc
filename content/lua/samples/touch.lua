-- Says what it hears of fingers that turn, spread and scroll. Opened by: require("touch"):open()
local events = require "events"
local panels = require "panels"

local Touch = panels.dialog { name = "samples/Touch" }

local angle = 0

local function tell(...)
    if Touch.isOpen then Touch:text("Sheet/Heard", string.format(...)) end
end

events.on("samples_turned", function(direction, degrees)
    if not Touch.isOpen then return end
    angle = (angle - direction * degrees / 10) % 360
    UIWindowExport.SetLocalRotation(Touch:find("Sheet/Wheel/Flower"), 0, 0, math.floor(angle))
    tell("TouchRotateController: %d degrees", math.floor(angle))
end)
events.on("Ripe", function() tell("AnimationEventListener: the cake is ready") end)
events.on("samples_swung", function(_, degrees)
    if math.abs(degrees) >= 1 then tell("TouchRotateInertiaController: %.0f degrees", degrees) end
end)
events.on("samples_pinched", function(spread) tell("PinchRecongnizerController: %.2f", spread) end)
events.on("OnPanelMessage", function(_, _, message, what)
    if message == "OnDragToTop" or message == "OnDragToBottom" then tell("ScrollRectDragTrigger: %s", message) end
    if message == "OnAnimationEvent" then tell("PanelAnimationEvent: %s", what) end
    if message == "OnPanelAnimationEnd" then tell("PanelAnimationWrapper: %s is over", what) end
end)

function Touch:loaded() self:find("Sheet/Wheel/Flower") end     -- only what scripts know can tell them something

function Touch:opened() UIPlayAnimationExport.PlayPanelAnimation(self.id, "Entry") end

return Touch
