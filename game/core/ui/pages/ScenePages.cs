namespace Vantor.UI;

/// <summary>Creates the pages and popups of one scene. Features add a <see cref="PagePlan"/> for each when the game starts.</summary>
public class ScenePages : Component
{
    // sort orders of the canvases; the loading overlays and error messages are higher, so that they can cover everything
    const int PagesOrder = 96, BehindTopBarOrder = 98, TopBarOrder = 99, OverTopBarOrder = 100, PopupsOrder = 101;

    /// <summary>Sort order for what lies above the pages, but below the top bar and popups.</summary>
    public const int OverPagesOrder = 97;

    sealed class Plans
    {
        public readonly OrderedDictionary<(string Scene, string Name), PagePlan> All = [];
        public Func<SceneObject, UIBasePage>? TopBar;
    }

    public string sceneName = "";

    /// <summary>True if the scene is the inside of a building.</summary>
    public bool isRoom;

    readonly Listeners listeners = new();
    UIPagesController pages = null!;
    UIPopupsController popups = null!;

    /// <summary>What the player was looking at before the language changed, until the new page has been loaded. See <see cref="IKeepsPlace"/>.</summary>
    int? place;

    /// <summary>Adds a page. It replaces an earlier one with the same name in the same scene.</summary>
    public static void Add(World world, PagePlan plan) => world.Slot<Plans>().All[(plan.Scene, plan.Name)] = plan;

    /// <summary>Sets the function that creates the top bar.</summary>
    public static void SetTopBar(World world, Func<SceneObject, UIBasePage> build) => world.Slot<Plans>().TopBar = build;

    /// <summary>The plans of all scenes.</summary>
    public static IReadOnlyCollection<PagePlan> AllOf(World world) => world.Slot<Plans>().All.Values;

    /// <summary>Returns the names of the pages that keep the top bar visible.</summary>
    public static IEnumerable<string> WithTopBar(World world) =>
        AllOf(world).Where(static plan => plan is { KeepsTopBar: true, IsPopup: false } or { KeepsTopBar: true, Scene: GameScenes.City }).Select(static plan => plan.Name);

    /// <summary>Checks whether a page or popup with this name exists.</summary>
    public static bool Has(string page) => World.Current.Slot<Plans>().All.Values.Any(plan => plan.Name == page);

    /// <summary>Checks whether a page covers the whole city, see <see cref="PagePlan.IsFull"/>.</summary>
    public static bool IsFull(string page) => World.Current.Slot<Plans>().All.Values.Any(plan => plan.IsFull && plan.Name == page);

    /// <summary>Adds an area to a popup. It covers the page and its toasts, but not the top bar, because gains fly there.</summary>
    public static SceneObject BehindTopBar(SceneObject popup, string name)
    {
        var ground = popup.Child(name).Filling();
        ground.Add<Canvas>().SortOrder = BehindTopBarOrder;
        return ground;
    }

    /// <summary>Adds an area that covers the whole page and the top bar, but no popups. In a popup, it covers that popup.</summary>
    public static SceneObject OverTopBar(SceneObject page, string name)
    {
        var ground = page.Child(name).Filling();
        // of canvases with the same order, the one that was activated last lies on top
        ground.SetActive(false);
        ground.Add<Canvas>().SortOrder = Math.Max(OverTopBarOrder, page.GetInParents<Canvas>()?.SortOrder ?? 0);
        ground.SetActive(true);
        return ground;
    }

    protected override void OnCreated()
    {
        BuildPages();
        StringTables.Changed += SpeakAnew;
        listeners.Add<OnPageLoad>(LeadBack);
        // a refused request means that the client's data is out of date, and a room loads its data only when its page opens
        if (isRoom)
            listeners.Add<OnRefusal>(_ => BuildAnew());
    }

    protected override void OnDestroyed()
    {
        listeners.RemoveAll();
        StringTables.Changed -= SpeakAnew;
        // a popup that was just opening would keep the city locked
        if (isRoom)
            EventManager.InstanceOrNone?.DispatchEvent(new TriggerClosePopup(closeAllPopups: true));
    }

    /// <summary>Creates all pages anew in the new language, because they write their texts when they are created or opened.</summary>
    void SpeakAnew()
    {
        // a page that is still loading has no place yet, so the earlier one is kept
        place = pages.Object.GetInBranch<IKeepsPlace>()?.Place ?? place;
        BuildAnew();
    }

    void LeadBack(OnPageLoad load)
    {
        if (place is not { } last || load.page.Object.GetInBranch<IKeepsPlace>() is not { } part)
            return;
        place = null;
        part.ReturnTo(last);
    }

    void BuildAnew()
    {
        var (lastPages, lastPopups) = (pages, popups);
        BuildPages();
        Reopen().Forget();

        async Task Reopen()
        {
            // new components start in the next frame
            await Wait.NextFrame();
            if (IsDestroyed)
                return;
            // the last page of an inactive city is the one that led into the current room, and must not open again
            if (Object.ActiveInHierarchy)
                pages.Continue(lastPages);
            lastPages.Object.Destroy();
            lastPopups.Object.Destroy();
        }
    }

    void BuildPages()
    {
        var plans = World.Slot<Plans>();
        var own = plans.All.Values.Where(plan => plan.Scene == sceneName || plan is { IsPopup: true, Scene: GameScenes.City }).ToArray();
        pages = Build<UIPagesController>("pages", PagesOrder, own.Where(static plan => !plan.IsPopup));
        popups = Build<UIPopupsController>("popups", PopupsOrder, own.Where(static plan => plan.IsPopup));
        string[] withTopBar = [.. own.Where(static plan => plan is { KeepsTopBar: true, IsPopup: false }).Select(static plan => plan.Name)];
        if (withTopBar.Length > 0 && plans.TopBar?.Invoke(pages.Object) is { } bar)
        {
            bar.showOn = [.. withTopBar];
            bar.Object.Add<Canvas>().SortOrder = TopBarOrder;
            pages.AddPage(bar);
        }
    }

    T Build<T>(string name, int order, IEnumerable<PagePlan> plans) where T : UIBaseController, new()
    {
        var canvas = Canvas.Create(name, order, Object).Object;
        return canvas.Add<T>(controller =>
        {
            controller.listenToGlobalEvents = true;
            foreach (var plan in plans)
                if (plan.HearsEvents && plan.Scene == sceneName)
                    controller.AddPage(Build(plan));
                else
                    controller.AddLater(plan.Name, () => Build(plan));
        });

        UIBasePage Build(PagePlan plan)
        {
            var page = plan.Build(canvas);
            if (!page.showOn.Contains(plan.Name))
                page.showOn.Add(plan.Name);
            return page;
        }
    }

    /// <summary>Creates all pages that haven't been opened yet, for tests and measurements.</summary>
    public void BuildAll()
    {
        pages.BuildAll();
        popups.BuildAll();
    }
}
