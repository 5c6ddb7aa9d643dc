/*
 * Tests the pages that the server offers over HTTP: the list of servers, random numbers and
 * reports. Each page is fetched through Web, and reports are then looked up in the database in the
 * test's folder.
 */
using System.Text;
using System.Text.Json;
using Microsoft.Data.Sqlite;
using Xunit;

namespace Tests.Servers;

public class WebTests : ServerTest
{
    [Fact]
    public void The_game_can_read_the_list_of_servers()
    {
        var text = Web("GetServerList").Replace("\\", "")[1..];   // as the game does
        var reader = new Utf8JsonReader(Encoding.UTF8.GetBytes(text));
        // ParseValue stops after one value, so what is left behind the list does no harm;
        // JsonDocument.Parse would throw on it.
        using var list = JsonDocument.ParseValue(ref reader);
        var server = Assert.Single(list.RootElement.EnumerateArray());
        Assert.Equal($"{Server.World}|{Server.Web}", server.GetProperty("Addr").GetString());
        Assert.Equal("1", server.GetProperty("Type").GetString());
    }

    [Fact]
    public void Random_numbers_never_pay_more_than_the_upper_bound()
    {
        using var page = JsonDocument.Parse(Web("GetRandomData/1"));
        var numbers = page.RootElement.GetProperty("List").EnumerateArray().Select(static number => number.GetInt32()).ToList();
        Assert.NotEmpty(numbers);
        Assert.All(numbers, number => Assert.InRange(number, 0, numbers.Count));
    }

    [Fact]
    public void A_report_is_kept_as_it_was_sent()
    {
        // Unescaped, the & would end the value after "a".
        const string value = "a&b=c \"d\"";
        Web($"uploadData?uuid=1&key=Level_End&value={Uri.EscapeDataString(value)}");
        // Without pooling the file is let go on disposal, so that the folder can be deleted.
        using var data = new SqliteConnection($"Data Source={Path.Combine(Folder, "players.db")};Pooling=False");
        data.Open();
        using var question = data.CreateCommand();
        question.CommandText = "SELECT value FROM reports WHERE player = '1' AND key = 'Level_End'";
        Assert.Equal(value, question.ExecuteScalar());

        Web("uploadData?uuid=the-device&key=Start_Login");   // which is all that it takes to enter
        question.CommandText = "SELECT count(*) FROM reports WHERE player = 'the-device'";
        Assert.Equal(0L, question.ExecuteScalar());
    }
}
