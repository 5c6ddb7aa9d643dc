/// <summary>How an object sits on its cell: in the middle, on an edge, or one cell away as the mask of a portal.</summary>
public enum AttachType
{
    AttachTypeNormal, AttachTypeTop, AttachTypeBottom, AttachTypeLeft, AttachTypeRight, AttachTypeMask,
}
