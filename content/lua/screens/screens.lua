-- All screens. Each listens for its own moment.
require "loading"
require "music"
require "title"
require "map"
require "popups"
require "players"
require "saving"
require "leaving"
