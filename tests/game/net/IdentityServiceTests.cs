using System.Net;

namespace Tests.Game.Net;

public sealed class IdentityServiceTests : GameWithServerTest
{
    string Place => Path.Combine(Folder, "player.json");

    IdentityService Open() => new(new ServerConnection(Clock), Place);

    [Fact]
    public void Who_plays_is_remembered_and_written_only_when_it_changes()
    {
        var player = Run(Open().SignInAnonymously());
        // creates a folder with the name of the file that is written next, so that saving fails, as on a full disk
        Directory.CreateDirectory(Path.Combine(Place + ".new", "in the way"));
        Assert.Equal(player, Run(Open().SignInAnonymously()));
        Assert.Throws<StorageException>(() => Run(Open().SignIn("the credential of somebody else, long and random")));
    }

    [Fact]
    public void A_damaged_file_is_put_aside_and_its_copy_knows_the_player()
    {
        var player = Run(Open().SignInAnonymously());
        using (File.Open(Place, FileMode.Open, FileAccess.Read, FileShare.None))
            Assert.Throws<StorageException>(Open);
        Assert.Equal(player, Open().CurrentUser);

        foreach (var damagedContent in (string[])["{nonsense", ""])
        {
            File.WriteAllText(Place, damagedContent);
            var service = Open();
            Assert.Equal(player, service.CurrentUser);
            Assert.True(File.Exists(Place + ".unreadable"));
            Run(service.FetchToken());
            Assert.Equal(File.ReadAllText(Place + ".copy"), File.ReadAllText(Place));
        }
    }

    [Fact]
    public void Two_games_that_were_opened_at_once_have_one_player()
    {
        var (first, second) = (Open(), Open());
        var changes = 0;
        second.StateChanged += () => changes++;
        Assert.Equal((Run(first.SignInAnonymously()), 1), (Run(second.SignInAnonymously()), changes));
    }

    [Fact]
    public void A_proxy_stands_not_between_the_game_and_its_own_machine()
    {
        var usual = HttpClient.DefaultProxy;
        HttpClient.DefaultProxy = new DeadProxy();
        try
        {
            Assert.NotEmpty(Run(Open().SignInAnonymously()).UserId);
        }
        finally
        {
            HttpClient.DefaultProxy = usual;
        }
    }

    /// <summary>A web proxy that never responds. Such a proxy can be configured on a player's computer for all addresses.</summary>
    sealed class DeadProxy : IWebProxy
    {
        public ICredentials? Credentials { get; set; }

        public Uri GetProxy(Uri destination) => new("http://127.0.0.1:9");

        public bool IsBypassed(Uri host) => false;
    }
}
