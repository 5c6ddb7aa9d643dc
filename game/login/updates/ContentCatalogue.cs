using System.Security.Cryptography;
using System.Text;

/// <summary>What a version of the content consists of. The makers sign it.</summary>
/// <remarks>The first line tells the program that it is for and a number, which only grows. Each further line is a file: hash, length, path.</remarks>
public sealed class ContentCatalogue
{
    public const string FileName = "catalogue.txt", SignatureName = "catalogue.sig";

    readonly Dictionary<string, (string Hash, long Length)> files = [];

    ContentCatalogue(string[] lines)
    {
        (Program, Number) = lines[0].Split(' ') is [var program, var number] ? (program, int.Parse(number)) : throw new InvalidDataException("The catalogue of the content has no head.");
        foreach (var line in lines.Skip(1))
        {
            if (line.Split(' ', 3) is not [var hash, var length, var path] || Path.IsPathRooted(path) || path.Split('/', '\\').Contains(".."))
                throw new InvalidDataException($"The catalogue of the content has a wrong line: {line}");
            files[path] = (hash, long.Parse(length));
        }
    }

    public string Program { get; }
    public int Number { get; }
    public IReadOnlyDictionary<string, (string Hash, long Length)> Files => files;

    public static string Hash(ReadOnlySpan<byte> content) => Convert.ToHexStringLower(SHA256.HashData(content));

    /// <exception cref="InvalidDataException">It isn't the makers' own.</exception>
    public static ContentCatalogue Read(byte[] text, byte[] signature, string publicKey)
    {
        using var key = ECDsa.Create();
        key.ImportSubjectPublicKeyInfo(Convert.FromBase64String(publicKey), out _);
        return key.VerifyData(text, signature, HashAlgorithmName.SHA256)
            ? new(Encoding.UTF8.GetString(text).Split('\n', StringSplitOptions.RemoveEmptyEntries))
            : throw new InvalidDataException("The catalogue of the content has a wrong signature.");
    }

    /// <summary>The number of the content in a folder; 0 for what came with the program.</summary>
    public static int NumberOf(string folder) =>
        Path.Combine(folder, FileName) is var file && File.Exists(file) && int.TryParse(File.ReadLines(file).First().Split(' ')[^1], out var number) ? number : 0;

    /// <summary>Adds catalogue and signature to a folder of built content, which can then be put on the service.</summary>
    public static void Write(string folder, string program, int number, ECDsa key)
    {
        var text = new StringBuilder($"{program} {number}\n");
        foreach (var file in Directory.GetFiles(folder, "*", SearchOption.AllDirectories).Order(StringComparer.Ordinal))
        {
            var path = Path.GetRelativePath(folder, file).Replace('\\', '/');
            if (path is FileName or SignatureName) continue;
            var content = File.ReadAllBytes(file);
            text.Append($"{Hash(content)} {content.Length} {path}\n");
        }
        var bytes = Encoding.UTF8.GetBytes(text.ToString());
        File.WriteAllBytes(Path.Combine(folder, FileName), bytes);
        File.WriteAllBytes(Path.Combine(folder, SignatureName), key.SignData(bytes, HashAlgorithmName.SHA256));
    }
}
