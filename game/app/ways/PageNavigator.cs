using Vantor.QATools;

namespace Vantor.App;

/// <summary>Plays the game without drawing it, until a certain page is open.
/// The game's clock stands still while the game server and other threads work.</summary>
public sealed class PageNavigator(World world, ManualClock clock)
{
    const int mostSteps = 20_000;

    /// <summary>Maximum number of seconds until all parts of a page are visible.</summary>
    const float SecondsToAppear = 3;

    static readonly Lazy<IPageRoutes[]> features = new(Kinds.CreateAll<IPageRoutes>);
    static readonly Lazy<PageRoute[]> routes = new(static () => [.. features.Value.SelectMany(static feature => feature.Routes)]);

    static CityReferencesData City => DataContainers.Get<RuntimeCityReferencesScriptable>().Data;
    static PagesData Pages => DataContainers.Get<RuntimePagesScriptable>().Data;

    static bool IsOnOtherPage => City.isCityLoaded && !Pages.HasPopupOpen && Pages.currentPage is not ("" or CityPages.Main or CityPages.Transition);

    /// <summary>Returns the names of all pages that this class can open. Other pages have a scene of their own.</summary>
    public static IEnumerable<string> GetPages(World world) => ScenePages.GetDefinitions(world)
        .Where(definition => definition.Scene == GameScenes.City && (world.Assets.Exists(definition.Name) || !world.Scenes.Names.Contains(definition.Name)))
        .Select(static definition => definition.Name)
        .Concat(routes.Value.Select(static route => route.Name)).Distinct();

    /// <summary>Returns a feature's route to the page, or null.</summary>
    public static PageRoute? FindRoute(string page) => Array.Find(routes.Value, route => route.Name == page);

    public void Go(string page)
    {
        var route = FindRoute(page);
        Array.ForEach(features.Value, static feature => feature.PreventPopups());
        world.Scenes.Load(GameScenes.Loading);
        RunUntil(() => world.Scenes.Find(GameScenes.Loading) is not null);
        EventManager.Instance.AddListener<TriggerSignInSelection>(_ =>
            world.Post(() => world.Scenes.Find<FirstSignOnUI>()!.StartLoginProcess(SignOnController.SignOnType.ANONYMOUS)));
        EventManager.Instance.AddListener<TriggerPrivacyPopup>(_ => world.Post(() => world.Scenes.Find<PrivacyPolicyPopup>()!.Agree()));
        WaitForCity();
        if (route?.PreparePlayer is { } prepare)
        {
            Run(Change(prepare));
            world.Post(HelperCore.ResetGame);
            RunUntil(static () => !City.isCityLoaded);
            if (route.Go is null)
                RunUntil(static () => City.isCityLoaded && (Pages.HasPopupOpen || Pages.currentPage is not ("" or CityPages.Main)));
            else
                WaitForCity();
        }
        if (route is null || route.Go is not null)
            Run(route?.Go!() ?? PageRoute.Open(page));
        Wait(SecondsToAppear);
    }

    void Wait(float seconds)
    {
        for (var steps = seconds * GameTime.StepsPerSecond; steps > 0; steps--)
            Step();
    }

    /// <summary>Waits until the city is loaded, and closes all pages that open by themselves.</summary>
    void WaitForCity()
    {
        RunUntil(static () => City.isCityLoaded);
        DataContainers.Get<RuntimePlayerDataScriptable>().Data.mysteryboxData.Clear();
        string? lastClosedPopup = null;
        for (var idleSteps = 0; idleSteps < 5 * GameTime.StepsPerSecond / 2; idleSteps = HelperCity.IsCityIdle ? idleSteps + 1 : 0)
        {
            if (Pages.HasPopupOpen)
            {
                Wait(1);
                // confirms a popup that opens again after it was closed, such as the one for a new level
                var popup = Pages.GetCurrentPopup();
                if (popup == lastClosedPopup)
                    PressEnter();
                else
                    Send(new TriggerClosePopup(closeAllPopups: true));
                lastClosedPopup = popup;
                Wait(1);
            }
            RunUntil(static () => HelperCity.IsCityIdle || Pages.HasPopupOpen || IsOnOtherPage);
            // confirms a page that has opened by itself, such as the result of a league week
            if (IsOnOtherPage)
            {
                Wait(SecondsToAppear);
                PressEnter();
            }
            Step();
        }
    }

    void PressEnter()
    {
        world.Input.Add(new InputEvent(InputKind.KeyDown, default, Key: Key.Enter));
        world.Input.Add(new InputEvent(InputKind.KeyUp, default, Key: Key.Enter));
    }

    static async Task Change(Action<PlayerData> prepare)
    {
        var player = GameJson.Read<PlayerData>((await QAToolsRequests.GetFullGameState(SaveGameController.UserID)).response.responseText)!;
        prepare(player);
        await QAToolsRequests.SaveFullGameState(GameJson.Write(player));
    }

    /// <summary>Runs the game until the task is complete.</summary>
    public void Run(Task task)
    {
        RunUntil(() => task.IsCompleted);
        task.GetAwaiter().GetResult();
    }

    void RunUntil(Func<bool> isDone)
    {
        while (!isDone())
            Step();
    }

    void Step()
    {
        if (world.Time.StepCount > mostSteps)
            throw new TimeoutException($"The way ends at the page \"{Pages.currentPage}\", popup \"{Pages.GetCurrentPopup()}\"");
        clock.Advance(TimeSpan.FromSeconds(GameTime.StepLength));
        world.Step();
        world.EndFrame();
        for (var pause = new SpinWait(); world.TrackedTasks > 0; world.RunContinuations())
            pause.SpinOnce();
    }
}
