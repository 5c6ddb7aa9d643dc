/*
 * Checks how effects borrow objects from the pool, share a limited number of particles and give
 * everything back. A test describes an effect with Row, starts it by that number through Play or
 * EffectItem.Play, and lets time pass with Run. An effect may wait hidden, then plays, then fades:
 * while it fades IsPlaying is already false, but its object still counts in UsedObjects. Many
 * checks therefore look at both the item and the count.
 */
using Engine.Effects;
using VX.Game.Effect;
using Xunit;
using static QmCore.Data.QmEffectInfo;

namespace Tests.Game.Ui.Effects;

public class EffectPoolTests : EffectTest
{
    [Fact]
    public void An_effect_waits_shows_itself_and_fades_before_its_object_is_free()
    {
        Row(1, life: 30, delay: 12);
        var effect = Play(1);
        var shown = effect.EffectComp!;
        var group = shown.Transform.Find("LOD2")!.Object;
        Run(12);
        Assert.False(group.ActiveInHierarchy);
        Run(3);
        Assert.True(group.ActiveInHierarchy);
        Assert.Equal(12, shown.GetParticleCount());

        // Life counts from the end of the delay: 12 + 30 = 42, so the effect still plays at 39 and
        // is over at 44.
        Run(24);
        Assert.True(effect.IsPlaying);
        // Moved while the effect still plays: the object goes along to 5, then loses its parent
        // and fades on that spot.
        Owner.Transform.Position = new(5, 0, 0);
        Run(5);   // the life is over, the particles are not
        Assert.Equal((false, null, 5f), (effect.IsPlaying, shown.Transform.Parent, shown.Transform.Position.X));
        Assert.Equal(1, UsedObjects);
        Run(5);
        Assert.Null(effect.EffectComp);
        Assert.Equal(0, UsedObjects);
    }

    [Fact]
    public void An_object_that_was_taken_back_while_it_was_hidden_is_seen_when_it_plays_again()
    {
        Row(1, delay: 30);
        Row(2);
        var first = Play(1);
        var used = first.EffectComp;
        Run(1);
        first.Recycle();
        var second = Play(2);
        Run(2);
        // The same object must come back, or the particle count below would say nothing about one
        // that was returned while hidden.
        Assert.Same(used, second.EffectComp);
        Assert.Equal(12, used!.GetParticleCount());

        first.Recycle();   // whoever kept the old item can't end the new effect
        first.ForceRecycle();
        Assert.True(second.IsPlaying);
        Assert.Null(first.EffectComp);
    }

    [Theory]
    [InlineData(3, 99, 4, 3)]
    [InlineData(1, 99, 4, 1)]
    [InlineData(99, 2, 4, 3)]   // two on the first owner, one on the other
    public void Only_so_many_of_an_effect_play_at_a_time(int maxAll, int maxOne, int started, int left)
    {
        Row(1, maxAll: maxAll, maxOne: maxOne);
        var other = new SceneObject("Other");
        // The first effect goes to the other owner. With two allowed for each owner and four
        // started, Owner gets three and loses one, which leaves 2 + 1 = 3.
        var items = Enumerable.Range(0, started).Select(i => Play(1, i == 0 ? other : Owner)).ToList();
        Assert.Equal(left, items.Count(static item => item.IsPlaying));
        Assert.True(items[^1].IsPlaying);
        // No time has passed since the last start, so an effect that had to give way must free its
        // object at once, without fading.
        Assert.Equal(left, UsedObjects);
    }

    [Theory]
    [InlineData(0, 25, 10)]
    [InlineData(1, 16, 30)]
    [InlineData(2, 17, 70)]
    [InlineData(4, 3, 70)]   // a level for single scenes
    public void New_effects_take_the_particles_of_the_oldest_when_there_are_too_many(int quality, int room, int each)
    {
        Row(1);
        Row(2, also: static row => row.Priority = EProtityType.HighPriority);
        GameQualityLevel.Instance.SetQualityLevel(quality);
        var important = Play(2);
        Assert.Equal(each, important.EffectComp!.GetMaxParticlesCount());

        // The important effect counts too: at quality 0 it and 24 others fill the room of 25, and
        // the next one takes from others[0]. The important one is older still, but its priority
        // spares it.
        var others = Enumerable.Range(1, room - 1).Select(_ => Play(1)).ToList();
        Run(2);
        Assert.All(others, static item => Assert.NotEqual(0, item.EffectComp!.GetParticleCount()));
        Play(1);
        // Losing its particles does not end an effect: the item goes on playing, empty.
        Assert.Equal((0, true), (others[0].EffectComp!.GetParticleCount(), others[0].IsPlaying));
        Assert.NotEqual(0, others[1].EffectComp!.GetParticleCount());
        Assert.NotEqual(0, important.EffectComp.GetParticleCount());
    }

