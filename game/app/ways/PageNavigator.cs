using Vantor.QATools;

namespace Vantor.App;

/// <summary>Plays the game without drawing until it reaches a certain page. The game's clock stands still while the server and other threads work.</summary>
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

    /// <summary>Returns the names of all pages that can be reached in this way. Other pages have a scene of their own.</summary>
    public static IEnumerable<string> GetPages(World world) => ScenePages.GetDefinitions(world)
        .Where(plan => plan.Scene == GameScenes.City && (world.Assets.Exists(plan.Name) || !world.Scenes.Names.Contains(plan.Name)))
        .Select(static plan => plan.Name)
        .Concat(routes.Value.Select(static way => way.Name)).Distinct();

    /// <summary>Returns a feature's route to the page, or null.</summary>
    public static PageRoute? FindRoute(string page) => Array.Find(routes.Value, way => way.Name == page);

    public void Go(string page)
    {
        var way = FindRoute(page);
        Array.ForEach(features.Value, static feature => feature.PreventPopups());
        world.Scenes.Load(GameScenes.Loading);
        RunUntil(() => world.Scenes.Find(GameScenes.Loading) is not null);
        EventManager.Instance.AddListener<TriggerSignInSelection>(_ =>
            world.Post(() => world.Scenes.Find<FirstSignOnUI>()!.StartLoginProcess(SignOnController.SignOnType.ANONYMOUS)));
        EventManager.Instance.AddListener<TriggerPrivacyPopup>(_ => world.Post(() => world.Scenes.Find<PrivacyPolicyPopup>()!.Agree()));
        WaitForCity();
        if (way?.PreparePlayer is { } prepare)
        {
            Run(Change(prepare));
            world.Post(HelperCore.ResetGame);
            RunUntil(static () => !City.isCityLoaded);
            if (way.Go is null)
                RunUntil(static () => City.isCityLoaded && (Pages.HasPopupOpen || Pages.currentPage is not ("" or CityPages.Main)));
            else
                WaitForCity();
        }
        if (way is null || way.Go is not null)
            Run(way?.Go!() ?? PageRoute.Open(page));
        Wait(SecondsToAppear);
    }

    void Wait(float seconds)
    {
        for (var steps = seconds * GameTime.StepsPerSecond; steps > 0; steps--)
            Step();
    }

    /// <summary>Waits for the city, and closes everything that opens by itself.</summary>
    void WaitForCity()
    {
        RunUntil(static () => City.isCityLoaded);
        DataContainers.Get<RuntimePlayerDataScriptable>().Data.mysteryboxData.Clear();
        string? closed = null;
        for (var quiet = 0; quiet < 5 * GameTime.StepsPerSecond / 2; quiet = HelperCity.IsCityIdle ? quiet + 1 : 0)
        {
            if (Pages.HasPopupOpen)
            {
                Wait(1);
                // a popup that opens again, such as a new level, needs to be confirmed
                var popup = Pages.GetCurrentPopup();
                if (popup == closed)
                    PressEnter();
                else
                    Send(new TriggerClosePopup(closeAllPopups: true));
                closed = popup;
                Wait(1);
            }
            RunUntil(static () => HelperCity.IsCityIdle || Pages.HasPopupOpen || IsOnOtherPage);
            // the result of a league week has opened, and needs to be confirmed too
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
