namespace Server;

/// <summary>Why a request was refused. The game has a text for each, and acts on the two large ones.</summary>
enum ErrorCode
{
    None = 0,
    Senseless = 2,
    NotServed = 3,
    NotSaved = 4,
    NotLoggedOn = 40003,
    GameTooOld = 40019,
}