    [Fact]
    public void Particles_of_what_stays_are_the_last_to_be_taken()
    {
        Row(1);
        Row(2, life: 600, also: static row => row.Priority = EProtityType.HighPriority);
        GameQualityLevel.Instance.SetQualityLevel(0);
        var mark = Play(1);
        // Thirty effects of 10 particles exceed the room for 25 at this quality. The mark is
        // oldest and has the lower priority, yet it keeps its particles because no life was set
        // for it.
        var passing = Enumerable.Range(0, 30).Select(_ => Play(2)).ToList();
        Run(2);
        Assert.Equal(0, passing[0].EffectComp!.GetParticleCount());
        Assert.NotEqual(0, mark.EffectComp!.GetParticleCount());
    }

    [Theory]
    [InlineData(ELayerType.UpperUI, 112)]
    [InlineData(ELayerType.ItemDown, 59)]
    [InlineData(ELayerType.Item, 60)]
    [InlineData(ELayerType.ItemUp, 61)]
    [InlineData(ELayerType.DownUI, 12)]
    [InlineData(ELayerType.TopMostUI, 460)]
    public void The_table_decides_what_an_effect_covers(ELayerType layer, int expected)
    {
        Row(1, also: row => (row.LayerType, row.LayerDelta) = (layer, 3));
        var effect = EffectItem.Play(new EffectParams(1, Owner, 60, 1, 1, 0, null, BaseOrder: 10, ""));
        // The three item layers lie around the 60 passed to Play, and the row's delta of 3 is
        // added last: ItemUp gives 61 + 3 = 64.
        Assert.All(effect.EffectComp!.Particles, system => Assert.Equal(expected + 3, system.SortingOrder));
    }

    [Fact]
    public void An_effect_that_only_takes_a_place_stays_there_and_must_end_by_itself()
    {
        Owner.Transform.Position = new(2, 3, 0);
        Row(1, life: 10, also: static row => row.BindType = EBindType.BindToPosition);
        Row(2, also: static row => row.BindType = EBindType.BindToPosition);
        var effect = EffectItem.Play(new EffectParams(1, Owner, 0, 1, 1, 0, null, 0, "") { DeltaPosition = new(0, 0.5f, 0) });
        Owner.Transform.Position = default;
        // The place is the owner's position at the start plus the offset, 3 + 0.5 = 3.5, and the
        // owner's later move does not change it.
        Assert.Equal(new(2, 3.5f, 0), effect.EffectComp!.Transform.Position);
        // Row 2 has no life and is bound to a place, so Play refuses it and takes no object from
        // the pool.
        Assert.False(Play(2).IsPlaying);
        Assert.Equal(1, UsedObjects);
    }

    [Fact]
    public void A_cleared_board_leaves_nothing_in_use()
    {
        Row(1, life: 10);
        Row(2, delay: 10);
        Play(1);
        Play(2);
        var destroyed = new SceneObject("Gone");
        Play(2, destroyed);
        Run(3);
        VXEffectManager.Instance.GetHolder(Owner)?.KillAll(forceRecycle: false);
        Assert.Equal(2, UsedObjects);   // one fades; the hidden one is free at once
        // The owner goes while its effect is still in use. Clear and RemoveLeakObjects must then
        // bring the count to 0 without logging an error.
        destroyed.DestroyNow();
        VXEffectManager.Instance.Clear();
        ObjectsPool.Instance!.RemoveLeakObjects();
        Assert.Equal(0, UsedObjects);
        Assert.Empty(Errors);
    }

    [Fact]
    public void Played_again_and_again_effects_allocate_nothing()
    {
        Row(1, life: 20, maxOne: 2);
        Row(2, life: 10, delay: 5, also: static row => row.BindType = EBindType.BindToPosition);
        void Cascade()
        {
            for (var i = 0; i < 60; i++)
            {
                Play(1);
                Play(2);
                // Dropping the holder every tenth round makes the next Play need one again, which
                // must not allocate either.
                if (i % 10 == 0) VXEffectManager.Instance.RemoveHolder(Owner);
                Run(1);
            }
        }
        // Two rounds warm up pools and lists, so that the third measures steady play. The byte
        // counter covers this thread alone.
        Cascade();
        Cascade();
        var before = GC.GetAllocatedBytesForCurrentThread();
        Cascade();
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
    }

    [Fact]
    public void A_line_follows_both_its_ends_and_takes_its_effect_along_when_it_goes()
    {
        Row(1);
        var other = new SceneObject("Other").Transform;
        var line = new SceneObject("Line").Add<DoubleRainbowlineEffect>();
        (line.Source, line.Dest, line.Line, line.Effect) = (Owner.Transform, other, line.Object.Add<LineRenderer>(), Play(1));
        Run(2);
        other.Position = new(3, 0, 0);
        Run(1);
        Assert.Equal([default, other.Position], line.Line.Points);
        Assert.True(line.Effect.IsPlaying);
        // Row 1 sets no life, so it is the line's own end that stops the effect.
        Run(60);
        Assert.False(line.Effect.IsPlaying);
    }
}
