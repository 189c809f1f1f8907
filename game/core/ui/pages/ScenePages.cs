namespace Vantor.UI;

/// <summary>Creates the pages and popups of one scene. Features add a <see cref="PageDefinition"/> for each when the game starts.</summary>
public class ScenePages : Component
{
    // sort orders of the canvases; the loading overlays and error messages are higher, so that they can cover everything
    const int PagesOrder = 96, BehindTopBarOrder = 98, TopBarOrder = 99, OverTopBarOrder = 100, PopupsOrder = 101;

    /// <summary>Sort order for what lies above the pages, but below the top bar and popups.</summary>
    public const int OverPagesOrder = 97;

    sealed class PageRegistry
    {
        public readonly OrderedDictionary<(string Scene, string Name), PageDefinition> All = [];
        public Func<SceneObject, UIBasePage>? TopBar;
    }

    public string sceneName = "";

    /// <summary>True if the scene is the inside of a building.</summary>
    public bool isRoom;

    readonly Listeners listeners = new();
    UIPagesController pages = null!;
    UIPopupsController popups = null!;

    /// <summary>What the player was looking at before the language changed, until the new page has been loaded. See <see cref="IRestorablePlace"/>.</summary>
    int? placeToRestore;

    /// <summary>Adds a page. It replaces an earlier one with the same name in the same scene.</summary>
    public static void Add(World world, PageDefinition plan) => world.GetSingleton<PageRegistry>().All[(plan.Scene, plan.Name)] = plan;

    /// <summary>Sets the function that creates the top bar.</summary>
    public static void SetTopBar(World world, Func<SceneObject, UIBasePage> build) => world.GetSingleton<PageRegistry>().TopBar = build;

    /// <summary>The plans of all scenes.</summary>
    public static IReadOnlyCollection<PageDefinition> GetDefinitions(World world) => world.GetSingleton<PageRegistry>().All.Values;

    /// <summary>Returns the names of the pages that keep the top bar visible.</summary>
    public static IEnumerable<string> GetPagesWithTopBar(World world) =>
        GetDefinitions(world).Where(static plan => plan is { KeepsTopBar: true, IsPopup: false } or { KeepsTopBar: true, Scene: GameScenes.City })
            .Select(static plan => plan.Name);

    /// <summary>Checks whether a page or popup with this name exists.</summary>
    public static bool Has(string page) => World.Current.GetSingleton<PageRegistry>().All.Values.Any(plan => plan.Name == page);

    /// <summary>Checks whether a page covers the whole city, see <see cref="PageDefinition.CoversCity"/>.</summary>
    public static bool CoversCity(string page) => World.Current.GetSingleton<PageRegistry>().All.Values.Any(plan => plan.CoversCity && plan.Name == page);

    /// <summary>Adds an area to a popup. It covers the page and its toasts, but not the top bar, because gains fly there.</summary>
    public static SceneObject AddLayerBelowTopBar(SceneObject popup, string name)
    {
        var ground = popup.Child(name).FillParent();
        ground.Add<Canvas>().SortOrder = BehindTopBarOrder;
        return ground;
    }

    /// <summary>Adds an area that covers the whole page and the top bar, but no popups. In a popup, it covers that popup.</summary>
    public static SceneObject AddLayerAboveTopBar(SceneObject page, string name)
    {
        var ground = page.Child(name).FillParent();
        // of canvases with the same order, the one that was activated last lies on top
        ground.SetActive(false);
        ground.Add<Canvas>().SortOrder = Math.Max(OverTopBarOrder, page.GetInParents<Canvas>()?.SortOrder ?? 0);
        ground.SetActive(true);
        return ground;
    }

    protected override void OnCreated()
    {
        BuildPages();
        StringTables.Changed += RebuildInNewLanguage;
        listeners.Add<OnPageLoad>(RestorePlace);
        // a refused request means that the client's data is out of date, and a room loads its data only when its page opens
        if (isRoom)
            listeners.Add<OnRequestRefused>(_ => Rebuild());
    }

    protected override void OnDestroyed()
    {
        listeners.RemoveAll();
        StringTables.Changed -= RebuildInNewLanguage;
        // a popup that was just opening would keep the city locked
        if (isRoom)
            EventManager.InstanceOrNull?.DispatchEvent(new TriggerClosePopup(closeAllPopups: true));
    }

    /// <summary>Creates all pages anew in the new language, because they write their texts when they are created or opened.</summary>
    void RebuildInNewLanguage()
    {
        // a page that is still loading has no place yet, so the earlier one is kept
        placeToRestore = pages.Object.GetInBranch<IRestorablePlace>()?.PlaceIndex ?? placeToRestore;
        Rebuild();
    }

    void RestorePlace(OnPageLoad load)
    {
        if (placeToRestore is not { } last || load.page.Object.GetInBranch<IRestorablePlace>() is not { } part)
            return;
        placeToRestore = null;
        part.RestorePlace(last);
    }

    void Rebuild()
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
                pages.ShowSamePageAs(lastPages);
            lastPages.Object.Destroy();
            lastPopups.Object.Destroy();
        }
    }

    void BuildPages()
    {
        var plans = World.GetSingleton<PageRegistry>();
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

    T Build<T>(string name, int order, IEnumerable<PageDefinition> plans) where T : UIBaseController, new()
    {
        var canvas = Canvas.Create(name, order, Object).Object;
        return canvas.Add<T>(controller =>
        {
            controller.listenToGlobalEvents = true;
            foreach (var plan in plans)
                if (plan.IsCreatedWithScene && plan.Scene == sceneName)
                    controller.AddPage(Build(plan));
                else
                    controller.AddLazyPage(plan.Name, () => Build(plan));
        });

        UIBasePage Build(PageDefinition plan)
        {
            var page = plan.Build(canvas);
            if (!page.showOn.Contains(plan.Name))
                page.showOn.Add(plan.Name);
            return page;
        }
    }

    /// <summary>Creates all pages that haven't been opened yet, for tests and measurements.</summary>
    public void CreateAllPages()
    {
        pages.CreateAllPages();
        popups.CreateAllPages();
    }
}
