/*
 * Checks how the object pools grow, share, give up and reset their copies. The constructor
 * prepares the resource loaders and gives the tables a loader that returns nothing, so no level
 * has to be played.
 */
using QmCore.Data;
using VX.Game;
using Xunit;

namespace Tests.Game.Board;

public class PoolTests : BoardTest
{
    const string Path = "prefabs/level/blocks/Block";

    static ObjectsPool Pools => ResourceManager.Instance.Pools;

    public PoolTests()
    {
        ResourceService.Instance.Initialize();
        QmTableConst.InitLoader(static _ => []);
    }

    [Fact]
    public void A_pool_grows_to_a_number_or_by_one()
    {
        Assert.Equal(5, Pools.Init(Path, 5)!.Count);
        // A plain number is a size to reach, so 3 leaves the 5 alone; with additional it is added,
        // and 5 + 3 gives 8.
        Assert.Equal(5, Pools.Init(Path, 3)!.Count);
        Assert.Equal(8, Pools.Init(Path, 3, additional: true)!.Count);
        Assert.Null(Pools.Init("prefabs/level/blocks/Nothing", 3));
    }

    [Fact]
    public void Two_loads_of_one_template_share_a_pool()
    {
        ResourceManager.Instance.StartRoutine(Pools.InitAsync(Path, 2));
        ResourceManager.Instance.StartRoutine(Pools.InitAsync(Path, 6));
        Step(5);
        // The larger request wins: six copies, not 2 + 6.
        Assert.Equal(6, Pools.GetGameObjectPool(Path)!.Count);
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_copy_that_was_given_up_never_comes_back()
    {
        var lost = Pools.Get(Path)!;
        Pools.RemoveLeakObjects();
        ObjectsPool.Recycle(lost);   // its user did not know
        Step();
        Assert.NotSame(lost, Pools.Get(Path));
        Assert.False(lost.Alive());
    }

    [Fact]
    public void A_reset_lets_go_whoever_waits_for_the_preload()
    {
        var waiting = ResourceManager.Instance.StartPreload();
        // A second call joins the running preload and returns the same task.
        Assert.Same(waiting, ResourceManager.Instance.StartPreload());
        ResourceManager.Instance.Reset();
        Assert.True(waiting.IsCompleted);

        var next = ResourceManager.Instance.StartPreload();
        Step(5);
        Assert.True(next.IsCompleted && ResourceManager.Instance.IsPrecached);
    }
}
