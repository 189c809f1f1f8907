using Engine;
using Tests.Engine;
using Vantor;
using Vantor.RuntimeData;
using Vantor.Server;
using Vantor.Web;
using static Tests.Game.Net.FaultyProxy;

namespace Tests.Game.Net;

/// <summary>The whole road: game, faulty line, server.</summary>
public sealed class RoadTests : WorldTest
{
    readonly string folder = Directory.CreateTempSubdirectory("road-").FullName;
    readonly GameServer server;
    readonly FaultyProxy proxy;

    public RoadTests()
    {
        server = Run(GameServer.Start(new ServerOptions { DataFolder = folder, ContentFolder = Path.Combine(AppContext.BaseDirectory, "content") }));
        proxy = new FaultyProxy(server.Address);
        APIEndpoints.Use(new ServerAddresses().With(proxy.Address));
        Assert.NotNull(WebRequestController.Instance);
        new SceneObject("updates").Add<GameUpdateController>();
        FirebaseController.Auth = new IdentityService(new ServerConnection(Clock), Path.Combine(folder, "identity.json"));
        Run(FirebaseController.Auth.SignInAnonymously());
        Run(FirebaseController.GetToken());
    }

    public override void Dispose()
    {
        Run(server.DisposeAsync().AsTask());
        base.Dispose();
        proxy.Dispose();
        Directory.Delete(folder, recursive: true);
    }

    T Run<T>(Task<T> task)
    {
        Run((Task)task);
        return task.Result;
    }

    void Run(Task task)
    {
        for (var steps = 0; !task.IsCompleted; steps++)
        {
            Assert.True(steps < 20_000, "it never came");
            Step();
            Thread.Sleep(1);
            if (proxy?.Holding > 0)
                Clock.Advance(TimeSpan.FromSeconds(0.5));
        }
        task.GetAwaiter().GetResult();
    }

    [Theory]
    [InlineData(Fault.None)]
    [InlineData(Fault.Cut)]
    [InlineData(Fault.Half)]
    [InlineData(Fault.Held)]
    [InlineData(Fault.Status500)]
    public void What_the_player_does_happens_once_whatever_the_line_does(Fault fault)
    {
        var state = GameJson.Read<PlayerData>(Run(new GetAPIWebRequest(EndpointType.GetPlayerGameState).Request<GameResponseBase>()).response.responseText)!;
        var before = state.playerWallet.GetAmountMaterial(CurrencyType.GLASS);
        proxy.Faults.Enqueue(fault);
        var request = new PostAPIWebRequest(EndpointType.PostRemoveMaterials);
        request.AddBody("materialType", CurrencyType.GLASS);
        request.AddBody("amount", 2);
        Assert.True(Run(request.Request<GameResponseBase>()).isSuccess);
        Assert.Equal(before - 2, Containers.Get<RuntimePlayerDataScriptable>().Data.playerWallet.GetAmountMaterial(CurrencyType.GLASS));
    }
}
