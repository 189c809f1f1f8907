using Microsoft.Data.Sqlite;
using SQLitePCL;

namespace Tests.Server;

/// <summary>Tests the server's database when a process is killed, the disk is full or a file is damaged.</summary>
public sealed class DatabaseCrashTests : IDisposable
{
    const int rowsPerRequest = 40;
    const string walletInBackup = """{"sc":500}""";

    readonly string folder = Directory.CreateTempSubdirectory("store-").FullName;

    string DatabasePath => Path.Combine(folder, "players.db");

    /// <summary>The path of the backup, which is a copy of the database.</summary>
    string BackupPath => DatabasePath + ".copy";

    public void Dispose() => Directory.Delete(folder, recursive: true);

    static void SaveRow(GameDatabase database, string recordName, string rowId, byte[] json) =>
        database.SaveChanges("ada", [new(recordName, rowId, json)], requestId: "", new ApiResponse(200, []), DateTime.UnixEpoch);

    static void SaveWallet(GameDatabase database, string json) => SaveRow(database, "PlayerWalletData", "", Encoding.UTF8.GetBytes(json));

    /// <summary>Opens the database, which may restore it from the backup, and returns the wallet that is stored there.</summary>
    string ReadWallet()
    {
        using var database = new GameDatabase(DatabasePath);
        return Encoding.UTF8.GetString(Assert.Single(database.ReadRecord("ada", "PlayerWalletData")).Json!);
    }

    /// <summary>Saves in an endless loop. Each save writes the next number to all rows of a player, to a shared record, and to the stored response.</summary>
    internal static void WriteUntilKilled(string folder)
    {
        using var database = new GameDatabase(Path.Combine(folder, "players.db"));
        for (var number = ReadNumber(database) + 1; ; number++)
        {
            var json = Encoding.UTF8.GetBytes(number.ToString());
            var rows = Enumerable.Range(0, rowsPerRequest).Select(index => new DatabaseRow("Numbers", index.ToString(), json)).ToArray();
            var response = new ApiResponse(200, json);
            database.SaveChanges("player", rows, requestId: $"{number}", response, DateTime.UnixEpoch, sharedChanges: [("number", rows[0])]);

            // reports only some of the numbers, because the test waits for a single report before it kills this process
            if (number % 100 == 1)
                Console.WriteLine(number);
        }
    }

    /// <summary>Returns the number that all rows contain; 0 if there are no rows yet. Throws an exception if the rows contain different numbers.</summary>
    static int ReadNumber(GameDatabase database) =>
        database.ReadRecord("player", "Numbers").Select(static row => int.Parse(row.Json)).Distinct().SingleOrDefault();

    [Fact]
    public void A_killed_server_has_saved_a_request_whole_or_not_at_all()
    {
        var previousNumber = 0;
        for (var repetition = 0; repetition < ProcessKiller.RepetitionCount; repetition++)
        {
            // another process writes a number into all rows, then the next number, and so on, until it is killed after 0 to 29 ms
            var millisecondsUntilKill = repetition * 7 % 30;
            ProcessKiller.KillWhileWriting(dataKind: "store", folder, millisecondsUntilKill);

            // all rows must contain the same number, which is higher than in the last repetition
            using var database = new GameDatabase(DatabasePath);
            var number = ReadNumber(database);
            Assert.True(number > previousNumber, "saved changes are lost");
            Assert.Equal(rowsPerRequest, database.ReadRecord("player", "Numbers").Count);
            Assert.Equal(number, int.Parse(Assert.Single(database.ReadSharedRecords("Numbers")).Row.Json));

            // the response to the same request must be stored, too, and no later one
            Assert.NotNull(database.FindSavedResponse("player", $"{number}"));
            Assert.Null(database.FindSavedResponse("player", $"{number + 1}"));
            previousNumber = number;
        }
    }

