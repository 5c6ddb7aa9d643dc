using System.Net;
using System.Text;

namespace Engine;

/// <summary>Fetches things from the web without holding up a frame.</summary>
public static class Http
{
    static readonly HttpClient Client = new(new SocketsHttpHandler { AutomaticDecompression = DecompressionMethods.All }) { Timeout = Timeout.InfiniteTimeSpan };

    /// <summary>Starts to fetch the address. Await the request, or yield it in a routine; it never throws.</summary>
    public static Operation<HttpResult> Get(string url, float timeout = 30) => new HttpGet(() => Fetch(url, timeout));

    static async Task<HttpResult> Fetch(string url, float timeout)
    {
        try
        {
            using var limit = new CancellationTokenSource(TimeSpan.FromSeconds(timeout));
            using var answer = await Client.GetAsync(url, limit.Token);
            var content = await answer.Content.ReadAsByteArrayAsync(limit.Token);
            return new HttpResult((int)answer.StatusCode, content, "") { ContentType = answer.Content.Headers.ContentType?.MediaType ?? "" };
        }
        catch (OperationCanceledException)
        {
            return new HttpResult(0, [], $"No answer within {timeout} seconds.");
        }
        catch (Exception failure)
        {
            return new HttpResult(0, [], failure.Message);
        }
    }
}

/// <summary>A request under way.</summary>
sealed class HttpGet : Operation<HttpResult>
{
    public HttpGet(Func<Task<HttpResult>> fetch) => Task.Run(async () => Finish(await fetch()));
}

/// <param name="Status">The server's status code; 0 when no answer came.</param>
/// <param name="Error">Why no answer came.</param>
public readonly record struct HttpResult(int Status, byte[] Bytes, string Error)
{
    /// <summary>What the server says that it is, such as "image/png".</summary>
    public string ContentType { get; init; } = "";

    public bool IsOk => Status is >= 200 and < 300;
    public string Text => Encoding.UTF8.GetString(Bytes);
}
