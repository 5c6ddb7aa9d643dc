/*
 * Keeps each character's outfit and, beside it, the look of each thing, both under the character's
 * id. Take rebuilds the two from the server's flat list of things, and Upload flattens them again.
 * Writing can be held back through canSave, while the data in memory goes on changing.
 */
using Pb;
using Protocol;
using tbl;

/// <summary>What each character wears, and in which of its looks.</summary>
public sealed class MakeUpData
{
    public Dictionary<int, ClothingDefault> clothings = [];
    public Dictionary<int, Dictionary<int, int>> clothingTextureIndex = [];   // character, thing, look
}

public sealed class MakeUpClientData(kDataLogicTag tag) : PulledRecord<MakeUpData, GameGetClothDataRsp>(
    tag, MSGID.ScGameGetClothDataReq, new GameGetClothDataReq { Uid = 1 }, "[MakeUpService][OnRspAllMakeUpData]")
{
    /// <summary>False while the player is trying things on for a task: until it is done, nothing of that is written.</summary>
    public bool canSave = true;

    public override void Reset()
    {
        base.Reset();
        // The base class resets before it takes a reply, so the server's data gets written even if
        // a trying-on was under way.
        canSave = true;
    }

    public override void DoSave()
    {
        // A skipped write leaves the record dirty, so a later DoSave can still write it once
        // canSave is true.
        if (canSave) base.DoSave();
    }

    protected override void Take(GameGetClothDataRsp reply, MakeUpData old)
    {
        foreach (var character in reply.Data)
        {
            var (outfit, looks) = (new ClothingDefault(), new Dictionary<int, int>());
            ClothingRules.PutOn(character.Data.Select(static thing => thing.CId), outfit);
            // If a thing comes twice, its last look counts.
            foreach (var thing in character.Data) looks[thing.CId] = thing.TId;
            (Data.clothings[character.AvataId], Data.clothingTextureIndex[character.AvataId]) = (outfit, looks);
        }
    }

    public override void Upload(GamePlayerUploadReq player) => player.Clothes = new()
    {
        Data =
        {
            from character in Data.clothings
            let looks = Data.clothingTextureIndex.GetValueOrDefault(character.Key)
            select new GameAvataClothData
            {
                // Only worn things are sent; one without a noted look goes out with 0.
                AvataId = character.Key,
                Data = { ClothingRules.Worn(character.Value).Select(thing => new GameClothData { CId = thing, TId = looks?.GetValueOrDefault(thing) ?? 0 }) },
            },
        },
    };
}
