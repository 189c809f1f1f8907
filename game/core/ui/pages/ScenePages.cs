namespace Vantor.UI;

/// <summary>The pages and popups that lie over one scene. Features add theirs when the game begins; each loading of the scene makes them anew.</summary>
public class ScenePages : Component
{
    // below the screens of the start, which can cover everything
    const int PagesOrder = 96, BehindTopBarOrder = 98, TopBarOrder = 99, OverTopBarOrder = 100, PopupsOrder = 101;

    /// <summary>Above the pages, below whatever opens over them.</summary>
    public const int OverPagesOrder = 97;

    sealed class Plans
    {
        public readonly OrderedDictionary<(string Scene, string Name), PagePlan> All = [];
        public Func<SceneObject, UIBasePage>? TopBar;
    }

    public string sceneName = "";

    /// <summary>The scene is the inside of a building.</summary>
    public bool isRoom;

    readonly Listeners listeners = new();
    UIPagesController pages = null!;
    UIPopupsController popups = null!;

    /// <summary>Where the player was on a page that is still to open in another language.</summary>
    int? place;

    /// <summary>One page of each name in a scene; a later one takes the place of an earlier.</summary>
    public static void Add(World world, PagePlan plan) => world.Slot<Plans>().All[(plan.Scene, plan.Name)] = plan;

    /// <summary>Says how the bar is built that stays over the pages which want it.</summary>
    public static void SetTopBar(World world, Func<SceneObject, UIBasePage> build) => world.Slot<Plans>().TopBar = build;

    /// <summary>The plans of all scenes.</summary>
    public static IReadOnlyCollection<PagePlan> AllOf(World world) => world.Slot<Plans>().All.Values;

    /// <summary>Where the player's balances stay in view.</summary>
    public static IEnumerable<string> WithTopBar(World world) =>
        AllOf(world).Where(static plan => plan is { KeepsTopBar: true, IsPopup: false } or { KeepsTopBar: true, Scene: GameScenes.City }).Select(static plan => plan.Name);

    /// <summary>Whether the game has a page or popup of this name.</summary>
    public static bool Has(string page) => World.Current.Slot<Plans>().All.Values.Any(plan => plan.Name == page);

    /// <summary>Whether a page covers the whole town, so that whoever looks at something else from there wants to come back to it.</summary>
    public static bool IsFull(string page) => World.Current.Slot<Plans>().All.Values.Any(plan => plan.IsFull && plan.Name == page);

    /// <summary>A place that covers the page below it and its toasts, but not the balances above, to which gains fly.</summary>
    public static SceneObject BehindTopBar(SceneObject popup, string name)
    {
        var ground = popup.Child(name).Filling();
        ground.Add<Canvas>().SortOrder = BehindTopBarOrder;
        return ground;
    }

    /// <summary>A place for what covers a whole page: neither the balances nor a button of the bar lies over it, but every popup does. Within a popup it lies over that.</summary>
    public static SceneObject OverTopBar(SceneObject page, string name)
    {
        var ground = page.Child(name).Filling();
        // of canvases with the same number, the one that comes with it last lies on top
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
        // what a room keeps is fetched when its page opens
        if (isRoom)
            listeners.Add<OnRefusal>(_ => BuildAnew());
    }

    protected override void OnDestroyed()
    {
        listeners.RemoveAll();
        StringTables.Changed -= SpeakAnew;
        // a popup that was just opening when the player left must not lock the city
        if (isRoom)
            EventManager.InstanceOrNone?.DispatchEvent(new TriggerClosePopup(closeAllPopups: true));
    }

    /// <summary>Pages write what they show when they are built or opened, so another language takes new ones.</summary>
    void SpeakAnew()
    {
        // one that is still loading can't tell yet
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
            // they open once their parts have started
            await Wait.NextFrame();
            if (IsDestroyed)
                return;
            // the last page of a town that rests is the way into the room where the player is: he has taken it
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

    /// <summary>Builds what nobody has opened yet, to check or measure it.</summary>
    public void BuildAll()
    {
        pages.BuildAll();
        popups.BuildAll();
    }
}
