namespace Vantor.UI;

/// <summary>The store's page: a passage of small shops, one for each group of products.</summary>
public sealed partial class StoreController : BaseStoreController
{
    const string SEEN_PRODUCTS_KEY = "SEEN_STORE_PRODUCTS";
    const float ScrollSeconds = 0.35f;
    const int FramesBetweenLooks = 15;
    const float LightSeconds = 0.3f;

    public ScrollView passage = null!;
    public TabGroup tabsGroup = null!;
    public Text account = null!;
    public UIPage page = null!;
    public SceneObject window = null!;
    public CanvasGroup light = null!;

    /// <summary>Background of the tabs, which takes the colour of a promotion.</summary>
    public Shape tabsShape = null!;
    public TimerUI promoTimer = null!;
    public List<UIBaseTopHudEntry> balances = [];

    readonly List<StoreGroup> spawnedStoreGroups = [];
    readonly Listeners listeners = new();
    StoreVisual? currentStoreVisual;
    StoreGroup? near;
    ProductCard? bought;
    bool isBuilt;

    /// <summary>Raised when the store is closed or a new product appears, because the store's button in the city must be updated then.</summary>
    public static event Action? OnNewsChanged { add => World.Current.Slot<News>().Changed += value; remove => World.Current.Slot<News>().Changed -= value; }

    sealed class News
    {
        public event Action? Changed;

        public void Tell() => Changed?.Invoke();
    }

    static IEnumerable<string> ProductsForSale => Containers.Get<SettingsIAPStoreScriptable>().Data.storeData.GetShownProducts(StoreCustomer.Current).Select(static product => product.gameProductId);

    /// <summary>True if products have appeared since the player last closed the store.</summary>
    public static bool HasNewProduct => PlayerPrefs.GetObject<List<string>>(SEEN_PRODUCTS_KEY, []) is { Count: > 0 } seen && ProductsForSale.Except(seen).Any();

    static void TellNews() => World.Current.Slot<News>().Tell();

    protected override void OnCreated() => listeners.Add<OnIAPInitializationSuccessful>(_ => ShowAccount()).Add<OnPaymentAccountChanged>(_ => ShowAccount());

    protected override void OnDestroyed()
    {
        listeners.RemoveAll();
        // the game may be reloaded while the store is open
        World.Cameras.Cover(this, false);
        base.OnDestroyed();
    }

    void OnOpenStore()
    {
        // the store stays visible below popups that open over it
        page.showOn = [.. StoreLayer.NamesIn(World)];
        Object.SetAsFirstSibling();
        window.SetActive(true);
        // fades only a plain rectangle, because fading the whole page would render it again in each frame
        light.Object.SetActive(true);
        light.TweenValue(static () => 1f, 0, alpha => light.Alpha = alpha, LightSeconds, unscaled: true).OnEnd = () => light.Object.SetActive(false);
        // stops rendering the city, which the store covers completely
        World.Cameras.Cover(this);
        balances.ForEach(static balance => balance.CheckUpdateUpdatable(false));
        ShowAccount();
        currentStoreVisual ??= storeData.storeVisual.Find(static visual => visual.storeId == StoreSettings.Stores.MAIN_STORE);
        CheckVisualPromotion();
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
        GoToStoreSession(Door.Session);
    }

    void CheckVisualPromotion()
    {
        if (currentStoreVisual?.promotion is not { } promotion || !promotion.IsAvailable(GameTimeController.GetServerCurrentTime()))
        {
            DisableVisualPromotion();
            return;
        }
        promoTimer.Object.SetActive(true);
        promoTimer.SetTimer(promotion.endDate, DisableVisualPromotion);
        var (above, below) = ProductCard.Colours[promotion.color];
        tabsShape.Style = tabsGround with { Fill = above, FillBelow = below };
    }

    void DisableVisualPromotion()
    {
        promoTimer.Object.SetActive(false);
        tabsShape.Style = tabsGround;
    }

    StoreDoor Door => World.Scenes.Find<StoreDoor>()!;

    void ShowAccount()
    {
        account.Content = IAPController.Instance.Account;
        account.Object.Parent!.SetActive(account.Content.Length > 0);
    }

    void OnCloseStore()
    {
        page.showOn = [StorePages.Store];
        window.SetActive(false);
        World.Cameras.Cover(this, false);
        spawnedStoreGroups.ForEach(static group => group.Close());
        PlayerPrefs.SetObject<List<string>>(SEEN_PRODUCTS_KEY, [.. ProductsForSale]);
        TellNews();
        Door.Leave();
        // updates the amounts on the city's page
        Send(new TriggerUpdateAllUpdatableValueEvent());
    }

    /// <summary>Builds one shop in each frame, so that the page opens at once.</summary>
    IEnumerator SpawnStore(StoreVisual visual)
    {
        visual.AddProductsToGroup(storeData.GetProductsToAddToGroupUsingShowByDate(StoreCustomer.Current.Now));
        foreach (var look in visual.groups)
        {
            if (storeData.GetGroupByID(look.groupId) is not { enabled: true } data)
                continue;
            Spawn(data, look);
            // cards can only be built while the page is visible
            do
                yield return null;
            while (!window.ActiveSelf);
        }
        GoToStoreSession(Door.Session);
    }

