namespace Vantor.UI;

/// <summary>The store's page: a passage of small shops, one for each group of products.</summary>
public sealed partial class StoreController : BaseStoreController
{
    const string SEEN_PRODUCTS_KEY = "SEEN_STORE_PRODUCTS";

    /// <summary>How fast the store scrolls to a shop, in units per second, and the limits for the duration.</summary>
    const float ScrollSpeed = 3000, MinScrollSeconds = 0.4f, MaxScrollSeconds = 1;

    /// <summary>Seconds in which the store appears over the page that was open before, and in which it disappears again.</summary>
    const float MoveSeconds = 0.32f;

    /// <summary>Seconds in which the header appears at the end of this movement, and in which it disappears when the store begins to close.</summary>
    const float HeaderFadeSeconds = 0.1f;

    /// <summary>After this number of frames, the availability of the same shop is checked again.</summary>
    const int FramesBetweenChecks = 15;

    public ScrollView scrollView = null!;
    public TabGroup tabsGroup = null!;
    public Text accountText = null!;
    CanvasGroupTransition accountFade = null!;
    BalanceChangeToasts? balanceToasts;
    public UIPage page = null!;
    public SceneObject storeWindow = null!;

    /// <summary>Both belong to <see cref="storeWindow"/>.</summary>
    CanvasGroup windowGroup = null!;
    CachedUiLayer windowLayer = null!;

    /// <summary>The row with the balances, in front of <see cref="storeWindow"/>.</summary>
    CanvasGroup headerGroup = null!;

    /// <summary>How much of the store has moved into the screen: from 0, when it is below the screen, to 1.</summary>
    float visiblePart;

    /// <summary>The size of the window to which the shops were fitted last.</summary>
    Vector2 fittedWindowSize;

    /// <summary>Background of the tabs, which takes the colour of a promotion.</summary>
    public BoxGraphic tabBarBackground = null!;
    public TimerUI promoTimer = null!;
    public List<UIBaseTopHudEntry> balanceDisplays = [];

    readonly List<StoreGroup> spawnedStoreGroups = [];
    readonly Listeners listeners = new();
    StoreVisual? currentStoreVisual;

    /// <summary>The shop in the middle of the screen.</summary>
    StoreGroup? currentGroup;

    /// <summary>The last movement to a shop whose tab was selected.</summary>
    Tween? movementToShop;

    /// <summary>The card whose buy button the player pressed last.</summary>
    ProductCard? boughtProductCard;
    bool isBuildStarted, isBuilt;

    /// <summary>Raised when the store is closed or a new product appears, because the store's button in the city must be updated then.</summary>
    public static event Action? OnNewsChanged
    {
        add => World.Current.GetSingleton<StoreNewsNotifier>().NewsChanged += value;
        remove => World.Current.GetSingleton<StoreNewsNotifier>().NewsChanged -= value;
    }

    static IEnumerable<string> AvailableProductIds => GameData.StoreSettings.storeData
        .GetAvailableProducts(StoreCustomer.Current).Select(static product => product.gameProductId);

    /// <summary>True if products have appeared since the player last closed the store.</summary>
    public static bool HasNewProduct
    {
        get
        {
            var seenProductIds = PlayerPrefs.GetObject<List<string>>(SEEN_PRODUCTS_KEY, []);
            var hasVisitedStore = seenProductIds is { Count: > 0 };
            return hasVisitedStore && AvailableProductIds.Except(seenProductIds).Any();
        }
    }

    static void NotifyCityButton() => World.Current.GetSingleton<StoreNewsNotifier>().NotifyNewsChanged();

    StoreOpener Opener => World.Scenes.Find<StoreOpener>()!;

    bool IsMovingToShop => movementToShop is { IsDone: false };

    protected override void OnCreated()
    {
        listeners.Add<OnIAPInitializationSuccessful>(_ => ShowAccount());
        listeners.Add<OnPaymentAccountChanged>(_ => ShowAccount());
    }

    protected override void OnDestroyed()
    {
        listeners.RemoveAll();
        // makes the city visible again if the game is reloaded while the store is open
        World.Cameras.SetScreenCovered(this, isCovered: false);
        base.OnDestroyed();
    }

