using System.Diagnostics;

namespace Tests.Game.App;

/// <summary>The game as a player starts it, with its own server beside it, over a folder in which something has happened to one file.</summary>
public sealed class DamageTests : IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory("damage-").FullName;

    public void Dispose() => Directory.Delete(folder, recursive: true);

    /// <summary>Who is met in the city, or what the screen names that stands in its place.</summary>
    readonly record struct Outcome(string Player, string Named);

    /// <summary>Starts the game, and closes it in order.</summary>
    Outcome Play(bool isFirst = false)
    {
        var clock = new SteppedClock();
        using var world = new World(clock);
        using var start = StartUp.Begin(folder);
        if (start.Fault is { } fault)
            return new("", fault.Path);
        Features.AddAllTo(world);
        world.Scenes.Register(GameScenes.City, static _ => new SceneObject("city"));
        world.Scenes.Find<LocalServer>()!.program = Path.Combine(AppContext.BaseDirectory, "Server");
        var named = "";
        world.Scenes.Load(GameScenes.Loading);
        EventManager.Instance.AddListener<TriggerPlayerDisconnected>(trouble => named = trouble.errorMessage);
        EventManager.Instance.AddListener<TriggerSignInError>(error => named = error.ToString());
        EventManager.Instance.AddListener<TriggerPrivacyPopup>(_ => world.Post(() => world.Scenes.Find<PrivacyPolicyPopup>()!.Agree()));
        EventManager.Instance.AddListener<TriggerSignInSelection>(_ =>
        {
            if (isFirst)
                world.Post(() => world.Scenes.Find<FirstSignOnUI>()!.StartLoginProcess(SignOnController.SignOnType.ANONYMOUS));
            else
                named = "a known player was asked who he is";
        });
        for (var since = Stopwatch.StartNew(); named.Length == 0 && world.Scenes.Find(GameScenes.City) is null; Thread.Sleep(2))
        {
            Assert.True(since.Elapsed < TimeSpan.FromSeconds(12), $"neither a city nor a word: {world.Scenes.Find<LoadingInitializationController>()?.groupNameText.Content}");
            clock.Advance(TimeSpan.FromSeconds(GameTime.StepLength));
            world.Step();
            world.EndFrame();
        }
        world.Quit();
        return new(named.Length == 0 ? SaveGameController.UserID : "", named);
    }

    public static IEnumerable<object[]> Starts() =>
        Enumerable.Range(0, Environment.GetEnvironmentVariable("LONG_CHECK") is null ? 5 : 100).Select(static number => new object[] { number });

    [Theory]
    [MemberData(nameof(Starts))]
    public void Whatever_happens_to_one_file_the_city_is_there_or_the_file_is_named(int number)
    {
        var chance = new Random(number);
        var player = Play(isFirst: true).Player;
        Assert.NotEmpty(player);
        var files = Directory.GetFiles(folder, "*", SearchOption.AllDirectories).Order().ToArray();
        // the locks are only there to be held
        files = [.. files.Where(static file => Path.GetFileName(file) is not ("lock" or "open"))];
        var file = files[chance.Next(files.Length)];
        var kinds = new[] { "changed", "cut short", "emptied", "deleted", "held" };
        var kind = kinds[chance.Next(kinds.Length)];
        FileStream? held = null;
        switch (kind)
        {
            case "changed":
                var bytes = File.ReadAllBytes(file);
                for (var changes = chance.Next(1, 4); changes > 0 && bytes.Length > 0; changes--)
                    bytes[chance.Next(bytes.Length)] ^= (byte)chance.Next(1, 256);
                File.WriteAllBytes(file, bytes);
                break;
            case "cut short":
                using (var stream = File.OpenWrite(file))
                    stream.SetLength(chance.NextInt64(stream.Length + 1));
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

        var what = $"{Path.GetRelativePath(folder, file)}, {kind}";
        var outcome = Play();
        held?.Dispose();
        Assert.True(outcome.Player == player || outcome.Named == file, $"{what}: {outcome}");
        // what could be read before can be read afterwards
        Assert.True(Play().Player == player, $"{what}, second start");
    }
}
