-- Texts from the catalogue in content/texts.
local texts = {}

--- The text under the key, with its gaps filled: "{who}" by the value of "who".
function texts.of(key, values)
    local text = TextsExport.Of(key)
    for gap, value in pairs(values or {}) do text = text:gsub("{" .. gap .. "}", function() return tostring(value) end) end
    return text
end

return texts
