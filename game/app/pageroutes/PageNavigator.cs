using Vantor.QATools;

namespace Vantor.App;

/// <summary>Plays the game without drawing it, until a certain page is open.
/// The game's clock stands still while the game server and other threads work.</summary>
public sealed class PageNavigator(World world, ManualClock clock)
{
    const int maxSteps = 20_000;

    /// <summary>Seconds to wait after a page has opened, until all its parts are visible.</summary>
    const float PageAppearSeconds = 3;

    /// <summary>Seconds to wait until a popup has opened or closed completely.</summary>
    const float PopupMoveSeconds = 1;

    /// <summary>The number of steps without a new popup or page, after which no more are expected to open by themselves. They take 2.5 seconds.</summary>
    const int RequiredIdleSteps = 5 * GameTime.StepsPerSecond / 2;

    static readonly Lazy<IPageRoutes[]> featuresWithRoutes = new(ImplementationFinder.CreateAll<IPageRoutes>);
    static readonly Lazy<PageRoute[]> routes = new(static () => [.. featuresWithRoutes.Value.SelectMany(static feature => feature.Routes)]);

    /// <summary>The popup that was closed last while the city was loading.</summary>
    string? lastClosedPopup;

    /// <summary>True while a page other than the city's main page is open, and no popup covers it.</summary>
    static bool HasOtherPageOpen =>
        GameData.City.isCityLoaded && !GameData.Pages.HasPopupOpen && GameData.Pages.currentPage is not ("" or CityPages.Main or CityPages.EmptyPage);

    /// <summary>True while a popup, or a page other than the city's main page, is open.</summary>
    static bool HasAnyPageOpen => GameData.Pages.HasPopupOpen || GameData.Pages.currentPage is not ("" or CityPages.Main);

    /// <summary>Returns the names of all pages that <see cref="GoToPage"/> can open: pages that lie in the city, and pages with a
    /// <see cref="PageRoute"/>.</summary>
    public static IEnumerable<string> GetPageNames(World world)
    {
        var cityPages = ScenePages.GetDefinitions(world)
            .Where(static definition => definition.SceneName == GameSceneNames.City)
            .Select(static definition => definition.Name)
            .Where(pageName => !HasOwnScene(pageName));
        var pagesWithRoute = routes.Value.Select(static route => route.Name);
        return cityPages.Concat(pagesWithRoute).Distinct();

        bool HasOwnScene(string pageName)
        {
            // the content of a building's menu is an asset with the name of the page. Such a menu opens in the city, even if there is a scene with this name
            var isBuildingMenu = world.Assets.Exists(pageName);
            return !isBuildingMenu && world.Scenes.Names.Contains(pageName);
        }
    }

    /// <summary>Returns the names of all scenes that are complete on their own. A scene that belongs to a page is empty or half empty until the game opens
    /// that page. Scenes with names that begin with "Assets/" are loaded in addition to others.</summary>
    public static IEnumerable<string> GetStandaloneSceneNames(World world) => world.Scenes.Names
        .Except(ScenePages.GetDefinitions(world).Select(static definition => definition.SceneName))
        .Where(static name => !name.StartsWith("Assets/", StringComparison.Ordinal));

    /// <summary>Returns the <see cref="PageRoute"/> with this name, or null if there is none.</summary>
    public static PageRoute? FindPageRoute(string pageName) => Array.Find(routes.Value, route => route.Name == pageName);

    /// <summary>Starts the game, opens a page, and waits until all its parts are visible.</summary>
    public void GoToPage(string pageName)
    {
        StartGame();

        var route = FindPageRoute(pageName);
        if (route is null)
            RunGameDuringNavigation(PageRoute.OpenPageAndWaitUntilLoaded(pageName));
        else
            FollowRoute(route);
        RunForSeconds(PageAppearSeconds);
    }

    /// <summary>Starts the game, and waits until the player is in the city and nothing more opens by itself.</summary>
    void StartGame()
    {
        foreach (var feature in featuresWithRoutes.Value)
            feature.PreventPopupsCoveringPage();
        world.Scenes.Load(GameSceneNames.Loading);
        RunUntil(() => world.Scenes.Find(GameSceneNames.Loading) is not null);
        AnswerStartQuestionsAutomatically();
        RunUntilCityIsIdle();
    }

    /// <summary>Restarts the game with a prepared player if the route needs one, and then opens the page if the game hasn't done this by itself.</summary>
    void FollowRoute(PageRoute route)
    {
        if (route.PrepareTestPlayer is { } prepare)
            RestartWithPreparedPlayer(prepare, opensPageByItself: route.OpenPage is null);
        if (route.OpenPage is not null)
            RunGameDuringNavigation(route.OpenPage());
    }

