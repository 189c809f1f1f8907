using Vantor.QATools;

namespace Vantor.App;

/// <summary>Plays the game without drawing until it reaches a certain page. The game's clock stands still while the server and other threads work.</summary>
public sealed class PageTrip(World world, SteppedClock clock)
{
    const int mostSteps = 20_000;

    /// <summary>Maximum number of seconds until all parts of a page are visible.</summary>
    const float SecondsToAppear = 3;

    static readonly Lazy<IPageWays[]> features = new(Kinds.Make<IPageWays>);
    static readonly Lazy<PageWay[]> ways = new(static () => [.. features.Value.SelectMany(static feature => feature.Ways)]);

    static CityReferencesData City => Containers.Get<RuntimeCityReferencesScriptable>().Data;
    static PagesData Pages => Containers.Get<RuntimePagesScriptable>().Data;

    static bool IsElsewhere => City.isCityLoaded && !Pages.HasPopupOpen && Pages.currentPage is not ("" or CityPages.Main or CityPages.Transition);

    /// <summary>Returns the names of all pages that can be reached in this way. Other pages have a scene of their own.</summary>
    public static IEnumerable<string> PagesOf(World world) => ScenePages.AllOf(world)
        .Where(plan => plan.Scene == GameScenes.City && (world.Assets.Exists(plan.Name) || !world.Scenes.Names.Contains(plan.Name))).Select(static plan => plan.Name)
        .Concat(ways.Value.Select(static way => way.Name)).Distinct();

    /// <summary>Returns a feature's route to the page, or null.</summary>
    public static PageWay? Find(string page) => Array.Find(ways.Value, way => way.Name == page);

    public void Go(string page)
    {
        var way = Find(page);
        Array.ForEach(features.Value, static feature => feature.Settle());
        world.Scenes.Load(GameScenes.Loading);
        RunUntil(() => world.Scenes.Find(GameScenes.Loading) is not null);
        EventManager.Instance.AddListener<TriggerSignInSelection>(_ => world.Post(() => world.Scenes.Find<FirstSignOnUI>()!.StartLoginProcess(SignOnController.SignOnType.ANONYMOUS)));
        EventManager.Instance.AddListener<TriggerPrivacyPopup>(_ => world.Post(() => world.Scenes.Find<PrivacyPolicyPopup>()!.Agree()));
        ComeHome();
        if (way?.Prepare is { } prepare)
        {
            Run(Change(prepare));
            world.Post(HelperCore.ResetGame);
            RunUntil(static () => !City.isCityLoaded);
            if (way.Go is null)
                RunUntil(static () => City.isCityLoaded && (Pages.HasPopupOpen || Pages.currentPage is not ("" or CityPages.Main)));
            else
                ComeHome();
        }
        if (way is null || way.Go is not null)
            Run(way?.Go!() ?? PageWay.Open(page));
        Rest(SecondsToAppear);
    }

    void Rest(float seconds)
    {
        for (var steps = seconds * GameTime.StepsPerSecond; steps > 0; steps--)
            Step();
    }

    /// <summary>Waits for the city, and closes everything that opens by itself.</summary>
    void ComeHome()
    {
        RunUntil(static () => City.isCityLoaded);
        Containers.Get<RuntimePlayerDataScriptable>().Data.mysteryboxData.Clear();
        string? closed = null;
        for (var quiet = 0; quiet < 5 * GameTime.StepsPerSecond / 2; quiet = HelperCity.IsCityFree ? quiet + 1 : 0)
        {
            if (Pages.HasPopupOpen)
            {
                Rest(1);
                // a popup that opens again, such as a new level, needs to be confirmed
                var popup = Pages.GetCurrentPopup();
                if (popup == closed)
                    PressEnter();
                else
                    Send(new TriggerClosePopup(closeAllPopups: true));
                closed = popup;
                Rest(1);
            }
            RunUntil(static () => HelperCity.IsCityFree || Pages.HasPopupOpen || IsElsewhere);
            // the result of a league week has opened, and needs to be confirmed too
            if (IsElsewhere)
            {
                Rest(SecondsToAppear);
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
        if (world.Time.FrameCount > mostSteps)
            throw new TimeoutException($"The way ends at the page \"{Pages.currentPage}\", popup \"{Pages.GetCurrentPopup()}\"");
        clock.Advance(TimeSpan.FromSeconds(GameTime.StepLength));
        world.Step();
        world.EndFrame();
        for (var pause = new SpinWait(); world.Expected > 0; world.RunContinuations())
            pause.SpinOnce();
    }
}
