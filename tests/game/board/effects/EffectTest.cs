/*
 * Prepares a small world in which effects can be played and counted. The constructor writes and
 * builds the template first, then starts the resource service and the pool, gives the effect table
 * fresh contents and initialises the manager last. A test then adds rows with Row, starts them
 * with Play and moves time on with Run. Table, pool and manager are reached through shared
 * instances.
 */
using QmCore.Data;
using Tests.Engine.Content;
using VX.Game.Effect;
using Xunit;

namespace Tests.Game.Ui.Effects;

/// <summary>A test with pools and an effect "Spark": 10 particles for all, 20 more on middle and 40 more on high quality. They come at once and live half a second.</summary>
public abstract class EffectTest : ContentTest
{
    /// <summary>
    /// The tag stays open so that each level of detail can add its own limit before closing it.
    /// </summary>
    const string Particles = """<ParticleSystem bursts="0: 4" loop="false" life="0.5" """;

    protected readonly SceneObject Owner;

    protected EffectTest()
    {
        Owner = new SceneObject("Owner");
        Write("templates/effects/Spark.xml", $"""
            <Object>
              <EffectComponent/>
              <Object name="LOD0">{Particles} limit="40"/></Object>
              <Object name="LOD1">{Particles} limit="20"/></Object>
              <Object name="LOD2">{Particles} limit="10"/></Object>
            </Object>
            """);
        // A template with mistakes ends the test here, before it could look like a failing effect.
        Assert.Empty(Mistakes(Build()));
        ResourceService.Instance.Initialize();
        _ = new SceneObject("curUsedRoot");
        new SceneObject("Pools").Add<ObjectsPool>();
        EffectTableUtility.Instance.Table = new();
        VXEffectManager.Instance.Init();
    }

    protected static int UsedObjects => ObjectsPool.Instance!.Pools.Values.Sum(static pool => pool.UsedCount);

    /// <summary>
    /// The extra action runs last, so it can override any default. A second row with the same id
    /// replaces the first.
    /// </summary>
    protected static QmEffectInfo Row(int id, int life = 0, int delay = 0, int maxOne = 99, int maxAll = 99, Action<QmEffectInfo>? also = null)
    {
        var row = new QmEffectInfo
        {
            Id = id, LifeTime = life, DelayTime = delay, MaxOne = maxOne, MaxAll = maxAll, Scale = 1, LowResource = "effects/Spark",
        };
        also?.Invoke(row);
        return EffectTableUtility.Instance.Data[id] = row;
    }

    protected EffectItem Play(int id, SceneObject? on = null) =>
        EffectItem.Play(new EffectParams(id, on ?? Owner, 0, 1, 1, 0, null, 0, ""));

    /// <summary>Frames as a board runs them.</summary>
    protected static void Run(int frames)
    {
        for (var i = 0; i < frames; i++)
        {
            // The manager ticks before the world steps, once per frame.
            VXEffectManager.Instance.Tick();
            Step();
        }
    }
}
