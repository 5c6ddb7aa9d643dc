using System.Net;
using System.Runtime.CompilerServices;
using System.Text;

namespace Engine;

/// <summary>Fetches things from the web without holding up a frame.</summary>
public static class Http
{
    static readonly HttpClient Client = new(new SocketsHttpHandler { AutomaticDecompression = DecompressionMethods.All }) { Timeout = Timeout.InfiniteTimeSpan };

    /// <summary>Starts to fetch the address. Await the request, or yield it in a routine; it never throws.</summary>
    public static HttpGet Get(string url, float timeout = 30) => new(Task.Run(() => Fetch(url, timeout)));

    static async Task<HttpResult> Fetch(string url, float timeout)
    {
        using var limit = new CancellationTokenSource(TimeSpan.FromSeconds(timeout));
        try
        {
            using var answer = await Client.GetAsync(url, limit.Token);
            return new HttpResult((int)answer.StatusCode, await answer.Content.ReadAsByteArrayAsync(limit.Token), "");
        }
        catch (OperationCanceledException)
        {
            return new HttpResult(0, [], $"No answer within {timeout} seconds.");
        }
        catch (Exception failure) when (failure is HttpRequestException or InvalidOperationException or UriFormatException or NotSupportedException)
        {
            return new HttpResult(0, [], failure.Message);
        }
    }
}

/// <summary>A request under way.</summary>
public sealed class HttpGet : Wait
{
    readonly Task<HttpResult> task;

    internal HttpGet(Task<HttpResult> task) => this.task = task;

    public bool IsDone => task.IsCompleted;

    /// <summary>What has come; ask only when done.</summary>
    public HttpResult Result => IsDone ? task.Result : throw new InvalidOperationException("The request is still under way: await it, or yield it in a routine.");

    public TaskAwaiter<HttpResult> GetAwaiter() => task.GetAwaiter();

    internal override bool IsOver => task.IsCompleted;
}

/// <param name="Status">The server's status code; 0 when no answer came.</param>
/// <param name="Error">Why no answer came.</param>
public readonly record struct HttpResult(int Status, byte[] Bytes, string Error)
{
    public bool IsOk => Status is >= 200 and < 300;
    public string Text => Encoding.UTF8.GetString(Bytes);
}
