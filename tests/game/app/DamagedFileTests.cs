using static Vantor.SignOnController;

namespace Tests.Game.App;

/// <summary>Starts the game with a data folder in which one random file has been damaged, locked or deleted.</summary>
public sealed class DamagedFileTests : DataFolderTest
{
    [Fact]
    public void Damaged_database_and_backup_are_kept_when_a_new_city_begins()
    {
        var oldPlayer = StartAndClose(newPlayerSignOn: SignOnType.ANONYMOUS).PlayerId;

        // damages the database and its backup
        var database = Path.Combine(DataFolderPath, "server", "players.db");
        string[] files = [database, database + ".copy"];
        foreach (var file in files)
            File.WriteAllText(file, $"{file} is damaged, and long enough to look like a database");

        // the game must name the damaged file, and begin a new city only if the player agrees
        Assert.Equal(database, StartAndClose().ShownProblem);
        var newPlayer = StartAndClose(newPlayerSignOn: SignOnType.ANONYMOUS).PlayerId;
        Assert.NotEmpty(newPlayer);
        Assert.NotEqual(oldPlayer, newPlayer);

        // the damaged files must still exist under other names
        Assert.All(files, static file => Assert.StartsWith(file, File.ReadAllText(file + ".unreadable")));

        // the next start must open the new city
        Assert.Equal(newPlayer, StartAndClose().PlayerId);
    }

    /// <summary>The game needs the folder's path for its error message.</summary>
    [Fact]
    public void Default_data_folder_is_determined_even_if_it_cannot_be_created()
    {
        // this variable determines where programs store their data; no folder can be created below a file
        var realFolder = Environment.GetEnvironmentVariable("XDG_DATA_HOME");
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
    public static IEnumerable<object[]> DamageSeeds() =>
        Enumerable.Range(0, Environment.GetEnvironmentVariable("LONG_CHECK") is null ? 2 : 100).Select(static number => new object[] { number });

    [Theory]
    [MemberData(nameof(DamageSeeds))]
    public void Start_with_a_damaged_file_loads_the_city_or_names_the_file(int seed)
    {
        var player = StartAndClose(newPlayerSignOn: SignOnType.ANONYMOUS).PlayerId;
        Assert.NotEmpty(player);

        var random = new Random(seed);
        var file = ChooseFile(random);
        var damage = damageKinds[random.Next(damageKinds.Length)];
        var description = $"{Path.GetRelativePath(DataFolderPath, file)}, {damage}";

        StartResult firstStart;
        using (DamageFile(file, damage, random))
            firstStart = StartAndClose();
        var hasLoadedCity = firstStart.PlayerId == player;
        var hasNamedFile = firstStart.ShownProblem == file;
        Assert.True(hasLoadedCity || hasNamedFile, $"{description}: {firstStart}");

        // the next start must load the city in any case
        Assert.True(StartAndClose().PlayerId == player, $"{description}, second start");
    }

    /// <summary>Returns a random file of the game, except for lock files, whose content doesn't matter.</summary>
    string ChooseFile(Random random)
    {
        string[] files = [.. Directory.GetFiles(DataFolderPath, "*", SearchOption.AllDirectories).Order()
            .Where(static file => Path.GetFileName(file) is not ("lock" or "open"))];
        return files[random.Next(files.Length)];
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
                // "held": keeps the file open, so that the game can't open it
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
