using static Vantor.SignOnController;

namespace Tests.Game.App;

/// <summary>Starts the game with a data folder in which one random file has been damaged, locked or deleted.</summary>
public sealed class DamagedFileTests : DataFolderTest
{
    [Fact]
    public void Damaged_database_and_backup_are_kept_when_a_new_city_begins()
    {
        var player = StartAndClose(SignOnType.ANONYMOUS).PlayerId;
        string[] files = [Path.Combine(DataFolderPath, "server", "players.db"), Path.Combine(DataFolderPath, "server", "players.db.copy")];
        foreach (var file in files)
            File.WriteAllText(file, $"{file} is damaged, and long enough to look like a database");
        Assert.Equal(files[0], StartAndClose().ShownProblem);
        var newPlayer = StartAndClose(SignOnType.ANONYMOUS).PlayerId;
        Assert.True(newPlayer.Length > 0 && newPlayer != player, newPlayer);
        Assert.All(files, static file => Assert.StartsWith(file, File.ReadAllText(file + ".unreadable")));
        Assert.Equal(newPlayer, StartAndClose().PlayerId);
    }

    [Fact]
    public void Default_data_folder_is_determined_even_if_it_cannot_be_created()
    {
        var before = Environment.GetEnvironmentVariable("XDG_DATA_HOME");
        Environment.SetEnvironmentVariable("XDG_DATA_HOME", "/dev/null/share");
        try
        {
            Assert.EndsWith("Vantor", GameStartUp.DefaultDataFolder);
        }
        finally
        {
            Environment.SetEnvironmentVariable("XDG_DATA_HOME", before);
        }
    }

    public static IEnumerable<object[]> Repetitions() =>
        Enumerable.Range(0, Environment.GetEnvironmentVariable("LONG_CHECK") is null ? 2 : 100).Select(static number => new object[] { number });

    [Theory]
    [MemberData(nameof(Repetitions))]
    public void Start_with_a_damaged_file_loads_the_city_or_names_the_file(int seed)
    {
        var random = new Random(seed);
        var player = StartAndClose(SignOnType.ANONYMOUS).PlayerId;
        Assert.NotEmpty(player);
        var files = Directory.GetFiles(DataFolderPath, "*", SearchOption.AllDirectories).Order().ToArray();

        // leaves out lock files, because they have no content that could be damaged
        files = [.. files.Where(static file => Path.GetFileName(file) is not ("lock" or "open"))];
        var file = files[random.Next(files.Length)];
        var damageKinds = new[] { "changed", "cut short", "emptied", "deleted", "held" };
        var kind = damageKinds[random.Next(damageKinds.Length)];
        FileStream? held = null;
        switch (kind)
        {
            case "changed":
                var bytes = File.ReadAllBytes(file);
                for (var changes = random.Next(1, 4); changes > 0 && bytes.Length > 0; changes--)
                    bytes[random.Next(bytes.Length)] ^= (byte)random.Next(1, 256);
                File.WriteAllBytes(file, bytes);
                break;
            case "cut short":
                using (var stream = File.OpenWrite(file))
                    stream.SetLength(random.NextInt64(stream.Length + 1));
                break;
            case "emptied":
                File.WriteAllBytes(file, []);
                break;
            case "deleted":
                File.Delete(file);
                break;
            default:
                held = new FileStream(file, FileMode.Open, FileAccess.ReadWrite, FileShare.None);
                break;
        }

        var description = $"{Path.GetRelativePath(DataFolderPath, file)}, {kind}";
        var outcome = StartAndClose();
        held?.Dispose();
        Assert.True(outcome.PlayerId == player || outcome.ShownProblem == file, $"{description}: {outcome}");

        // starts the game again, which must find the player even if the first start has reported the damaged file
        Assert.True(StartAndClose().PlayerId == player, $"{description}, second start");
    }
}
