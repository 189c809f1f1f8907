namespace Vantor.UI;

/// <summary>The album of all items, by category. Found items are shown in colour, the others as outlines.</summary>
public partial class CatalogMenuView : Component, ILoadPage, IRestorableSelection
{
    public const string ADVISE_NEW_CATALOG_ITEM_KEY = "advise_new_catalog_item";

    const string COMPLETED_KEY = "completed_amount_category";

    public CanvasGroup interactableCanvas = null!;
    public SceneObject contentCategoriesBt = null!;
    public PooledTemplate<ButtonCategory> categoryBtPrefab = null!;
    public FillBar fillBarImage = null!;
    public Text textCompletedCategory = null!;
    public ItemFullView itemFullView = null!;
    public CategoryMenuView categoryMenuView = null!;
    public CatalogMilestonesMenu milestonesMenu = null!;
    public CatalogGrid catalogGrid = null!;
    public SceneObject totalItemsCompletedViewText = null!, nextMilestoneCompletedText = null!;
    public Image rewardToCollectImage = null!;

    /// <summary>Shows how many reward boxes the player can collect. Hidden while this number is 0.</summary>
    public Text amountBoxesToCollect = null!;

    readonly Listeners listeners = new();
    readonly List<ButtonCategory> buttonsCategories = [];
    int clicksOnItems, currentAmount, totalAmount;

    /// <summary>The number of the album's open page. The selected category needs no restoring, because it is stored outside this view.</summary>
    public int? SelectionIndex => GameData.Catalog.selectedCategory is not null && catalogGrid.pageIndex > 0 ? catalogGrid.pageIndex : null;

    static SettingsCatalogData Settings => GameData.Get<SettingsCatalogScriptable>().Data;

    protected override void OnCreated() => listeners
        .Add<TriggerCategoryCheckNotifications>(check =>
        {
            if (buttonsCategories.Find(button => button.GetCategory() == check.category) is { } button)
                CheckButtonCategoryNotification(button);
        })
        .Add<OnCollectCatalogReward>(_ => CheckMilestones())
        .Add<OnLoadedEndpoints>(_ => UpdateAfterNewItem());

    protected override void OnDestroyed() => listeners.RemoveAll();

    /// <summary>Loads the items that the player has found. The page is shown afterwards.</summary>
    public async Task Load()
    {
        clicksOnItems = 0;
        SetInteractable(false);
        GameData.PreloadState.LoadFeatureDependencies(GameFeature.CATALOG);
        await GameData.Get<RuntimeCatalogScriptable>().Load();

        // the player may have left the page while it was loading
        if (IsDestroyed || GameData.Pages.currentPage != CollectionPageNames.CatalogPage)
            return;

        CreateCategoryMenu();
        SetInteractable(true);
        if (string.IsNullOrEmpty(GameData.Catalog.selectedCategory))
            GameData.Catalog.SetSourcePage(GameData.Pages.previousPage is var last && ScenePages.CoversCity(last) ? CityPages.Main
                : last);
        SetCategory(GameData.Catalog.selectedCategory ?? buttonsCategories[0].GetCategory());
    }

    public void RestoreSelection(int pageIndex) => catalogGrid.GoTo(pageIndex);

    /// <summary>Updates the open album after the player has found an item, for example in a mystery box. The album's current page stays open.</summary>
    void UpdateAfterNewItem()
    {
        if (GameData.Catalog.selectedCategory is not { } category || GameData.Catalog.GetTotalAmount() == currentAmount)
            return;

        var pageIndex = catalogGrid.pageIndex;
        CreateCategoryMenu();
        SetCategory(category);
        catalogGrid.GoTo(pageIndex);
        milestonesMenu.UpdateProgress();
    }

    void SetInteractable(bool isInteractable) => (interactableCanvas.IsInteractable, interactableCanvas.CatchesTouches) = (isInteractable, isInteractable);

    void CreateCategoryMenu()
    {
        buttonsCategories.ForEach(static button => button.Object.Destroy());
        buttonsCategories.Clear();
        currentAmount = 0;
        totalAmount = 0;
        foreach (var category in GameData.Items.GetCategories())
        {
            var foundCount = GameData.Catalog.GetAmountCategoryItem(category);
            var itemCount = GameData.Items.GetAmountCategoryItem(category);
            var button = categoryBtPrefab.Take(contentCategoriesBt);
            button.SetCategory(category, SetCategory, foundCount, itemCount);
            buttonsCategories.Add(button);
            currentAmount += foundCount;
            totalAmount += itemCount;
        }

        CheckMilestones();
        UpdateCategoryNotification();
    }