    [Fact]
    public void Database_file_shrinks_after_many_requests_without_losing_records()
    {
        const int requestCount = 300;

        var response = new byte[20_000];
        Array.Fill(response, (byte)'7');

        // on each of two days, the file grows with many requests, and must then shrink
        for (var day = 0; day < 2; day++)
        {
            var now = DateTime.UnixEpoch.AddYears(50).AddDays(day);
            using (var database = new GameDatabase(DatabasePath))
            {
                for (var number = 0; number < requestCount; number++)
                    SaveRequest(database, day, number, now);

                // the file contains the responses of all requests
                var fileSize = new FileInfo(DatabasePath).Length + new FileInfo(DatabasePath + "-wal").Length;
                Assert.True(fileSize >= requestCount * response.Length);

                // eleven minutes later, the old responses are no longer needed
                database.SaveChanges("player", [], requestId: $"{day} last", new ApiResponse(200, response), now.AddMinutes(11));
                var rowsBefore = DescribeRows(database);
                database.ShrinkFile();
                Assert.Equal(rowsBefore, DescribeRows(database));
            }

            // the file is small again, and still contains the last response
            Assert.InRange(new FileInfo(DatabasePath).Length, 1, 10 * response.Length);
            using var reopenedDatabase = new GameDatabase(DatabasePath);
            Assert.Equal(response, reopenedDatabase.FindSavedResponse("player", $"{day} last")!.Json);
        }

        // writes one row, deletes another one, and stores the response
        void SaveRequest(GameDatabase database, int day, int number, DateTime now)
        {
            DatabaseRow writtenRow = new("Finds", $"{(number * 7 + day) % 40}", [(byte)number]);
            DatabaseRow deletedRow = new("Finds", $"{number % 5}", Json: null);
            database.SaveChanges("player", [writtenRow, deletedRow], requestId: $"{day} {number}", new ApiResponse(200, response), now);
        }

        static IEnumerable<string> DescribeRows(GameDatabase database) =>
            [.. database.ReadRecord("player", "Finds").Select(static row => $"{row.Id}: {row.Json![0]}")];
    }

    [Fact]
    public void The_database_needs_no_shared_memory_because_some_network_drives_have_none()
    {
        // the database is created the first time, and opened again the second time
        for (var time = 0; time < 2; time++)
        {
            using var database = new GameDatabase(DatabasePath);
            SaveRow(database, "Numbers", "1", [1]);

            // SQLite would create this file to share memory with other processes
            Assert.False(File.Exists(DatabasePath + "-shm"));
        }
    }

    [Fact]
    public void A_reached_quota_counts_as_a_full_disk()
    {
        var exception = new SqliteException("disk I/O error", raw.SQLITE_IOERR, raw.SQLITE_IOERR_WRITE);
        Assert.Equal(StorageError.DiskFull, DatabaseErrors.ConvertToStorageException(exception, folder).Error);
    }

    /// <param name="action">ROLLBACK if SQLite ends the transaction itself, ABORT if the server must do it.</param>
    [Theory]
    [InlineData("ROLLBACK")]
    [InlineData("ABORT")]
    public void Aborted_save_reports_the_cause_and_stores_no_changes(string action)
    {
        // from now on, the disk seems to be full whenever a response with the status 500 is saved
        new GameDatabase(DatabasePath).Dispose();
        SimulateFullDiskForStatus500(action);

        // saves a row together with such a response, which must fail, so that the row isn't stored either
        using var database = new GameDatabase(DatabasePath);
        DatabaseRow[] rows = [new("Numbers", "1", [1])];
        var exception = Assert.Throws<SqliteException>(
            () => database.SaveChanges("player", rows, requestId: "first", new ApiResponse(500, []), DateTime.UnixEpoch));
        Assert.Contains("the disk is full", exception.Message);
        Assert.Empty(database.ReadRecord("player", "Numbers"));

        // the next save must work again
        database.SaveChanges("player", rows, requestId: "second", new ApiResponse(200, []), DateTime.UnixEpoch);
        Assert.Single(database.ReadRecord("player", "Numbers"));
    }

