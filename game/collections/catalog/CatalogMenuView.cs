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

    /// <summary>Value of <see cref="CheckMark"/>.</summary>
    public SceneObject totalItemsCompletedViewText = null!;

    /// <summary>Value of <see cref="NextBox"/>.</summary>
    public SceneObject nextMilestoneCompletedText = null!;
    public Image rewardToCollectImage = null!;

    /// <summary>Shows how many reward boxes the player can collect. Hidden while this number is 0.</summary>
    public Text amountBoxesToCollect = null!;

    readonly Listeners listeners = new();
    readonly List<ButtonCategory> buttonsCategories = [];
    int clicksOnItems;

    /// <summary>How many items of the album the player has found, and how many there are.</summary>
    int currentAmount, totalAmount;

    /// <summary>The number of the album's open page. The selected category needs no restoring, because it is stored outside this view.</summary>
    public int? SelectionIndex
    {
        get
        {
            var isPageOpen = GameData.Catalog.selectedCategory is not null && catalogGrid.pageIndex > 0;
            return isPageOpen ? catalogGrid.pageIndex : null;
        }
    }

    /// <summary>The object with the picture of the next reward box.</summary>
    SceneObject NextBox { get => nextMilestoneCompletedText; set => nextMilestoneCompletedText = value; }

    /// <summary>The check mark that replaces the picture of the next reward box once all boxes are collected.</summary>
    SceneObject CheckMark { get => totalItemsCompletedViewText; set => totalItemsCompletedViewText = value; }

    static SettingsCatalogData Settings => GameData.Get<SettingsCatalogScriptable>().Data;

    protected override void OnCreated() => listeners
        .Add<TriggerCategoryCheckNotifications>(CheckCategoryNotification)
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

        // a category is still selected if the page was only rebuilt, for example in another language
        var isNewlyOpened = string.IsNullOrEmpty(GameData.Catalog.selectedCategory);
        if (isNewlyOpened)
            StoreSourcePage();
        SetCategory(GameData.Catalog.selectedCategory ?? buttonsCategories[0].GetCategory());
    }

    /// <summary>Stores the page to which the player returns from the album: the previous one, or the city's main page if the previous one covered the
    /// city.</summary>
    static void StoreSourcePage()
    {
        var previousPage = GameData.Pages.previousPage;
        GameData.Catalog.SetSourcePage(ScenePages.CoversCity(previousPage) ? CityPages.Main : previousPage);
    }

    public void RestoreSelection(int pageIndex) => catalogGrid.GoTo(pageIndex);

    /// <summary>Updates the open album after the player has found an item, for example in a mystery box. The album's current page stays open.</summary>
    void UpdateAfterNewItem()
    {
        var hasNewItem = GameData.Catalog.GetTotalAmount() != currentAmount;
        if (!hasNewItem)
            return;
        if (GameData.Catalog.selectedCategory is not { } openCategory)
            return;

        var openPage = catalogGrid.pageIndex;
        CreateCategoryMenu();

        // SetCategory opens the category's first page
        SetCategory(openCategory);
        catalogGrid.GoTo(openPage);
        milestonesMenu.UpdateProgress();
    }

    void SetInteractable(bool isInteractable)
    {
        interactableCanvas.IsInteractable = isInteractable;
        interactableCanvas.CatchesTouches = isInteractable;
    }

    /// <summary>Creates a button for each category, and counts the items of all categories.</summary>
    void CreateCategoryMenu()
    {
        buttonsCategories.ForEach(static button => button.Object.Destroy());
        buttonsCategories.Clear();
        currentAmount = 0;
        totalAmount = 0;

        foreach (var category in GameData.Items.GetCategories())
        {
            var foundInCategory = GameData.Catalog.GetAmountCategoryItem(category);
            var totalInCategory = GameData.Items.GetAmountCategoryItem(category);

            var button = categoryBtPrefab.Take(contentCategoriesBt);
            button.SetCategory(category, SetCategory, foundInCategory, totalInCategory);
            buttonsCategories.Add(button);

            currentAmount += foundInCategory;
            totalAmount += totalInCategory;
        }

        UpdateNextBoxButton();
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

    /// <summary>Shows the items of a category, sorted by rarity and then by price. An empty text stands for all categories.</summary>
    void GenerateCells(string category)
    {
        var showsAllCategories = category.Length == 0;
        var items = GameData.Items.items
            .Where(item => !item.Data.excludeFromCatalog && (showsAllCategories || item.Data.category == category))
            .OrderBy(static item => item.Data.rarity).ThenBy(static item => item.Data.price);
        catalogGrid.Initialize([.. items.Select(CreateCellData)]);
    }

    CatalogItemData CreateCellData(SettingsItemScriptable item) =>
        new(item, GameData.Catalog.GetCatalogSaveDataByItemConfigId(item.Data.id), OpenItemInfoView);

    /// <summary>Opens the large card of an item. If the player has never found the item, the card shows only its outline.</summary>
    public void OpenItemInfoView(CatalogItemData catalogItemData)
    {
        clicksOnItems++;
        var item = GameData.Items.CreateRuntimeItemById(catalogItemData.itemConfig.Data.id);

        // reads the entry anew, because a mystery box may have unlocked another story since the album was opened
        var entry = GameData.Catalog.GetCatalogSaveDataByItemConfigId(item.itemConfigId);
        var isFound = entry is not null;

        item.acquisitionDate = entry?.addedDate ?? default;
        itemFullView.FillView(item, useFullPrice: true, hideItem: !isFound, catalogSaveData: entry);

        // the album has its own text in place of an unknown item's name
        if (!isFound)
            itemFullView.itemInfoView.txtName?.Content = StringTables.Get(TextTables.Catalog, "unknown_find");
    }

    public void OpenMilestonesMenu() => milestonesMenu.FillView();

    // --- reward boxes

    void CheckMilestones() => UpdateNextBoxButton();

    /// <summary>Updates the button of the reward boxes: the number of boxes that can be collected, and the progress to the next box.</summary>
    void UpdateNextBoxButton()
    {
        ShowCollectableBoxes(Settings.GetAmountUncollectedMilestones(currentAmount, GameData.Catalog.collectedMilestones));

        // each milestone gives a box
        var (lastCollected, next) = FindLastAndNextMilestone();
        ShowPictureOfNextBox(next);
        if (next is null)
        {
            // all boxes are collected, so the bar shows the progress of the whole album
            ShowCompletion(currentAmount, from: 0, to: totalAmount);
            return;
        }

        // the bar stays full until the player has collected the next box
        var previousGoal = lastCollected?.collectedAmount ?? 0;
        var nextGoal = next.collectedAmount;
        var shownAmount = Math.Clamp(currentAmount, previousGoal, nextGoal);
        ShowCompletion(shownAmount, from: previousGoal, to: nextGoal);
    }

    /// <summary>Returns the last milestone whose box the player has collected, and the one after it. Each is null if there is none.</summary>
    (CatalogMilestoneData? LastCollected, CatalogMilestoneData? Next) FindLastAndNextMilestone()
    {
        var lastCollected = Settings.GetCurrentMilestone(currentAmount, GameData.Catalog.collectedMilestones);
        return (lastCollected, Settings.GetNextMilestone(lastCollected));
    }

    /// <summary>Shows the reward box of the next milestone, or a check mark if there is none.</summary>
    void ShowPictureOfNextBox(CatalogMilestoneData? next)
    {
        var hasNextBox = next is not null;
        NextBox.SetActive(hasNextBox);
        CheckMark.SetActive(!hasNextBox);
        if (next is not null)
            rewardToCollectImage.Picture = CatalogBoxPictures.GetBoxPicture(next);
    }

    void ShowCollectableBoxes(int boxCount)
    {
        var badge = amountBoxesToCollect.Object.Parent!;
        amountBoxesToCollect.Content = $"{boxCount}";
        badge.SetActive(boxCount > 0);
    }

    /// <summary>Fills the bar, which is empty at the amount <paramref name="from"/> and full at the amount <paramref name="to"/>.</summary>
    void ShowCompletion(int amount, int from, int to)
    {
        var progress = to == from ? 0 : Math.Clamp((float)(amount - from) / (to - from), 0, 1);
        fillBarImage.SetTargetFillValue(progress);
        textCompletedCategory.Content = TextFormat.FillPlaceholders(StringTables.Get(TextTables.Common, COMPLETED_KEY), amount, to);
    }

    // --- what is new

    void UpdateCategoryNotification() => buttonsCategories.ForEach(CheckButtonCategoryNotification);

    void CheckCategoryNotification(TriggerCategoryCheckNotifications check)
    {
        var button = buttonsCategories.Find(button => button.GetCategory() == check.category);
        if (button is not null)
            UpdateBadge(button);
    }

    static void CheckButtonCategoryNotification(ButtonCategory button) => UpdateBadge(button);

    /// <summary>Marks a category's button if the category is complete, or if it has items that the player hasn't looked at yet.</summary>
    static void UpdateBadge(ButtonCategory button)
    {
        button.ResetNotify();
        var category = button.GetCategory();
        var isComplete = GameData.Catalog.GetAmountCategoryItem(category) == GameData.Items.GetAmountCategoryItem(category);
        if (isComplete)
        {
            button.ShowCompleted();
            return;
        }

        var seenItemIds = PlayerPrefs.GetObject<List<string>>(ADVISE_NEW_CATALOG_ITEM_KEY, []);
        var hasNewItem = Array.Exists(GameData.Catalog.catalogSaveData ?? [], IsNewItemOfCategory);
        if (hasNewItem)
            button.ShowNotify();

        bool IsNewItemOfCategory(CatalogSaveData entry)
        {
            var item = entry.itemConfig?.Data;
            return item?.category == category && !item.excludeFromCatalog && !seenItemIds.Contains(entry.itemConfigId);
        }
    }

    /// <summary>Marks all items in the album as seen, which removes their badges.</summary>
    public static void MarkAllItemsAsSeen() => PlayerPrefs.SetObject(ADVISE_NEW_CATALOG_ITEM_KEY, GameData.Catalog.catalogSaveDataDictionary.Keys.ToList());

    /// <summary>Returns to the page from which the player has opened the album.</summary>
    public void Close()
    {
        MarkAllItemsAsSeen();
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