    /// <summary>Signs in as a guest and accepts the terms as soon as the game asks for it.</summary>
    void AnswerStartQuestionsAutomatically()
    {
        EventManager.Instance.AddListener<TriggerSignInSelection>(_ =>
            world.PostToMainThread(() => world.Scenes.Find<FirstSignOnUI>()!.StartLoginProcess(SignOnController.SignOnType.ANONYMOUS)));
        EventManager.Instance.AddListener<TriggerPrivacyPopup>(_ => world.PostToMainThread(() => world.Scenes.Find<PrivacyPolicyPopup>()!.Agree()));
    }

    /// <summary>Changes the player's record, and restarts the game with it.</summary>
    /// <param name="opensPageByItself">True if the game opens the wanted page by itself as soon as the prepared player is in the city.</param>
    void RestartWithPreparedPlayer(Action<PlayerData> prepare, bool opensPageByItself)
    {
        RunGameDuringNavigation(ChangePlayerRecord(prepare));
        world.PostToMainThread(HelperCore.ResetGame);

        // waits until the restart has unloaded the old city, and then for the new one
        RunUntil(static () => !GameData.City.isCityLoaded);
        if (opensPageByItself)
            RunUntil(static () => GameData.City.isCityLoaded && HasAnyPageOpen);
        else
            RunUntilCityIsIdle();
    }

    void RunForSeconds(float seconds)
    {
        for (var remainingSteps = seconds * GameTime.StepsPerSecond; remainingSteps > 0; remainingSteps--)
            RunStep();
    }

    /// <summary>Waits until the city is loaded, and closes all pages and popups that open by themselves.</summary>
    void RunUntilCityIsIdle()
    {
        RunUntil(static () => GameData.City.isCityLoaded);

        // removes the mystery boxes that would open by themselves
        GameData.Player.mysteryboxData.Clear();

        lastClosedPopup = null;
        var idleSteps = 0;
        while (idleSteps < RequiredIdleSteps)
        {
            CloseOpenPopupOrPage();
            RunStep();
            idleSteps = HelperCity.IsCityIdle ? idleSteps + 1 : 0;
        }
    }

    /// <summary>Closes the popup or page that is open. If there is none, waits until one opens or the city is idle.</summary>
    void CloseOpenPopupOrPage()
    {
        if (GameData.Pages.HasPopupOpen)
            CloseOrConfirmPopup();

        RunUntil(static () => HelperCity.IsCityIdle || GameData.Pages.HasPopupOpen || HasOtherPageOpen);
        if (HasOtherPageOpen)
            ConfirmOpenPage();
    }

    /// <summary>Leaves a page that has opened by itself, such as the result of a league week.</summary>
    void ConfirmOpenPage()
    {
        RunForSeconds(PageAppearSeconds);
        PressEnter();
    }

    /// <summary>Closes the open popup. Some popups, such as the one for a new level, open again until the player confirms them.</summary>
    void CloseOrConfirmPopup()
    {
        RunForSeconds(PopupMoveSeconds);
        var popup = GameData.Pages.GetCurrentPopup();

        var hasOpenedAgain = popup == lastClosedPopup;
        if (hasOpenedAgain)
            PressEnter();
        else
            Send(new TriggerClosePopup(closeAllPopups: true));
        RunForSeconds(PopupMoveSeconds);
        lastClosedPopup = popup;
    }

    void PressEnter()
    {
        world.Input.AddEvent(new InputEvent(InputKind.KeyDown, default, Key: Key.Enter));
        world.Input.AddEvent(new InputEvent(InputKind.KeyUp, default, Key: Key.Enter));
    }

    /// <summary>Changes the player's record on the server. The game must be restarted to load it.</summary>
    static async Task ChangePlayerRecord(Action<PlayerData> prepare)
    {
        var result = await QAToolsRequests.GetFullGameState(SaveGameController.UserID);
        var player = GameJson.Deserialize<PlayerData>(result.response.responseText)!;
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
        WaitForOtherThreads();
    }

    /// <summary>Waits until other threads have finished the work that the last step has started. Meanwhile, the game's clock stands still.</summary>
    void WaitForOtherThreads()
    {
        var pause = new SpinWait();
        while (world.PendingResultCount > 0)
        {
            pause.SpinOnce();
            world.RunContinuations();
        }
    }
}
