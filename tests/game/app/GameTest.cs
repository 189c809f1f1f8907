namespace Tests.Game.App;

/// <summary>The whole game from its start, with a player who answers every question and takes every way on.</summary>
public abstract class GameTest : RoadTest
{
    /// <summary>What the game has asked the player.</summary>
    protected readonly List<string> questions = [];

    protected readonly List<string> errors = [];

    /// <summary>The journey causes errors on purpose. Whoever spoils the line needn't say so.</summary>
    protected bool causesErrors;

    protected GameTest(SampleProgress progress = SampleProgress.New, bool isTaught = false) : base(progress, isTaught) => Log.Written += Note;

    void Note(LogLevel level, string text, Exception? failure)
    {
        if (level >= LogLevel.Error && !Proxy.HasSpoilt)
            errors.Add(text);
    }

    public override void Dispose()
    {
        Log.Written -= Note;
        base.Dispose();
        Assert.True(causesErrors || errors.Count == 0, string.Join('\n', errors.Distinct()));
    }

    /// <summary>Lets time pass until the next such moment, as "Sun 17:59" or "2040-02-29 23:59"; before the start, or while the player is away.</summary>
    protected void PassUntil(string moment)
    {
        var now = Clock.GetUtcNow().UtcDateTime;
        Clock.Advance(MovedClock.FindNext(moment, now)!.Value - now);
    }

    /// <param name="withTown">The city's scene is the real one, not an empty one.</param>
    protected void Start(bool withTown = true)
    {
        DataFolder.Path = Folder;
        World.Slot<OutsideServices>().Games = new DeviceAccount(DataFolder.File("account"), static () => FirebaseController.Auth!.AccountCredential);
        Features.AddAllTo(World);
        // who plays here has read the newspaper
        World.Slot<PopupNews.Opening>().alreadyQueuedOpening = true;
        if (!withTown)
            World.Scenes.Register(GameScenes.City, static _ => new SceneObject("city"));
        World.Scenes.Load(GameScenes.Loading);
        RunUntil(() => World.Scenes.Find(GameScenes.Loading) is not null);
        Answer();
    }

    /// <summary>A fresh start has a new bus.</summary>
    void Answer()
    {
        On<TriggerSignInSelection>(() => World.Scenes.Find<FirstSignOnUI>()!.StartLoginProcess(SignOnController.SignOnType.ANONYMOUS));
        On<TriggerSignInError>(() => World.Scenes.Find<UISignInError>()!.ClosePopupAndRetriggerLogin());
        On<TriggerPrivacyPopup>(AnswerTerms);
        On<TriggerPlayerDisconnected>(HelperCore.ResetGame);
        On<TriggerNoInternetError>(HelperCore.ResetGame);
    }

    protected virtual void AnswerTerms() => World.Scenes.Find<PrivacyPolicyPopup>()!.Agree();

    void On<T>(Action react) where T : GameEvent => EventManager.Instance.AddListener<T>(_ =>
    {
        questions.Add(typeof(T).Name);
        World.Post(react);
    });

    protected static void Send(GameEvent gameEvent) => EventManager.Instance.DispatchEvent(gameEvent);

    /// <summary>Goes on until a new city stands.</summary>
    protected void RunUntilCity()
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
}
