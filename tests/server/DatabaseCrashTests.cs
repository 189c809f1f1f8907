using Microsoft.Data.Sqlite;
using SQLitePCL;

namespace Tests.Server;

public sealed class DatabaseCrashTests : IDisposable
{
    const int rowsPerRequest = 40;

    readonly string folder = Directory.CreateTempSubdirectory("store-").FullName;

    string DatabasePath => Path.Combine(folder, "players.db");

    public void Dispose() => Directory.Delete(folder, recursive: true);

    /// <summary>Saves in an endless loop. Each save writes a new number to all rows, and to the stored response as well.</summary>
    internal static void WriteUntilKilled(string folder)
    {
        using var store = new GameDatabase(Path.Combine(folder, "players.db"));
        for (var number = ReadNumber(store) + 1; ; number++)
        {
            var json = Encoding.UTF8.GetBytes(number.ToString());
            var rows = Enumerable.Range(0, rowsPerRequest).Select(index => new DatabaseRow("Numbers", index.ToString(), json)).ToArray();
            store.SaveChanges("player", rows, number.ToString(), new ApiResponse(200, json), DateTime.UnixEpoch, [("number", rows[0])]);
            if (number % 100 == 1)
                Console.WriteLine(number);
        }
    }

    static int ReadNumber(GameDatabase store) =>
        store.ReadRecord("player", "Numbers").Select(static row => int.Parse(row.Json)).Distinct().SingleOrDefault();

    [Fact]
    public void A_killed_server_has_saved_a_request_whole_or_not_at_all()
    {
        for (var (time, last) = (0, 0); time < ProcessKiller.RepetitionCount; time++)
        {
            ProcessKiller.KillWhileWriting("store", folder, milliseconds: time * 7 % 30);
            using var store = new GameDatabase(DatabasePath);
            var number = ReadNumber(store);
            Assert.True(number > last, "saved changes are lost");
            Assert.Equal(rowsPerRequest, store.ReadRecord("player", "Numbers").Count);
            Assert.Equal(number, int.Parse(store.ReadSharedRecords("Numbers").Single().Row.Json));
            Assert.NotNull(store.FindSavedResponse("player", number.ToString()));
            Assert.Null(store.FindSavedResponse("player", (number + 1).ToString()));
            last = number;
        }
    }

    [Fact]
    public void Database_file_shrinks_after_many_requests_without_losing_records()
    {
        const int requests = 300;
        var now = DateTime.UnixEpoch.AddYears(50);
        byte[] response = [.. Enumerable.Repeat((byte)'7', 20_000)];
        var last = "";
        for (var evening = 0; evening < 2; evening++, now = now.AddDays(1))
        {
            using (var store = new GameDatabase(DatabasePath))
            {
                for (var number = 0; number < requests; number++)
                    store.SaveChanges("player", [new("Finds", $"{(number * 7 + evening) % 40}", [(byte)number]), new("Finds", $"{number % 5}", null)],
                        $"{evening} {number}", new ApiResponse(200, response), now);
                Assert.InRange(new FileInfo(DatabasePath).Length + new FileInfo(DatabasePath + "-wal").Length, requests * response.Length, long.MaxValue);
                store.SaveChanges("player", [], last = $"{evening} last", new ApiResponse(200, response), now.AddMinutes(11));
                var expected = Describe(store);
                store.ShrinkFile();
                Assert.Equal(expected, Describe(store));
            }
            Assert.InRange(new FileInfo(DatabasePath).Length, 1, 10 * response.Length);
            using var next = new GameDatabase(DatabasePath);
            Assert.Equal(response, next.FindSavedResponse("player", last)!.Json);
        }

        static string Describe(GameDatabase store) => string.Join(' ', store.ReadRecord("player", "Finds").Select(static row => $"{row.Id}:{row.Json![0]}"));
    }

    [Fact]
    public void The_database_needs_no_shared_memory_because_some_network_drives_have_none()
    {
        for (var start = 0; start < 2; start++)
        {
            using var store = new GameDatabase(DatabasePath);
            store.SaveChanges("player", [new("Numbers", "1", [1])], "", new ApiResponse(200, []), DateTime.UnixEpoch);
            Assert.False(File.Exists(DatabasePath + "-shm"));
        }
    }

