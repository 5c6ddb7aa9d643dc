using System.Reflection;
using Google.Protobuf;
using Pb;
using Server.Design;

namespace Server.Players;

partial class Player
{
    /// <summary>Nobody earns as much of anything; sums stay numbers with it, whatever a game tells.</summary>
    const int Most = 1_000_000_000;

    static readonly PropertyInfo[] Parts = [.. typeof(Player).GetProperties().Where(static part => part.PropertyType.IsAssignableTo(typeof(IMessage)))];

    /// <summary>Every part is there, also in players who were kept before it existed.</summary>
    partial void OnConstruction()
    {
        foreach (var part in Parts) part.SetValue(this, Activator.CreateInstance(part.PropertyType));
    }

    /// <summary>From now on the player has so many of an item.</summary>
    public void Own(int item, long count) => Items[item] = (int)Math.Clamp(count, 0, Most);

    /// <summary>What the game says of coins, stars and hearts.</summary>
    public void Own(GameOfflineUserBaseData told, int mostHearts)
    {
        Wallet = told;
        (Wallet.Gold, Wallet.Star, Wallet.Stamina) = (Math.Clamp(told.Gold, 0, Most), Math.Clamp(told.Star, 0, Most), Math.Clamp(told.Stamina, 0, mostHearts));
    }

    /// <summary>A player as the game begins one when it has no server.</summary>
    public static Player Beginner(DesignTables tables, int today)
    {
        var player = new Player
        {
            Wallet = new() { Stamina = tables.MostHearts },
            SignIn = new() { FirstDay = today },
            Items = { [Item.Planes] = 5, [Item.Bombs] = 5, [Item.Rainbows] = 5, [Item.Trowels] = 3, [Item.Rakes] = 3, [Item.Gloves] = 3 },
            Popularity = new() { CurrentGrade = 1 },
        };
        player.MoveIn(tables);
        return player;
    }

    /// <summary>Gives a home and its first furniture to whoever has never had any: players may be older than the homes, and homes than their terraces.</summary>
    public void MoveIn(DesignTables tables)
    {
        IPlacedFurniture.Grow(Home, (HomeWidth, HomeDepth), (tables.HomeWidth, tables.HomeDepth));
        (HomeWidth, HomeDepth) = (Math.Max(HomeWidth, tables.HomeWidth), Math.Max(HomeDepth, tables.HomeDepth));   // older content moves nothing back
        if (LastPiece == 0 && tables.Homes[TableHomeOf.Beginners] is { } home)
        {
            Home.AddRange(home.Layout());
            (LastPiece, Popularity.AllPopularity) = (Home.Count, Home.Sum(piece => tables.PopularityOf(piece.Itemid)));
            foreach (var item in home.Pieces.Select(static piece => piece.Item).Concat(home.Bag)) Items[item] = Items.GetValueOrDefault(item) + 1;
        }
        if (Admired.Count == 0) Admire();
    }

    /// <summary>Whether the player has placed more than everybody begins with, and lives with furniture.</summary>
    public bool HasFurnished(DesignTables tables) => Home.Count > 0 && LastPiece > tables.Homes[TableHomeOf.Beginners]?.Pieces.Count;

    /// <summary>Remembers what stands in the home: whoever has come to see it stays when it is put away. What the player doesn't own any more is forgotten.</summary>
    /// <returns>What has never stood there before.</returns>
    public List<int> Admire()
    {
        foreach (var (item, count) in Admired.ToList()) Admired[item] = Math.Min(count, Items.GetValueOrDefault(item));
        var news = new List<int>();
        foreach (var (item, count) in Home.CountBy(static piece => piece.Itemid))
        {
            var known = Admired.GetValueOrDefault(item);
            news.AddRange(Enumerable.Repeat(item, Math.Max(count - known, 0)));
            Admired[item] = Math.Max(count, known);
        }
        return news;
    }
}

/// <summary>Items that the server counts, with their numbers in the item table.</summary>
static class Item
{
    public const int Coins = 1, Hearts = 2, Stars = 3, Planes = 6, Bombs = 7, Rainbows = 8, Fans = 9, Trowels = 100, Rakes = 101, Gloves = 102;
}
