using System.ComponentModel.DataAnnotations;
using QmCore.Data;
using Wire;

#nullable disable   // a new row has no texts; the build writes them all

namespace tbl;

/// <summary>A tuning value with a name. Whoever reads it knows what its text means.</summary>
public sealed class ConstTable
{
    [Column(1)] public string id { get; set; }
    [Column(2), Required] public string val { get; set; }
}

public sealed class ConstTable_Tbl : GameTable<ConstTable>;
public sealed class ConstTableUtility : TableAccessor<ConstTableUtility, string, ConstTable, ConstTable_Tbl>;
