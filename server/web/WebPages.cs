/*
 * Answers the game's web requests by their path. The host calls CreateContext, ProcessRequestAsync
 * and DisposeContext in turn for each request. Page chooses the answer and ProcessRequestAsync
 * writes it only afterwards, so the status can still be set when there is no page or a report
 * can't be kept. Json builds a body wholly in memory, filled in by WriteServers or
 * WriteRandomNumbers.
 */
using System.Buffers;
using System.Net;
using System.Text;
using System.Text.Encodings.Web;
using System.Text.Json;
using Microsoft.AspNetCore.Hosting.Server;
using Microsoft.AspNetCore.Http;
using Microsoft.AspNetCore.Http.Features;
using Microsoft.Data.Sqlite;
using Server.Connections;

namespace Server.Web;

/// <summary>What the game asks for by name: the list of servers and random numbers. Reports are taken in.</summary>
sealed class WebPages(ReportStore reports, GameServerOptions options, Doorkeeper doorkeeper, Signpost signpost, Func<int> worldPort) : IHttpApplication<HttpContext>
{
    /// <summary>
    /// Both how many numbers are sent and the highest that one can be, so the two stay equal when
    /// this changes.
    /// </summary>
    const int RandomNumbers = 100;

    /// <summary>The game removes all backslashes before it reads the list, so no other character may be escaped.</summary>
    static readonly JsonWriterOptions Plain = new() { Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping };

    public HttpContext CreateContext(IFeatureCollection features) => new DefaultHttpContext(features);

    public void DisposeContext(HttpContext context, Exception? exception) { }

    public async Task ProcessRequestAsync(HttpContext context)
    {
        try
        {
            // Empty memory still counts as a page: a report that was taken in gets status 200
            // without a body, and only null leads to 404.
            if (await Page(context) is { } page) await context.Response.Body.WriteAsync(page);
            else context.Response.StatusCode = StatusCodes.Status404NotFound;
        }
        catch (SqliteException e)
        {
            doorkeeper.Complain($"{context.Request.Path} could not be kept: {e.Message}");
            context.Response.StatusCode = StatusCodes.Status507InsufficientStorage;
        }
    }

    async ValueTask<ReadOnlyMemory<byte>?> Page(HttpContext context)
    {
        var query = context.Request.Query;
        // The path begins with a slash, so its first part is empty: /GetServerList gives two
        // parts, /GetRandomData/5 three. With a part more or less neither matches.
        switch (context.Request.Path.Value?.Split('/'))
        {
            case [_, "GetServerList" or "GetInsideServerList"]:
                // The list is written as JSON first and then goes out as a single JSON string, its
                // quotes escaped with backslashes.
                return Json(to => to.WriteStringValue(Encoding.UTF8.GetString(Json(list => WriteServers(list, context.Connection)).Span)));
            case [_, "GetRandomData", _]:
                return Json(WriteRandomNumbers);
            case [_, ("uploadData" or "uploadErrInfo") and var kind]:
                await reports.Add(kind, query["uuid"].ToString(), query["key"].ToString(), query["value"].ToString());
                return ReadOnlyMemory<byte>.Empty;
            default:
                return null;
        }
    }

    void WriteServers(Utf8JsonWriter to, ConnectionInfo connection)
    {
        var address = signpost.For(connection.LocalIpAddress!, connection.RemoteIpAddress!);
        to.WriteStartArray();
        to.WriteStartObject();
        to.WriteString("Name", options.Name);
        to.WriteString("Version", "");
        // One address twice: first with the world's port, then with the port this request came in
        // by. The world's port is asked for each time, so it needn't be known when this object is
        // made.
        to.WriteString("Addr", $"{new IPEndPoint(address, worldPort())}|{new IPEndPoint(address, connection.LocalPort)}");
        to.WriteString("Type", "1");
        to.WriteString("GooglePlayUrl", options.StorePage);
        to.WriteString("Time", options.Clock.GetUtcNow().ToString("yyyy-MM-dd HH:mm:ss"));
        to.WriteString("State", "1");
        to.WriteEndObject();
        to.WriteEndArray();
    }

    /// <summary>Rewards between two bounds are drawn with these. None may be larger than their count: it would pay more than the upper bound.</summary>
    static void WriteRandomNumbers(Utf8JsonWriter to)
    {
        to.WriteStartObject();
        to.WriteNumber("Index", 0);
        to.WriteStartArray("List");
        // Next leaves out its upper bound, so the numbers run from 0 to 100.
        for (var i = 0; i < RandomNumbers; i++) to.WriteNumberValue(Random.Shared.Next(RandomNumbers + 1));
        to.WriteEndArray();
        to.WriteEndObject();
    }

    static ReadOnlyMemory<byte> Json(Action<Utf8JsonWriter> write)
    {
        var text = new ArrayBufferWriter<byte>();
        // Disposing the writer flushes it; until then the buffer may lack part of the text.
        using (var to = new Utf8JsonWriter(text, Plain)) write(to);
        return text.WrittenMemory;
    }
}
