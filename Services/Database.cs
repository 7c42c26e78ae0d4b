using Microsoft.Data.Sqlite;

namespace Larkmoor.Services;

/// <summary>The one file that everything is stored in. Calls come from several threads and take turns.</summary>
public sealed class Database : IDisposable
{
    private const int NotADatabase = 26, Corrupt = 11;

    /// <summary>What each version added; a file of an older one is brought up when it is opened.</summary>
    private static readonly string[] versions =
    [
        """
        CREATE TABLE accounts (id TEXT PRIMARY KEY, created INTEGER NOT NULL, name TEXT, language TEXT, contact TEXT,
            user TEXT UNIQUE, email TEXT UNIQUE, password TEXT, banned INTEGER NOT NULL DEFAULT 0, developer INTEGER NOT NULL DEFAULT 0);
        CREATE TABLE identities (kind TEXT NOT NULL, value TEXT NOT NULL, name TEXT, email TEXT,
            account TEXT NOT NULL REFERENCES accounts ON DELETE CASCADE, PRIMARY KEY (kind, value), UNIQUE (account, kind));
        CREATE TABLE tokens (hash BLOB PRIMARY KEY, kind TEXT NOT NULL, expires INTEGER NOT NULL,
            account TEXT NOT NULL REFERENCES accounts ON DELETE CASCADE) WITHOUT ROWID;
        CREATE INDEX tokens_of_account ON tokens (account);
        CREATE TABLE records (account TEXT NOT NULL REFERENCES accounts ON DELETE CASCADE, key TEXT NOT NULL, value TEXT NOT NULL,
            permission INTEGER NOT NULL, PRIMARY KEY (account, key)) WITHOUT ROWID;
        CREATE TABLE statistics (account TEXT NOT NULL REFERENCES accounts ON DELETE CASCADE, name TEXT NOT NULL, value INTEGER NOT NULL,
            PRIMARY KEY (account, name)) WITHOUT ROWID;
        CREATE INDEX leaderboards ON statistics (name, value DESC);
        CREATE TABLE items (id TEXT PRIMARY KEY, account TEXT NOT NULL REFERENCES accounts ON DELETE CASCADE, item TEXT NOT NULL,
            data TEXT NOT NULL, purchased INTEGER NOT NULL);
        CREATE INDEX items_of_account ON items (account);
        CREATE TABLE containers (name TEXT PRIMARY KEY);
        CREATE TABLE blobs (container TEXT NOT NULL REFERENCES containers ON DELETE CASCADE, name TEXT NOT NULL, snapshot TEXT NOT NULL,
            type TEXT NOT NULL, metadata TEXT NOT NULL, modified INTEGER NOT NULL, content BLOB NOT NULL, PRIMARY KEY (container, name, snapshot));
        """,
    ];

    private readonly Lock gate = new();
    private readonly SqliteConnection connection;
    private readonly Dictionary<string, SqliteCommand> prepared = [];
    private SqliteTransaction? transaction;

    private Database(string path)
    {
        connection = new SqliteConnection(new SqliteConnectionStringBuilder { DataSource = path, Pooling = false }.ToString());
        try
        {
            connection.Open();
            var version = Convert.ToInt32(Value("PRAGMA user_version"));
            if (version > versions.Length) throw new NotSupportedException($"{path} was written by a newer version of the services.");
            if (Value("PRAGMA quick_check(1)") is not "ok") throw new SqliteException("parts of it are damaged", Corrupt);
            Run("PRAGMA journal_mode = WAL");
            Run("PRAGMA synchronous = NORMAL");
            Run("PRAGMA busy_timeout = 5000");
            for (; version < versions.Length; version++)
            {
                Together(() =>
                {
                    Run(versions[version]);
                    return Run($"PRAGMA user_version = {version + 1}");
                });
            }
        }
        catch
        {
            Dispose();
            throw;
        }
    }

    /// <summary>Opens the file; one that nobody can read is set aside, and a new one begun.</summary>
    /// <exception cref="NotSupportedException">A newer version wrote it; it is left untouched.</exception>
    public static Database Open(string path)
    {
        if (!OperatingSystem.IsWindows() && !File.Exists(path))
            new FileStream(path, new FileStreamOptions { Mode = FileMode.CreateNew, Access = FileAccess.Write, UnixCreateMode = UnixFileMode.UserRead | UnixFileMode.UserWrite }).Dispose();
        try
        {
            return new Database(path);
        }
        catch (SqliteException e) when (e.SqliteErrorCode is NotADatabase or Corrupt)
        {
            var aside = $"{path}.{DateTime.UtcNow:yyyyMMdd-HHmmss}.broken";
            Console.Error.WriteLine($"{path} cannot be read ({e.Message}) and is now {aside}.");
            foreach (var part in (ReadOnlySpan<string>)["", "-wal", "-shm"])
                if (File.Exists(path + part)) File.Move(path + part, aside + part, overwrite: true);
            return new Database(path);
        }
    }

    /// <summary>All or nothing of what a body does.</summary>
    public T Together<T>(Func<T> body)
    {
        lock (gate)
        {
            if (transaction is not null) return body();
            using var own = transaction = connection.BeginTransaction();
            try
            {
                var result = body();
                own.Commit();
                return result;
            }
            finally
            {
                transaction = null;
            }
        }
    }

    /// <summary>Changes something, with values for $1, $2 and so on, and tells how many rows.</summary>
    public int Run(string sql, params ReadOnlySpan<object?> values)
    {
        lock (gate) return Prepare(sql, values).ExecuteNonQuery();
    }

    /// <summary>The first value that a question finds; null when there is none.</summary>
    public object? Value(string sql, params ReadOnlySpan<object?> values)
    {
        lock (gate) return Prepare(sql, values).ExecuteScalar() is { } value and not DBNull ? value : null;
    }

    public List<T> Rows<T>(string sql, Func<SqliteDataReader, T> read, params ReadOnlySpan<object?> values)
    {
        lock (gate)
        {
            var rows = new List<T>();
            using var reader = Prepare(sql, values).ExecuteReader();
            while (reader.Read()) rows.Add(read(reader));
            return rows;
        }
    }

    public void Dispose()
    {
        lock (gate)
        {
            foreach (var command in prepared.Values) command.Dispose();
            connection.Dispose();
        }
    }

    private SqliteCommand Prepare(string sql, ReadOnlySpan<object?> values)
    {
        if (!prepared.TryGetValue(sql, out var command))
        {
            prepared[sql] = command = connection.CreateCommand();
            command.CommandText = sql;
            for (var i = 1; i <= values.Length; i++) command.Parameters.Add(new SqliteParameter { ParameterName = $"${i}" });
        }
        for (var i = 0; i < values.Length; i++) command.Parameters[i].Value = values[i] ?? DBNull.Value;
        command.Transaction = transaction;
        return command;
    }
}

internal static class Rows
{
    public static string? Text(this SqliteDataReader row, int column) => row.IsDBNull(column) ? null : row.GetString(column);
}
