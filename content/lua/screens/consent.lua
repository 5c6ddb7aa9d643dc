-- Asks the player, once, whether he agrees to the terms and to what becomes of his data. Builds without such pages don't ask.
local events = require "events"
local panels = require "panels"

local Consent = panels.dialog {
    name = "Consent",
    stays = true,
    clicks = {
        ["Sheet/Terms"] = function() LoginModuleExport.OpenUserAgreementURL() end,
        ["Sheet/Privacy"] = function() LoginModuleExport.OpenPrivacyPolicyURL() end,
        ["Sheet/Agree"] = function(self)
            LoginModuleExport.SetFirstPrivacyPolicy(1)
            self:close()
            events.raise("PlayerAgreed")
        end,
    },
}

--- Who does not agree can only leave.
function Consent:back()
    panels.leave()
end

function Consent.isNeeded()
    return SettingExport.PrivacyClause() ~= "" and LoginModuleExport.GetFirstPrivacyPolicy() == 0
end

events.on("OpenPrivacyPolicyPanel", function()
    if Consent.isNeeded() and not Consent.isOpen then Consent:open() end
end)

return Consent
