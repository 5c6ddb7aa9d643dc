-- Tells the player when what he reaches can't be kept, once until it works again.
local events = require "events"
local places = require "places"

local told = false

places.entered(function()
    local fails = not PlayerPrefsExport.AreKept()
    if fails and not told then
        events.raise("ShowConfirm", {
            titleEnum = "ValidationData_WriteFail_Title",
            messageEnum = "ValidationData_WriteFail",
            buttonEnum = "ValidationData_WriteFail_Btn",
        })
    end
    told = fails
end)
