using System.Net;

namespace Tests.Game.Net;

public sealed class IdentityServiceTests : GameWithServerTest
{
    string FilePath => Path.Combine(DataFolderPath, "player.json");

    IdentityService CreateService() => new(new ServerConnection(Clock), FilePath);

    [Fact]
    public void Player_identity_is_saved_only_when_it_changes()
    {
        var player = WaitForTask(CreateService().SignInAnonymously());

        // a changed identity is first written to a new file; a folder with this file's name makes saving fail, as on a full disk
        var newFilePath = FilePath + ".new";
        Directory.CreateDirectory(Path.Combine(newFilePath, "in the way"));

        // the same player must still be able to sign in, because this changes nothing
        Assert.Equal(player, WaitForTask(CreateService().SignInAnonymously()));

        // another player can't sign in, because the new identity can't be saved
        Assert.Throws<StorageException>(() => WaitForTask(CreateService().SignIn("the credential of somebody else, long and random")));
    }

    [Fact]
    public void Damaged_identity_file_is_restored_from_its_copy()
    {
        var player = WaitForTask(CreateService().SignInAnonymously());

        // while another program locks the file, it can't be read; it isn't damaged, so the copy must not be used
        using (File.Open(FilePath, FileMode.Open, FileAccess.Read, FileShare.None))
            Assert.Throws<StorageException>(CreateService);
        Assert.Equal(player, CreateService().CurrentUser);

        // if the file is damaged, the player must be read from the copy, and the damaged file kept under another name
        foreach (var damagedContent in (string[])["{nonsense", ""])
        {
            File.WriteAllText(FilePath, damagedContent);
            var service = CreateService();
            Assert.Equal(player, service.CurrentUser);
            Assert.True(File.Exists(FilePath + ".unreadable"), "the damaged file wasn't kept");

            // the next request for a token must write both files again
            WaitForTask(service.FetchToken());
            Assert.Equal(File.ReadAllText(FilePath + ".copy"), File.ReadAllText(FilePath));
        }
    }

    [Fact]
    public void Two_games_started_at_the_same_time_share_one_player()
    {
        // both games read the file before it contains a player
        var firstGame = CreateService();
        var secondGame = CreateService();
        var reportedChanges = 0;
        secondGame.UserChanged += () => reportedChanges++;

        // the first game creates the player, whom the second one must find in the file
        var firstPlayer = WaitForTask(firstGame.SignInAnonymously());
        var secondPlayer = WaitForTask(secondGame.SignInAnonymously());
        Assert.Equal(firstPlayer, secondPlayer);

        // the second game must report once that it has a player now
        Assert.Equal(1, reportedChanges);
    }

    [Fact]
    public void Connection_to_the_local_server_ignores_the_system_proxy()
    {
        var normalProxy = HttpClient.DefaultProxy;

        // through this proxy, the request would fail
        HttpClient.DefaultProxy = new DeadProxy();
        try
        {
            Assert.NotEmpty(WaitForTask(CreateService().SignInAnonymously()).UserId);
        }
        finally
        {
            HttpClient.DefaultProxy = normalProxy;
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
