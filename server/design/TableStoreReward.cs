namespace Server.Design;

partial class TableStoreReward
{
    /// <summary>The things in the pack, in the order of its slots.</summary>
    public IEnumerable<(int Item, int Count)> Things => new[]
    {
        (GoodsId1, GoodsNum1), (GoodsId2, GoodsNum2), (GoodsId3, GoodsNum3), (GoodsId4, GoodsNum4), (GoodsId5, GoodsNum5),
        (GoodsId6, GoodsNum6), (GoodsId7, GoodsNum7), (GoodsId8, GoodsNum8), (GoodsId9, GoodsNum9), (GoodsId10, GoodsNum10),
    }.Where(static thing => thing is { Item1: not 0, Item2: > 0 });
}
