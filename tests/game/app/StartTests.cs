using Engine;
using Oskel.Events;
using Tests.Game.Net;
using Vantor;
using Vantor.App;
using Vantor.Events;
using Vantor.RuntimeData;
using Vantor.SettingsData;
using static Tests.Game.Net.FaultyProxy;

namespace Tests.Game.App;

/// <summary>The whole start over a line that fails, with a player who answers every question and takes every way on.</summary>
public sealed class StartTests : RoadTest
{
    /// <summary>So many requests lead into the game.</summary>
    const int requests = 12;

    readonly List<string> questions = [];

    void Start(bool withTown = false)
    {
        DataFolder.Path = Folder;
        World.Slot<OutsideServices>().Games = new DeviceAccount(DataFolder.File("account"));
        Features.AddAllTo(World);
        if (!withTown)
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

    /// <summary>Goes on until a new city stands.</summary>
    void RunUntilCity()
    {
        var (bus, old) = (EventManager.Instance, World.Scenes.Find(GameScenes.City));
        RunUntil(() =>
        {
            if (EventManager.InstanceOrNone is { } now && now != bus)
            {
                bus = now;
                Answer();
            }
            return World.Scenes.Find(GameScenes.City) is { } city && city != old && World.Scenes.Find(GameScenes.Reset) is null;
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

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_fresh_start_asks_nothing_and_leaves_nothing_behind(bool isSoft)
    {
        Start(withTown: true);
        RunUntilCity();
        Assert.Equal([nameof(TriggerSignInSelection), nameof(TriggerPrivacyPopup)], questions);
        questions.Clear();
        var counts = new List<(int Components, int Listeners, int Assets)>();
        for (var round = 0; round < 3; round++)
        {
            Containers.Get<SettingsFeatureTogglesScriptable>().Data = new() { features = [new() { id = FeatureToggle.SOFT_RESET, enabled = isSoft }] };
            HelperCore.ResetGame();
            RunUntilCity();
            Step(240);
            counts.Add((World.Scenes.FindAll<Component>(withInactive: true).Count, EventManager.Instance.ListenerCount, World.Assets.InUse));
        }
        Assert.Empty(questions);
        Assert.Equal(counts[1], counts[2]);
    }

    [Fact]
    public void What_the_player_has_set_outlives_a_fresh_start_that_fails()
    {
        Start();
        RunUntilCity();
        Containers.Get<RuntimePlayerConfigsScriptable>().Data.enabledMusic = false;
        // one of them meets the fresh token that the first repeat waits for
        for (var fault = 0; fault <= Constants.NETWORK_RETRY_LIMIT + 1; fault++)
            Proxy.Faults.Enqueue(Fault.Status500);
        HelperCore.ResetGame();
        RunUntilCity();
        Assert.Contains(nameof(TriggerPlayerDisconnected), questions);
        Assert.False(Containers.Get<RuntimePlayerConfigsScriptable>().Data.enabledMusic);
    }
}
