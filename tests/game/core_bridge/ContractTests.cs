/*
 * Checks the wire format of the types that carry TagAttribute, found by reflection over the
 * assembly of CoreMsg. Filled builds a sample of a type, Codec encodes it, and a protobuf-net
 * model built from the same tags must produce the same bytes. The remaining tests pin single
 * messages as hex, refuse broken input and decode into objects that already exist. A new tagged
 * type joins the two theories by itself, provided that Value can fill its members.
 */
using System.Collections;
using System.Reflection;
using coremsg;
using ProtoBuf;
using ProtoBuf.Meta;
using Wire;
using Xunit;
using Extensible = Wire.Extensible;

namespace Tests.Game.CoreBridge;

/// <summary>Every table row, core message and configuration record on the wire, with the usual protocol-buffers library as the judge.</summary>
public sealed class ContractTests
{
    static readonly RuntimeTypeModel Judge = MakeJudge();

    /// <summary>
    /// Open generic and abstract types cannot be created, so they are left out. An Extensible
    /// without tagged members still counts, since an empty message is a message.
    /// </summary>
    public static IEnumerable<object[]> Contracts =>
        from type in typeof(CoreMsg).Assembly.GetTypes()
        where type is { IsAbstract: false, ContainsGenericParameters: false } && (type.IsAssignableTo(typeof(Extensible)) || Members(type).Any())
        select new object[] { type };

    [Theory]
    [MemberData(nameof(Contracts))]
    public void A_message_has_the_bytes_that_others_expect_and_comes_back_from_them(Type type)
    {
        var message = Filled(type);
        var bytes = Codec.Encode(message);

        using var expected = new MemoryStream();
        Judge.Serialize(expected, message);
        // Hex strings make a failure readable as a difference between two texts.
        Assert.Equal(Convert.ToHexString(expected.ToArray()), Convert.ToHexString(bytes));
        Assert.Equal(bytes, Codec.Encode(Codec.Decode(type, bytes)));
    }

    [Theory]
    [MemberData(nameof(Contracts))]
    public void Fields_of_a_later_version_are_kept_by_the_core_s_messages_and_skipped_by_tables(Type type)
    {
        // The key is 2000 * 8 + 2 = 16002, which as a varint is 82 7D. Two bytes of content
        // follow: field 1 with the value 7.
        byte[] later = [.. Codec.Encode(Filled(type)), 0x82, 0x7D, 0x02, 0x08, 0x07];   // field 2000, a message
        var kept = Codec.Encode(Codec.Decode(type, later));
        // Extensible types give the unknown field back unchanged, while the others lose exactly
        // the five bytes appended above.
        Assert.Equal(type.IsAssignableTo(typeof(Extensible)) ? later : later[..^5], kept);
    }

    /// <summary>
    /// In the first case the inner length is 5 instead of 4, so a 00 is left where a field key
    /// should stand. In the third, 0D announces field 1 as a fixed 32-bit value instead of a
    /// varint. The last has a length of eleven bytes, one more than a 64-bit varint may take.
    /// </summary>
    [Theory]
    [InlineData("120A F206 07 0A05 0803 1005 00")]   // a length that leaves a byte over
    [InlineData("1209 F206 06 0A")]                  // cut off
    [InlineData("1209 F206 06 0A04 0D03 1005")]      // a number in the clothes of another kind
    [InlineData("0A FFFFFFFFFFFFFFFFFFFF 01")]
    public void Bytes_that_make_no_sense_are_refused(string hex) =>
        Assert.Throws<InvalidDataException>(() => Codec.Decode<CoreMsg>(Bytes(hex)));

    [Fact]
    public void Commands_look_as_the_core_reads_them()
    {
        // Read from the left: field 2 (body) with 9 bytes, field 110 with 6 bytes, pos with 4
        // bytes, then x = 3 and y = 5.
        Assert.Equal(Bytes("1209 F206 06 0A04 0803 1005"), Codec.Encode(new CoreMsg { body = new() { button_down_req = new() { pos = new() { x = 3, y = 5 } } } }));
        Assert.Equal(Bytes("1205 F206 02 0A00"), Codec.Encode(new CoreMsg { body = new() { button_down_req = new() { pos = new() } } }));   // cell 0, 0 is a cell
        // The command has no content, so its key, field 102, and a length of 0 are all that tells
        // it was sent.
        Assert.Equal(Bytes("1203 B206 00"), Codec.Encode(new CoreMsg { body = new() { collect_all_req = new() } }));
        Assert.Equal(Bytes("1205 E206 02 0803"), Codec.Encode(new CoreMsg { body = new() { button_move_req = new() { dir = QMEnumDirection.EN_DIRECTION_DOWN } } }));
    }

    /// <summary>
    /// A kind without a property of the same name yields null, which fails the comparison just as a
    /// wrong number does.
    /// </summary>
    [Fact]
    public void Every_event_of_the_core_has_its_name_and_number_in_the_game() =>
        Assert.All(Enum.GetValues<MatchCore.EventKind>(), static kind =>
            Assert.Equal((int)kind, typeof(MsgBody).GetProperty(kind.ToString())?.GetCustomAttribute<TagAttribute>()?.Number));

