using Google.Protobuf;
using Protocol;

namespace Server.Connections;

/// <summary>What the server says on one connection. Requests come and are answered one after the other.</summary>
interface IConversation
{
    /// <summary>The messages that may come.</summary>
    IReadOnlyDictionary<int, Func<IMessage>> Requests { get; }

    /// <summary>Whether the other side has proved who it is.</summary>
    bool Trusted { get; }

    /// <summary>The answer, or null to hang up.</summary>
    ValueTask<ReturnMsg?> Answer(ReturnMsg request);

    /// <summary>What the other side hears after the answer, without having asked.</summary>
    IEnumerable<ReturnMsg> News() => [];

    /// <summary>The connection is gone.</summary>
    Task End();
}
