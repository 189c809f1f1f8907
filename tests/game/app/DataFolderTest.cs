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
    /// <param name="newPlayerSignOn">How to sign in as a new player whenever the game offers that. If null, the start ends with the message.</param>
    /// <param name="progress">The progress with which a new player begins.</param>
    protected StartResult StartAndClose(SignOnType? newPlayerSignOn = null, SamplePlayerProgress progress = SamplePlayerProgress.New)
    {
        var clock = new ManualClock();
        using var world = new World(clock);
        using var start = GameStartUp.ConfigureAndStart(DataFolderPath, progress);
        if (start.StartError is { } fault)
            return new(PlayerId: "", ShownProblem: fault.Path);

        // an empty scene takes the place of the city, because loading the real one would take long
        FeatureLoader.AddAllFeatures(world);
        world.Scenes.Register(GameSceneNames.City, static _ => new SceneObject("city"));
        world.Scenes.Find<LocalServer>()!.serverProgramPath = Path.Combine(AppContext.BaseDirectory, "Server");
        world.Scenes.Load(GameSceneNames.Loading);

        var shownProblem = "";
        EventManager? eventManager = null;
        for (var steps = 0; shownProblem.Length == 0 && world.Scenes.Find(GameSceneNames.City) is null; steps++)
        {
            // the game has a new event manager after each restart
            if (EventManager.InstanceOrNull is { } current && current != eventManager)
            {
                eventManager = current;
                AnswerQuestionsAutomatically();
            }

            Assert.True(steps < maxSteps,
                $"neither a city nor an error message appears: {world.Scenes.Find<LoadingInitializationController>()?.groupNameText.Content}");
            clock.Advance(TimeSpan.FromSeconds(GameTime.StepSeconds));
            world.Step();
            world.EndFrame();
            world.WaitForBackgroundTasks(() => world.TrackedTaskCount > 0);
        }

        world.NotifyQuit();
        var playerId = shownProblem.Length == 0 ? SaveGameController.UserID : "";
        return new(playerId, shownProblem);

        void AnswerQuestionsAutomatically()
        {
            // the game reports each error and asks each question with an event
            EventManager.Instance.AddListener<TriggerPlayerDisconnected>(error =>
            {
                var isDamaged = error.errorCode == (int)StorageError.Damaged;
                if (isDamaged)
                    BeginAsNewPlayerIfAllowed(() => BeginNewTown(world), problemOtherwise: error.errorMessage);
                else
                    shownProblem = error.errorMessage;
            });

            EventManager.Instance.AddListener<TriggerNoInternetError>(_ => shownProblem = "no connection");
            EventManager.Instance.AddListener<TriggerPrivacyPopup>(_ => world.PostToMainThread(() => world.Scenes.Find<PrivacyPolicyPopup>()!.Agree()));

            EventManager.Instance.AddListener<TriggerSignInError>(error =>
                BeginAsNewPlayerIfAllowed(() => world.Scenes.Find<UISignInError>()!.StartNewGame(),
                    problemOtherwise: error.isPlayerUnknown ? "unknown player" : "sign-in failed"));

            EventManager.Instance.AddListener<TriggerSignInSelection>(_ =>
                BeginAsNewPlayerIfAllowed(() => world.Scenes.Find<FirstSignOnUI>()!.StartLoginProcess(newPlayerSignOn!.Value),
                    problemOtherwise: "asked how to sign in"));
        }

        // if the test doesn't allow a new player, the question counts as a problem, which ends the start
        void BeginAsNewPlayerIfAllowed(Action beginAsNewPlayer, string problemOtherwise)
        {
            if (newPlayerSignOn is null)
                shownProblem = problemOtherwise;
            else
                world.PostToMainThread(beginAsNewPlayer);
        }
    }

    /// <summary>Presses the button for a new town on the error message about damaged data, and confirms the question that follows.</summary>
    static void BeginNewTown(World world)
    {
        var message = world.Scenes.FindObject(nameof(UINetworkError))!;
        message.Get<UINetworkError>()!.newTownButton!.Click();
        message.Find("yes")!.GetInBranch<Button>()!.Click();
    }

    /// <summary>How a start ended: the id of the player whose city has opened, or the problem that the screen shows instead.</summary>
    protected readonly record struct StartResult(string PlayerId, string ShownProblem);
}
