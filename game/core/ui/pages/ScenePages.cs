namespace Vantor.UI;

/// <summary>Creates the pages and popups of one scene. Features add a <see cref="PageDefinition"/> for each when the game starts.</summary>
public class ScenePages : Component
{
    // sort orders of the canvases; the loading overlays and error messages are higher, so that they can cover everything
    const int PagesOrder = 96, BehindTopBarOrder = 98, TopBarOrder = 99, OverTopBarOrder = 100, PopupsOrder = 101;

    /// <summary>Sort order for objects that lie above the pages, but below the top bar and popups.</summary>
    public const int SortOrderAbovePages = 97;

    /// <summary>Seconds until a page has faded in, and all its buttons have checked whether they are visible.</summary>
    const float SecondsUntilPageHasAppeared = 0.4f;

    public string sceneName = "";

    /// <summary>True if the scene is the inside of a building.</summary>
    public bool isSceneInsideBuilding;

    readonly Listeners listeners = new();
    UIPagesController pages = null!;
    UIPopupsController popups = null!;

    /// <summary>The page's <see cref="IRestorableSelection.SelectionIndex"/> from before the last change of language.
    /// Null once the new page has restored this selection.</summary>
    int? selectionToRestore;

    /// <summary>Adds a page. It replaces an earlier one with the same name in the same scene.</summary>
    public static void AddPage(World world, PageDefinition definition) =>
        world.GetSingleton<PageRegistry>().Definitions[(definition.SceneName, definition.Name)] = definition;

    /// <summary>Sets the function that creates the top bar.</summary>
    public static void SetTopBar(World world, Func<SceneObject, UIBasePage> createTopBarPage) =>
        world.GetSingleton<PageRegistry>().CreateTopBarPage = createTopBarPage;

    /// <summary>Returns the definitions of all pages and popups, in all scenes.</summary>
    public static IReadOnlyCollection<PageDefinition> GetDefinitions(World world) => world.GetSingleton<PageRegistry>().Definitions.Values;

    /// <summary>Returns the names of all pages that keep the top bar visible, and of such popups of the city.</summary>
    public static IEnumerable<string> GetPagesWithTopBar(World world) =>
        from definition in GetDefinitions(world)
        let isPopupOfOtherScene = definition.IsPopup && definition.SceneName != GameSceneNames.City
        where definition.KeepsTopBar && !isPopupOfOtherScene
        select definition.Name;

    /// <summary>Checks whether a page or popup with this name exists.</summary>
    public static bool HasPage(string page) => GetDefinitions(World.Current).Any(definition => definition.Name == page);

    /// <summary>Checks whether a page covers the whole city, see <see cref="PageDefinition.CoversCity"/>.</summary>
    public static bool CoversCity(string page) =>
        GetDefinitions(World.Current).Any(definition => definition.CoversCity && definition.Name == page);

    /// <summary>Adds a layer to a popup. The layer covers the page and its toasts, but not the top bar.
    /// Rewards that fly to the top bar therefore stay visible.</summary>
    public static SceneObject AddLayerBelowTopBar(SceneObject popup, string name)
    {
        var layer = popup.AddChild(name).FillParent();
        MoveBelowTopBar(layer);
        return layer;
    }

    /// <summary>Draws an object of a popup above the page, but below the top bar.</summary>
    public static void MoveBelowTopBar(SceneObject layer) => layer.Add<Canvas>().SortOrder = BehindTopBarOrder;

    /// <summary>Adds a layer that covers the whole page and the top bar, but no popups. If it is added to a popup, it covers that popup.</summary>
    public static SceneObject AddLayerAboveTopBar(SceneObject page, string name)
    {
        var layer = page.AddChild(name).FillParent();
        var pageSortOrder = page.GetInParents<Canvas>()?.SortOrder ?? 0;

        // deactivated for a moment: if several canvases have the same sort order, the one that was activated last lies on top
        layer.SetActive(false);
        layer.Add<Canvas>().SortOrder = Math.Max(OverTopBarOrder, pageSortOrder);
        layer.SetActive(true);
        return layer;
    }

    protected override void OnCreated()
    {
        BuildPages();
        StringTables.TextsChanged += RebuildInNewLanguage;
        listeners.Add<OnPageLoad>(RestoreSelection);

        // creates a room's pages anew after a refused request: their data is out of date, and is only loaded when a page opens
        if (isSceneInsideBuilding)
            listeners.Add<OnRequestRefused>(_ => RebuildPages(keepsOldPagesVisible: false));
    }

    protected override void OnDestroyed()
    {
        listeners.RemoveAll();
        StringTables.TextsChanged -= RebuildInNewLanguage;

        // a popup that is still opening when the player leaves a building would keep the city locked
        if (isSceneInsideBuilding)
            EventManager.InstanceOrNull?.DispatchEvent(new TriggerClosePopup(closeAllPopups: true));
    }

    /// <summary>Creates all pages anew in the new language, because they write their texts when they are created or opened.</summary>
    void RebuildInNewLanguage()
    {
        // a page that is still loading has no selection yet; the selection from before the last change of language is then kept
        var currentSelection = pages.Object.GetInBranch<IRestorableSelection>()?.SelectionIndex;
        selectionToRestore = currentSelection ?? selectionToRestore;
        RebuildPages(keepsOldPagesVisible: true);
    }

