using Wire;

namespace coremsg;

/// <summary>A cell: column and row from the top left. Where a member says fixed point, in ten-thousandths of a cell.</summary>
public sealed class VectorI2 : Extensible
{
    [Tag(1)] public int x { get; set; }
    [Tag(2)] public int y { get; set; }
}

/// <summary>What a level is doing.</summary>
public enum QmEnumLevelStateType
{
    EN_ELST_INVALID, EN_ELST_INIT, EN_ELST_WAIT, EN_ELST_GAME, EN_ELST_TOOL, EN_ELST_FAILED, EN_ELST_RELOAD,
    EN_ELST_SUCCESS, EN_ELST_RESULT_BOMB, EN_ELST_RESULT_STEPS, EN_ELST_RESULT_WIN,
}

/// <summary>What the core's entry points answer.</summary>
public enum QmCoreErrorCode
{
    EN_QMERR_SUCCESS = 0, EN_QMERR_CONFIGURE_NOT_FOUND = -101, EN_QMERR_PARAMETER_INVALID = -102,
    EN_QMERR_MALLOC_FAILED = -103, EN_QMERR_MSG_DECODE = -151, EN_QMERR_MSG_ENCODE = -152,
    EN_QMERR_CONTEXT_NOT_INITED = -201, EN_QMERR_CONTEXT_NOT_STARTED = -202,
    EN_QMERR_CONTEXT_ALREADY_INITED = -203, EN_QMERR_CONTEXT_ALREADY_STARTED = -204,
    EN_QMERR_CONTEXT_ACCESS_DENY_IN_CALLBACK = -205, EN_QMERR_CONTEXT_EXTEND_MAX_STEPS = -301,
}

/// <summary>A direction in the core's messages, clockwise. Other than QmDirection: never cast one into the other.</summary>
public enum QMEnumDirection
{
    EN_DIRECTION_NONE, EN_DIRECTION_UP, EN_DIRECTION_RIGHT, EN_DIRECTION_DOWN, EN_DIRECTION_LEFT,
}