    [Fact]
    public void A_reached_quota_counts_as_a_full_disk()
    {
        var failure = new SqliteException("disk I/O error", raw.SQLITE_IOERR, raw.SQLITE_IOERR_WRITE);
        Assert.Equal(StorageError.DiskFull, DatabaseErrors.ConvertToStorageException(failure, folder).Error);
    }

    /// <param name="action">ROLLBACK if SQLite ends the transaction itself, ABORT if the server must do it.</param>
    [Theory]
    [InlineData("ROLLBACK")]
    [InlineData("ABORT")]
    public void Aborted_save_reports_the_cause_and_stores_no_changes(string action)
    {
        new GameDatabase(DatabasePath).Dispose();
        using (var other = new SqliteConnection($"Data Source={DatabasePath};Pooling=False"))
        {
            other.Open();
            // lets the database refuse to store a response with status 500, as on a full disk
            using var trigger = new SqliteCommand(
                $"CREATE TRIGGER full BEFORE INSERT ON replies WHEN NEW.status = 500 BEGIN SELECT RAISE({action}, 'the disk is full'); END", other);
            trigger.ExecuteNonQuery();
        }
        using var store = new GameDatabase(DatabasePath);
        DatabaseRow[] rows = [new("Numbers", "1", [1])];
        var failure = Assert.Throws<SqliteException>(() => store.SaveChanges("player", rows, "first", new ApiResponse(500, []), DateTime.UnixEpoch));
        Assert.Contains("the disk is full", failure.Message);
        Assert.Empty(store.ReadRecord("player", "Numbers"));
        store.SaveChanges("player", rows, "second", new ApiResponse(200, []), DateTime.UnixEpoch);
        Assert.Single(store.ReadRecord("player", "Numbers"));
    }

    /// <summary>One byte changes inside a stored text. SQLite doesn't notice this, so the server must find it with a checksum.</summary>
    [Theory]
    [InlineData("\"sc\":", "\"sc\";")]
    [InlineData("500", "900")]
    [InlineData("ada", "adb")]
    public void Single_changed_byte_is_detected_and_the_backup_is_restored(string storedText, string changedText)
    {
        for (var time = 1; time <= 3; time++)
        {
            using (var store = new GameDatabase(DatabasePath))
            {
                Assert.Equal(time > 1, store.IsRestoredFromBackup);
                store.SaveChanges("ada", [new("PlayerWalletData", "", Encoding.UTF8.GetBytes("""{"sc":500}"""))], "",
                    new ApiResponse(200, []), DateTime.UnixEpoch);
                store.WriteBackup();
            }
            var bytes = File.ReadAllBytes(DatabasePath);
            var (oldBytes, newBytes) = (Encoding.UTF8.GetBytes(storedText), Encoding.UTF8.GetBytes(changedText));
            for (var index = bytes.AsSpan().IndexOf(oldBytes); index >= 0; index = bytes.AsSpan().IndexOf(oldBytes))
                newBytes.CopyTo(bytes, index);
            File.WriteAllBytes(DatabasePath, bytes);
        }
        Assert.Equal(2, Directory.GetFiles(folder, "*.unreadable*").Length);
        using (var last = new GameDatabase(DatabasePath))
            Assert.Equal("""{"sc":500}""", Encoding.UTF8.GetString(last.ReadRecord("ada", "PlayerWalletData").Single().Json!));
    }

    [Fact]
    public void Database_with_an_unreadable_record_does_not_replace_the_backup()
    {
        using (var store = new GameDatabase(DatabasePath))
        {
            store.SaveChanges("ada", [new("PlayerWalletData", "", Encoding.UTF8.GetBytes("""{"sc":500}"""))], "", new ApiResponse(200, []), DateTime.UnixEpoch);
            store.WriteBackup();
            store.SaveChanges("ada", [new("PlayerWalletData", "", Encoding.UTF8.GetBytes("""{"sc":"many"}"""))], "",
                new ApiResponse(200, []), DateTime.UnixEpoch);
            store.WriteBackup();
        }
        File.Delete(DatabasePath);
        using (var last = new GameDatabase(DatabasePath))
            Assert.Equal("""{"sc":500}""", Encoding.UTF8.GetString(last.ReadRecord("ada", "PlayerWalletData").Single().Json!));
    }

