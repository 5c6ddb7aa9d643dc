using System.Text;
using System.Xml;
using System.Xml.Linq;

namespace Engine.Content;

/// <summary>A file on its way to an asset, as readers see it: in the build, where it is checked, and in the game.</summary>
/// <param name="path">Where it stands in the content, without ending.</param>
public abstract class ContentFile(string path)
{
    public string Path { get; } = path;

    /// <summary>Where it lies on the disk.</summary>
    public abstract string Location { get; }

    public string Name => Path[(Path.LastIndexOf('/') + 1)..];

    /// <summary>What the build says about the asset besides its file.</summary>
    public virtual string Details => "";

    public byte[] Bytes => File.ReadAllBytes(Location);

    public string Text
    {
        get
        {
            using var text = Open();
            return text.ReadToEnd();
        }
    }

    protected virtual TextReader Open() => new StreamReader(Location, Encoding.UTF8);

    /// <summary>The root element. Its elements and attributes know their lines: see <see cref="ContentException(XObject, string)"/>.</summary>
    public XElement Xml
    {
        get
        {
            try
            {
                using var text = Open();
                using var reader = XmlReader.Create(text, null, Location);
                return XElement.Load(reader, LoadOptions.SetLineInfo | LoadOptions.SetBaseUri);
            }
            catch (XmlException mistake)
            {
                throw Error(mistake.LineNumber, mistake.Message);
            }
        }
    }

    public ContentException Error(int line, string message) => new(Location, line, message);

    /// <summary>The asset that this one refers to; none when there is none, which the build reports.</summary>
    public abstract object? Refer(Type type, string address, int line);

    public T? Refer<T>(XObject at, string address) where T : class => (T?)Refer(typeof(T), address, at.Line());
}
