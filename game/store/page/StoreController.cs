namespace Vantor.UI;

/// <summary>The store's page: a passage of small shops, one for each group of products.</summary>
public sealed partial class StoreController : BaseStoreController
{
    const string SEEN_PRODUCTS_KEY = "SEEN_STORE_PRODUCTS";
    const float ScrollSeconds = 0.35f;
    const int FramesBetweenChecks = 15;
    const float FadeSeconds = 0.3f;

    public ScrollView scrollView = null!;
    public TabGroup tabsGroup = null!;
    public Text accountText = null!;
    public UIPage page = null!;
    public SceneObject storeWindow = null!;
    public CanvasGroup fadeOverlay = null!;

    /// <summary>Background of the tabs, which takes the colour of a promotion.</summary>
    public BoxGraphic tabBarBackground = null!;
    public TimerUI promoTimer = null!;
    public List<UIBaseTopHudEntry> balanceDisplays = [];

    readonly List<StoreGroup> spawnedStoreGroups = [];
    readonly Listeners listeners = new();
    StoreVisual? currentStoreVisual;
    StoreGroup? currentGroup;
    ProductCard? boughtProductCard;
    bool isBuilt;

    /// <summary>Raised when the store is closed or a new product appears, because the store's button in the city must be updated then.</summary>
    public static event Action? OnNewsChanged
    {
        add => World.Current.GetSingleton<StoreNewsNotifier>().NewsChanged += value;
        remove => World.Current.GetSingleton<StoreNewsNotifier>().NewsChanged -= value;
    }

    static IEnumerable<string> AvailableProductIds => GameData.StoreSettings.storeData
        .GetAvailableProducts(StoreCustomer.Current).Select(static product => product.gameProductId);

    /// <summary>True if products have appeared since the player last closed the store.</summary>
    public static bool HasNewProduct =>
        PlayerPrefs.GetObject<List<string>>(SEEN_PRODUCTS_KEY, []) is { Count: > 0 } seen && AvailableProductIds.Except(seen).Any();

    static void SendNewsChanged() => World.Current.GetSingleton<StoreNewsNotifier>().NotifyNewsChanged();

    protected override void OnCreated() => listeners.Add<OnIAPInitializationSuccessful>(_ => ShowAccount()).Add<OnPaymentAccountChanged>(_ => ShowAccount());

    protected override void OnDestroyed()
    {
        listeners.RemoveAll();
        // makes the city visible again if the game is reloaded while the store is open
        World.Cameras.SetScreenCovered(this, false);
        base.OnDestroyed();
    }

    void OnOpenStore()
    {
        // the store stays visible below popups that open over it
        page.showOn = [.. StorePopupLayer.GetPopupNames(World)];
        Object.SetAsFirstSibling();
        storeWindow.SetActive(true);

        // fades only a plain rectangle, because fading the whole page would render it again in each frame
        World.Tweens.Kill(fadeOverlay);
        fadeOverlay.Object.SetActive(true);
        fadeOverlay.TweenValue(static () => 1f, 0, alpha => fadeOverlay.Alpha = alpha, FadeSeconds, unscaled: true).OnEnd =
            () => fadeOverlay.Object.SetActive(false);

        // stops rendering the city, which the store covers completely
        World.Cameras.SetScreenCovered(this);
        balanceDisplays.ForEach(static balance => balance.CheckUpdateUpdatable(false));
        ShowAccount();
        currentStoreVisual ??= storeData.storeVisual.Find(static visual => visual.storeId == StoreSettings.Stores.MAIN_STORE);
        ShowPromotion();
        if (!isBuilt)
        {
            isBuilt = true;
            if (currentStoreVisual is null)
                Log.Error($"Not found store. Store Type: {StoreSettings.Stores.MAIN_STORE}.");
            else
                StartRoutine(SpawnStore(currentStoreVisual));
            return;
        }

        spawnedStoreGroups.ForEach(static group => group.RefreshGroup());
        GoToStoreSession(Opener.StoreSectionToShow);
    }