    void Spawn(GroupData data, GroupVisualData look)
    {
        (ProductData Product, ProductVisualData Look)[] wares = [.. look.products.Select(one => (storeData.GetProductByID(one.gameProductId)!, one)).Where(static one => one.Item1 is { enabled: true })];
        if (wares.Length == 0)
            return;
        var group = StoreGroup.Build(passage.Content.Object, data, look, Store.RegisterGroupAvailability(data));
        // the width depends on the cards that are visible at the same time
        var width = StoreGroup.GetCardWidth(Math.Clamp(CountAtOnce(wares), 2, 4));
        var ranks = new Dictionary<string, int>();
        foreach (var (product, visual) in wares)
        {
            var kind = product.rewards is [{ rewardSubType: { } subType }] ? subType : product.gameProductId;
            var rank = ranks[kind] = ranks.GetValueOrDefault(kind, -1) + 1;
            // a bundle needs a larger card
            group.AddCard(product, visual, width, product.rewards.Count > 3 ? 2 : rank % 3, Store.RegisterProductAvailability(product), card =>
            {
                bought = card;
                OnPressBuyProduct(card.ProductData);
            });
        }
        spawnedStoreGroups.Add(group);
        group.OnNewProductAvailable += TellNews;
        var tab = tabsGroup.CreateTab(data.groupId);
        tab.Object.Sized(TabWidth, Theme.Finger, grow: 1);
        tab.SetTabState(Tab.TabState.DESELECTED, force: true);
        tab.SetTabText(StringTables.Get(Texts.Store, StoreGroup.GetTitleKey(look)));
        AddTags(tab);
        group.Tab = tab;
        group.Refresh();
    }

    /// <summary>Returns how many products are visible at the same time. Of products with the same title and currency, only one is.</summary>
    static int CountAtOnce((ProductData Product, ProductVisualData Look)[] wares) => wares.GroupBy(static one => (one.Product.titleLocalizationKey, one.Product.productCostType)).Count();

    public void GoToStoreSession(string session)
    {
        if (session.Length == 0)
            return;
        // a currency may be given instead of the group that sells it
        if (spawnedStoreGroups.Find(group => group.IsOpen && (group.GroupData.groupId == session || group.GroupData.groupId == session + "Group")) is not { } group)
            return;
        tabsGroup.SetSelectedTab(group.GroupData.groupId, false);
        World.Ui.Settle();
        ScrollTo(group);
    }

    void ScrollTo(StoreGroup group)
    {
        var (view, all) = (passage.Rect.Width, passage.Content.Width);
        var middle = group.Rect.World.Centre.X - passage.Content.World.Min.X;
        var offset = Math.Clamp(middle / MathF.Max(0.001f, Object.WorldScale.X) - view / 2, 0, MathF.Max(0, all - view));
        // blocks taps while the page moves, so that the player doesn't hit a product that only passes by
        if (MathF.Abs(offset - passage.Offset.X) > 1)
            TapShield.Over(new(passage.Rect.World.Min with { Y = tabsShape.Rect.World.Max.Y }, passage.Rect.World.Max with { Y = balances[0].Rect.World.Min.Y }), ScrollSeconds);
        passage.TweenValue(() => passage.Offset.X, offset, x => passage.Offset = new(x, 0), ScrollSeconds, Ease.QuadInOut, unscaled: true);
    }

    void OnTabSelected(Tab tab)
    {
        if (spawnedStoreGroups.Find(group => group.Tab == tab) is not { } group || group == near)
            return;
        HelperCore.TriggerAudio(AudioList.STORE_DOOR_BELL);
        World.Ui.Settle();
        ScrollTo(group);
    }

    protected override void OnStep()
    {
        if (!page.isPageEnabled || spawnedStoreGroups.Count == 0)
            return;
        // checks one shop in each frame, so that each is checked several times a second
        var turn = (int)(World.Time.FrameCount % FramesBetweenLooks);
        if (turn < spawnedStoreGroups.Count)
        {
            spawnedStoreGroups[turn].Refresh();
            spawnedStoreGroups[turn].UpdateTabNotifications();
        }
        LookAround();
    }

    /// <summary>Makes the shopkeeper in the middle of the screen look up, and selects his tab.</summary>
    void LookAround()
    {
        var (middle, least, nearest) = (passage.Rect.World.Centre.X, float.MaxValue, near);
        foreach (var group in spawnedStoreGroups)
            if (group.IsOpen && MathF.Abs(group.Rect.World.Centre.X - middle) is var away && away < least)
                (least, nearest) = (away, group);
        if (nearest == near || nearest is null)
            return;
        if (near is not null)
            HelperCore.TriggerAudio(AudioList.STORE_STEPS);
        near?.Look(isStoppedAt: false);
        near = nearest;
        near.Look(isStoppedAt: true);
        if (near.Tab is { } tab)
            tabsGroup.SetSelectedTab(tab, false);
    }

    protected override async Task PostPurchaseProcess(ProductData productBought, StoreProduct? nativeProduct)
    {
        ShowAccount();
        if (nativeProduct is not null && !productBought.HasMysteryBox)
            await PurchasePopups.ShowSuccess(productBought);
        else
            HelperCore.TriggerAudio(AudioList.STORE_TILL);
        if (bought is { IsDestroyed: false } card && card.ProductData == productBought)
            card.Hop();
        spawnedStoreGroups.Find(group => group.cards.Exists(one => one.ProductData == productBought))?.Beam();
        ShowAccount();
    }
}
