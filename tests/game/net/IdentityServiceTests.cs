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

        // a changed identity is first written to a new file; a folder with the name of this file makes saving fail, as on a full disk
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

        // a file that another program uses isn't damaged, so the copy must not replace it
        using (File.Open(FilePath, FileMode.Open, FileAccess.Read, FileShare.None))
            Assert.Throws<StorageException>(CreateService);
        Assert.Equal(player, CreateService().CurrentUser);

        // a damaged file must be replaced by its copy, and kept under another name
        foreach (var damagedContent in (string[])["{nonsense", ""])
        {
            File.WriteAllText(FilePath, damagedContent);
            var service = CreateService();
            Assert.Equal(player, service.CurrentUser);
            Assert.True(File.Exists(FilePath + ".unreadable"), "the damaged file wasn't kept");

            // the next request to the account service writes both files again
            WaitForTask(service.FetchToken());
            Assert.Equal(File.ReadAllText(FilePath + ".copy"), File.ReadAllText(FilePath));
        }
    }

    [Fact]
    public void Two_games_started_at_the_same_time_share_one_player()
    {
        // both services read the file before it contains a player
        var first = CreateService();
        var second = CreateService();
        var userChangeCount = 0;
        second.UserChanged += () => userChangeCount++;

        var firstPlayer = WaitForTask(first.SignInAnonymously());
        var secondPlayer = WaitForTask(second.SignInAnonymously());

        Assert.Equal(firstPlayer, secondPlayer);
        Assert.Equal(1, userChangeCount);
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
