-- All screens. Each listens for its own moment.
require "loading"
require "music"
require "title"
require "map"
require "level"
require "popups"
require "saving"
require "leaving"
