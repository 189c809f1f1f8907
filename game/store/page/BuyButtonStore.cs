namespace Vantor.UI;

/// <summary>A buy button with the price of a product.
/// If the player can't afford the product, the button looks disabled, but a tap offers the missing currency.</summary>
public sealed class BuyButtonStore : Component
{
    const string WATCH_AD_KEY = "watch_ad", FREE_KEY = "free";

    public ButtonUI button = null!;

    /// <summary>The button's style while the player can afford the product.</summary>
    public ButtonStyle affordableStyle;

    /// <summary>The product's full price, which is crossed out if the product has a discount.</summary>
    public Text oldPriceText = null!;

    /// <summary>Shows the discount in percent.</summary>
    public Text priceDealBadge = null!;

    readonly Listeners listeners = new();
    ProductData? productData;
    float defaultDiscountPercent;
    CostData costData = new();
    bool forceDisable, looksDisabled;
    int shownSeconds = -1;

    public bool IsInteractable => button.button.IsInteractable;

    protected override void OnCreated() => listeners.Add<OnIAPInitializationSuccessful>(_ => SetPriceText());

    protected override void OnDestroyed() => listeners.RemoveAll();

    /// <param name="deal">The discount that is shown if the product has no full price from which a discount can be calculated.</param>
    public void InitializeButton(ProductData product, Action<ProductData> callbackBuy, Tag? deal = null)
    {
        productData = product;
        defaultDiscountPercent = deal?.value ?? 0;
        costData = Currencies.CreateCost(product.productCostType, product.pricing.cost);
        button.AddAccidentalTapGuard(restartsWhenPageOpens: false).SetAction(() =>
        {
            // ignores a tap while the button still says "free", although the player would now have to watch an ad
            if (product.productCostType == CurrencyType.AD_WATCH && shownSeconds == 0 && !IsFreeToday(product))
                return;

            // ignores the second tap of a double tap, as all buttons with a price in gems do
            if (product.productCostType == CurrencyType.HC)
                button.tapGuard!.Restart();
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
        var discountPercent = isDiscounted ? GetDiscountPercent(product.pricing) : defaultDiscountPercent;
        priceDealBadge.Content = TextFormat.FillPlaceholders(StringTables.Get(TextTables.Store, "deal_percent"), MathF.Round(discountPercent));
        priceDealBadge.Object.Parent!.SetActive(discountPercent > 0);
        button.SetText(GetPriceText(product));
    }

    /// <summary>Returns the discount in percent, or 0 until the prices are known.</summary>
    static float GetDiscountPercent(PricingData pricing)
    {
        var price = IAPController.Instance.GetValueProductPriceFromStore(pricing.storeProductId);
        var fullPrice = IAPController.Instance.GetValueProductPriceFromStore(pricing.storeFullPriceProductId);
        return fullPrice > 0 ? (float)(100 * (1 - price / fullPrice)) : 0;
    }

    /// <summary>Returns a product's price as text, with the icon of its currency.</summary>
    public static string GetPriceText(ProductData product) => product.productCostType switch
    {
        CurrencyType.REAL_MONEY => IAPController.Instance.GetStringProductPriceFromStore(product.pricing.storeProductId),
        CurrencyType.AD_WATCH => IsFreeToday(product)
            ? StringTables.Get(TextTables.Store, FREE_KEY)
            : $"{HelperConvertAndFormat.GetTextIcon(EnumIcons.AD_WATCH)} {StringTables.Get(TextTables.Store, WATCH_AD_KEY)}",
        CurrencyType.FREE => StringTables.Get(TextTables.Store, FREE_KEY),
        _ => $"{HelperConvertAndFormat.GetTextIcon(product.productCostType)} {HelperConvertAndFormat.FormatNumber(product.pricing.cost)}",
    };

    static bool IsFreeToday(ProductData product) =>
        product.isFirstAdDailyFree
        && GameData.AdsState.GetRewardedAdState(product.gameProductId)?.CountWatchedToday(GameTimeController.GetServerCurrentTime()) == 0;

    /// <summary>Returns whether the player can get the product now without watching an ad.</summary>
    public static bool IsFreeNow(ProductData product) => product.IsFree && (product.productCostType == CurrencyType.FREE || IsFreeToday(product));

    /// <summary>
    /// Updates the button of a product that is paid with an ad. The button says that the product is free, offers an ad, or counts down to the next ad.
    /// </summary>
    /// <returns>True if the player can get the product now.</returns>
    bool UpdateAdButton(ProductData product)
    {
        var ad = GameData.AdsState.IsRewardedAdAvailable(product.gameProductId);
        var timeLeft = ad is { isAvailable: false, adState: { } state } ? state.nextAvailableOn - GameTimeController.GetServerCurrentTime() : default;

        // seconds until the next ad; 0 if the product is free, -1 if an ad is available
        var waitSeconds = timeLeft > TimeSpan.Zero ? (int)timeLeft.TotalSeconds + 1 : IsFreeToday(product) ? 0 : -1;
        if (shownSeconds == 0 && waitSeconds != 0)
            button.tapGuard!.Restart();
        if (waitSeconds != shownSeconds)
            button.SetText(
                waitSeconds > 0
                    ? $"{HelperConvertAndFormat.GetTextIcon(EnumIcons.TIME)} {HelperConvertAndFormat.TimeSpanToTimeText(timeLeft)}"
                    : GetPriceText(product));
        shownSeconds = waitSeconds;
        return ad.isAvailable;
    }

    public void ForceSetEnabled(bool enabled) => forceDisable = !enabled;

    public void SetButtonState()
    {
        if (productData is not { } product)
            return;

        var canBuy = !forceDisable;
        if (product.productCostType == CurrencyType.AD_WATCH)
            canBuy &= UpdateAdButton(product);
        button.button.IsInteractable = canBuy;
        var isOff = product.productCostType is not (CurrencyType.FREE or CurrencyType.AD_WATCH or CurrencyType.REAL_MONEY)
            && !GameData.Wallet.CheckCost(costData);
        if (looksDisabled == isOff)
            return;

        looksDisabled = isOff;
        button.button.SetStyle(isOff ? ButtonStyle.Disabled : affordableStyle);
    }
}
