/*
 * Turns the XML of a skeleton into one SkeletonData, in which bones and slots are referred to by
 * index instead of by name. The static Read makes a reader for a single document, and the two
 * lists it fills are the tables for later lookups. Bones come first, then slots, which name bones,
 * then skins and animations, which name slots or both. Changing that order would leave names
 * without anything to match.
 */
using System.Numerics;
using System.Xml.Linq;
using Engine.Content;

namespace Engine.Motion;

/// <summary>Reads skeleton files.</summary>
/// <remarks>
/// <code>
/// &lt;Skeleton Mix="0.1"&gt;
///   &lt;Bone Name="root"&gt;
///     &lt;Bone Name="head" At="0 40" Turn="0" Scale="1" /&gt;
///   &lt;/Bone&gt;
///   &lt;Slot Name="face" Bone="head" Sprite="cat_face" At="0 10" /&gt;            from back to front
///   &lt;Slot Name="eyes" Bone="head" Shows="open"&gt;
///     &lt;Look Name="open" Sprite="cat_eyes" /&gt; &lt;Look Name="shut" Sprite="cat_eyes_shut" /&gt;
///   &lt;/Slot&gt;
///   &lt;Skin Name="red"&gt;&lt;Look Slot="face" Sprite="cat_face_red" /&gt;&lt;/Skin&gt;
///   &lt;Animation Name="Idle" Length="2"&gt;
///     &lt;Bone Name="head" Turn="0: 0; 1: 5; 2: 0" Move="0: 0 0; 1: 0 4; 2: 0 0" /&gt;
///     &lt;Bone Name="tail" Scale="0: 1; 0.1: 1.1 0.9; 0.2: 1" Every="0.2" /&gt;
///     &lt;Slot Name="eyes" Shows="0: open; 1.5: shut; 1.6: open" Color="#fff" Order="0: 0" /&gt;
///     &lt;Event Time="1" Name="Blink" /&gt;
///   &lt;/Animation&gt;
/// &lt;/Skeleton&gt;
/// </code>
/// </remarks>
public sealed class SkeletonReader
{
    readonly SpriteSource sprites;
    readonly List<BoneData> bones = [];
    readonly List<SlotData> slots = [];

    SkeletonReader(SpriteSource sprites) => this.sprites = sprites;

    public static SkeletonData Read(XElement xml, SpriteSource sprites) => new SkeletonReader(sprites).Read(xml);

    SkeletonData Read(XElement xml)
    {
        // A parent of -1 marks a root; Skeleton gives such a bone no parent.
        ReadBones(xml, parent: -1);
        foreach (var slot in xml.Elements("Slot")) slots.Add(ReadSlot(slot));
        // Serves animations without a Mix of their own; at 0 they start without a fade.
        var mix = xml.Number("Mix", 0);
        var read = new SkeletonData
        {
            Bones = [.. bones],
            Slots = [.. slots],
            Skins = [.. xml.Elements("Skin").Select(ReadSkin)],
            Animations = [.. xml.Elements("Animation").Select(animation => ReadAnimation(animation, mix))],
        };
        // Comes last because the skins and animations above are read in full by then, the spreads
        // having run their queries.
        xml.RefuseUnread();
        return read;
    }

    /// <summary>
    /// Goes depth first and adds a bone before its children, so a parent's index is lower than
    /// theirs. Skeleton builds and places bones in one pass and relies on this. In the example root
    /// gets 0, and head gets 1 with parent 0.
    /// </summary>
    void ReadBones(XElement xml, int parent)
    {
        foreach (var bone in xml.Elements("Bone"))
        {
            var name = bone.Text("Name");
            // Names must be unique in the whole tree, not just among siblings, as slots and
            // animations find bones by name alone.
            if (bones.Exists(other => other.Name == name)) throw new ContentException(bone, $"There are two bones \"{name}\".");
            bones.Add(new BoneData(name, parent, Point(bone, "At", "0"), bone.Number("Turn", 0), Point(bone, "Scale", "1")));
            ReadBones(bone, bones.Count - 1);
        }
    }

