using System.Text;

namespace Engine.Content;

/// <summary>An asset that the game reads by itself: a script, a table, a level.</summary>
public sealed class DataFile(string name, byte[] bytes)
{
    public string Name { get; } = name;
    public byte[] Bytes { get; } = bytes;
    public string Text => Encoding.UTF8.GetString(Bytes);

    internal static DataFile Read(ContentFile file) => new(file.Name, file.Bytes);
}
