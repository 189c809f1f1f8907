using static Vantor.SignOnController;

namespace Tests.Game.App;

/// <summary>Starts the game with a data folder in which one random file has been damaged, locked or deleted.</summary>
public sealed class DamagedFileTests : DataFolderTest
{
    [Fact]
    public void Damaged_database_and_backup_are_kept_when_a_new_city_begins()
    {
        var oldPlayer = StartAndClose(SignOnType.ANONYMOUS).PlayerId;
        var database = Path.Combine(DataFolderPath, "server", "players.db");
        string[] files = [database, database + ".copy"];
        foreach (var file in files)
            File.WriteAllText(file, $"{file} is damaged, and long enough to look like a database");

        // the game must name the damaged file, and begin a new city only if the player agrees
        Assert.Equal(database, StartAndClose().ShownProblem);
        var newPlayer = StartAndClose(SignOnType.ANONYMOUS).PlayerId;
        Assert.NotEmpty(newPlayer);
        Assert.NotEqual(oldPlayer, newPlayer);

        // the damaged files must still exist under other names
        Assert.All(files, static file => Assert.StartsWith(file, File.ReadAllText(file + ".unreadable")));

        // the next start must open the new city
        Assert.Equal(newPlayer, StartAndClose().PlayerId);
    }

    [Fact]
    public void Default_data_folder_is_determined_even_if_it_cannot_be_created()
    {
        var realFolder = Environment.GetEnvironmentVariable("XDG_DATA_HOME");

        // no folder can be created below a file
        Environment.SetEnvironmentVariable("XDG_DATA_HOME", "/dev/null/share");
        try
        {
            Assert.EndsWith("Vantor", GameStartUp.DefaultDataFolder);
        }
        finally
        {
            Environment.SetEnvironmentVariable("XDG_DATA_HOME", realFolder);
        }
    }

    /// <summary>The seeds for the random damage: two, or a hundred if LONG_CHECK is set.</summary>
    public static IEnumerable<object[]> Repetitions() =>
        Enumerable.Range(0, Environment.GetEnvironmentVariable("LONG_CHECK") is null ? 2 : 100).Select(static number => new object[] { number });

    [Theory]
    [MemberData(nameof(Repetitions))]
    public void Start_with_a_damaged_file_loads_the_city_or_names_the_file(int seed)
    {
        var random = new Random(seed);
        var player = StartAndClose(SignOnType.ANONYMOUS).PlayerId;
        Assert.NotEmpty(player);

        // leaves out lock files, because they have no content that could be damaged
        string[] files = [.. Directory.GetFiles(DataFolderPath, "*", SearchOption.AllDirectories).Order()
            .Where(static file => Path.GetFileName(file) is not ("lock" or "open"))];
        var file = files[random.Next(files.Length)];
        var damage = damageKinds[random.Next(damageKinds.Length)];
        var description = $"{Path.GetRelativePath(DataFolderPath, file)}, {damage}";

        // the damaged file must not keep the player from the city, unless an error message names it
        StartResult firstStart;
        using (DamageFile(file, damage, random))
            firstStart = StartAndClose();
        Assert.True(firstStart.PlayerId == player || firstStart.ShownProblem == file, $"{description}: {firstStart}");

        // starts the game again, which must find the player even if the first start has reported the damaged file
        Assert.True(StartAndClose().PlayerId == player, $"{description}, second start");
    }

    static readonly string[] damageKinds = ["changed", "cut short", "emptied", "deleted", "held"];

    /// <summary>Damages a file in one of the ways in <see cref="damageKinds"/>. Returns the lock of a held file, otherwise null.</summary>
    static FileStream? DamageFile(string file, string damage, Random random)
    {
        switch (damage)
        {
            case "changed":
                ChangeRandomBytes(file, random);
                return null;
            case "cut short":
                using (var stream = File.OpenWrite(file))
                    stream.SetLength(random.NextInt64(stream.Length + 1));
                return null;
            case "emptied":
                File.WriteAllBytes(file, []);
                return null;
            case "deleted":
                File.Delete(file);
                return null;
            default:
                return new FileStream(file, FileMode.Open, FileAccess.ReadWrite, FileShare.None);
        }
    }

    static void ChangeRandomBytes(string file, Random random)
    {
        var bytes = File.ReadAllBytes(file);
        for (var changes = random.Next(1, 4); changes > 0 && bytes.Length > 0; changes--)
            bytes[random.Next(bytes.Length)] ^= (byte)random.Next(1, 256);
        File.WriteAllBytes(file, bytes);
    }
}