    /// <summary>Shows the store, and scrolls to the requested shop. Builds the shops when the player opens the store for the first time.</summary>
    void OnOpenStore()
    {
        ShowWindow();
        balanceDisplays.ForEach(static balance => balance.ShowCurrentAmount(doFeedback: false));
        ShowAccount();
        currentStoreVisual ??= storeData.storeVisual.Find(static visual => visual.storeId == StoreSettings.Stores.MAIN_STORE);
        ShowPromotion();

        if (!isBuildStarted)
        {
            BuildStore();
            return;
        }

        // if the player has left before all shops were built, the store appears when they are complete
        if (!isBuilt)
            return;

        spawnedStoreGroups.ForEach(static group => group.RefreshGroup());
        ShowRequestedShop();
    }

    /// <summary>Scrolls to the requested shop, and then shows the store.</summary>
    void ShowRequestedShop()
    {
        ScrollToSection(Opener.StoreSectionToShow);

        // the shopkeeper already speaks when the store appears
        UpdateCurrentGroup();
        currentGroup?.speechBalloon.SkipAnimation();
        MoveWindow(showsStore: true);
    }

    void ShowWindow()
    {
        // the page is visible while one of these is open, so the store stays visible behind its popups
        var storeAndItsPopups = StorePopupLayer.GetPopupNames(World);
        page.showOn = [.. storeAndItsPopups];

        Object.SetAsFirstSibling();

        // the store may still be closing, and would then hide its window
        World.Tweens.Kill(windowGroup);
        storeWindow.SetActive(true);
        headerGroup.Object.SetActive(true);
        FitShopsToWindow();
    }

    void HideWindow()
    {
        // while the store is closed, it must not appear behind other popups
        page.showOn = [StorePageNames.Store];
        MoveWindow(showsStore: false);
    }

    /// <summary>Moves the store up in front of the page that was open before, or down again. Its buttons react only when it has arrived, because the player may
    /// still be tapping that page.</summary>
    void MoveWindow(bool showsStore)
    {
        World.Tweens.Kill(windowGroup);
        windowGroup.CatchesTouches = showsStore;
        windowGroup.IsInteractable = false;

        // the city must be drawn, because the moving store doesn't cover it completely
        World.Cameras.SetScreenCovered(this, isCovered: false);

        var ease = showsStore ? Ease.QuadOut : Ease.QuadIn;
        var movement = windowGroup.TweenValue(() => visiblePart, to: showsStore ? 1 : 0, SetVisiblePart, MoveSeconds, ease, unscaled: true);
        movement.OnEnd = () => EndMovement(showsStore);
        FadeHeader(showsStore);
    }

    /// <summary>Shows the header when the store has almost covered the balances of the city, or hides it before they appear again.</summary>
    void FadeHeader(bool showsStore)
    {
        World.Tweens.Kill(headerGroup);
        headerGroup.CatchesTouches = showsStore;
        headerGroup.IsInteractable = false;

        var delay = showsStore ? MoveSeconds - HeaderFadeSeconds : 0;
        headerGroup.TweenValue(() => headerGroup.Alpha, to: showsStore ? 1 : 0, alpha => headerGroup.Alpha = alpha, HeaderFadeSeconds, Ease.Linear, delay,
            unscaled: true);
    }

    /// <summary>Called in each frame of the store's movement. When it opens, the first frame only paints it, and the others move the painted picture.</summary>
    /// <param name="part">How much of the store is inside the screen, from 0 to 1.</param>
    void SetVisiblePart(float part)
    {
        visiblePart = part;

        // a closed store is completely transparent. PaintForMovement changes this, so it's called only once
        var isStillClosed = windowGroup.Alpha == 0;
        if (isStillClosed)
        {
            PaintForMovement();
            return;
        }

        windowLayer.KeepsLastPicture = true;
        windowGroup.Alpha = 1;
        var distanceBelowScreen = (1 - part) * storeWindow.Rect!.Size.Y;
        storeWindow.Rect.AnchoredPosition = new(0, -distanceBelowScreen);
    }

