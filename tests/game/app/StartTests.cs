using Engine;
using Oskel.Events;
using Tests.Game.Net;
using Vantor;
using Vantor.App;
using Vantor.Events;
using Vantor.RuntimeData;
using static Tests.Game.Net.FaultyProxy;

namespace Tests.Game.App;

/// <summary>The whole start over a line that fails, with a player who answers every question and takes every way on.</summary>
public sealed class StartTests : RoadTest
{
    /// <summary>So many requests lead into the game.</summary>
    const int requests = 12;

    readonly List<string> questions = [];

    void Start()
    {
        DataFolder.Path = Folder;
        World.Slot<OutsideServices>().Games = new DeviceAccount(DataFolder.File("account"));
        Features.AddAllTo(World);
        // the city itself is not what is looked at here
        World.Scenes.Register(GameScenes.City, static _ => new SceneObject("city"));
        World.Scenes.Load(GameScenes.Loading);
        RunUntil(() => World.Scenes.Find(GameScenes.Loading) is not null);
        Answer();
    }

    /// <summary>A fresh start has a new bus.</summary>
    void Answer()
    {
        On<TriggerSignInSelection>(() => Send(new TriggerStartSignInProcess(SignOnController.SignOnType.ANONYMOUS, false)));
        On<TriggerSignInError>(() => Send(new TriggerSignInSelection(isFirstSignOn: true)));
        On<TriggerPrivacyPopup>(() => Containers.Get<RuntimePlayerConfigsScriptable>().Data.hasSawPrivacyPopup = true);
        On<TriggerPlayerDisconnected>(HelperCore.ResetGame);
        On<TriggerNoInternetError>(HelperCore.ResetGame);
    }

    void On<T>(Action react) where T : GameEvent => EventManager.Instance.AddListener<T>(_ =>
    {
        questions.Add(typeof(T).Name);
        World.Post(react);
    });

    static void Send(GameEvent gameEvent) => EventManager.Instance.DispatchEvent(gameEvent);

    void RunUntilCity()
    {
        var bus = EventManager.Instance;
        RunUntil(() =>
        {
            if (EventManager.InstanceOrNone is { } now && now != bus)
            {
                bus = now;
                Answer();
            }
            return World.Scenes.Find(GameScenes.City) is not null;
        });
    }

    public static IEnumerable<object[]> Faults()
    {
        var faults = Enum.GetValues<Fault>();
        for (var request = 0; request < requests; request++)
            foreach (var fault in faults)
                // in a short check each request meets one fault, and each fault some requests
                if (fault != Fault.None && (Environment.GetEnvironmentVariable("LONG_CHECK") is not null || (int)fault == request % (faults.Length - 1) + 1))
                    yield return [request, fault];
    }

    [Theory]
    [MemberData(nameof(Faults))]
    public void The_player_reaches_the_city_whatever_the_line_does(int request, Fault fault)
    {
        for (var before = 0; before < request; before++)
            Proxy.Faults.Enqueue(Fault.None);
        Proxy.Faults.Enqueue(fault);
        Start();
        RunUntilCity();
        Assert.NotEmpty(SaveGameController.UserID);
        Assert.NotEmpty(Containers.Get<RuntimePlayerDataScriptable>().Data.playerCity.buildingsData);
    }

    [Fact]
    public void A_second_start_asks_nothing_and_a_fresh_start_leaves_nothing_behind()
    {
        Start();
        RunUntilCity();
        Assert.Equal([nameof(TriggerSignInSelection), nameof(TriggerPrivacyPopup)], questions);
        questions.Clear();
        var counts = new List<int>();
        for (var round = 0; round < 3; round++)
        {
            var city = World.Scenes.Find(GameScenes.City);
            HelperCore.ResetGame();
            RunUntil(() => World.Scenes.Find(GameScenes.City) is { } fresh && fresh != city && World.Scenes.Find(GameScenes.Reset) is null);
            Step(120);
            counts.Add(World.Scenes.FindAll<Component>(withInactive: true).Count);
        }
        Assert.Empty(questions);
        Assert.Equal(counts[1], counts[2]);
    }
}
