using static Vantor.SignOnController;

namespace Tests.Game.App;

/// <summary>
/// Base class for tests that start the game several times with the same data folder. Each start has its own server, as on a player's computer.
/// </summary>
public abstract class DataFolderTest : IDisposable
{
    const int maxSteps = 10_000;

    protected string DataFolderPath { get; } = Directory.CreateTempSubdirectory("played-").FullName;

    public void Dispose() => Directory.Delete(DataFolderPath, recursive: true);

    /// <summary>Starts the game, plays until a city or an error message appears, and closes the game normally.</summary>
    /// <param name="newPlayerSignOn">How to sign in as a new player whenever the game offers that. If null, the start ends at this offer, which is then the
    /// shown problem.</param>
    /// <param name="progress">The progress with which a new player begins.</param>
    protected StartResult StartAndClose(SignOnType? newPlayerSignOn = null, SamplePlayerProgress progress = SamplePlayerProgress.New)
    {
        var clock = new ManualClock();
        using var world = new World(clock);
        using var start = GameStartUp.ConfigureAndStart(DataFolderPath, progress);
        if (start.StartError is { } fault)
            return new(PlayerId: "", ShownProblem: fault.Path);

        LoadStartScreens(world);
        var answers = new StartScreenAnswers(world, newPlayerSignOn);
        for (var steps = 0; !HasCity() && !HasProblem(); steps++)
        {
            Assert.True(steps < maxSteps,
                $"neither a city nor an error message appears: {world.Scenes.Find<LoadingInitializationController>()?.groupNameText.Content}");
            answers.ListenToCurrentEvents();
            RunStep(world, clock);
        }

        world.NotifyQuit();
        return new(HasProblem() ? "" : SaveGameController.UserID, answers.ShownProblem);

        bool HasCity() => world.Scenes.Find(GameSceneNames.City) is not null;

        bool HasProblem() => answers.ShownProblem.Length > 0;
    }

    static void LoadStartScreens(World world)
    {
        // an empty scene takes the place of the city, because loading the real one would take long
        FeatureLoader.AddAllFeatures(world);
        world.Scenes.Register(GameSceneNames.City, static _ => new SceneObject("city"));
        world.Scenes.Find<LocalServer>()!.serverProgramPath = Path.Combine(AppContext.BaseDirectory, "Server");
        world.Scenes.Load(GameSceneNames.Loading);
    }

    static void RunStep(World world, ManualClock clock)
    {
        clock.Advance(TimeSpan.FromSeconds(GameTime.StepSeconds));
        world.Step();
        world.EndFrame();
        world.WaitForBackgroundTasks(() => world.PendingResultCount > 0);
    }

    /// <summary>How a start ended: the id of the player whose city has opened, or the problem that the screen shows instead.</summary>
    protected readonly record struct StartResult(string PlayerId, string ShownProblem);

    /// <summary>Answers the questions and errors of the start screens, as a player would.</summary>
    /// <param name="newPlayerSignOn">How to sign in as a new player. If null, each question that offers this counts as a problem.</param>
    sealed class StartScreenAnswers(World world, SignOnType? newPlayerSignOn)
    {
        /// <summary>The event manager whose events are answered; null before the first step.</summary>
        EventManager? answeredEvents;

        /// <summary>The error or the question that the screen shows, and that ends the start. Empty if there is none.</summary>
        public string ShownProblem { get; private set; } = "";

        /// <summary>Listens to the game's current event manager, unless it already does. The game has a new event manager after each restart.</summary>
        public void ListenToCurrentEvents()
        {
            var currentEvents = EventManager.InstanceOrNull;
            if (currentEvents is null || currentEvents == answeredEvents)
                return;

            AddListeners(currentEvents);
            answeredEvents = currentEvents;
        }

        /// <summary>Answers each question and error of the start screens. The game sends an event for each of them.</summary>
        void AddListeners(EventManager events)
        {
            events.AddListener<TriggerPlayerDisconnected>(HandleError);
            events.AddListener<TriggerNoInternetError>(_ => ShownProblem = "no connection");
            events.AddListener<TriggerPrivacyPopup>(_ => world.PostToMainThread(() => world.Scenes.Find<PrivacyPolicyPopup>()!.Agree()));

            events.AddListener<TriggerSignInError>(error =>
                BeginAsNewPlayerIfAllowed(() => world.Scenes.Find<UISignInError>()!.StartNewGame(),
                    problemOtherwise: error.isPlayerUnknown ? "unknown player" : "sign-in failed"));

            events.AddListener<TriggerSignInSelection>(_ =>
                BeginAsNewPlayerIfAllowed(() => world.Scenes.Find<FirstSignOnUI>()!.StartLoginProcess(newPlayerSignOn!.Value),
                    problemOtherwise: "asked how to sign in"));
        }

        /// <summary>Only the error message about damaged data offers a new town.</summary>
        void HandleError(TriggerPlayerDisconnected error)
        {
            if (error.errorCode == (int)StorageError.Damaged)
                BeginAsNewPlayerIfAllowed(BeginNewTown, problemOtherwise: error.errorMessage);
            else
                ShownProblem = error.errorMessage;
        }

        void BeginAsNewPlayerIfAllowed(Action beginAsNewPlayer, string problemOtherwise)
        {
            if (newPlayerSignOn is null)
                ShownProblem = problemOtherwise;
            else
                world.PostToMainThread(beginAsNewPlayer);
        }

        /// <summary>Presses the button for a new town on the error message about damaged data, and confirms the question that follows.</summary>
        void BeginNewTown()
        {
            var message = world.Scenes.FindObject(nameof(UINetworkError))!;
            message.Get<UINetworkError>()!.newTownButton!.Click();
            message.Find("yes")!.GetInBranch<Button>()!.Click();
        }
    }
}