    /// <summary>Paints the whole store while the player can't see it yet. This takes long, so the following frames only move the picture.</summary>
    void PaintForMovement()
    {
        const float almostTransparent = 0.005f;
        windowLayer.KeepsLastPicture = false;
        windowGroup.Alpha = almostTransparent;

        // only what is on the screen is painted, so the store must be in its final place
        storeWindow.Rect!.AnchoredPosition = Vector2.Zero;
    }

    void EndMovement(bool showsStore)
    {
        windowLayer.KeepsLastPicture = false;
        windowGroup.Alpha = showsStore ? 1 : 0;
        windowGroup.IsInteractable = showsStore;
        headerGroup.IsInteractable = showsStore;
        storeWindow.SetActive(showsStore);
        headerGroup.Object.SetActive(showsStore);

        // the city isn't drawn while the store covers it completely
        World.Cameras.SetScreenCovered(this, isCovered: showsStore);
    }

    /// <summary>Enlarges the shops in a tall window, until a single one is as wide as the window.</summary>
    void FitShopsToWindow()
    {
        var windowSize = storeWindow.Rect!.Size;
        if (windowSize == fittedWindowSize)
            return;

        fittedWindowSize = windowSize;
        var scaleToFillHeight = windowSize.Y / Canvas.ReferenceSize.Y;
        var scaleToFillWidth = windowSize.X / StoreGroup.ShopWidthWithPillar;
        var scale = Math.Clamp(scaleToFillHeight, 1, MathF.Max(1, scaleToFillWidth));
        scrollView.Object.LocalScale = new(scale, scale, 1);

        // the scaled shops cover exactly the window. SizeDelta is the difference from the window's size
        var sizeBeforeScaling = windowSize / scale;
        scrollView.Rect.SizeDelta = sizeBeforeScaling - windowSize;
        spawnedStoreGroups.ForEach(ExtendShopInTallWindow);
    }

    /// <summary>Shows the additional roof and floor of a shop if the window is so tall that they are visible.</summary>
    void ExtendShopInTallWindow(StoreGroup group)
    {
        const float roundingTolerance = 1;
        var isWindowTall = scrollView.Rect.Height > Canvas.ReferenceSize.Y + roundingTolerance;
        group.extensions.SetActive(isWindowTall);
    }

    /// <summary>Starts to build the shops, when the player opens the store for the first time.</summary>
    void BuildStore()
    {
        isBuildStarted = true;
        if (currentStoreVisual is not null)
        {
            StartRoutine(SpawnStore(currentStoreVisual));
            return;
        }

        Log.Error($"Not found store. Store Type: {StoreSettings.Stores.MAIN_STORE}.");
        isBuilt = true;
        MoveWindow(showsStore: true);
    }

    /// <summary>Shows how long the store's promotion lasts, and gives the tabs its colour. Without a promotion, the tabs have their usual colour.</summary>
    void ShowPromotion()
    {
        var promotion = currentStoreVisual?.promotion;
        if (promotion is null || !promotion.IsAvailable(GameTimeController.GetServerCurrentTime()))
        {
            HidePromotion();
            return;
        }

        promoTimer.Object.SetActive(true);
        promoTimer.SetTimer(promotion.endDate, HidePromotion);
        var (topColour, bottomColour) = ProductCard.GradientsByColourName[promotion.color];
        tabBarBackground.Style = tabBarStyle with { FillColour = topColour, GradientBottomColour = bottomColour };
    }

    void HidePromotion()
    {
        promoTimer.Object.SetActive(false);
        tabBarBackground.Style = tabBarStyle;
    }

    /// <summary>Shows how much money the player has for payments, once this is known.</summary>
    void ShowAccount()
    {
        accountText.Content = IAPController.Instance.AccountBalanceText;
        accountText.Object.Parent!.SetActive(accountText.Content.Length > 0);
    }

    /// <summary>Hides the store, and informs the city's page about what has changed.</summary>
    void OnCloseStore()
    {
        HideWindow();

        // all products that are available now count as seen
        spawnedStoreGroups.ForEach(static group => group.Close());
        PlayerPrefs.SetObject<List<string>>(SEEN_PRODUCTS_KEY, [.. AvailableProductIds]);
        NotifyCityButton();
        Opener.OnStoreClosed();

        // updates the player's balances on the city's page
        Send(new TriggerUpdateAllUpdatableValueEvent());
    }