    /// <summary>Shows the items of one category of the album.</summary>
    public void SetCategory(string category)
    {
        GameData.Catalog.SetSelectedCategory(category);
        categoryMenuView.FillMenu(category);
        buttonsCategories.ForEach(button => button.UpdateSelectedState(category));
        UpdateCategoryNotification();
        GenerateCells(category);
    }

    void GenerateCells(string category) => catalogGrid.Initialize(
    [
        .. GameData.Items.items.Where(item => !item.Data.excludeFromCatalog && (category.Length == 0 || item.Data.category == category))
            .OrderBy(static item => item.Data.rarity).ThenBy(static item => item.Data.price)
            .Select(item => new CatalogItemData(item, GameData.Catalog.GetCatalogSaveDataByItemConfigId(item.Data.id), OpenItemInfoView)),
    ]);

    public void OpenItemInfoView(CatalogItemData catalogItemData)
    {
        clicksOnItems++;
        var item = GameData.Items.CreateRuntimeItemById(catalogItemData.itemConfig.Data.id);

        // reads the entry anew, because a mystery box may have unlocked another story since the album was opened
        var entry = GameData.Catalog.GetCatalogSaveDataByItemConfigId(item.itemConfigId);
        item.acquisitionDate = entry?.addedDate ?? default;
        itemFullView.FillView(item, useFullPrice: true, hideItem: entry is null, catalogSaveData: entry);
        if (entry is null)
            itemFullView.itemInfoView.txtName?.Content = StringTables.Get(TextTables.Catalog, "unknown_find");
    }

    public void OpenMilestonesMenu() => milestonesMenu.FillView();

    // --- reward boxes

    void CheckMilestones()
    {
        var current = Settings.GetCurrentMilestone(currentAmount, GameData.Catalog.collectedMilestones);
        var next = Settings.GetNextMilestone(current);
        nextMilestoneCompletedText.SetActive(next is not null);
        rewardToCollectImage.Object.SetActive(next is not null);
        totalItemsCompletedViewText.SetActive(next is null);
        var collectableBoxes = Settings.GetAmountUncollectedMilestones(currentAmount, GameData.Catalog.collectedMilestones);
        amountBoxesToCollect.Content = $"{collectableBoxes}";
        amountBoxesToCollect.Object.Parent!.SetActive(collectableBoxes > 0);
        if (next is null)
        {
            ShowCompletion(currentAmount, 0, totalAmount);
            return;
        }

        rewardToCollectImage.Picture = CatalogBoxPictures.GetBoxPicture(next);
        ShowCompletion(Math.Clamp(currentAmount, current?.collectedAmount ?? 0, next.collectedAmount), current?.collectedAmount ?? 0, next.collectedAmount);
    }

    void ShowCompletion(int amount, int from, int to)
    {
        fillBarImage.SetTargetFillValue(to == from ? 0 : Math.Clamp((float)(amount - from) / (to - from), 0, 1));
        textCompletedCategory.Content = TextFormat.FillPlaceholders(StringTables.Get(TextTables.Common, COMPLETED_KEY), amount, to);
    }

    // --- what is new

    void UpdateCategoryNotification() => buttonsCategories.ForEach(CheckButtonCategoryNotification);

    static void CheckButtonCategoryNotification(ButtonCategory button)
    {
        var category = button.GetCategory();
        // reads the list of seen items only once, because the search below compares hundreds of items with it
        var seen = PlayerPrefs.GetObject<List<string>>(ADVISE_NEW_CATALOG_ITEM_KEY, []);
        button.ResetNotify();
        if (GameData.Catalog.GetAmountCategoryItem(category) == GameData.Items.GetAmountCategoryItem(category))
            button.ShowCompleted();
        else if (Array.Exists(GameData.Catalog.catalogSaveData ?? [],
            entry => entry.itemConfig is { Data: { excludeFromCatalog: false } kind } && kind.category == category
                && !seen.Contains(entry.itemConfigId)))
            button.ShowNotify();
    }

    /// <summary>Marks all items in the album as seen, which removes their badges.</summary>
    public static void MarkAllItemsSeen() => PlayerPrefs.SetObject(ADVISE_NEW_CATALOG_ITEM_KEY, GameData.Catalog.catalogSaveDataDictionary.Keys.ToList());

    public void Close()
    {
        MarkAllItemsSeen();
        Send(new OnCatalogExit(clicksOnItems));
        Send(new TriggerChangePage(GameData.Catalog.sourcePage));
        itemFullView.Close();
    }

    public void OnExitPage()
    {
        GameData.Catalog.ResetSelectedCategory();
        // closes the open card and the list of reward boxes, because the page may have been left without a call of Close
        itemFullView.Close();
        milestonesMenu.CloseMenu();
    }
}
