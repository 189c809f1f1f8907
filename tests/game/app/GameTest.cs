namespace Tests.Game.App;

/// <summary>Base class for tests of the whole game from its start. The tests answer every question of the start screens automatically.</summary>
public abstract class GameTest : GameWithServerTest
{
    /// <summary>Names of the events with which the game has asked the player a question, such as accepting the terms.</summary>
    protected readonly List<string> askedQuestions = [];

    protected readonly List<string> loggedErrors = [];

    /// <summary>Set this if the test causes errors on purpose, because logged errors fail the test otherwise. It isn't needed for network faults.</summary>
    protected bool expectsErrors;

    protected GameTest(SamplePlayerProgress progress = SamplePlayerProgress.New, bool isTaught = false) : base(progress, isTaught) =>
        Log.MessageWritten += RecordError;

    void RecordError(LogLevel level, string text, Exception? failure)
    {
        if (level >= LogLevel.Error && !Proxy.HasCausedFault)
            loggedErrors.Add(text);
    }

    public override void Dispose()
    {
        Log.MessageWritten -= RecordError;
        base.Dispose();
        Assert.True(expectsErrors || loggedErrors.Count == 0, string.Join('\n', loggedErrors.Distinct()));
    }

    /// <summary>
    /// Advances the clock to the next moment of this name, such as "Sun 17:59" or "2040-02-29 23:59". Call it before the start or while the game is in the
    /// background.
    /// </summary>
    protected void AdvanceClockTo(string moment)
    {
        var now = Clock.GetUtcNow().UtcDateTime;
        var newTime = OffsetClock.ParseNextOccurrence(moment, now)!.Value;
        Clock.Advance(newTime - now);
    }

    /// <summary>Starts the game with its loading screen. Doesn't wait until the city is open.</summary>
    /// <param name="loadsCity">True to load the real city scene, false to replace it with an empty one.</param>
    protected void StartGame(bool loadsCity = true)
    {
        DataFolder.FolderPath = DataFolderPath;
        CreatePlatformAccount();
        FeatureLoader.AddAllFeatures(World);

        // marks the newspaper as already shown, so that it doesn't open by itself
        World.GetSingleton<PopupNews.NewspaperPopupState>().alreadyQueuedOpening = true;
        if (!loadsCity)
            World.Scenes.Register(GameSceneNames.City, static _ => new SceneObject("city"));

        World.Scenes.Load(GameSceneNames.Loading);
        RunUntil(() => World.Scenes.Find(GameSceneNames.Loading) is not null);
        AnswerStartQuestionsAutomatically();
    }

    /// <summary>Stores the player's account on this platform in a file of the data folder.</summary>
    void CreatePlatformAccount() => World.GetSingleton<PlatformServices>().Games = new LocalGamesService(
        DataFolder.GetFilePath("account"), getLastUsedSecret: static () => FirebaseController.Auth!.LastUsedAccountCredential);

    /// <summary>Restarts the game, as if the player had closed and opened it again. Doesn't wait until it has loaded.</summary>
    protected void ReopenGame() => World.PostToMainThread(HelperCore.ResetGame);

    /// <summary>From now on, answers all questions and errors of the start screens. Needed after each restart, because the game then has a new event
    /// manager.</summary>
    void AnswerStartQuestionsAutomatically()
    {
        AnswerEach<TriggerSignInSelection>(() => World.Scenes.Find<FirstSignOnUI>()!.StartLoginProcess(SignOnController.SignOnType.ANONYMOUS));
        AnswerEach<TriggerSignInError>(() => World.Scenes.Find<UISignInError>()!.ClosePopupAndRetriggerLogin());
        AnswerEach<TriggerPrivacyPopup>(AcceptTerms);
        AnswerEach<TriggerPlayerDisconnected>(HelperCore.ResetGame);
        AnswerEach<TriggerNoInternetError>(HelperCore.ResetGame);
    }

    protected virtual void AcceptTerms() => World.Scenes.Find<PrivacyPolicyPopup>()!.Agree();

    /// <summary>Whenever the game asks a question with this event, records the event's name, and runs the answer in the next step.</summary>
    void AnswerEach<T>(Action answer) where T : GameEvent
    {
        EventManager.Instance.AddListener<T>(_ =>
        {
            askedQuestions.Add(typeof(T).Name);
            World.PostToMainThread(answer);
        });
    }

    protected static void Send(GameEvent gameEvent) => EventManager.Instance.DispatchEvent(gameEvent);

    /// <summary>Runs the game until it has loaded a new city.</summary>
    protected void RunUntilCityLoaded()
    {
        var eventManager = EventManager.Instance;
        var oldCity = World.Scenes.Find(GameSceneNames.City);
        RunUntil(() =>
        {
            AnswerQuestionsAfterRestart();
            return IsNewCityLoaded();
        });

        void AnswerQuestionsAfterRestart()
        {
            // the game has a new event manager after each restart
            if (EventManager.InstanceOrNull is { } current && current != eventManager)
            {
                eventManager = current;
                AnswerStartQuestionsAutomatically();
            }
        }

        bool IsNewCityLoaded()
        {
            var city = World.Scenes.Find(GameSceneNames.City);
            var isRestarting = World.Scenes.Find(GameSceneNames.GameRestart) is not null;
            return city is not null && city != oldCity && !isRestarting;
        }
    }
}
