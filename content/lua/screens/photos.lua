-- The player takes a photograph in a scene of the story: one of three, for which everybody takes their places.
local clock = require "clock"
local interludes = require "interludes"
local looks = require "looks"
local panels = require "panels"
local texts = require "texts"

local SECONDS_OF_FLASH = 0.2

local Photo = panels.dialog { name = "Photograph", stays = true, sound = "Hint" }

--- @param caption What stands below the picture.
function Photo:opened(caption)
    ChooseOneExport.LuaShowPhoto(self:find("Sheet/Picture"))
    self:text("Sheet/Caption", caption)
end

function Photo:back()
    self:close()
    interludes.goOn(ChooseOneExport.LuaTakePhotoSystemExit)
end
Photo.clicks = { ["Touch"] = Photo.back }

interludes.whenOver(function() Photo:close() end)

interludes.on("OnOpenTakePhotoPanel", function(first, second, third, isShared, studio, signature)
    local cards = {}
    for i, icon in ipairs { first, second, third } do cards[i] = { id = i, icon = icon, name = texts.of(signature .. "_" .. i) } end
    ChooseOneExport.LuaChooseTakePhoto(0)
    local function take(id)
        local caption = signature ~= "" and GameCinematicExport.ReplacePlayerName(texts.of(signature .. "_Caption_" .. id)) or isShared and studio or ""
        ChooseOneExport.LuaTakePhotoSystemTakePhoto()
        SoundEngineAudioServiceExport.Play("Camera")
        clock.after(SECONDS_OF_FLASH, function()
            if GameCinematicExport.IsPlaying() then Photo:open(caption) end
        end)
    end
    looks.ask {
        cards = cards,
        chosen = 1,
        button = "Photo_Take",
        try = function(id) ChooseOneExport.LuaChooseTakePhoto(id - 1) end,
        take = take,
        giveUp = function()     -- whoever hurries through a scene has its photograph all the same
            ChooseOneExport.LuaChooseTakePhoto(0)
            take(1)
        end,
    }
end)