    void RestoreSelection(OnPageLoad load)
    {
        if (selectionToRestore is not { } index)
            return;

        var view = load.page.Object.GetInBranch<IRestorableSelection>();
        if (view is null)
            return;

        selectionToRestore = null;
        view.RestoreSelection(index);
    }

    /// <summary>Creates all pages anew, and opens the current page again.</summary>
    /// <param name="keepsOldPagesVisible">True if the old page stays until the new one has appeared over it.</param>
    void RebuildPages(bool keepsOldPagesVisible)
    {
        var oldPages = pages;
        var oldPopups = popups;
        BuildPages();
        ReplaceOldPages(oldPages, oldPopups, keepsOldPagesVisible).Forget();
    }

    /// <summary>Opens the same page as before, and destroys the old pages and popups.</summary>
    async Task ReplaceOldPages(UIPagesController oldPages, UIPopupsController oldPopups, bool keepsOldPagesVisible)
    {
        // waits one frame, because the components of the new pages start in the next frame
        await Wait.NextFrame();
        if (IsDestroyed)
            return;

        // an inactive city must not open its last page again, because this page would also load the player's current scene again
        if (Object.IsActiveInHierarchy)
            pages.ShowSamePageAs(oldPages);
        oldPopups.Object.Destroy();
        if (keepsOldPagesVisible)
            await WaitUntilNewPageHasAppeared(oldPages);
        oldPages.Object.Destroy();
    }

    /// <summary>Waits until the new version of the open page covers the old one. Ends early if the player opens another page before.</summary>
    async Task WaitUntilNewPageHasAppeared(UIPagesController oldPages)
    {
        // the old pages no longer react to navigation events
        oldPages.Enabled = false;

        var newPages = pages;
        var end = World.Time.UnscaledSeconds + SecondsUntilPageHasAppeared;
        while (World.Time.UnscaledSeconds < end && !oldPages.IsDestroyed)
        {
            var hasOpenedAnotherPage = newPages.currentPage != oldPages.currentPage;
            if (hasOpenedAnotherPage)
                return;

            await Wait.NextFrame();
        }
    }

    void BuildPages()
    {
        var registry = World.GetSingleton<PageRegistry>();
        var definitions = registry.Definitions.Values.Where(definition => IsPartOfScene(definition, registry)).ToArray();
        pages = BuildController<UIPagesController>("pages", PagesOrder, definitions.Where(static definition => !definition.IsPopup));
        popups = BuildController<UIPopupsController>("popups", PopupsOrder, definitions.Where(static definition => definition.IsPopup));

        var pagesWithTopBar = definitions
            .Where(static definition => definition.KeepsTopBar && !definition.IsPopup)
            .Select(static definition => definition.Name)
            .ToList();
        if (pagesWithTopBar.Count > 0)
            BuildTopBar(registry, pagesWithTopBar);
    }

    /// <summary>Checks whether a page or popup can open in this scene. Popups of the city open in all scenes, unless the scene has its own popup with
    /// the same name.</summary>
    bool IsPartOfScene(PageDefinition definition, PageRegistry registry)
    {
        if (definition.SceneName == sceneName)
            return true;

        var isCityPopup = definition.IsPopup && definition.SceneName == GameSceneNames.City;
        return isCityPopup && !registry.Definitions.ContainsKey((sceneName, definition.Name));
    }

    /// <summary>Adds the top bar, which is one page that is shown together with each of the given pages.</summary>
    void BuildTopBar(PageRegistry registry, List<string> pagesWithTopBar)
    {
        var topBar = registry.CreateTopBarPage?.Invoke(pages.Object);
        if (topBar is null)
            return;

        topBar.showOn = pagesWithTopBar;
        topBar.Object.Add<Canvas>().SortOrder = TopBarOrder;
        pages.AddPage(topBar);
    }

    /// <summary>Creates a canvas with a controller for pages or popups. Most of them are created only when they are first opened.</summary>
    T BuildController<T>(string name, int sortOrder, IEnumerable<PageDefinition> definitions) where T : UIBaseController, new()
    {
        var canvas = Canvas.Create(name, sortOrder, Object).Object;
        return canvas.Add<T>(controller =>
        {
            controller.listenToGlobalEvents = true;
            foreach (var definition in definitions)
            {
                // a popup of the city that can also open in this scene is always created late
                var isCreatedNow = definition.IsCreatedInAdvance && definition.SceneName == sceneName;
                if (isCreatedNow)
                    controller.AddPage(BuildPage(definition, canvas));
                else
                    controller.AddLazyPage(definition.Name, () => BuildPage(definition, canvas));
            }
        });
    }

    static UIBasePage BuildPage(PageDefinition definition, SceneObject canvas)
    {
        var page = definition.Build(canvas);
        if (!page.showOn.Contains(definition.Name))
            page.showOn.Add(definition.Name);
        return page;
    }

    /// <summary>Creates all pages that haven't been opened yet, for tests.</summary>
    public void CreateAllPages()
    {
        pages.CreateAllPages();
        popups.CreateAllPages();
    }

    /// <summary>The pages of all scenes, and the function that creates the top bar. One object exists for each world.</summary>
    sealed class PageRegistry
    {
        public readonly OrderedDictionary<(string Scene, string Name), PageDefinition> Definitions = [];
        public Func<SceneObject, UIBasePage>? CreateTopBarPage;
    }
}
