namespace Vantor.UI;

/// <summary>The price of a product, and the way to it. It is grey for who can't pay, but leads him to what is missing.</summary>
public sealed class BuyButtonStore : Component
{
    const string WATCH_AD_KEY = "watch_ad", FREE_KEY = "free";

    public ButtonUI button = null!;

    /// <summary>The crossed-out full price.</summary>
    public Text oldPriceText = null!;

    /// <summary>How much less that is.</summary>
    public Text priceDealBadge = null!;

    readonly Listeners listeners = new();
    ProductData? productData;
    float promised;
    CostData costData = new();
    Action<ControlState>? usualLook;
    bool forceDisable, looksOff;
    int shownWait = -1;

    public bool IsInteractable => button.button.Interactable;

    protected override void OnCreated() => listeners.Add<OnIAPInitializationSuccessful>(_ => SetPriceText());

    protected override void OnDestroyed() => listeners.RemoveAll();

    /// <param name="deal">Says how much is off where no full price does.</param>
    public void InitializeButton(ProductData product, Action<ProductData> callbackBuy, Tag? deal = null)
    {
        (productData, promised) = (product, deal?.value ?? 0);
        costData = Currencies.CreateCost(product.productCostType, product.pricing.cost);
        button.Guarded(comesWithPage: false).SetAction(() =>
        {
            // whoever read that it is free sits in no play for it
            if (product.productCostType == CurrencyType.AD_WATCH && shownWait == 0 && !IsFreeToday(product))
                return;
            // as with every price in gems: who taps twice has meant one
            if (product.productCostType == CurrencyType.HC)
                button.newcomer!.Arrive();
            callbackBuy(product);
        });
        SetPriceText();
        SetButtonState();
    }

    public void SetPriceText()
    {
        if (productData is not { } product)
            return;
        var isDiscounted = product.productCostType == CurrencyType.REAL_MONEY && product.pricing.storeFullPriceProductId is { Length: > 0 };
        oldPriceText.Object.Parent!.SetActive(isDiscounted);
        if (isDiscounted)
            oldPriceText.Content = IAPController.Instance.GetStringProductPriceFromStore(product.pricing.storeFullPriceProductId);
        var off = isDiscounted ? GetDiscount(product.pricing) : promised;
        priceDealBadge.Content = TextFormat.Fill(StringTables.Get(Texts.Store, "deal_percent"), MathF.Round(off));
        priceDealBadge.Object.Parent!.SetActive(off > 0);
        button.SetText(GetPriceText(product));
    }

    /// <summary>In percent of the full price; 0 while the prices aren't known.</summary>
    static float GetDiscount(PricingData pricing)
    {
        var (price, full) = (IAPController.Instance.GetValueProductPriceFromStore(pricing.storeProductId), IAPController.Instance.GetValueProductPriceFromStore(pricing.storeFullPriceProductId));
        return full > 0 ? (float)(100 * (1 - price / full)) : 0;
    }

    /// <summary>What a product costs, in the form of its kind of payment.</summary>
    public static string GetPriceText(ProductData product) => product.productCostType switch
    {
        CurrencyType.REAL_MONEY => IAPController.Instance.GetStringProductPriceFromStore(product.pricing.storeProductId),
        CurrencyType.AD_WATCH => IsFreeToday(product) ? StringTables.Get(Texts.Store, FREE_KEY) : $"{HelperConvertAndFormat.GetTextIcon(EnumIcons.AD_WATCH)} {StringTables.Get(Texts.Store, WATCH_AD_KEY)}",
        CurrencyType.FREE => StringTables.Get(Texts.Store, FREE_KEY),
        _ => $"{HelperConvertAndFormat.GetTextIcon(product.productCostType)} {HelperConvertAndFormat.FormatNumber(product.pricing.cost)}",
    };

    static AdsStateData Ads => Containers.Get<RuntimeAdsStateScriptable>().Data;

    static bool IsFreeToday(ProductData product) =>
        product.isFirstAdDailyFree && Ads.GetRewardedAdState(product.gameProductId)?.GetUsedToday(GameTimeController.GetServerCurrentTime()) == 0;

    /// <summary>It can be had now, and not even a play is asked for.</summary>
    public static bool IsFreeNow(ProductData product) => product.IsFree && (product.productCostType == CurrencyType.FREE || IsFreeToday(product));

    /// <summary>The day's first may need no play, and after the last one a clock says when there is more.</summary>
    /// <returns>Whether it can be had now.</returns>
    bool ShowPlay(ProductData product)
    {
        var play = Ads.IsRewardedAdAvailable(product.gameProductId);
        var left = play is { isAvailable: false, adState: { } state } ? state.nextAvailableOn - GameTimeController.GetServerCurrentTime() : default;
        // what needs no wait differs by its price alone
        var wait = left > TimeSpan.Zero ? (int)left.TotalSeconds + 1 : IsFreeToday(product) ? 0 : -1;
        if (shownWait == 0 && wait != 0)
            button.newcomer!.Arrive();
        if (wait != shownWait)
            button.SetText(wait > 0 ? $"{HelperConvertAndFormat.GetTextIcon(EnumIcons.TIME)} {HelperConvertAndFormat.TimeSpanToTimeText(left)}" : GetPriceText(product));
        shownWait = wait;
        return play.isAvailable;
    }

    public void ForceSetEnabled(bool enabled) => forceDisable = !enabled;

    public void SetButtonState()
    {
        if (productData is not { } product)
            return;
        var canBuy = !forceDisable;
        if (product.productCostType == CurrencyType.AD_WATCH)
            canBuy &= ShowPlay(product);
        button.button.Interactable = canBuy;
        var isOff = product.productCostType is not (CurrencyType.FREE or CurrencyType.AD_WATCH or CurrencyType.REAL_MONEY) && !Containers.Get<RuntimePlayerWalletScriptable>().Data.CheckCost(costData);
        if (looksOff == isOff)
            return;
        looksOff = isOff;
        usualLook ??= button.button.Look;
        // it can be pressed all the same
        button.button.Look = isOff ? state => usualLook?.Invoke(state == ControlState.Normal ? ControlState.Off : state) : usualLook;
        button.button.Look?.Invoke(ControlState.Normal);
    }
}
