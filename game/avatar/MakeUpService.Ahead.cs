using Engine.Content;
using Engine.Drawing;
using Engine.Motion;
using tbl;

namespace Vxf;

// People who are dressed before anybody needs them: it takes half a frame for each.
public sealed partial class MakeUpService
{
    readonly Dictionary<int, (SceneObject Person, string Look)> dressed = [];

    /// <summary>Dresses characters that <see cref="Take"/> will ask for, one in a frame, and lets them wait aside.</summary>
    /// <param name="isWanted">Ends it when it is too late for that.</param>
    public async Task DressAhead(IReadOnlyList<int> people, Func<bool> isWanted)
    {
        var things = people.SelectMany(WornBy).DistinctBy(static thing => thing.Key).ToList();
        await Assets.Prepare<SceneObject>([.. people.Select(static id => PrefabOf(id).prefab).Distinct(), .. things.Select(static thing => thing.Key)]);
        await Assets.Prepare<Sprite>([.. things.Select(static thing => ClothingTextureUtility.Instance.Get(thing.Value)?.path).OfType<string>().Where(static path => path != "")]);
        foreach (var id in people)
        {
            await Frames.Next;
            if (!isWanted()) return;
            if (dressed.ContainsKey(id) || PrefabOf(id).canSuit != 1) continue;   // nobody asks for animals
            var person = GetMakeUpCharacterSyn(id);
            person.ActiveSelf = false;
            person.Transform.SetParent(Transform, keepWorld: false);
            dressed[id] = (person, LookOf(id));
        }
    }

    /// <summary>The character that waits, if it still wears the same, or none. It belongs to the caller.</summary>
    public SceneObject? Take(int id, Transform place)
    {
        if (!dressed.Remove(id, out var ready) || !ready.Person.Alive()) return null;
        if (ready.Look != LookOf(id))
        {
            ready.Person.DestroyNow();
            return null;
        }
        ready.Person.Transform.SetParent(place, keepWorld: false);
        ready.Person.ActiveSelf = true;
        Idle(ready.Person);
        return ready.Person;
    }

    /// <summary>The models of all that a character wears, each with its look.</summary>
    OrderedDictionary<string, int> WornBy(int id)
    {
        var (worn, looks) = (GetMakeUpData(id).GetClothingIds(), GetClothingTextureIndex(id));
        var equipments = new OrderedDictionary<string, int>();
        foreach (var thing in worn) AddClothing(ThingOf(thing), equipments, new Dressing(worn, looks), looks);
        return equipments;
    }

    /// <summary>Tells one outfit of a character from the next.</summary>
    public string LookOf(int id) => LookOf(GetMakeUpData(id), GetClothingTextureIndex(id));

    public static string LookOf(ClothingDefault outfit, Dictionary<int, int> looks) =>
        string.Join(' ', outfit.GetClothListIDs().Select(thing => $"{thing}:{looks.GetValueOrDefault(thing)}"));

    /// <summary>A crowd doesn't breathe as one.</summary>
    static void Idle(SceneObject person) => person.GetBelow<Animator>()?.Play("Idle", at: Random.Shared.NextSingle());
}