    /// <summary>Builds one shop in each frame, so that the game doesn't stop meanwhile. Then shows the store.</summary>
    IEnumerator SpawnStore(StoreVisual visual)
    {
        // some products are only sold between two dates
        var temporaryProducts = storeData.GetProductsToAddToGroupUsingShowByDate(StoreCustomer.Current.Now);
        visual.AddProductsToGroup(temporaryProducts);

        foreach (var groupVisuals in visual.groups)
        {
            var group = storeData.GetGroupByID(groupVisuals.groupId);
            if (group is not { enabled: true })
                continue;

            AddShop(group, groupVisuals);
            yield return null;

            // waits while the store is closed, because the components of a new shop aren't initialised on a hidden page
            while (!page.isPageEnabled)
                yield return null;
        }

        isBuilt = true;
        ShowRequestedShop();
    }

    /// <summary>Adds the shop for a group of products, and its tab. Adds nothing if all products of the group are switched off.</summary>
    void AddShop(GroupData groupData, GroupVisualData groupVisuals)
    {
        var products = FindEnabledProducts(groupVisuals.products);
        if (products.Count == 0)
            return;

        var group = StoreGroup.Build(scrollView.Content.Object, groupData, groupVisuals, Store.RegisterGroupAvailability(groupData));
        AddProductCards(group, products);
        spawnedStoreGroups.Add(group);
        group.OnNewProductAvailable += NotifyCityButton;
        group.Tab = CreateTab(groupVisuals);
        group.UpdateAvailability();
        ExtendShopInTallWindow(group);
    }

    /// <summary>Adds the cards of a shop's products. Larger packs of the same reward have larger cards.</summary>
    void AddProductCards(StoreGroup group, List<(ProductData Product, ProductVisualData Visuals)> products)
    {
        var cardsInRow = Math.Clamp(CountVisibleProducts(products), MinCardsInRow, MaxCardsInRow);
        var cardWidth = StoreGroup.GetCardWidth(cardsInRow);

        // the settings list the packs of each kind from the smallest to the largest
        var packCountByKind = new Dictionary<string, int>();
        foreach (var (product, visuals) in products)
        {
            var kind = GetPackKind(product);
            var smallerPackCount = packCountByKind.GetValueOrDefault(kind);
            packCountByKind[kind] = smallerPackCount + 1;

            var rank = GetCardRank(product, smallerPackCount);
            group.AddCard(product, visuals, cardWidth, rank, Store.RegisterProductAvailability(product), BuyProductOfCard);
        }
    }

    /// <summary>Returns how large the card of a product is: 0 for the smallest size.</summary>
    /// <param name="smallerPackCount">The number of smaller packs with the same reward.</param>
    static int GetCardRank(ProductData product, int smallerPackCount)
    {
        var needsLargeCard = product.rewards.Count > 3;
        if (needsLargeCard)
            return StoreGroup.LargestCardRank;

        // after the largest card, the sizes begin again with the smallest
        return smallerPackCount % (StoreGroup.LargestCardRank + 1);
    }

    /// <summary>Returns what a product with a single reward contains, such as a currency. Each other product is a kind of its own.</summary>
    static string GetPackKind(ProductData product)
    {
        if (product.rewards is [{ rewardSubType: { } rewardSubType }])
            return rewardSubType;

        return product.gameProductId;
    }

    void BuyProductOfCard(ProductCard card)
    {
        boughtProductCard = card;

        // the icons of the goods start at the picture, and not at the button with the price
        const float scale = 1.3f;
        Send(new TriggerNextRewardScreenPosition(card.PictureCentre, scale));
        OnPressBuyProduct(card.ProductData);
    }

    Tab CreateTab(GroupVisualData group)
    {
        var tab = tabsGroup.CreateTab(group.groupId);
        tab.Object.SetSize(TabWidth, Theme.MinTouchSize, grow: 1);
        tab.SetTabState(Tab.TabState.DESELECTED, force: true);
        tab.SetTabText(StringTables.Get(TextTables.Store, StoreGroup.GetTitleKey(group)));
        AddTabTags(tab);
        return tab;
    }

