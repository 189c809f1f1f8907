namespace Vantor.UI;

/// <summary>A buy button with the price of a product.
/// If the player can't afford the product, the button looks disabled, but a tap offers the missing currency.</summary>
public sealed class BuyButtonStore : Component
{
    const string WATCH_AD_KEY = "watch_ad", FREE_KEY = "free";

    /// <summary>The values of <see cref="shownAdState"/> while the player doesn't have to wait for an ad.</summary>
    const int SaysFree = 0, OffersAd = -1;

    public ButtonUI button = null!;

    /// <summary>The button's style while the player can afford the product.</summary>
    public ButtonStyle affordableStyle;

    /// <summary>The product's full price, which is crossed out if the product has a discount.</summary>
    public Text oldPriceText = null!;

    /// <summary>Shows the discount in percent.</summary>
    public Text priceDealBadge = null!;

    readonly Listeners listeners = new();
    ProductData? productData;

    /// <summary>The discount that the settings give to a product without a full price; 0 if there is none.</summary>
    float discountPercentInSettings;
    CostData costData = new();

    /// <summary>True if the button is disabled even while the product is available.</summary>
    bool forceDisable;

    /// <summary>True while the button looks disabled because the player has too little money. A tap then offers the missing currency.</summary>
    bool looksDisabled;

    /// <summary>What the button of a product that is paid with an ad shows now: the seconds until the next ad, <see cref="SaysFree"/> or
    /// <see cref="OffersAd"/>.</summary>
    int shownAdState = OffersAd;

    public bool IsInteractable => button.button.IsInteractable;

    protected override void OnCreated() => listeners.Add<OnIAPInitializationSuccessful>(_ => SetPriceText());

    protected override void OnDestroyed() => listeners.RemoveAll();

    /// <summary>Shows the price of a product, and lets the player buy it.</summary>
    /// <param name="callbackBuy">Called when the player wants to buy the product.</param>
    /// <param name="discountTag">The discount that is shown if the product has no full price from which a discount can be calculated.</param>
    public void InitializeButton(ProductData product, Action<ProductData> callbackBuy, Tag? discountTag = null)
    {
        productData = product;
        discountPercentInSettings = discountTag?.value ?? 0;
        costData = Currencies.CreateCost(product.productCostType, product.pricing.cost);

        button.AddAccidentalTapGuard(restartsWhenPageOpens: false);
        button.SetAction(() => HandleTap(product, callbackBuy));
        SetPriceText();
        SetButtonState();
    }

    void HandleTap(ProductData product, Action<ProductData> callbackBuy)
    {
        // the first product of a day costs no ad. The button may still promise this, although the player already has this product
        var promisesFreeProduct = product.productCostType == CurrencyType.AD_WATCH && shownAdState == SaysFree;
        if (promisesFreeProduct && !IsFreeToday(product))
            return;

        // a double tap must not buy a product with a price in gems twice
        if (product.productCostType == CurrencyType.HC)
            IgnoreTapsForMoment();
        callbackBuy(product);
    }

    void IgnoreTapsForMoment() => button.tapGuard!.Restart();

    /// <summary>Shows the product's price, its discount, and the crossed-out price before the discount.</summary>
    public void SetPriceText()
    {
        if (productData is not { } product)
            return;

        var fullPriceId = product.pricing.storeFullPriceProductId;
        var hasFullPrice = product.productCostType == CurrencyType.REAL_MONEY && !string.IsNullOrEmpty(fullPriceId);
        var fullPriceLabel = oldPriceText.Object.Parent!;
        fullPriceLabel.SetActive(hasFullPrice);
        if (hasFullPrice)
            oldPriceText.Content = IAPController.Instance.GetStringProductPriceFromStore(fullPriceId);

        var discountPercent = hasFullPrice ? CalculateDiscountPercent(product.pricing) : discountPercentInSettings;
        ShowDiscount(discountPercent);
        button.SetText(GetPriceText(product));
    }

    /// <summary>Shows the discount in percent, or hides its label if there is none.</summary>
    void ShowDiscount(float percent)
    {
        priceDealBadge.Content = TextFormat.FillPlaceholders(StringTables.Get(TextTables.Store, "deal_percent"), MathF.Round(percent));
        var discountLabel = priceDealBadge.Object.Parent!;
        discountLabel.SetActive(percent > 0);
    }

    /// <summary>Returns the discount in percent, or 0 until the prices are known.</summary>
    static float CalculateDiscountPercent(PricingData pricing)
    {
        var price = IAPController.Instance.GetValueProductPriceFromStore(pricing.storeProductId);
        var fullPrice = IAPController.Instance.GetValueProductPriceFromStore(pricing.storeFullPriceProductId);
        return fullPrice > 0 ? (float)(100 * (1 - price / fullPrice)) : 0;
    }

