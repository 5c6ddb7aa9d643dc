/*
 * Checks that decoded messages are taken from a pool and returned to it without carrying anything
 * over. Codec.Retire and QmProtoDisposer.Dispose give objects back, and a later decode picks them
 * up again. The pool is one shared instance, so a test that needs to know which object comes next
 * empties it first. References held across a Dispose are deliberate here: they show whether an
 * object was reused or left alone.
 */
using System.Reflection;
using coremsg;
using VX.Core.QmNativeImport.ProtoPool;
using Wire;
using Xunit;

namespace Tests.Game.CoreBridge;

/// <summary>Events are decoded into objects that have been events before.</summary>
public class PoolTests : BridgeTest
{
    /// <summary>What a piece view keeps for itself.</summary>
    static readonly Type[] Kept = [typeof(MsgDataObstacleDirect), typeof(MsgDataShrinkData)];

    /// <summary>Every type of message that can stand in an event.</summary>
    public static TheoryData<Type> Types
    {
        get
        {
            var found = new TheoryData<Type>();
            var seen = new HashSet<Type>();
            // The search starts at the members of MsgBody whose names begin with "ev" and follows
            // their tagged members downwards.
            foreach (var property in typeof(MsgBody).GetProperties().Where(static property => property.Name.StartsWith("ev"))) Add(property.PropertyType);
            return found;

            void Add(Type type)
            {
                // A list counts as the type of its entries.
                if (type.IsGenericType) type = type.GetGenericArguments()[0];
                // Numbers and strings end the search here, and so does a type seen before, which
                // keeps types that refer to each other from looping.
                if (!type.IsAssignableTo(typeof(Extensible)) || !seen.Add(type)) return;
                found.Add(type);
                foreach (var property in type.GetProperties().Where(static property => property.GetCustomAttribute<TagAttribute>() is not null)) Add(property.PropertyType);
            }
        }
    }

    [Theory]
    [MemberData(nameof(Types))]
    public void Nothing_of_an_event_shines_through_the_next(Type type)
    {
        // With the pool empty, the object retired below is the only one of its type that can come
        // back.
        QmProtoPoolService.Instance.Clear();
        var first = Codec.Decode(type, [.. Codec.Encode(ContractTests.Filled(type)), 0x82, 0x7D, 0x02, 0x08, 0x07]);   // and a field of a later version
        Codec.Retire(first);
        // No bytes set nothing, so anything found in the second object would be left over from the
        // first.
        var second = Codec.Decode(type, []);
        // Compares references: the same object must return, except for the kept types, which must
        // be new ones.
        Assert.Equal(!Kept.Contains(type), first == second);
        Assert.Empty(Codec.Encode(second));
    }

    [Fact]
    public void A_zero_after_a_seven_arrives_as_zero()
    {
        var seven = Decode(new() { evt_hp_sync = new() { id = 1, hp = 7 } });
        // Held past the Dispose to recognise the object when it turns up under evt_hp_init, a
        // different member.
        var hp = seven.body!.evt_hp_sync;
        QmProtoDisposer.Dispose(seven);
        Assert.Null(seven.body);
        var zero = Decode(new() { evt_hp_init = new() { id = 1, hp = 0 } });
        Assert.Same(hp, zero.body!.evt_hp_init);
        Assert.Equal((1u, 0, null), (hp!.id, hp.hp, zero.body.evt_hp_sync));
    }

    [Fact]
    public void A_message_that_is_given_back_twice_is_used_once()
    {
        var message = Decode(new() { evt_collect = new() });
        QmProtoDisposer.Dispose(message);
        QmProtoDisposer.Dispose(message);
        // Had the pool taken the message twice, it would hand one object to both of these decodes,
        // and the second would overwrite the first.
        Assert.NotSame(Decode(new() { evt_collect = new() }), Decode(new() { evt_collect = new() }));
    }

    [Fact]
    public void Walls_keep_their_part_of_the_first_message()
    {
        var message = Decode(new() { evt_init = new() { wall = { new() { object_id = 5, left = 2 } } } });
        // The wall is still in use after its message is gone, so returning the message must
        // neither reset nor reuse it.
        var wall = message.body!.evt_init!.wall[0];
        QmProtoDisposer.Dispose(message);
        Assert.Equal((5u, 2u), (wall.object_id, wall.left));
    }

    [Fact]
    public void A_played_level_takes_nothing_new()
    {
        using var player = new Player(multithread: false).Begin().PlayToTheEnd();
        // Heard also holds lines with spaces, which are not messages; the others are the hex of a
        // CoreMsg.
        var events = player.Heard.Where(static line => !line.Contains(' ')).Select(Convert.FromHexString).ToList();
        // The first round fills the pool and the second is measured. Only this thread's
        // allocations are counted.
        Receive();
        var before = GC.GetAllocatedBytesForCurrentThread();
        Receive();
        Assert.InRange(GC.GetAllocatedBytesForCurrentThread() - before, 0, 500);   // the level's id, and what its walls keep

        void Receive()
        {
            // Each message goes back before the next is decoded, so one round leaves enough
            // objects for another.
            foreach (var bytes in events) QmProtoDisposer.Dispose(Codec.Decode<CoreMsg>(bytes));
        }
    }

    [Fact]
    public void Piece_views_have_a_pool_too()
    {
        // Objects here are filed under an enum key rather than by decoding, and the one recycled
        // must be the next one created.
        var view = QmProtoPoolService.Instance.Create<List<int>>(QmEnumProto.EntityController);
        QmProtoPoolService.Instance.Recycle(QmEnumProto.EntityController, view);
        Assert.Same(view, QmProtoPoolService.Instance.Create<List<int>>(QmEnumProto.EntityController));
    }

    /// <summary>
    /// Goes through the bytes, so that the result comes from the decoder and not from the
    /// initialiser.
    /// </summary>
    static CoreMsg Decode(MsgBody body) => Codec.Decode<CoreMsg>(Codec.Encode(new CoreMsg { body = body }));
}
