using System.Threading.Channels;
using Microsoft.Data.Sqlite;

namespace Server;

/// <summary>The file that keeps everything. What it has answered for stays there, whatever happens to the program or the power.</summary>
sealed class Database : IDisposable
{
    /// <summary>Tokens, devices and secrets are kept as hashes.</summary>
    const string Schema = """
        CREATE TABLE IF NOT EXISTS server (id TEXT NOT NULL);
        CREATE TABLE IF NOT EXISTS players (id INTEGER PRIMARY KEY AUTOINCREMENT, token BLOB UNIQUE, seen INTEGER NOT NULL, state BLOB NOT NULL);
        CREATE TABLE IF NOT EXISTS devices (device BLOB PRIMARY KEY, player INTEGER NOT NULL REFERENCES players) WITHOUT ROWID;
        CREATE TABLE IF NOT EXISTS accounts (id TEXT PRIMARY KEY, secret BLOB NOT NULL, player INTEGER REFERENCES players) WITHOUT ROWID;
        CREATE TABLE IF NOT EXISTS replaced (id INTEGER PRIMARY KEY, token BLOB NOT NULL UNIQUE);
        CREATE TABLE IF NOT EXISTS reports (id INTEGER PRIMARY KEY, time INTEGER NOT NULL, kind TEXT, player TEXT, key TEXT, value TEXT);
        CREATE INDEX IF NOT EXISTS accounts_of_players ON accounts (player);
        """;

    const int MostAtOnce = 256;

    readonly Statements writing, reading;
    readonly Channel<Work> waiting = Channel.CreateUnbounded<Work>(new() { SingleReader = true });
    readonly Task working;

    public Database(string file)
    {
        writing = new(Connect(file));
        if (Row("PRAGMA page_count") is [0L]) Run("PRAGMA journal_mode = MEMORY");   // Windows may keep a deleted journal as long as a virus scanner reads it, and the new file would be emptied by it
        Run("PRAGMA journal_mode = WAL");
        Run("PRAGMA synchronous = FULL");
        Run($"BEGIN; {Schema} COMMIT");
        reading = new(Connect(file));
        working = Task.Run(WorkOff);
    }

    static SqliteConnection Connect(string file)
    {
        var connection = new SqliteConnection(new SqliteConnectionStringBuilder { DataSource = file, Pooling = false, DefaultTimeout = 2 }.ToString());
        connection.Open();
        return connection;
    }

    /// <summary>False for a file that is damaged, not for one that can't be reached or isn't there yet.</summary>
    public static bool IsWhole(string file)
    {
        const int corrupt = 11, noDatabase = 26;
        try
        {
            using var connection = Connect(file);
            using var check = connection.CreateCommand();
            check.CommandText = "PRAGMA quick_check(1)";
            return check.ExecuteScalar() is "ok";
        }
        catch (SqliteException failure) when (failure.SqliteErrorCode is corrupt or noDatabase)
        {
            return false;
        }
    }

    /// <summary>Keeps a damaged file, with what SQLite has beside it, under another name, which it tells.</summary>
    public static string SetAside(string file)
    {
        foreach (var part in new[] { "", "-wal", "-shm" })
            if (File.Exists(file + part)) File.Move(file + part, $"{file}.broken{part}", overwrite: true);
        return file + ".broken";
    }

    /// <summary>
    /// Does the work whole or, if it fails, not at all, and is done when that is on the disk. The work may call <see cref="Run"/>
    /// and <see cref="Row"/>; nothing else is done meanwhile.
    /// </summary>
    public Task<T> Transact<T>(Func<T> work)
    {
        var order = new Work<T>(work);
        ObjectDisposedException.ThrowIf(!waiting.Writer.TryWrite(order), this);
        return order.Done;
    }

    /// <summary>Carries out a statement; its values are called $0, $1 and so on. Tells how many rows it changed.</summary>
    public int Run(string statement, params ReadOnlySpan<object?> values) => writing.Run(statement, values);

    /// <summary>What the first row of an answer holds, or null if there is none.</summary>
    public object[]? Row(string question, params ReadOnlySpan<object?> values) => writing.Row(question, values);

    /// <summary>
    /// Like <see cref="Row"/>, but at any time: it tells what is on the disk, and waits neither for the disk nor for other work.
    /// </summary>
    public object[]? Look(string question, params ReadOnlySpan<object?> values)
    {
        lock (reading) return reading.Row(question, values);
    }

    /// <summary>Disks take their time to promise that something is written, however much it is: all who wait share one promise.</summary>
    async Task WorkOff()
    {
        var together = new List<Work>();
        while (await waiting.Reader.WaitToReadAsync())
        {
            while (together.Count < MostAtOnce && waiting.Reader.TryRead(out var order)) together.Add(order);
            var failure = Commit(together);
            foreach (var order in together) order.Finish(failure);
            together.Clear();
        }
    }

    Exception? Commit(List<Work> together)
    {
        try
        {
            Run("BEGIN IMMEDIATE");
            foreach (var order in together)
            {
                Run("SAVEPOINT one");
                if (!order.Try()) Run("ROLLBACK TO one");   // fails, and all with it, when the file itself is at fault
                Run("RELEASE one");
            }
            Run("COMMIT");
            return null;
        }
        catch (Exception failure)
        {
            try { Run("ROLLBACK"); }
            catch (SqliteException) { }   // after some failures nothing is left to take back
            return failure;
        }
    }

    /// <summary>Finishes what was asked for.</summary>
    public void Dispose()
    {
        waiting.Writer.TryComplete();
        working.Wait();
        lock (reading) reading.Dispose();
        writing.Dispose();
    }

    /// <summary>A connection to the file, with its statements ready to be used again.</summary>
    sealed class Statements(SqliteConnection connection) : IDisposable
    {
        readonly Dictionary<string, SqliteCommand> commands = [];

        public int Run(string statement, ReadOnlySpan<object?> values) => Prepare(statement, values).ExecuteNonQuery();

        public object[]? Row(string question, ReadOnlySpan<object?> values)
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

        public void Dispose() => connection.Dispose();
    }

    abstract class Work
    {
        public abstract bool Try();
        public abstract void Finish(Exception? failure);
    }

    sealed class Work<T>(Func<T> work) : Work
    {
        readonly TaskCompletionSource<T> done = new(TaskCreationOptions.RunContinuationsAsynchronously);
        T result = default!;
        Exception? mistake;

        public Task<T> Done => done.Task;

        public override bool Try()
        {
            try { result = work(); }
            catch (Exception e) { mistake = e; }
            return mistake is null;
        }

        public override void Finish(Exception? failure)
        {
            if ((failure ?? mistake) is { } reason) done.SetException(reason);
            else done.SetResult(result);
        }
    }
}