    /// <summary>Returns a product's price as text, with the icon of its currency.</summary>
    public static string GetPriceText(ProductData product) => product.productCostType switch
    {
        CurrencyType.REAL_MONEY => IAPController.Instance.GetStringProductPriceFromStore(product.pricing.storeProductId),
        CurrencyType.FREE => StringTables.Get(TextTables.Store, FREE_KEY),
        CurrencyType.AD_WATCH when IsFreeToday(product) => StringTables.Get(TextTables.Store, FREE_KEY),
        CurrencyType.AD_WATCH => $"{HelperConvertAndFormat.GetTextIcon(EnumIcons.AD_WATCH)} {StringTables.Get(TextTables.Store, WATCH_AD_KEY)}",
        _ => $"{HelperConvertAndFormat.GetTextIcon(product.productCostType)} {HelperConvertAndFormat.FormatNumber(product.pricing.cost)}",
    };

    /// <summary>Returns whether the player gets a product that is usually paid with an ad for nothing, because it is the first one of the day.</summary>
    public static bool IsFreeToday(ProductData product)
    {
        if (!product.isFirstAdDailyFree)
            return false;

        var adState = GameData.AdsState.GetRewardedAdState(product.gameProductId);
        return adState?.CountWatchedToday(GameTimeController.GetServerCurrentTime()) == 0;
    }

    /// <summary>Returns whether the player can get the product now without watching an ad.</summary>
    public static bool IsFreeNow(ProductData product) => product.IsFree && (product.productCostType == CurrencyType.FREE || IsFreeToday(product));

    /// <summary>
    /// Updates the text of a button whose product is paid with an ad. It says that the product is free, offers an ad, or counts down to the next ad.
    /// </summary>
    void UpdateAdText(ProductData product, AdsStateData.AdAvailableMotive ad)
    {
        var timeUntilNextAd = TimeSpan.Zero;
        if (!ad.isAvailable && ad.adState is not null)
            timeUntilNextAd = ad.adState.nextAvailableOn - GameTimeController.GetServerCurrentTime();

        var newAdState = GetAdState(product, timeUntilNextAd);
        if (newAdState == shownAdState)
            return;

        // the player may just be tapping the button because it said "free"
        if (shownAdState == SaysFree)
            IgnoreTapsForMoment();

        shownAdState = newAdState;
        ShowAdState(product, timeUntilNextAd);
    }

    /// <summary>Shows the time until the next ad. If the player doesn't have to wait, shows that the product is free or paid with an ad.</summary>
    void ShowAdState(ProductData product, TimeSpan timeUntilNextAd)
    {
        if (timeUntilNextAd > TimeSpan.Zero)
            button.SetText($"{HelperConvertAndFormat.GetTextIcon(EnumIcons.TIME)} {HelperConvertAndFormat.TimeSpanToTimeText(timeUntilNextAd)}");
        else
            button.SetText(GetPriceText(product));
    }

    /// <summary>Returns the value of <see cref="shownAdState"/> that is right at the moment.</summary>
    static int GetAdState(ProductData product, TimeSpan timeUntilNextAd)
    {
        if (timeUntilNextAd > TimeSpan.Zero)
            return (int)timeUntilNextAd.TotalSeconds + 1;
        return IsFreeToday(product) ? SaysFree : OffersAd;
    }

    /// <summary>Sets whether the button can be enabled at all. The next call of <see cref="SetButtonState"/> applies this.</summary>
    public void ForceSetEnabled(bool enabled) => forceDisable = !enabled;

    /// <summary>Enables the button, unless the player must first wait for the next ad, or <see cref="ForceSetEnabled"/> has disabled it.</summary>
    public void SetButtonState()
    {
        if (productData is not { } product)
            return;

        var isAvailable = true;
        if (product.productCostType == CurrencyType.AD_WATCH)
        {
            var ad = GameData.AdsState.IsRewardedAdAvailable(product.gameProductId);
            isAvailable = ad.isAvailable;
            UpdateAdText(product, ad);
        }

        button.button.IsInteractable = isAvailable && !forceDisable;
        UpdateStyle(product);
    }

    /// <summary>Lets the button look disabled while the player has too little money. A tap then offers the missing currency.</summary>
    void UpdateStyle(ProductData product)
    {
        var isPaidFromWallet = product.productCostType is not (CurrencyType.FREE or CurrencyType.AD_WATCH or CurrencyType.REAL_MONEY);
        var mustLookDisabled = isPaidFromWallet && !GameData.Wallet.CheckCost(costData);
        if (mustLookDisabled == looksDisabled)
            return;

        looksDisabled = mustLookDisabled;
        button.button.SetStyle(mustLookDisabled ? ButtonStyle.Disabled : affordableStyle);
    }
}