    /// <summary>Returns how many products can be visible at the same time. Products with the same title and currency replace each other.</summary>
    static int CountVisibleProducts(List<(ProductData Product, ProductVisualData Visuals)> products) =>
        products.Select(static entry => (entry.Product.titleLocalizationKey, entry.Product.productCostType)).Distinct().Count();

    /// <summary>Selects the tab of a section's shop and scrolls to the shop, if it is open. An empty name changes nothing.</summary>
    public void ScrollToSection(string section) => GoToStoreSession(section);

    /// <summary>Selects the tab of a shop and scrolls to the shop, if it is open.</summary>
    /// <param name="section">The id of the shop's group of products, or the name of the currency that it sells. An empty text changes nothing.</param>
    public void GoToStoreSession(string section)
    {
        if (section.Length == 0)
            return;

        // the currency "HC" is sold by the group "HCGroup"
        var currencyGroupId = section + "Group";
        var shop = spawnedStoreGroups.Find(IsRequested);
        if (shop is null)
            return;

        tabsGroup.SetSelectedTab(shop.GroupData.groupId, forceRefresh: false);
        ScrollToGroup(shop);

        bool IsRequested(StoreGroup group) =>
            group.IsOpen && (group.GroupData.groupId == section || group.GroupData.groupId == currencyGroupId);
    }

    /// <summary>Scrolls until a shop is in the middle, or as near to it as possible.</summary>
    void ScrollToGroup(StoreGroup group)
    {
        // shops may have appeared or disappeared, which moves the others
        World.Ui.UpdateLayouts();

        var offset = GetScrollOffset(group);

        // while the store opens, it already appears at the requested shop
        var isOpening = visiblePart < 1;
        if (isOpening)
        {
            scrollView.ScrollOffset = new(offset, 0);
            return;
        }

        var distance = MathF.Abs(offset - scrollView.ScrollOffset.X);
        var seconds = Math.Clamp(distance / ScrollSpeed, MinScrollSeconds, MaxScrollSeconds);
        var mustMove = distance > 1;
        if (mustMove)
            BlockTapsWhileScrolling(seconds);
        movementToShop = scrollView.TweenValue(() => scrollView.ScrollOffset.X, offset, x => scrollView.ScrollOffset = new(x, 0), seconds,
            Ease.QuadInOut, unscaled: true);
    }

    /// <summary>Returns how far the list must be scrolled until a shop is in the middle, or as near to it as possible.</summary>
    float GetScrollOffset(StoreGroup group)
    {
        // the distance of the shop's centre from the left end of the passage, first on the screen, and then in the units of the list
        var distanceOnScreen = group.Rect.WorldBounds.Centre.X - scrollView.Content.WorldBounds.Min.X;
        var listScale = MathF.Max(0.001f, scrollView.Object.WorldScale.X);
        var groupCentre = distanceOnScreen / listScale;

        var viewWidth = scrollView.Rect.Width;
        var largestOffset = MathF.Max(0, scrollView.Content.Width - viewWidth);
        return Math.Clamp(groupCentre - viewWidth / 2, 0, largestOffset);
    }

    /// <summary>Ignores taps between the tabs and the header, so that the player doesn't tap a moving product by accident.</summary>
    void BlockTapsWhileScrolling(float seconds)
    {
        var viewBounds = scrollView.Rect.WorldBounds;
        var bottom = tabBarBackground.Rect.WorldBounds.Max.Y;
        var top = balanceDisplays[0].Rect.WorldBounds.Min.Y;
        TapShield.CoverArea(new(viewBounds.Min with { Y = bottom }, viewBounds.Max with { Y = top }), seconds);
    }

    /// <summary>Scrolls to the shop of a tab, unless this shop is already in the middle of the screen.</summary>
    void OnTabSelected(Tab tab)
    {
        var group = spawnedStoreGroups.Find(group => group.Tab == tab);
        var isAlreadyThere = group == currentGroup && !IsMovingToShop;
        if (group is null || isAlreadyThere)
            return;

        HelperCore.TriggerAudio(AudioList.STORE_DOOR_BELL);
        ScrollToGroup(group);
    }

