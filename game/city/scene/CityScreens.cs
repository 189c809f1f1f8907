namespace Vantor;

/// <summary>The pages and popups that lie over the city. Features add theirs when the game begins; each loading of the scene makes them anew.</summary>
public sealed class CityScreens : Component
{
    /// <summary>Below the screens of the start, which can cover everything.</summary>
    const int order = 100;

    sealed class Plan
    {
        public readonly OrderedDictionary<string, Func<SceneObject, UIBasePage>> Pages = [], Popups = [];
    }

    readonly Listeners listeners = new();
    List<UIBasePage> pages = [];

    /// <param name="name">One page of each name; a later one takes the place of an earlier.</param>
    public static void Add(World world, string name, Func<SceneObject, UIBasePage> build) => world.Slot<Plan>().Pages[name] = build;

    /// <summary>The same for a popup, which opens over whatever page is shown.</summary>
    public static void AddPopup(World world, string name, Func<SceneObject, UIBasePage> build) => world.Slot<Plan>().Popups[name] = build;

    /// <summary>Whether the city has a page or popup of this name.</summary>
    public static bool Has(string page) => World.Current.Scenes.Find<CityScreens>()?.pages.Exists(one => one.showOn.Contains(page)) ?? false;

    protected override void OnCreated()
    {
        listeners.Add<OnPageFailed>(LeadHome);
        var plan = World.Slot<Plan>();
        pages = [.. Build<UIPagesController>("city pages", order, plan.Pages), .. Build<UIPopupsController>("city popups", order + 1, plan.Popups)];
    }

    List<UIBasePage> Build<T>(string name, int order, OrderedDictionary<string, Func<SceneObject, UIBasePage>> plan) where T : UIBaseController, new()
    {
        var canvas = Canvas.Create(name, order, Object).Object;
        var built = plan.Values.Select(build => build(canvas)).ToList();
        canvas.Add<T>(controller =>
        {
            controller.listenToGlobalEvents = true;
            controller.controlledPages = built;
        });
        return built;
    }

    protected override void OnDestroyed() => listeners.RemoveAll();

    /// <summary>The page may have led the camera away before it failed.</summary>
    static void LeadHome(OnPageFailed failed)
    {
        HelperCity.ReturnCameraToCity();
        if (failed.isLost)
            HelperCity.GoToCityPage();
    }

    protected override void OnStarted() => Send(new TriggerChangePage(CityPages.Main));
}
