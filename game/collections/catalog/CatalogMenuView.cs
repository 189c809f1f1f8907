namespace Vantor.UI;

/// <summary>The album of all finds: by category, known ones in colour, the rest as outlines.</summary>
public partial class CatalogMenuView : Component, ILoadPage
{
    public const string ADVISE_NEW_CATALOG_ITEM_KEY = "advise_new_catalog_item";

    const string COMPLETED_KEY = "completed_amount_category";

    public CanvasGroup interactableCanvas = null!;
    public SceneObject contentCategoriesBt = null!;
    public Template<ButtonCategory> categoryBtPrefab = null!;
    public FillBar fillBarImage = null!;
    public Text textCompletedCategory = null!;
    public ItemFullView itemFullView = null!;
    public CategoryMenuView categoryMenuView = null!;
    public CatalogMilestonesMenu milestonesMenu = null!;
    public CatalogGrid catalogGrid = null!;
    public SceneObject totalItemsCompletedViewText = null!, nextMilestoneCompletedText = null!;
    public Image rewardToCollectImage = null!;

    /// <summary>How many boxes wait; hidden while none does.</summary>
    public Text amountBoxesToCollect = null!;

    readonly Listeners listeners = new();
    readonly List<ButtonCategory> buttonsCategories = [];
    int clicksOnItems, currentAmount, totalAmount;

    static RuntimeCatalogScriptableData Catalog => Containers.Get<RuntimeCatalogScriptable>().Data;

    static SettingsCatalogData Settings => Containers.Get<SettingsCatalogScriptable>().Data;

    static DatabaseItemsScriptable Items => Containers.Get<DatabaseItemsScriptable>();

    protected override void OnCreated() => listeners
        .Add<TriggerCategoryCheckNotifications>(check =>
        {
            if (buttonsCategories.Find(button => button.GetCategory() == check.category) is { } button)
                CheckButtonCategoryNotification(button);
        })
        .Add<OnCollectCatalogReward>(_ => CheckMilestones())
        .Add<OnLoadedEndpoints>(_ => CountAgain());

    protected override void OnDestroyed() => listeners.RemoveAll();

    /// <summary>Fetches what the player has found; the page waits for it.</summary>
    public async Task Load()
    {
        clicksOnItems = 0;
        SetInteractable(false);
        Containers.Get<RuntimePreloadScriptable>().Data.LoadFeatureDependencies(GameFeature.CATALOG);
        await Containers.Get<RuntimeCatalogScriptable>().Load();
        // whoever left meanwhile comes back another way
        if (IsDestroyed || Containers.Get<RuntimePagesScriptable>().Data.currentPage != CollectionPages.Catalog)
            return;
        CreateCategoryMenu();
        SetInteractable(true);
        if (string.IsNullOrEmpty(Catalog.selectedCategory))
            Catalog.SetSourcePage(Containers.Get<RuntimePagesScriptable>().Data.previousPage is var last && ScenePages.IsFull(last) ? CityPages.Main : last);
        SetCategory(Catalog.selectedCategory ?? buttonsCategories[0].GetCategory());
    }

    /// <summary>A box that was opened over the album, one of its own or one of the store, may have held a find that it lacked. The open leaf stays.</summary>
    void CountAgain()
    {
        if (Catalog.selectedCategory is not { } category || Catalog.GetTotalAmount() == currentAmount)
            return;
        var leaf = catalogGrid.pageIndex;
        CreateCategoryMenu();
        SetCategory(category);
        catalogGrid.GoTo(leaf);
        milestonesMenu.Count();
    }

    void SetInteractable(bool isInteractable) => (interactableCanvas.Interactable, interactableCanvas.BlocksRays) = (isInteractable, isInteractable);

    void CreateCategoryMenu()
    {
        buttonsCategories.ForEach(static button => button.Object.Destroy());
        buttonsCategories.Clear();
        (currentAmount, totalAmount) = (0, 0);
        foreach (var category in Items.GetCategories())
        {
            var (found, all) = (Catalog.GetAmountCategoryItem(category), Items.GetAmountCategoryItem(category));
            var button = categoryBtPrefab.Take(contentCategoriesBt);
            button.SetCategory(category, SetCategory, found, all);
            buttonsCategories.Add(button);
            currentAmount += found;
            totalAmount += all;
        }
        CheckMilestones();
        UpdateCategoryNotification();
    }

