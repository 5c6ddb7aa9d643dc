using Microsoft.Data.Sqlite;

namespace Server;

/// <summary>The file that keeps everything. What a finished transaction wrote stays, whatever happens to the program or the power.</summary>
sealed class Database : IDisposable
{
    /// <summary>Tokens, devices and secrets are kept as hashes.</summary>
    const string Schema = """
        CREATE TABLE IF NOT EXISTS players (id INTEGER PRIMARY KEY AUTOINCREMENT, token BLOB UNIQUE, seen INTEGER NOT NULL, state BLOB NOT NULL);
        CREATE TABLE IF NOT EXISTS devices (device BLOB PRIMARY KEY, player INTEGER NOT NULL REFERENCES players) WITHOUT ROWID;
        CREATE TABLE IF NOT EXISTS accounts (id TEXT PRIMARY KEY, secret BLOB NOT NULL, player INTEGER REFERENCES players) WITHOUT ROWID;
        CREATE TABLE IF NOT EXISTS reports (id INTEGER PRIMARY KEY, time INTEGER NOT NULL, kind TEXT, player TEXT, key TEXT, value TEXT);
        CREATE INDEX IF NOT EXISTS accounts_of_players ON accounts (player);
        """;

    readonly Lock gate = new();
    readonly SqliteConnection connection;
    readonly Dictionary<string, SqliteCommand> commands = [];

    public Database(string file)
    {
        connection = new(new SqliteConnectionStringBuilder { DataSource = file, Pooling = false, DefaultTimeout = 2 }.ToString());
        connection.Open();
        Run("PRAGMA journal_mode = WAL");
        Run("PRAGMA synchronous = FULL");
        Run(Schema);
    }

    /// <summary>Does the work whole or, if anything in it fails, not at all. One at a time.</summary>
    public T Transact<T>(Func<T> work)
    {
        lock (gate)
        {
            Run("BEGIN IMMEDIATE");
            try
            {
                var result = work();
                Run("COMMIT");
                return result;
            }
            catch
            {
                try { Run("ROLLBACK"); }
                catch (SqliteException) { }   // after some failures nothing is left to take back
                throw;
            }
        }
    }

    /// <summary>Carries out a statement; its values are called $0, $1 and so on. Tells how many rows it changed.</summary>
    public int Run(string statement, params ReadOnlySpan<object?> values) => Prepare(statement, values).ExecuteNonQuery();

    /// <summary>What the first row of an answer holds, or null if there is none.</summary>
    public object[]? Row(string question, params ReadOnlySpan<object?> values)
    {
        using var answer = Prepare(question, values).ExecuteReader();
        if (!answer.Read()) return null;
        var row = new object[answer.FieldCount];
        answer.GetValues(row);
        return row;
    }

    SqliteCommand Prepare(string statement, ReadOnlySpan<object?> values)
    {
        if (!commands.TryGetValue(statement, out var command))
        {
            command = commands[statement] = connection.CreateCommand();
            command.CommandText = statement;
            for (var i = 0; i < values.Length; i++) command.Parameters.Add(new($"${i}", null));
        }
        for (var i = 0; i < values.Length; i++) command.Parameters[i].Value = values[i] ?? DBNull.Value;
        return command;
    }

    public void Dispose()
    {
        lock (gate) connection.Dispose();
    }
}