    [Fact]
    public void A_fall_is_read_into_the_objects_of_the_fall_before()
    {
        var message = new CoreMsg();
        // Field 209 with 16 bytes: CC3A is 76 + 58 * 128 = 7500 and D461 is 84 + 97 * 128 = 12500.
        // The velocity names only y, so x remains 0.
        Codec.DecodeInto(message, Bytes("1213 8A0D 10 0807 1A06 08CC3A 10D461 2202 101E 3003"));
        var drop = message.body!.evt_drop!;
        Assert.Equal((7, 7500, 12500, 0, 30, 3), (drop.ids[0], drop.posf!.x, drop.posf.y, drop.velocity!.x, drop.velocity.y, drop.drop_dir));

        // Emptied by hand, since Single below accepts only the one id of the second message.
        drop.ids.Clear();
        // Direction 0 is written out here, so it replaces the 3, whereas the position is absent
        // and keeps its 7500.
        Codec.DecodeInto(message, Bytes("1207 8A0D 04 0808 3000"));
        Assert.Same(drop, message.body.evt_drop);
        Assert.Equal((8, 7500, 0), (drop.ids.Single(), drop.posf.x, drop.drop_dir));   // what is not said stays
    }

    /// <summary>
    /// Field 3 comes as one block of 4 bytes: 1, 2, and AC02, which is 44 + 2 * 128 = 300.
    /// </summary>
    [Fact]
    public void Lists_are_also_read_from_one_block() =>
        Assert.Equal([1, 2, 300], Codec.Decode<MsgStartReq>(Bytes("1A04 01 02 AC02")).init_tools);

    static byte[] Bytes(string hex) => Convert.FromHexString(hex.Replace(" ", ""));

    /// <summary>
    /// The tag decides what belongs to the wire; properties without one are ignored by Filled and
    /// by the judge alike.
    /// </summary>
    static IEnumerable<(PropertyInfo Property, TagAttribute Tag)> Members(Type type) =>
        from property in type.GetProperties()
        let tag = property.GetCustomAttribute<TagAttribute>()
        where tag is not null
        select (property, tag);

    /// <summary>A message with something in every member; every third number is negative, every fourth member has its default.</summary>
    internal static object Filled(Type type, int depth = 0)
    {
        var message = Activator.CreateInstance(type)!;
        foreach (var (property, tag) in Members(type))
        {
            // Lists are created by the message itself and are filled in place rather than
            // assigned.
            if (property.GetValue(message) is IList list)
            {
                var item = property.PropertyType.GetGenericArguments()[0];
                // Entries get neighbouring seeds so that they differ. From depth 3 on lists stay
                // empty, which ends types that contain lists of themselves.
                for (var i = 0; i < 3 && depth < 3; i++) list.Add(Value(item, tag.Number + i, depth));
            }
            else if (tag.Number % 4 != 0 || property.PropertyType == typeof(string)) property.SetValue(message, Value(property.PropertyType, tag.Number, depth));
        }
        return message;
    }

    /// <summary>
    /// Derives a value from the tag number, so a run is repeatable and neighbouring members differ.
    /// For an int, seed 3 gives -3 and seed 5 gives 5000.
    /// </summary>
    static object Value(Type type, int seed, int depth)
    {
        if (type == typeof(string)) return seed % 4 == 0 ? "" : $"Wörter {seed}";
        if (type == typeof(int)) return seed % 3 == 0 ? -seed : seed * 1000;
        if (type == typeof(uint)) return (uint)seed << 20;
        // The remainder binds tighter than the shift: seed 63 gives -1 << 3 = -8, and seed 61
        // gives 1 << 1 = 2.
        if (type == typeof(long)) return seed % 3 == 0 ? -1L << seed % 60 : 1L << seed % 60;
        // Division by a power of two is exact for these small seeds, so no rounding can blur the
        // comparison.
        if (type == typeof(float)) return seed / -8f;
        if (type == typeof(bool)) return seed % 2 == 1;
        // The index wraps around, so seed 5 in an enum of four values takes the second. Whatever
        // is left must be a message, one level deeper.
        return type.IsEnum ? Enum.GetValues(type).GetValue(seed % Enum.GetValues(type).Length)! : Filled(type, depth + 1);
    }

    static RuntimeTypeModel MakeJudge()
    {
        var model = RuntimeTypeModel.Create();
        model.AutoCompile = false;
        foreach (Type type in Contracts.Select(static contract => contract[0]))
        {
            // The library's own conventions are off, so the tags alone decide which members it
            // writes.
            var meta = model.Add(type, applyDefaultBehaviour: false);
            var fresh = Activator.CreateInstance(type)!;
            foreach (var (property, tag) in Members(type))
            {
                var field = meta.AddField(tag.Number, property.Name);
                // Each list entry gets its own key, which is the form that the codec writes too.
                field.IsPacked = false;
                if (tag.ZigZag && Number(property.PropertyType)) field.DataFormat = DataFormat.ZigZag;
                if (property.PropertyType.IsValueType || property.PropertyType == typeof(string))
                {
                    field.IsRequired = tag.Always;
                    // The default is read from a new object, because a member may start with
                    // something other than zero. Members at their default are then left out,
                    // unless the tag says Always.
                    if (!tag.Always) field.DefaultValue = property.GetValue(fresh);
                }
            }
        }
        return model;
    }

    /// <summary>
    /// ZigZag concerns signed integers only, so a tag that sets it on another type has no effect on
    /// the judge.
    /// </summary>
    static bool Number(Type type) => type == typeof(int) || type == typeof(long) || type == typeof(List<int>);
}
