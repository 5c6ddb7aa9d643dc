using System.Net;
using Tests.Net;

namespace Tests.Ui;

/// <summary>A web server on this computer that answers with pictures, and notes what it was asked for.</summary>
sealed class PictureHost : IDisposable
{
    readonly HttpListener listener;

    public readonly List<string> Asked = [];

    /// <summary>By path: the type that is told, and the content.</summary>
    public readonly Dictionary<string, (string Type, byte[] Content)> Files = [];

    public PictureHost()
    {
        listener = WebListening.Start(out var address);
        Address = address;
        _ = Serve();
    }

    public string Address { get; }

    async Task Serve()
    {
        while (listener.IsListening)
        {
            HttpListenerContext visit;
            try
            {
                visit = await listener.GetContextAsync();
            }
            catch (Exception failure) when (failure is HttpListenerException or ObjectDisposedException)
            {
                return;
            }
            var name = visit.Request.Url!.AbsolutePath[1..];
            lock (Asked) Asked.Add(name);
            if (Files.TryGetValue(name, out var file))
            {
                visit.Response.ContentType = file.Type;
                visit.Response.OutputStream.Write(file.Content);
            }
            else visit.Response.StatusCode = 404;
            visit.Response.Close();
        }
    }

    public void Dispose() => listener.Close();
}
