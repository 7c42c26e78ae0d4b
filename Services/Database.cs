/*
 * Keeps the services' data in a SQLite file and runs other code's SQL on it. Open makes the
 * object: its constructor checks the file, then carries out the steps in versions that the file
 * has not had yet, so callers find the newest tables. Run, Value and Rows take the gate and get
 * their command from Prepare, which reuses one per SQL text on the shared connection. Together
 * holds the gate for a whole body and sets the transaction that Prepare gives to the commands
 * inside it. CheckDisk is a separate step for callers to take before they store something large.
 */
using Microsoft.Data.Sqlite;

namespace Larkmoor.Services;

/// <summary>The one file that everything is stored in. Calls come from several threads and take turns.</summary>
public sealed class Database : IDisposable
{
    /// <summary>
    /// SQLite's own result codes. They alone make Open set a file aside; other errors, such as a
    /// locked file or a full disk, go on to the caller and leave the file where it is.
    /// </summary>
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
        """
        ALTER TABLE accounts ADD COLUMN seen INTEGER NOT NULL DEFAULT 0;
        CREATE TABLE friends (one TEXT NOT NULL REFERENCES accounts ON DELETE CASCADE, other TEXT NOT NULL REFERENCES accounts ON DELETE CASCADE,
            inviter TEXT, PRIMARY KEY (one, other)) WITHOUT ROWID;
        CREATE INDEX friends_of_other ON friends (other);
        CREATE TABLE codes (account TEXT PRIMARY KEY REFERENCES accounts ON DELETE CASCADE, code TEXT NOT NULL UNIQUE) WITHOUT ROWID;
        CREATE TABLE asks (asker TEXT NOT NULL REFERENCES accounts ON DELETE CASCADE, friend TEXT NOT NULL REFERENCES accounts ON DELETE CASCADE, item TEXT NOT NULL,
            asked INTEGER NOT NULL, answered INTEGER NOT NULL, PRIMARY KEY (asker, friend, item)) WITHOUT ROWID;
        """,
        """
        CREATE TABLE versioned (account TEXT NOT NULL REFERENCES accounts ON DELETE CASCADE, name TEXT NOT NULL, version INTEGER NOT NULL DEFAULT 0,
            value INTEGER NOT NULL, reached INTEGER NOT NULL DEFAULT 0, PRIMARY KEY (account, name, version)) WITHOUT ROWID;
        INSERT INTO versioned (account, name, value) SELECT account, name, value FROM statistics WHERE name NOT LIKE '%\_Leaderboard\__%' ESCAPE '\';
        DROP TABLE statistics;
        ALTER TABLE versioned RENAME TO statistics;
        CREATE INDEX leaderboards ON statistics (name, version, value DESC, reached, account);
        CREATE TABLE winners (board TEXT NOT NULL, version INTEGER NOT NULL, PRIMARY KEY (board, version)) WITHOUT ROWID;
        CREATE TABLE messages (id INTEGER PRIMARY KEY AUTOINCREMENT, account TEXT NOT NULL REFERENCES accounts ON DELETE CASCADE, kind TEXT NOT NULL, text TEXT NOT NULL);
        CREATE INDEX messages_of_account ON messages (account);
        CREATE TABLE guilds (id TEXT PRIMARY KEY, name TEXT NOT NULL, folded TEXT NOT NULL UNIQUE, language TEXT NOT NULL, description TEXT NOT NULL, emblem TEXT NOT NULL,
            closed INTEGER NOT NULL, leader TEXT, coleader TEXT, created INTEGER NOT NULL, rating INTEGER NOT NULL DEFAULT 0) WITHOUT ROWID;
        CREATE INDEX guild_rating ON guilds (rating DESC, created, id);
        CREATE TABLE members (account TEXT PRIMARY KEY REFERENCES accounts ON DELETE CASCADE, guild TEXT NOT NULL REFERENCES guilds ON DELETE CASCADE,
            joined INTEGER NOT NULL, cups INTEGER NOT NULL DEFAULT 0) WITHOUT ROWID;
        CREATE INDEX members_of_guild ON members (guild, joined);
        CREATE TABLE guild_requests (guild TEXT NOT NULL REFERENCES guilds ON DELETE CASCADE, account TEXT NOT NULL REFERENCES accounts ON DELETE CASCADE, asked INTEGER NOT NULL,
            PRIMARY KEY (guild, account)) WITHOUT ROWID;
        CREATE TABLE guild_invitations (guild TEXT NOT NULL REFERENCES guilds ON DELETE CASCADE, account TEXT NOT NULL REFERENCES accounts ON DELETE CASCADE, PRIMARY KEY (guild, account)) WITHOUT ROWID;
        -- Whoever leads is followed by the second, else by the longest member; the last one takes the guild along.
        CREATE TRIGGER member_left AFTER DELETE ON members BEGIN
            DELETE FROM guilds WHERE id = OLD.guild AND NOT EXISTS (SELECT 1 FROM members WHERE guild = OLD.guild);
            UPDATE guilds SET coleader = NULL WHERE id = OLD.guild AND coleader = OLD.account;
            UPDATE guilds SET leader = coalesce(coleader, (SELECT account FROM members WHERE guild = OLD.guild ORDER BY joined, account LIMIT 1)) WHERE id = OLD.guild AND leader = OLD.account;
            UPDATE guilds SET coleader = NULL WHERE id = OLD.guild AND coleader = leader;
        END;
        """,
        """
        CREATE TABLE chat_rooms (name TEXT PRIMARY KEY, newest INTEGER NOT NULL) WITHOUT ROWID;
        CREATE TABLE chat (channel TEXT NOT NULL, id INTEGER NOT NULL, sender TEXT NOT NULL, name TEXT NOT NULL, time INTEGER NOT NULL, sent INTEGER NOT NULL,
            kind TEXT NOT NULL, text TEXT NOT NULL, extra TEXT, PRIMARY KEY (channel, id)) WITHOUT ROWID;
        CREATE INDEX chat_of_sender ON chat (sender, sent);
        CREATE TRIGGER guild_gone AFTER DELETE ON guilds BEGIN
            DELETE FROM chat WHERE channel = OLD.id;
            DELETE FROM chat_rooms WHERE name = OLD.id;
        END;
        """,
        """
        ALTER TABLE accounts ADD COLUMN folded TEXT;
        CREATE UNIQUE INDEX names ON accounts (folded);
        CREATE TABLE push_devices (account TEXT PRIMARY KEY REFERENCES accounts ON DELETE CASCADE, id TEXT NOT NULL UNIQUE, delivers INTEGER NOT NULL) WITHOUT ROWID;
        CREATE TABLE pushes (id INTEGER PRIMARY KEY AUTOINCREMENT, account TEXT NOT NULL REFERENCES accounts ON DELETE CASCADE, sent INTEGER NOT NULL,
            channel TEXT NOT NULL, title TEXT NOT NULL, text TEXT NOT NULL, sender TEXT NOT NULL);
        CREATE INDEX pushes_of_account ON pushes (account);
        CREATE TABLE reports (id INTEGER PRIMARY KEY AUTOINCREMENT, sent INTEGER NOT NULL, summary TEXT NOT NULL, fields TEXT NOT NULL);
        CREATE TABLE report_files (id INTEGER PRIMARY KEY, report INTEGER NOT NULL REFERENCES reports ON DELETE CASCADE, name TEXT NOT NULL, file TEXT NOT NULL, content BLOB NOT NULL);
        CREATE INDEX files_of_report ON report_files (report);
        """,
        """
        ALTER TABLE guilds ADD COLUMN rated INTEGER NOT NULL DEFAULT 0;
        DROP INDEX guild_rating;
        CREATE INDEX guild_rating ON guilds (rating DESC, rated, created, id);
        CREATE TABLE tournaments (what TEXT PRIMARY KEY, time INTEGER NOT NULL) WITHOUT ROWID;
        CREATE TABLE ratings (account TEXT PRIMARY KEY REFERENCES accounts ON DELETE CASCADE, cups INTEGER NOT NULL, data TEXT, counter INTEGER NOT NULL) WITHOUT ROWID;
        CREATE TABLE bookings (account TEXT NOT NULL REFERENCES accounts ON DELETE CASCADE, name TEXT NOT NULL, PRIMARY KEY (account, name)) WITHOUT ROWID;
        CREATE TABLE places (guild TEXT PRIMARY KEY REFERENCES guilds ON DELETE CASCADE, place INTEGER NOT NULL, rating INTEGER NOT NULL, members INTEGER NOT NULL) WITHOUT ROWID;
        CREATE TABLE placed (account TEXT PRIMARY KEY REFERENCES accounts ON DELETE CASCADE, guild TEXT NOT NULL) WITHOUT ROWID;
        CREATE TRIGGER cups_left AFTER DELETE ON members WHEN OLD.cups > 0 BEGIN
            UPDATE guilds SET rating = rating - OLD.cups WHERE id = OLD.guild;
        END;
        """,
        """
        -- Names are compared in another way, so all of them anew; no name has a line's end.
        UPDATE accounts SET folded = NULL;
        UPDATE guilds SET folded = char(10) || id;
        DROP TRIGGER cups_left;
        ALTER TABLE friends ADD COLUMN asked INTEGER NOT NULL DEFAULT 0;
        ALTER TABLE messages ADD COLUMN sender TEXT;
        -- A face that nobody has any more is not kept.
        CREATE INDEX faces ON records (value) WHERE key = 'avatar';
        CREATE TRIGGER face_changed AFTER UPDATE ON records WHEN OLD.key = 'avatar' BEGIN
            DELETE FROM blobs WHERE container = 'avatars' AND name = OLD.value || '.jpg' AND NOT EXISTS (SELECT 1 FROM records WHERE key = 'avatar' AND value = OLD.value);
        END;
        CREATE TRIGGER face_gone AFTER DELETE ON records WHEN OLD.key = 'avatar' BEGIN
            DELETE FROM blobs WHERE container = 'avatars' AND name = OLD.value || '.jpg' AND NOT EXISTS (SELECT 1 FROM records WHERE key = 'avatar' AND value = OLD.value);
        END;
        """,
        """
        -- Letters of other alphabets are compared by their looks, so all names anew.
        UPDATE accounts SET folded = NULL;
        UPDATE guilds SET folded = char(10) || id;
        CREATE TABLE used_codes (account TEXT NOT NULL REFERENCES accounts ON DELETE CASCADE, code TEXT NOT NULL, uses INTEGER NOT NULL, last INTEGER NOT NULL, PRIMARY KEY (account, code)) WITHOUT ROWID;
        CREATE INDEX users_of_code ON used_codes (code);
        """,
    ];

    /// <summary>The last of the disk is kept for logins, and for whatever takes the place of something as large: so players can go on, whoever has filled the rest.</summary>
    private const long KeptFree = 20 << 20, AboutNothing = 200;

    /// <summary>
    /// Guards the connection, the prepared commands and the transaction. A thread that holds it may
    /// take it again, which lets the body of Together call Run, Value and Rows.
    /// </summary>
    private readonly Lock gate = new();
    private readonly string path;
    private readonly SqliteConnection connection;
    /// <summary>
    /// By SQL text, kept until Dispose. Values belong in parameters and not in the text, or each
    /// new value would add another command here.
    /// </summary>
    private readonly Dictionary<string, SqliteCommand> prepared = [];
    /// <summary>
    /// Set only while the outermost Together runs its body; null means that each statement stands
    /// for itself.
    /// </summary>
    private SqliteTransaction? transaction;

    private Database(string path)
    {
        (this.path, FreeSpace) = (path, () => SpaceBeside(path));
        // Without pooling, disposing of the connection really closes the file, so that Open can
        // move it away after a failure. Nothing is touched on the disk before the connection is
        // opened.
        connection = new SqliteConnection(new SqliteConnectionStringBuilder { DataSource = path, Pooling = false }.ToString());
        try
        {
            connection.Open();
            // A new file says 0, and the number is how many steps of versions it has had. With 8
            // steps, a file at 6 goes through indexes 6 and 7 and ends at 8. So steps may only be
            // added at the end: changing one that files have already had does nothing to those
            // files.
            var version = Convert.ToInt32(Value("PRAGMA user_version"));
            if (version > versions.Length) throw new NotSupportedException($"{path} was written by a newer version of the services.");
            // The check answers "ok" or tells the first damage it finds. Throwing SQLite's own
            // kind of exception with the code for corruption leads damage found here to the same
            // place in Open as damage that SQLite reports itself.
            if (Value("PRAGMA quick_check(1)") is not "ok") throw new SqliteException("parts of it are damaged", Corrupt);
            // With a write-ahead log, the connections of OpenToRead can read while this one
            // writes. The mode cannot be changed within a transaction, so it is set before the
            // steps begin.
            Run("PRAGMA journal_mode = WAL");
            // In this mode a power cut may lose the last commits, but it does not damage the file.
            Run("PRAGMA synchronous = NORMAL");
            // In milliseconds: how long a statement waits for a lock that another connection has
            // on the file before it fails.
            Run("PRAGMA busy_timeout = 5000");
            for (; version < versions.Length; version++)
            {
                // The step and its number are committed together. If the process dies halfway, the
                // file still has the old number and the old tables, and the next start repeats the
                // step from its beginning.
                Together(() =>
                {
                    Run(versions[version]);
                    return Run($"PRAGMA user_version = {version + 1}");
                });
            }
        }
        catch
        {
            // Nobody gets the object when its constructor throws, so the connection has to be
            // closed here; Open could otherwise not move the file where open files are locked.
            Dispose();
            throw;
        }
    }

    /// <summary>Opens the file; one that nobody can read is set aside, and a new one begun.</summary>
    /// <exception cref="NotSupportedException">A newer version wrote it; it is left untouched.</exception>
    public static Database Open(string path)
    {
        // Makes a missing file before SQLite does, so that only the owner may read and write it.
        // SQLite takes an empty file for a new database, and gives the files it puts beside it the
        // same rights.
        if (!OperatingSystem.IsWindows() && !File.Exists(path))
            new FileStream(path, new FileStreamOptions { Mode = FileMode.CreateNew, Access = FileAccess.Write, UnixCreateMode = UnixFileMode.UserRead | UnixFileMode.UserWrite }).Dispose();
        try
        {
            return new Database(path);
        }
        catch (SqliteException e) when (e.SqliteErrorCode is NotADatabase or Corrupt)
        {
            // The log files move along under the matching name, so the set-aside database can
            // still be opened together with its log, and no old log is left beside the new file.
            var aside = $"{path}.{DateTime.UtcNow:yyyyMMdd-HHmmss}.broken";
            Console.Error.WriteLine($"{path} cannot be read ({e.Message}) and is now {aside}.");
            foreach (var part in (ReadOnlySpan<string>)["", "-wal", "-shm"])
                if (File.Exists(path + part)) File.Move(path + part, aside + part, overwrite: true);
            // Nothing is at the path now, so this begins at version 0 and runs all the steps. A
            // second failure goes to the caller.
            return new Database(path);
        }
    }

    /// <summary>How many bytes are free on the disk.</summary>
    public Func<long> FreeSpace { get; set; }

    /// <summary>Whether something can be stored.</summary>
    /// <param name="former">The length of what it replaces.</param>
    internal bool HasDiskFor(long length, long former = 0) =>
        length - former <= Math.Max(former / 4, AboutNothing) || FreeSpace() - 2 * (length - former) >= KeptFree;  // it is written beside the file first

    /// <exception cref="RefusedException">The disk is all but full.</exception>
    internal void CheckDisk(long length, long former = 0)
    {
        // Something of 1000 bytes may grow by 250, a quarter, without a look at the disk. Growing
        // by 300 needs twice that, 600 bytes, free beyond the 20 MiB that are kept. What replaces
        // nothing passes up to 200 bytes.
        if (!HasDiskFor(length, former)) throw new RefusedException(BackEndCode.Unavailable, "The host's disk is full.");
    }

    private static long SpaceBeside(string path)
    {
        try
        {
            var folder = Path.GetDirectoryName(Path.GetFullPath(path))!;
            // Windows knows drives by their root; elsewhere the folder itself leads to the disk
            // that it is on.
            return new DriveInfo(OperatingSystem.IsWindows() ? Path.GetPathRoot(folder)! : folder).AvailableFreeSpace;
        }
        catch (Exception e) when (e is ArgumentException or IOException or UnauthorizedAccessException)
        {
            // So large that HasDiskFor lets everything pass: an unknown disk does not stop anybody
            // from storing.
            return long.MaxValue;  // a disk in the network, say, that tells nothing
        }
    }

    /// <summary>All or nothing of what a body does.</summary>
    public T Together<T>(Func<T> body)
    {
        // Other threads wait until the body has ended, so it should be short and must not wait for
        // a thread that needs the database. It must also do its work before it returns: what a
        // returned task does later is outside the transaction.
        lock (gate)
        {
            // A call within another joins the outer transaction, and only the outermost commits.
            // If the outer body catches an exception from the inner one and goes on, what the
            // inner one had changed is committed too.
            if (transaction is not null) return body();
            // When the body throws, Commit is skipped, and disposing of the transaction undoes
            // everything.
            using var own = transaction = connection.BeginTransaction();
            try
            {
                var result = body();
                own.Commit();
                return result;
            }
            finally
            {
                // Also after a failure, or later commands would be given a transaction that has
                // ended.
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
        // A missing row and a NULL in the row both come out as null. Whole numbers come as long,
        // so callers have to convert rather than cast to int.
        lock (gate) return Prepare(sql, values).ExecuteScalar() is { } value and not DBNull ? value : null;
    }

    /// <summary>
    /// Reads all rows into a list before the gate is released; it is empty when nothing is found.
    /// The read function runs while the reader is open, so it must not ask with the same SQL text,
    /// which would need the same command.
    /// </summary>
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

    /// <summary>A second connection, which only reads. It needs no turn, so nobody waits while something large is read.</summary>
    internal SqliteConnection OpenToRead()
    {
        // Sees only what has been committed, not what a running Together has done so far. The
        // caller owns the connection and must dispose of it.
        var reading = new SqliteConnection(new SqliteConnectionStringBuilder { DataSource = path, Pooling = false, Mode = SqliteOpenMode.ReadOnly }.ToString());
        reading.Open();
        return reading;
    }

    public void Dispose()
    {
        // Waits for a call that is still running on another thread.
        lock (gate)
        {
            foreach (var command in prepared.Values) command.Dispose();
            connection.Dispose();
        }
    }

    /// <summary>
    /// Only to be called with the gate held, and the command is to be used before it is released:
    /// the next call with the same text writes its own values into the same command.
    /// </summary>
    private SqliteCommand Prepare(string sql, ReadOnlySpan<object?> values)
    {
        if (!prepared.TryGetValue(sql, out var command))
        {
            prepared[sql] = command = connection.CreateCommand();
            command.CommandText = sql;
            // Parameters are made once, from the first call with this text, so each later call
            // must pass as many values. The names count from 1 and the positions below from 0:
            // values[0] is $1.
            for (var i = 1; i <= values.Length; i++) command.Parameters.Add(new SqliteParameter { ParameterName = $"${i}" });
        }
        // SQLite's library refuses a parameter whose value is null; DBNull is what stores NULL.
        for (var i = 0; i < values.Length; i++) command.Parameters[i].Value = values[i] ?? DBNull.Value;
        // Set on each use, since a kept command may still have the transaction of its last one,
        // and the library refuses a command that does not carry the connection's current
        // transaction.
        command.Transaction = transaction;
        return command;
    }
}

internal static class Rows
{
    /// <summary>
    /// For columns that may be NULL, where GetString alone would throw. Columns count from 0.
    /// </summary>
    public static string? Text(this SqliteDataReader row, int column) => row.IsDBNull(column) ? null : row.GetString(column);
}
