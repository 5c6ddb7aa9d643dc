using System.ComponentModel.DataAnnotations;

namespace QmCore.Data;

/// <summary>A price or an amount: below 0, paying would make rich.</summary>
[AttributeUsage(AttributeTargets.Property)]
public sealed class NotNegativeAttribute() : RangeAttribute(0, int.MaxValue);