    SlotData ReadSlot(XElement xml)
    {
        var name = xml.Text("Name");
        var bone = bones.IndexOf(xml.Named("Bone", bones, static bone => bone.Name));
        // A Sprite on the slot itself makes a single look named like the slot, and Look elements
        // within are then not read.
        Look[] looks = xml.Attribute("Sprite") is null ? [.. xml.Elements("Look").Select(look => ReadLook(look, look.Text("Name"), null))] : [ReadLook(xml, name, null)];
        // Without Shows the first look is worn at rest; a slot without looks starts with an empty
        // name.
        var shown = xml.Text("Shows", looks.Length > 0 ? looks[0].Name : "");
        return new SlotData(name, bone, shown, xml.Parse("Color", Curve.Parse, "#fff").ColorAt(0), xml.Number("Glow", 0), looks);
    }

    /// <param name="usual">The look that this one stands in for; it gives the placement where the skin says nothing else.</param>
    Look ReadLook(XElement xml, string name, Look? usual)
    {
        var sprite = xml.Text("Sprite");
        return new Look(name, sprites(xml, sprite),
            usual is not null && xml.Attribute("At") is null ? usual.At : Point(xml, "At", "0"),
            xml.Number("Turn", usual?.Turn ?? 0),
            usual is not null && xml.Attribute("Scale") is null ? usual.Scale : Point(xml, "Scale", "1"));
    }

    Skin ReadSkin(XElement xml)
    {
        var looks = new Dictionary<(int, string), Look>();
        foreach (var look in xml.Elements("Look"))
        {
            var slot = look.Named("Slot", slots, static slot => slot.Name);
            // The slot's name is the default, which matches the look of a slot with its own
            // Sprite. So the red face in the example takes over the placement "0 10" from the
            // usual one.
            var name = look.Text("Name", slot.Name);
            // A later look for the same slot and name replaces the earlier one.
            looks[(slots.IndexOf(slot), name)] = ReadLook(look, name, Array.Find(slot.Looks, usual => usual.Name == name));
        }
        return new Skin(xml.Text("Name"), looks);
    }

    SkeletonAnimation ReadAnimation(XElement xml, float mix)
    {
        // Every wraps the time for these curves alone: with 0.2, the tail at 0.5 seconds is posed
        // as at 0.1.
        BoneCurves[] moves = [.. xml.Elements("Bone").Select(bone => new BoneCurves(
            bones.IndexOf(bone.Named("Name", bones, static bone => bone.Name)), MaybeCurve(bone, "Move"), MaybeCurve(bone, "Turn"), MaybeCurve(bone, "Scale"), bone.Number("Every", 0)))];
        SlotCurves[] shows = [.. xml.Elements("Slot").Select(slot => new SlotCurves(
            slots.IndexOf(slot.Named("Name", slots, static slot => slot.Name)),
            slot.Attribute("Shows") is null ? [] : slot.Parse("Shows", TimedText.Split), MaybeCurve(slot, "Color"), MaybeCurve(slot, "Order")))];
        TimedEvent[] events = [.. xml.Elements("Event").Select(static e => new TimedEvent(e.Number("Time"), e.Text("Name"), (string?)e.Take("With")))];
        return new SkeletonAnimation(xml.Text("Name"), xml.Number("Length"), xml.Number("Mix", mix), moves, shows, events);
    }

    /// <summary>
    /// Null, unlike a curve of zeros, leaves that part of the pose untouched.
    /// </summary>
    static Curve? MaybeCurve(XElement xml, string name) => xml.Attribute(name) is null ? null : xml.Parse(name, Curve.Parse);

    /// <summary>
    /// Reads a fixed value in curve notation and takes it at time 0.
    /// </summary>
    static Vector2 Point(XElement xml, string name, string without) => xml.Parse(name, Curve.Parse, without).VectorAt(0).AsVector2();
}