    /// <summary>Lets the database fail as on a full disk, but only when it stores a response with the status 500.</summary>
    void SimulateFullDiskForStatus500(string action)
    {
        using var connection = new SqliteConnection($"Data Source={DatabasePath};Pooling=False");
        connection.Open();
        using var createTrigger = new SqliteCommand(
            $"CREATE TRIGGER full BEFORE INSERT ON replies WHEN NEW.status = 500 BEGIN SELECT RAISE({action}, 'the disk is full'); END", connection);
        createTrigger.ExecuteNonQuery();
    }

    /// <summary>A single byte changes in the database file. SQLite doesn't notice this, so the server must find it with a checksum.</summary>
    /// <param name="intactText">A text in the file that contains this byte.</param>
    /// <param name="damagedText">The same text after the change.</param>
    [Theory]
    [InlineData("\"sc\":", "\"sc\";")]
    [InlineData("500", "900")]
    [InlineData("ada", "adb")] // the player's id
    public void Single_changed_byte_is_detected_and_the_backup_is_restored(string intactText, string damagedText)
    {
        OpenDatabaseAndSaveWallet(mustRestoreBackup: false);
        DamageFile();
        OpenDatabaseAndSaveWallet(mustRestoreBackup: true);
        DamageFile();
        OpenDatabaseAndSaveWallet(mustRestoreBackup: true);

        // the server must have kept both damaged files under other names
        Assert.Equal(2, Directory.GetFiles(folder, "*.unreadable*").Length);

        // after another damage, the wallet must come from the backup
        DamageFile();
        Assert.Equal(walletInBackup, ReadWallet());

        void DamageFile() => ReplaceInDatabaseFile(intactText, damagedText);
    }

    /// <summary>Opens the database, and checks whether the backup has replaced it. Then saves a wallet there and in a new backup.</summary>
    void OpenDatabaseAndSaveWallet(bool mustRestoreBackup)
    {
        using var database = new GameDatabase(DatabasePath);
        Assert.Equal(mustRestoreBackup, database.IsRestoredFromBackup);
        SaveWallet(database, walletInBackup);
        database.WriteBackup();
    }

    /// <summary>Replaces a text everywhere in the database file. The new text must have the same length.</summary>
    void ReplaceInDatabaseFile(string oldText, string newText)
    {
        // this encoding turns each byte into one character, and back into the same byte
        var fileContent = Encoding.Latin1.GetString(File.ReadAllBytes(DatabasePath));
        File.WriteAllBytes(DatabasePath, Encoding.Latin1.GetBytes(fileContent.Replace(oldText, newText)));
    }

    [Fact]
    public void Database_with_an_unreadable_record_does_not_replace_the_backup()
    {
        using (var database = new GameDatabase(DatabasePath))
        {
            SaveWallet(database, walletInBackup);
            database.WriteBackup();

            // the amount of coins must be a number, so this wallet can't be read, and must not get into the backup
            SaveWallet(database, """{"sc":"many"}""");
            database.WriteBackup();
        }

        // without the database, the server uses the backup
        File.Delete(DatabasePath);
        Assert.Equal(walletInBackup, ReadWallet());
    }

    [Fact]
    public void Failed_backup_throws_no_exception_and_keeps_the_previous_one()
    {
        var newBackupPath = BackupPath + ".new";
        using (var database = new GameDatabase(DatabasePath))
        {
            SaveWallet(database, walletInBackup);
            database.WriteBackup();

            // the next backup fails, because there is already a folder with the name of its file
            Directory.CreateDirectory(newBackupPath);
            SaveWallet(database, """{"sc":900}""");
            database.WriteBackup();
        }

        // without the database, the server uses the first backup
        Directory.Delete(newBackupPath);
        File.Delete(DatabasePath);
        Assert.Equal(walletInBackup, ReadWallet());
    }