    void ShowPromotion()
    {
        if (currentStoreVisual?.promotion is not { } promotion || !promotion.IsAvailable(GameTimeController.GetServerCurrentTime()))
        {
            HidePromotion();
            return;
        }

        promoTimer.Object.SetActive(true);
        promoTimer.SetTimer(promotion.endDate, HidePromotion);
        var (above, below) = ProductCard.GradientsByColourName[promotion.color];
        tabBarBackground.Style = tabBarStyle with { FillColour = above, GradientBottomColour = below };
    }

    void HidePromotion()
    {
        promoTimer.Object.SetActive(false);
        tabBarBackground.Style = tabBarStyle;
    }

    StoreOpener Opener => World.Scenes.Find<StoreOpener>()!;

    void ShowAccount()
    {
        accountText.Content = IAPController.Instance.AccountBalanceText;
        accountText.Object.Parent!.SetActive(accountText.Content.Length > 0);
    }

    void OnCloseStore()
    {
        page.showOn = [StorePageNames.Store];
        storeWindow.SetActive(false);
        World.Cameras.SetScreenCovered(this, false);
        spawnedStoreGroups.ForEach(static group => group.Close());
        PlayerPrefs.SetObject<List<string>>(SEEN_PRODUCTS_KEY, [.. AvailableProductIds]);
        SendNewsChanged();
        Opener.OnStoreClosed();

        // updates the player's balances on the city's page
        Send(new TriggerUpdateAllUpdatableValueEvent());
    }

    /// <summary>Builds one shop in each frame, so that the page opens without a delay.</summary>
    IEnumerator SpawnStore(StoreVisual visual)
    {
        visual.AddProductsToGroup(storeData.GetProductsToAddToGroupUsingShowByDate(StoreCustomer.Current.Now));
        foreach (var groupVisuals in visual.groups)
        {
            if (storeData.GetGroupByID(groupVisuals.groupId) is not { enabled: true } data)
                continue;
            AddShop(data, groupVisuals);

            // continues only while the store's page is visible, because the components of a new shop aren't initialised on a hidden page
            do
                yield return null;
            while (!storeWindow.IsActiveSelf);
        }

        GoToStoreSession(Opener.StoreSectionToShow);
    }

    void AddShop(GroupData data, GroupVisualData groupVisuals)
    {
        (ProductData Product, ProductVisualData Visuals)[] products =
            [.. groupVisuals.products.Select(visuals => (storeData.GetProductByID(visuals.gameProductId)!, visuals))
                .Where(static entry => entry.Item1 is { enabled: true })];
        if (products.Length == 0)
            return;

        var group = StoreGroup.Build(scrollView.Content.Object, data, groupVisuals, Store.RegisterGroupAvailability(data));

        // the width of the cards depends on how many are visible at the same time
        var width = StoreGroup.GetCardWidth(Math.Clamp(CountVisibleProducts(products), 2, 4));
        var ranks = new Dictionary<string, int>();
        foreach (var (product, visuals) in products)
        {
            var rewardType = product.rewards is [{ rewardSubType: { } subType }] ? subType : product.gameProductId;
            var rank = ranks[rewardType] = ranks.GetValueOrDefault(rewardType, -1) + 1;

            // a bundle with more than three rewards needs a larger card
            group.AddCard(product, visuals, width, product.rewards.Count > 3 ? 2 : rank % 3, Store.RegisterProductAvailability(product), card =>
            {
                boughtProductCard = card;
                OnPressBuyProduct(card.ProductData);
            });
        }
        spawnedStoreGroups.Add(group);
        group.OnNewProductAvailable += SendNewsChanged;
        var tab = tabsGroup.CreateTab(data.groupId);
        tab.Object.SetSize(TabWidth, Theme.MinTouchSize, grow: 1);
        tab.SetTabState(Tab.TabState.DESELECTED, force: true);
        tab.SetTabText(StringTables.Get(TextTables.Store, StoreGroup.GetTitleKey(groupVisuals)));
        AddTabTags(tab);
        group.Tab = tab;
        group.UpdateAvailability();
    }

    /// <summary>Returns how many products can be visible at the same time. Products with the same title and currency replace each other.</summary>
    static int CountVisibleProducts((ProductData Product, ProductVisualData Visuals)[] products) =>
        products.GroupBy(static entry => (entry.Product.titleLocalizationKey, entry.Product.productCostType)).Count();

