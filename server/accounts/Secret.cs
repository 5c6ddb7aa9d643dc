using System.Security.Cryptography;
using System.Text;

namespace Server.Accounts;

/// <summary>Texts that prove who someone is. The server keeps only their hashes.</summary>
static class Secret
{
    /// <summary>Letters and digits only: the game cuts such texts at underscores.</summary>
    public static string New() => Convert.ToHexStringLower(RandomNumberGenerator.GetBytes(32));

    /// <summary>A plain hash will do: nobody guesses 32 random bytes.</summary>
    public static byte[] Hash(string secret) => SHA256.HashData(Encoding.UTF8.GetBytes(secret));
}