    [Fact]
    public void Failed_backup_is_written_later_even_if_nothing_has_changed_since()
    {
        using var database = new GameDatabase(DatabasePath);
        SaveWallet(database, walletInBackup);

        // the first attempt fails, because there is already a folder with the name of the new file
        var newBackupPath = BackupPath + ".new";
        Directory.CreateDirectory(newBackupPath);
        database.WriteBackupIfChanged();
        Directory.Delete(newBackupPath);

        database.WriteBackupIfChanged();
        Assert.True(File.Exists(BackupPath));
    }

    [Fact]
    public void Damaged_database_without_a_backup_is_reported_and_left_unchanged()
    {
        new GameDatabase(DatabasePath).Dispose();

        // zeros replace a part of the file
        var damagedContent = File.ReadAllBytes(DatabasePath);
        damagedContent.AsSpan(20, 300).Clear();
        File.WriteAllBytes(DatabasePath, damagedContent);

        var exception = Assert.Throws<StorageException>(() => new GameDatabase(DatabasePath));
        Assert.Equal(StorageError.Damaged, exception.Error);
        Assert.Equal(DatabasePath, exception.Path);
        Assert.Equal(damagedContent, File.ReadAllBytes(DatabasePath));
    }

    [Fact]
    public void Temporarily_unreadable_backup_is_not_replaced_by_an_empty_database()
    {
        using (var database = new GameDatabase(DatabasePath))
        {
            SaveRow(database, "Words", "saved", []);
            database.WriteBackup();
        }

        File.WriteAllText(DatabasePath, "This file is damaged, and long enough to look like a database");

        // a folder with the name of the backup's write-ahead log prevents SQLite from opening the backup
        Directory.CreateDirectory(BackupPath + "-wal");
        Assert.Throws<SqliteException>(() => new GameDatabase(DatabasePath, replacesDamagedDatabase: true));

        // as soon as the backup can be read again, it replaces the damaged database
        Directory.Delete(BackupPath + "-wal");
        using var restoredDatabase = new GameDatabase(DatabasePath, replacesDamagedDatabase: true);
        Assert.Equal("saved", Assert.Single(restoredDatabase.ReadRecord("ada", "Words")).Id);
    }

    /// <summary>Zeros replace a part of the database file, or the file becomes empty.</summary>
    /// <param name="zeroCount">How many bytes become zero, from <paramref name="firstByte"/> on; 0 if the whole file becomes empty.</param>
    [Theory]
    [InlineData(0, 100)]
    [InlineData(4096, 20_000)]
    [InlineData(0, 0)] // empties the file
    public void Damaged_database_is_restored_from_the_last_backup(int firstByte, int zeroCount)
    {
        using (var database = new GameDatabase(DatabasePath))
        {
            SaveRow(database, "Words", "before the backup", new byte[9000]);
            database.WriteBackup();
            SaveRow(database, "Words", "after the backup", new byte[9000]);
        }

        DamageDatabaseFile(firstByte, zeroCount);

        // the first start must restore the backup, and keep the damaged file; the second start must find an intact database
        AssertContainsBackup(isRestoredNow: true);
        AssertContainsBackup(isRestoredNow: false);
        Assert.True(File.Exists(DatabasePath + ".unreadable"));

        void AssertContainsBackup(bool isRestoredNow)
        {
            using var database = new GameDatabase(DatabasePath);
            Assert.Equal("before the backup", Assert.Single(database.ReadRecord("ada", "Words")).Id);
            Assert.Equal(isRestoredNow, database.IsRestoredFromBackup);
        }
    }

    /// <summary>Overwrites a part of the database file with zeros, or empties the whole file if zeroCount is 0.</summary>
    void DamageDatabaseFile(int firstByte, int zeroCount)
    {
        if (zeroCount == 0)
        {
            File.WriteAllText(DatabasePath, "");
            return;
        }

        using var file = File.OpenWrite(DatabasePath);
        file.Position = firstByte;
        file.Write(new byte[zeroCount]);
    }
}