    public void GoToStoreSession(string session)
    {
        if (session.Length == 0)
            return;
        // finds the group by its id, or by the name of the currency that it sells
        if (spawnedStoreGroups.Find(group => group.IsOpen
            && (group.GroupData.groupId == session || group.GroupData.groupId == session + "Group")) is not { } group)
            return;

        tabsGroup.SetSelectedTab(group.GroupData.groupId, false);
        World.Ui.UpdateLayouts();
        ScrollToGroup(group);
    }

    void ScrollToGroup(StoreGroup group)
    {
        var viewWidth = scrollView.Rect.Width;
        var contentWidth = scrollView.Content.Width;
        var groupCentre = group.Rect.WorldBounds.Centre.X - scrollView.Content.WorldBounds.Min.X;
        var offset = Math.Clamp(groupCentre / MathF.Max(0.001f, Object.WorldScale.X) - viewWidth / 2, 0, MathF.Max(0, contentWidth - viewWidth));

        // blocks taps while the page scrolls, so that the player doesn't tap a moving product by accident
        if (MathF.Abs(offset - scrollView.ScrollOffset.X) > 1)
            TapShield.CoverArea(new(scrollView.Rect.WorldBounds.Min with { Y = tabBarBackground.Rect.WorldBounds.Max.Y },
                scrollView.Rect.WorldBounds.Max with { Y = balanceDisplays[0].Rect.WorldBounds.Min.Y }), ScrollSeconds);
        scrollView.TweenValue(() => scrollView.ScrollOffset.X, offset, x => scrollView.ScrollOffset = new(x, 0), ScrollSeconds, Ease.QuadInOut, unscaled: true);
    }

    void OnTabSelected(Tab tab)
    {
        if (spawnedStoreGroups.Find(group => group.Tab == tab) is not { } group || group == currentGroup)
            return;

        HelperCore.TriggerAudio(AudioList.STORE_DOOR_BELL);
        World.Ui.UpdateLayouts();
        ScrollToGroup(group);
    }

    protected override void OnStep()
    {
        if (!page.isPageEnabled || spawnedStoreGroups.Count == 0)
            return;

        // checks one shop in each frame, so that each is checked several times a second
        var groupIndex = (int)(World.Time.StepCount % FramesBetweenChecks);
        if (groupIndex < spawnedStoreGroups.Count)
        {
            spawnedStoreGroups[groupIndex].UpdateAvailability();
            spawnedStoreGroups[groupIndex].UpdateTabNotifications();
        }

        UpdateCurrentGroup();
    }

    /// <summary>Finds the shop in the middle of the screen, makes its shopkeeper look up, and selects the shop's tab.</summary>
    void UpdateCurrentGroup()
    {
        var viewCentre = scrollView.Rect.WorldBounds.Centre.X;
        var smallestDistance = float.MaxValue;
        var nearest = currentGroup;
        foreach (var group in spawnedStoreGroups)
            if (group.IsOpen && MathF.Abs(group.Rect.WorldBounds.Centre.X - viewCentre) is var distance && distance < smallestDistance)
            {
                smallestDistance = distance;
                nearest = group;
            }

        if (nearest == currentGroup || nearest is null)
            return;

        if (currentGroup is not null)
            HelperCore.TriggerAudio(AudioList.STORE_STEPS);
        currentGroup?.SetInCentre(isInCentre: false);
        currentGroup = nearest;
        currentGroup.SetInCentre(isInCentre: true);
        if (currentGroup.Tab is { } tab)
            tabsGroup.SetSelectedTab(tab, false);
    }

    protected override async Task PostPurchaseProcess(ProductData productBought, StoreProduct? nativeProduct)
    {
        ShowAccount();
        if (nativeProduct is not null && !productBought.HasMysteryBox)
            await PurchasePopups.ShowSuccess(productBought);
        else
            HelperCore.TriggerAudio(AudioList.STORE_TILL);
        if (boughtProductCard is { IsDestroyed: false } card && card.ProductData == productBought)
            card.PlayBoughtAnimation();
        spawnedStoreGroups.Find(group => group.cards.Exists(productCard => productCard.ProductData == productBought))?.LetShopkeeperSmile();
        ShowAccount();
    }

    sealed class StoreNewsNotifier
    {
        public event Action? NewsChanged;

        public void NotifyNewsChanged() => NewsChanged?.Invoke();
    }
}
