namespace Tests.Game.App;

/// <summary>Base class for tests of the whole game from its start. The tests answer every question of the start screens automatically.</summary>
public abstract class GameTest : GameWithServerTest
{
    /// <summary>Names of the events with which the game has asked the player a question, such as accepting the terms.</summary>
    protected readonly List<string> questions = [];

    protected readonly List<string> errors = [];

    /// <summary>Set this if the test causes errors on purpose, because logged errors fail the test otherwise. It isn't needed for network faults.</summary>
    protected bool expectsErrors;

    protected GameTest(SampleProgress progress = SampleProgress.New, bool isTaught = false) : base(progress, isTaught) => Log.MessageWritten += Note;

    void Note(LogLevel level, string text, Exception? failure)
    {
        if (level >= LogLevel.Error && !Proxy.HasCausedFault)
            errors.Add(text);
    }

    public override void Dispose()
    {
        Log.MessageWritten -= Note;
        base.Dispose();
        Assert.True(expectsErrors || errors.Count == 0, string.Join('\n', errors.Distinct()));
    }

    /// <summary>
    /// Advances the clock to the next moment of this name, such as "Sun 17:59" or "2040-02-29 23:59". Call it before the start or while the game is in the
    /// background.
    /// </summary>
    protected void AdvanceClockTo(string moment)
    {
        var now = Clock.GetUtcNow().UtcDateTime;
        Clock.Advance(OffsetClock.FindNext(moment, now)!.Value - now);
    }

    /// <param name="loadsCity">True to load the real city scene, false to replace it with an empty one.</param>
    protected void Start(bool loadsCity = true)
    {
        DataFolder.Path = Folder;
        World.GetSingleton<PlatformServices>().Games = new DeviceAccount(DataFolder.GetFile("account"),
            static () => FirebaseController.Auth!.AccountCredential);
        Features.AddAllTo(World);
        // marks the newspaper as already shown, so that it doesn't open by itself
        World.GetSingleton<PopupNews.Opening>().alreadyQueuedOpening = true;
        if (!loadsCity)
            World.Scenes.Register(GameScenes.City, static _ => new SceneObject("city"));
        World.Scenes.Load(GameScenes.Loading);
        RunUntil(() => World.Scenes.Find(GameScenes.Loading) is not null);
        AnswerQuestions();
    }

    /// <summary>Answers the questions of the start screens automatically. Needed after each restart, because the game then has a new event manager.</summary>
    void AnswerQuestions()
    {
        On<TriggerSignInSelection>(() => World.Scenes.Find<FirstSignOnUI>()!.StartLoginProcess(SignOnController.SignOnType.ANONYMOUS));
        On<TriggerSignInError>(() => World.Scenes.Find<UISignInError>()!.ClosePopupAndRetriggerLogin());
        On<TriggerPrivacyPopup>(AnswerTerms);
        On<TriggerPlayerDisconnected>(HelperCore.ResetGame);
        On<TriggerNoInternetError>(HelperCore.ResetGame);
    }

    protected virtual void AnswerTerms() => World.Scenes.Find<PrivacyPolicyPopup>()!.Agree();

    void On<T>(Action onEvent) where T : GameEvent => EventManager.Instance.AddListener<T>(_ =>
    {
        questions.Add(typeof(T).Name);
        World.Post(onEvent);
    });

    protected static void Send(GameEvent gameEvent) => EventManager.Instance.DispatchEvent(gameEvent);

    /// <summary>Runs the game until it has loaded a new city.</summary>
    protected void RunUntilCity()
    {
        var (bus, old) = (EventManager.Instance, World.Scenes.Find(GameScenes.City));
        RunUntil(() =>
        {
            if (EventManager.InstanceOrNull is { } now && now != bus)
            {
                bus = now;
                AnswerQuestions();
            }
            return World.Scenes.Find(GameScenes.City) is { } city && city != old && World.Scenes.Find(GameScenes.Reset) is null;
        });
    }
}
