using System.Net;

namespace Tests.Game.Net;

public sealed class IdentityServiceTests : GameWithServerTest
{
    string FilePath => Path.Combine(DataFolderPath, "player.json");

    IdentityService CreateService() => new(new ServerConnection(Clock), FilePath);

    [Fact]
    public void Who_plays_is_remembered_and_written_only_when_it_changes()
    {
        var player = WaitForTask(CreateService().SignInAnonymously());
        // creates a folder with the name of the file that is written next, so that saving fails, as on a full disk
        Directory.CreateDirectory(Path.Combine(FilePath + ".new", "in the way"));
        Assert.Equal(player, WaitForTask(CreateService().SignInAnonymously()));
        Assert.Throws<StorageException>(() => WaitForTask(CreateService().SignIn("the credential of somebody else, long and random")));
    }

    [Fact]
    public void A_damaged_file_is_put_aside_and_its_copy_knows_the_player()
    {
        var player = WaitForTask(CreateService().SignInAnonymously());
        using (File.Open(FilePath, FileMode.Open, FileAccess.Read, FileShare.None))
            Assert.Throws<StorageException>(CreateService);
        Assert.Equal(player, CreateService().CurrentUser);

        foreach (var damagedContent in (string[])["{nonsense", ""])
        {
            File.WriteAllText(FilePath, damagedContent);
            var service = CreateService();
            Assert.Equal(player, service.CurrentUser);
            Assert.True(File.Exists(FilePath + ".unreadable"));
            WaitForTask(service.FetchToken());
            Assert.Equal(File.ReadAllText(FilePath + ".copy"), File.ReadAllText(FilePath));
        }
    }

    [Fact]
    public void Two_games_that_were_opened_at_once_have_one_player()
    {
        var (first, second) = (CreateService(), CreateService());
        var changes = 0;
        second.UserChanged += () => changes++;
        Assert.Equal((WaitForTask(first.SignInAnonymously()), 1), (WaitForTask(second.SignInAnonymously()), changes));
    }

    [Fact]
    public void A_proxy_stands_not_between_the_game_and_its_own_machine()
    {
        var usual = HttpClient.DefaultProxy;
        HttpClient.DefaultProxy = new DeadProxy();
        try
        {
            Assert.NotEmpty(WaitForTask(CreateService().SignInAnonymously()).UserId);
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
