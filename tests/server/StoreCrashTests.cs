using System.Text;
using Microsoft.Data.Sqlite;
using Vantor.Server;

namespace Tests.Server;

public sealed class StoreCrashTests
{
    const int rowsOfOneRequest = 40;

    /// <summary>Every save gives all rows one new number, and is answered with it.</summary>
    internal static void WriteForEver(string folder)
    {
        using var store = new Store(Path.Combine(folder, "players.db"));
        for (var number = Read(store) + 1; ; number++)
        {
            var json = Encoding.UTF8.GetBytes(number.ToString());
            var rows = Enumerable.Range(0, rowsOfOneRequest).Select(index => new Row("Numbers", index.ToString(), json)).ToArray();
            store.Save("player", rows, number.ToString(), new Reply(200, json), DateTime.UnixEpoch);
            if (number % 100 == 1)
                Console.WriteLine(number);
        }
    }

    static int Read(Store store) =>
        store.Read("player", "Numbers").Select(static row => int.Parse(row.Json)).Distinct().SingleOrDefault();

    [Fact]
    public void A_save_that_the_database_breaks_off_says_why_and_leaves_nothing()
    {
        var folder = Directory.CreateTempSubdirectory("store-").FullName;
        try
        {
            var file = Path.Combine(folder, "players.db");
            using var store = new Store(file);
            using (var other = new SqliteConnection($"Data Source={file};Pooling=False"))
            {
                other.Open();
                // what a full disk does
                using var trigger = new SqliteCommand("CREATE TRIGGER full BEFORE INSERT ON replies WHEN NEW.status = 500 BEGIN SELECT RAISE(ROLLBACK, 'the disk is full'); END", other);
                trigger.ExecuteNonQuery();
            }
            Row[] rows = [new("Numbers", "1", [1])];
            var failure = Assert.Throws<SqliteException>(() => store.Save("player", rows, "first", new Reply(500, []), DateTime.UnixEpoch));
            Assert.Contains("the disk is full", failure.Message);
            Assert.Empty(store.Read("player", "Numbers"));
            store.Save("player", rows, "second", new Reply(200, []), DateTime.UnixEpoch);
            Assert.Single(store.Read("player", "Numbers"));
        }
        finally
        {
            Directory.Delete(folder, recursive: true);
        }
    }

    [Fact]
    public void A_killed_server_has_saved_a_request_whole_or_not_at_all()
    {
        var folder = Directory.CreateTempSubdirectory("store-").FullName;
        try
        {
            for (var (time, last) = (0, 0); time < Killing.Times; time++)
            {
                Killing.Kill("store", folder, milliseconds: time * 7 % 30);
                using var store = new Store(Path.Combine(folder, "players.db"));
                var number = Read(store);
                Assert.True(number > last, "what was saved before is gone");
                Assert.Equal(rowsOfOneRequest, store.Read("player", "Numbers").Count);
                Assert.NotNull(store.FindReply("player", number.ToString()));
                Assert.Null(store.FindReply("player", (number + 1).ToString()));
                last = number;
            }
        }
        finally
        {
            Directory.Delete(folder, recursive: true);
        }
    }
}
