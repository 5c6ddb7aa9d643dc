/*
 * Checks that QmConfig reads its records from table files once, and that missing or damaged ones
 * are logged and leave defaults.
 */
using QmCore.Data;
using VX.Core.QmCore.Data;
using Wire;
using Xunit;

namespace Tests.Game.Tables;

public sealed class ConfigTests : TableTest
{
    public ConfigTests()
    {
        // An empty file for each public field of QmConfig lets a test set only the records it
        // cares about; an empty one reads as defaults.
        foreach (var record in typeof(QmConfig).GetFields()) Files[record.Name] = [];
    }

    [Fact]
    public void All_records_are_read_once()
    {
        Files["LogicConfig"] = Codec.Encode(new QmConfigLogicConfig { RocketTime = 36 });
        Files["ItemIdConfig"] = Bytes("08 FFFFFFFFFFFFFFFFFF01");
        Assert.Equal((36u, 0u, -1), (QmConfig.Instance.LogicConfig.RocketTime, QmConfig.Instance.LogicConfig.ShovelTime, QmConfig.Instance.ItemIdConfig.Bomb_V));
        // Loading again must add no reads: the count after it is still 22.
        QmConfig.Instance.Load();
        Assert.Equal(22, Reads.Count);
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_record_that_is_missing_or_damaged_is_logged_and_has_its_defaults()
    {
        Files.Remove("BombConfig");
        Files["DropConfig"] = Bytes("0805 10");
        Assert.Equal((0u, 0), (QmConfig.Instance.BombConfig.CrashBomb1, QmConfig.Instance.DropConfig.AccelerateMin));
        // Exactly two errors, in this order: the damaged record, then the missing one.
        Assert.Collection(Errors,
            static error => Assert.StartsWith("[QmConfig][Load] DropConfig", error),
            static error => Assert.Contains("DataTables/BombConfig", error));
    }
}