    /// <summary>Hides the text about the player's money for payments while the balance of something that the player has just bought is shown beside it.</summary>
    void MakeRoomForNewBalances()
    {
        balanceToasts = balanceToasts.NullIfDestroyed() ?? World.Scenes.Find<BalanceChangeToasts>();
        var hasNewBalance = balanceToasts is { HasBalanceOutsideTopBar: true };
        accountFade.DoTween(!hasNewBalance);
    }

    protected override void OnStep()
    {
        if (!page.isPageEnabled || spawnedStoreGroups.Count == 0)
            return;

        FitShopsToWindow();
        MakeRoomForNewBalances();

        // checks at most one shop in each frame: the first one in the first frame, the second one in the next frame, and so on
        var groupIndex = (int)(World.Time.StepCount % FramesBetweenChecks);
        if (groupIndex < spawnedStoreGroups.Count)
        {
            var group = spawnedStoreGroups[groupIndex];
            group.UpdateAvailability();
            group.UpdateTabNotifications();
        }

        UpdateCurrentGroup();
    }

    /// <summary>When the player has scrolled to another shop, makes its shopkeeper look up and selects the shop's tab.</summary>
    void UpdateCurrentGroup()
    {
        // the tab of the chosen shop stays selected while the store passes the shops before it
        if (IsMovingToShop)
            return;

        var groupInCentre = FindGroupInCentre();
        if (groupInCentre is null || groupInCentre == currentGroup)
            return;

        if (currentGroup is not null)
        {
            HelperCore.TriggerAudio(AudioList.STORE_STEPS);
            currentGroup.SetInCentre(isInCentre: false);
        }

        currentGroup = groupInCentre;
        currentGroup.SetInCentre(isInCentre: true);
        if (currentGroup.Tab is not null)
            tabsGroup.SetSelectedTab(currentGroup.Tab, forceRefresh: false);
    }

    /// <summary>Returns the open shop that is nearest to the middle of the screen. If no shop is open, returns the one that was there before.</summary>
    StoreGroup? FindGroupInCentre()
    {
        var smallestDistance = float.MaxValue;
        var nearest = currentGroup;
        foreach (var group in spawnedStoreGroups)
        {
            if (!group.IsOpen)
                continue;

            // in a wide window, the shops at both ends can't get to the middle, but only as near to it as the list can be scrolled
            var distance = MathF.Abs(GetScrollOffset(group) - scrollView.ScrollOffset.X);

            // if several shops are equally near, the one whose tab is selected counts
            var isChosen = distance == smallestDistance && group.Tab == tabsGroup.selectedTab;
            if (distance < smallestDistance || isChosen)
            {
                smallestDistance = distance;
                nearest = group;
            }
        }

        return nearest;
    }

    /// <summary>Confirms a purchase with a popup or a sound, and lets the shopkeeper smile.</summary>
    protected override async Task PostPurchaseProcess(ProductData productBought, StoreProduct? nativeProduct)
    {
        ShowAccount();

        // mystery boxes open a page of their own, which shows what the player has got
        var isPaidWithMoney = nativeProduct is not null;
        if (isPaidWithMoney && !productBought.HasMysteryBox)
        {
            // the shopkeeper smiles in the popup
            await PurchasePopups.ShowSuccess(productBought);
        }
        else
        {
            HelperCore.TriggerAudio(AudioList.STORE_TILL);
            LetGoodsLeaveCard(productBought);
            var shop = spawnedStoreGroups.Find(group => group.cards.Exists(card => card.ProductData == productBought));
            shop?.LetShopkeeperSmile();
        }

        // the balance after the payment may have arrived in the meantime
        ShowAccount();
    }

    /// <summary>Removes the product's picture from its card for a moment, because the icons of the goods start there.</summary>
    void LetGoodsLeaveCard(ProductData product)
    {
        // the player may have pressed the button of another card since
        var isCardOfProduct = boughtProductCard?.ProductData == product;
        if (isCardOfProduct && !boughtProductCard!.IsDestroyed)
            boughtProductCard.PlayBoughtAnimation();
    }

    /// <summary>Holds the listeners of <see cref="OnNewsChanged"/>.</summary>
    sealed class StoreNewsNotifier
    {
        public event Action? NewsChanged;

        public void NotifyNewsChanged() => NewsChanged?.Invoke();
    }
}
