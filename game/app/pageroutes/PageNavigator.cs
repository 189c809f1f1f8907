using Vantor.QATools;

namespace Vantor.App;

/// <summary>Plays the game without drawing it, until a certain page is open.
/// The game's clock stands still while the game server and other threads work.</summary>
public sealed class PageNavigator(World world, ManualClock clock)
{
    const int maxSteps = 20_000;

    /// <summary>Seconds to wait after a page has opened, until all its parts are visible.</summary>
    const float PageAppearSeconds = 3;

    static readonly Lazy<IPageRoutes[]> routeSources = new(ImplementationFinder.CreateAll<IPageRoutes>);
    static readonly Lazy<PageRoute[]> routes = new(static () => [.. routeSources.Value.SelectMany(static feature => feature.Routes)]);


    static bool HasOtherPageOpen =>
        GameData.City.isCityLoaded && !GameData.Pages.HasPopupOpen && GameData.Pages.currentPage is not ("" or CityPages.Main or CityPages.Transition);

    /// <summary>Returns the names of all pages that this class can open: pages of the city, and pages with a <see cref="PageRoute"/>.
    /// City pages that are registered as a scene of their own aren't included.</summary>
    public static IEnumerable<string> GetPageNames(World world) => ScenePages.GetDefinitions(world)
        .Where(definition => definition.SceneName == GameSceneNames.City
            && (world.Assets.Exists(definition.Name) || !world.Scenes.Names.Contains(definition.Name)))
        .Select(static definition => definition.Name)
        .Concat(routes.Value.Select(static route => route.Name)).Distinct();

    /// <summary>Returns the names of all scenes that are complete on their own. A scene that belongs to a page is empty or half empty until the game opens
    /// that page. Scenes with names that begin with "Assets/" are loaded in addition to others.</summary>
    public static IEnumerable<string> GetStandaloneSceneNames(World world) => world.Scenes.Names
        .Except(ScenePages.GetDefinitions(world).Select(static definition => definition.SceneName))
        .Where(static name => !name.StartsWith("Assets/", StringComparison.Ordinal));

    /// <summary>Returns the <see cref="PageRoute"/> with this name, or null if there is none.</summary>
    public static PageRoute? FindPageRoute(string pageName) => Array.Find(routes.Value, route => route.Name == pageName);

    public void GoToPage(string pageName)
    {
        var route = FindPageRoute(pageName);
        Array.ForEach(routeSources.Value, static feature => feature.PreventPopupsCoveringPage());
        world.Scenes.Load(GameSceneNames.Loading);
        RunUntil(() => world.Scenes.Find(GameSceneNames.Loading) is not null);
        EventManager.Instance.AddListener<TriggerSignInSelection>(_ =>
            world.PostToMainThread(() => world.Scenes.Find<FirstSignOnUI>()!.StartLoginProcess(SignOnController.SignOnType.ANONYMOUS)));
        EventManager.Instance.AddListener<TriggerPrivacyPopup>(_ => world.PostToMainThread(() => world.Scenes.Find<PrivacyPolicyPopup>()!.Agree()));
        RunUntilCityIsIdle();
        if (route?.PrepareTestPlayer is { } prepare)
        {
            RunGameDuringNavigation(ChangePlayerRecord(prepare));
            world.PostToMainThread(HelperCore.ResetGame);
            RunUntil(static () => !GameData.City.isCityLoaded);
            if (route.OpenPage is null)
                RunUntil(static () => GameData.City.isCityLoaded && (GameData.Pages.HasPopupOpen || GameData.Pages.currentPage is not ("" or CityPages.Main)));
            else
                RunUntilCityIsIdle();
        }

        if (route is null || route.OpenPage is not null)
            RunGameDuringNavigation(route?.OpenPage!() ?? PageRoute.OpenPageAndWaitUntilLoaded(pageName));
        RunForSeconds(PageAppearSeconds);
    }

    void RunForSeconds(float seconds)
    {
        for (var steps = seconds * GameTime.StepsPerSecond; steps > 0; steps--)
            RunStep();
    }

    /// <summary>Waits until the city is loaded, and closes all pages that open by themselves.</summary>
    void RunUntilCityIsIdle()
    {
        RunUntil(static () => GameData.City.isCityLoaded);
        GameData.Player.mysteryboxData.Clear();
        string? lastClosedPopup = null;
        for (var idleSteps = 0; idleSteps < 5 * GameTime.StepsPerSecond / 2; idleSteps = HelperCity.IsCityIdle ? idleSteps + 1 : 0)
        {
            if (GameData.Pages.HasPopupOpen)
            {
                RunForSeconds(1);
                // Some popups open again after they were closed, such as the one for a new level. They must be confirmed with the Enter key.
                var popup = GameData.Pages.GetCurrentPopup();
                if (popup == lastClosedPopup)
                    PressEnter();
                else
                    Send(new TriggerClosePopup(closeAllPopups: true));
                lastClosedPopup = popup;
                RunForSeconds(1);
            }

            RunUntil(static () => HelperCity.IsCityIdle || GameData.Pages.HasPopupOpen || HasOtherPageOpen);

            // confirms a page that has opened by itself, such as the result of a league week
            if (HasOtherPageOpen)
            {
                RunForSeconds(PageAppearSeconds);
                PressEnter();
            }

            RunStep();
        }
    }

    void PressEnter()
    {
        world.Input.AddEvent(new InputEvent(InputKind.KeyDown, default, Key: Key.Enter));
        world.Input.AddEvent(new InputEvent(InputKind.KeyUp, default, Key: Key.Enter));
    }

    static async Task ChangePlayerRecord(Action<PlayerData> prepare)
    {
        var player = GameJson.Deserialize<PlayerData>((await QAToolsRequests.GetFullGameState(SaveGameController.UserID)).response.responseText)!;
        prepare(player);
        await QAToolsRequests.SaveFullGameState(GameJson.Serialize(player));
    }

    /// <summary>Runs the game until the task is complete.</summary>
    public void RunGameDuringNavigation(Task navigationTask)
    {
        RunUntil(() => navigationTask.IsCompleted);
        navigationTask.GetAwaiter().GetResult();
    }

    void RunUntil(Func<bool> isDone)
    {
        while (!isDone())
            RunStep();
    }

    void RunStep()
    {
        if (world.Time.StepCount > maxSteps)
            throw new TimeoutException($"The way ends at the page \"{GameData.Pages.currentPage}\", popup \"{GameData.Pages.GetCurrentPopup()}\"");
        clock.Advance(TimeSpan.FromSeconds(GameTime.StepSeconds));
        world.Step();
        world.EndFrame();
        for (var pause = new SpinWait(); world.TrackedTaskCount > 0; world.RunContinuations())
            pause.SpinOnce();
    }
}