    [Fact]
    public void Failed_backup_throws_no_exception_and_keeps_the_previous_one()
    {
        using (var store = new GameDatabase(DatabasePath))
        {
            Keep(store, 500);
            // creates a folder with the name of the next copy of the database, so that making the copy fails
            Directory.CreateDirectory(DatabasePath + ".copy.new");
            Keep(store, 900);
        }
        Directory.Delete(DatabasePath + ".copy.new");
        File.Delete(DatabasePath);
        using (var last = new GameDatabase(DatabasePath))
            Assert.Equal("""{"sc":500}""", Encoding.UTF8.GetString(last.ReadRecord("ada", "PlayerWalletData").Single().Json!));

        static void Keep(GameDatabase store, int coins)
        {
            store.SaveChanges("ada", [new("PlayerWalletData", "", Encoding.UTF8.GetBytes($$"""{"sc":{{coins}}}"""))], "",
                new ApiResponse(200, []), DateTime.UnixEpoch);
            store.WriteBackup();
        }
    }

    [Fact]
    public void Damaged_database_without_a_backup_is_reported_and_left_unchanged()
    {
        new GameDatabase(DatabasePath).Dispose();
        var bytes = File.ReadAllBytes(DatabasePath);
        bytes.AsSpan(20, 300).Clear();
        File.WriteAllBytes(DatabasePath, bytes);
        Assert.Equal((StorageError.Damaged, DatabasePath),
            Assert.Throws<StorageException>(() => new GameDatabase(DatabasePath)) is var fault ? (fault.Error, fault.Path) : default);
        Assert.Equal(bytes, File.ReadAllBytes(DatabasePath));
    }

    [Fact]
    public void Temporarily_unreadable_backup_is_not_replaced_by_an_empty_database()
    {
        using (var store = new GameDatabase(DatabasePath))
        {
            store.SaveChanges("player", [new("Words", "saved", [])], "", new ApiResponse(200, []), DateTime.UnixEpoch);
            store.WriteBackup();
        }
        File.WriteAllText(DatabasePath, "This file is damaged, and long enough to look like a database");
        // creates a folder with the name of the copy's write-ahead log, so that SQLite can't open the copy
        Directory.CreateDirectory(DatabasePath + ".copy-wal");
        Assert.Throws<SqliteException>(() => new GameDatabase(DatabasePath, replacesDamagedDatabase: true));
        Directory.Delete(DatabasePath + ".copy-wal");
        using var last = new GameDatabase(DatabasePath, replacesDamagedDatabase: true);
        Assert.Equal(["saved"], last.ReadRecord("player", "Words").Select(static row => row.Id));
    }

    [Theory]
    [InlineData(0, 100)]
    [InlineData(4096, 20_000)]
    [InlineData(0, 0)]
    public void Damaged_database_is_restored_from_the_last_backup(int firstByte, int byteCount)
    {
        using (var store = new GameDatabase(DatabasePath))
        {
            Save(store, "before");
            store.WriteBackup();
            Save(store, "after");
        }
        using (var file = File.OpenWrite(DatabasePath))
        {
            file.Position = firstByte;
            file.Write(new byte[byteCount]);
            if (byteCount == 0)
                file.SetLength(0);
        }
        for (var start = 0; start < 2; start++)
        {
            using var store = new GameDatabase(DatabasePath);
            Assert.Equal(["before"], store.ReadRecord("player", "Words").Select(static row => row.Id));
            Assert.Equal(start == 0, store.IsRestoredFromBackup);
        }
        Assert.True(File.Exists(DatabasePath + ".unreadable"));

        static void Save(GameDatabase store, string key) =>
            store.SaveChanges("player", [new("Words", key, new byte[9000])], "", new ApiResponse(200, []), DateTime.UnixEpoch);
    }
}
