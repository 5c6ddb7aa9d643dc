/*
 * Checks a pool that lends out scene objects and takes them back. Each test builds a pool of
 * stones beneath an idle root, then follows its counts, the objects' parents and the static index
 * shared by pools. The tests cover the order of reuse, an object returned twice, and objects
 * destroyed while idle or lent out.
 */
using Tests.Engine;
using Xunit;

namespace Tests.Framework;

public class PoolTests : WorldTest
{
    readonly SceneObject idleRoot, usedRoot;

    /// <summary>
    /// The pool is handed the idle root alone, yet lent stones are expected beneath curUsedRoot, so
    /// both are made before any pool.
    /// </summary>
    public PoolTests() => (idleRoot, usedRoot) = (new SceneObject("Idle"), new SceneObject("curUsedRoot"));

    GameObjectPool Pool(int reserve) => new("Stones", SceneObject.Blueprint("Stone"), idleRoot.Transform, reserve);

    [Fact]
    public void The_longest_idle_object_comes_first_and_a_new_one_only_when_none_is_left()
    {
        var pool = Pool(2);
        Assert.Equal((2, 0), (pool.Count, pool.UsedCount));
        List<string> told = [];
        SceneObject first = pool.Get(told.Add), second = pool.Get(told.Add), third = pool.Get(told.Add);
        // The callback is told of newly made objects: two come from the reserve, so just the third
        // Get reports.
        Assert.Equal(["Stones"], told);
        Assert.Equal((3, 3), (pool.Count, pool.UsedCount));
        Assert.Equal([usedRoot.Transform, usedRoot.Transform, null], new[] { first, second, third }.Select(stone => stone.Transform.Parent));

        second.Transform.LocalPosition = new(1, 2, 3);
        second.Layer = LayerUtil.UI;
        second.ActiveSelf = true;
        pool.Recycle(second);
        pool.Recycle(first);
        Assert.Equal((default, 0, false), (second.Transform.Position, second.Layer, second.ActiveSelf));
        // Second was returned before first and so has been idle longest.
        Assert.Same(second, pool.Get());
    }

    [Fact]
    public void An_object_returned_twice_is_idle_once()
    {
        var pool = Pool(1);
        pool.Recycle(pool.Get());
        // Child 0 of the idle root is the stone that was returned a line earlier.
        pool.Recycle(idleRoot.Transform.Child(0).Object);
        Assert.Equal(["Recycle Duplicated [Stones]!!!"], Errors);
        // Had the stone been queued twice, both calls would hand out the same one.
        Assert.NotSame(pool.Get(), pool.Get());
    }

    [Fact]
    public void What_is_destroyed_leaves_the_index()
    {
        var pool = Pool(3);
        var used = pool.Get();
        pool.RemoveLeakObjects();
        Step();
        Assert.False(used.Alive());
        Assert.Equal((2, 0, 2), (pool.Count, pool.UsedCount, GameObjectPool.Index.Count));

        idleRoot.Transform.Child(0).Object.DestroyNow();
        // Get passes over the destroyed stone and yields a live one, leaving one object that is in
        // use.
        Assert.True(pool.Get().Alive());
        Assert.Equal((1, 1), (pool.Count, GameObjectPool.Index.Count));

        pool.Clear();
        Assert.Equal(["Not All Objects Comeback to Pool : Stones"], Errors);
        Assert.Empty(GameObjectPool.Index);
    }
}