    /// <summary>Opens one category.</summary>
    public void SetCategory(string category)
    {
        Catalog.SetSelectedCategory(category);
        categoryMenuView.FillMenu(category);
        buttonsCategories.ForEach(button => button.UpdateSelectedState(category));
        UpdateCategoryNotification();
        GenerateCells(category);
    }

    void GenerateCells(string category) => catalogGrid.Initialize(
    [
        .. Items.items.Where(item => !item.Data.excludeFromCatalog && (category.Length == 0 || item.Data.category == category))
            .OrderBy(static item => item.Data.rarity).ThenBy(static item => item.Data.price)
            .Select(item => new CatalogItemData(item, Catalog.GetCatalogSaveDataByItemConfigId(item.Data.id), OpenItemInfoView)),
    ]);

    public void OpenItemInfoView(CatalogItemData catalogItemData)
    {
        clicksOnItems++;
        var isKnown = catalogItemData.collectionSaveData is not null;
        var item = Items.CreateRuntimeItemById(catalogItemData.itemConfig.Data.id);
        item.acquisitionDate = catalogItemData.collectionSaveData?.addedDate ?? default;
        itemFullView.FillView(item, useFullPrice: true, hideItem: !isKnown, catalogSaveData: catalogItemData.collectionSaveData);
        if (!isKnown)
            itemFullView.itemInfoView.txtName?.Content = StringTables.Get(Texts.Catalog, "unknown_find");
    }

    public void OpenMilestonesMenu() => milestonesMenu.FillView();

    // --- boxes

    void CheckMilestones()
    {
        var current = Settings.GetCurrentMilestone(currentAmount, Catalog.collectedMilestones);
        var next = Settings.GetNextMilestone(current);
        nextMilestoneCompletedText.SetActive(next is not null);
        rewardToCollectImage.Object.SetActive(next is not null);
        totalItemsCompletedViewText.SetActive(next is null);
        var waiting = Settings.GetAmountUncollectedMilestones(currentAmount, Catalog.collectedMilestones);
        amountBoxesToCollect.Content = $"{waiting}";
        amountBoxesToCollect.Object.Parent!.SetActive(waiting > 0);
        if (next is null)
        {
            ShowCompletion(currentAmount, 0, totalAmount);
            return;
        }
        rewardToCollectImage.Picture = CatalogBoxes.Get(next);
        ShowCompletion(Math.Clamp(currentAmount, current?.collectedAmount ?? 0, next.collectedAmount), current?.collectedAmount ?? 0, next.collectedAmount);
    }

    void ShowCompletion(int amount, int from, int to)
    {
        fillBarImage.SetTargetFillValue(to == from ? 0 : Math.Clamp((float)(amount - from) / (to - from), 0, 1));
        textCompletedCategory.Content = TextFormat.Fill(StringTables.Get(Texts.Base, COMPLETED_KEY), amount, to);
    }

    // --- what is new

    void UpdateCategoryNotification() => buttonsCategories.ForEach(CheckButtonCategoryNotification);

    static void CheckButtonCategoryNotification(ButtonCategory button)
    {
        var category = button.GetCategory();
        // read once: there may be hundreds of finds
        var seen = PlayerPrefs.GetObject<List<string>>(ADVISE_NEW_CATALOG_ITEM_KEY, []);
        button.ResetNotify();
        if (Catalog.GetAmountCategoryItem(category) == Items.GetAmountCategoryItem(category))
            button.ShowCompleted();
        else if (Array.Exists(Catalog.catalogSaveData ?? [], entry => entry.itemConfig is { Data: { excludeFromCatalog: false } kind } && kind.category == category
            && !seen.Contains(entry.itemConfigId)))
            button.ShowNotify();
    }

    /// <summary>All that is in the album counts as seen.</summary>
    public static void MarkAllSeen() => PlayerPrefs.SetObject(ADVISE_NEW_CATALOG_ITEM_KEY, Catalog.catalogSaveDataDictionary.Keys.ToList());

    public void Close()
    {
        MarkAllSeen();
        Send(new OnCatalogExit(clicksOnItems));
        Send(new TriggerChangePage(Catalog.sourcePage));
        itemFullView.Close();
    }

    public void OnExitPage()
    {
        Catalog.ResetSelectedCategory();
        // whoever is led away from here takes neither a card nor the boxes along
        itemFullView.Close();
        milestonesMenu.CloseMenu();
    }
}
