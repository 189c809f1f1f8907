namespace Vantor.UI;

/// <summary>
/// A popup that shows how much of a currency is missing, and sells the missing amount. If the player has too few gems to pay for it, the popup sells gems
/// first.
/// </summary>
public sealed partial class StoreBuyMorePopup : Component
{
    const string MISSING_AMOUNT_KEY = "low_resources_missing_amount";

    public Text title = null!, missingAmountText = null!, offeredAmountText = null!, balanceText = null!, accountText = null!;
    public Image currencyIcon = null!, productPicture = null!;
    public FillBar balanceBar = null!;
    public ButtonUI hcButton = null!;
    public IAPButton iapButton = null!;
    public SceneObject storeButton = null!;

    /// <summary>The missing currencies. The top one is sold first, because the player needs it to pay for the one below.</summary>
    readonly Stack<MissingCurrencyOffer> missingCurrencies = [];

    /// <summary>The request for which the popup was opened.</summary>
    TriggerBuyMoreStore? reference;

    /// <summary>How much the player had of the missing currency when the popup last showed it.</summary>
    int shownBalance;
    readonly SingleTaskRunner purchaseRunner = new();
    readonly Listeners listeners = new();

    static StoreOpener Opener => World.Current.Scenes.Find<StoreOpener>()!;

    protected override void OnCreated() => listeners.Add<OnWalletUpdated>(_ => World.PostToMainThread(UpdateIfBalanceChanged));

    protected override void OnDestroyed() => listeners.RemoveAll();

    protected override void OnStep()
    {
        // no event reports that energy has refilled over time
        if (HelperCore.IsFrameToUpdate())
            UpdateIfBalanceChanged();
    }

    /// <summary>
    /// Shows what is still missing, if the player's balance has changed while the popup is open. This happens when energy has refilled, or when a purchase that
    /// was paid earlier is delivered.
    /// </summary>
    void UpdateIfBalanceChanged()
    {
        var isBuying = purchaseRunner.IsBusy || iapButton.IsBuying;
        if (isBuying || !GameData.Pages.IsTopPopup(StorePageNames.MissingCurrency))
            return;

        if (HasEnoughOfAnyMissingCurrency() || HasShownBalanceChanged())
            ShowNextOrClose();
    }

    bool HasShownBalanceChanged() => missingCurrencies.TryPeek(out var missing) && GetBalance(missing) != shownBalance;

    static int GetBalance(MissingCurrencyOffer missing) =>
        GameData.Wallet.GetAmountCost(missing.RequiredCost.currencyType, missing.RequiredCost.currencySubType);

    /// <summary>Shows the offer for which the popup was opened.</summary>
    void OnOpen()
    {
        var newOffer = Opener.TakePendingCurrencyOffer();
        if (newOffer is null)
        {
            // the popup was only covered by another one, and is visible again. The player may have enough money by now
            ShowNextOrClose();
            return;
        }

        var (offer, storeRequest) = newOffer.Value;
        reference = storeRequest; // also says what must happen when the player returns
        missingCurrencies.Clear();
        missingCurrencies.Push(offer);
        ShowMissingCurrency(offer);
    }

    /// <summary>Shows how much of a currency is missing, and the offer for it. Only for energy, there is no button that leads to the store.</summary>
    void ShowMissingCurrency(MissingCurrencyOffer missing)
    {
        var currency = missing.RequiredCost.currencySubType;
        title.Content = StringTables.Get(TextTables.Store, $"missing_{currency}");
        ShowBalance(missing);
        ShowOffer(missing);
        ShowBuyButton(missing);
        storeButton.SetActive(currency != CurrencyType.ENERGY);

        productPicture.Object.LocalScale = new(0.6f);
        productPicture.Object.TweenScale(Vector3.One, 0.35f, Ease.BackOut, unscaled: true);
    }

    /// <summary>Shows how much of the price the player has, and how much is missing.</summary>
    void ShowBalance(MissingCurrencyOffer missing)
    {
        // when the balance is no longer this one, UpdateIfBalanceChanged updates the popup
        shownBalance = GetBalance(missing);

        var currency = missing.RequiredCost.currencySubType;
        var price = missing.RequiredCost.price;
        var ownedAmount = Math.Max(0, price - missing.MissingAmount);
        currencyIcon.Picture = GetCurrencyPicture(currency);
        balanceText.Content = $"{HelperConvertAndFormat.FormatNumber(ownedAmount)} / {HelperConvertAndFormat.FormatNumber(price)}";
        balanceBar.SetTargetFillValue(price == 0 ? 0 : (float)ownedAmount / price, force: true);
        missingAmountText.Content = TextFormat.FillPlaceholders(StringTables.Get(TextTables.Store, MISSING_AMOUNT_KEY),
            HelperConvertAndFormat.FormatNumber(missing.MissingAmount), HelperConvertAndFormat.GetTextIcon(currency));
    }

    /// <summary>Shows what the player gets with the offer.</summary>
    void ShowOffer(MissingCurrencyOffer missing)
    {
        var currency = missing.RequiredCost.currencySubType;
        productPicture.Picture = missing.OfferedProduct is null ? GetCurrencyPicture(currency) : ProductPresentation.GetPicture(missing.OfferedProduct);
        offeredAmountText.Content = $"{HelperConvertAndFormat.GetTextIcon(currency)} +{HelperConvertAndFormat.FormatNumber(missing.OfferedAmount)}";
    }

    static Picture? GetCurrencyPicture(CurrencyType currency) => Icons.Get(currency.ToString().ToLowerInvariant());

    /// <summary>Shows the button with which the player buys the offer: one for real money, or one for gems.</summary>
    void ShowBuyButton(MissingCurrencyOffer missing)
    {
        var isPaidWithMoney = missing.OfferedProduct is { productCostType: CurrencyType.REAL_MONEY };
        hcButton.Object.SetActive(!isPaidWithMoney);
        iapButton.Object.SetActive(isPaidWithMoney);
        accountText.Object.SetActive(isPaidWithMoney);
        if (isPaidWithMoney)
        {
            iapButton.FillIAPButton(missing.OfferedProduct!.gameProductId, onBuySuccessCallback: _ => ShowNextOrClose());
            accountText.Content = IAPController.Instance.AccountBalanceText;
            return;
        }

        // the button ignores taps for a moment, because they may have been meant for the previous offer
        hcButton.tapGuard!.Restart();
        var priceText = $"{HelperConvertAndFormat.GetTextIcon(CurrencyType.HC)} {HelperConvertAndFormat.FormatNumber(missing.GemPrice)}";
        hcButton.FillButton(StartPurchase, priceText);

        void StartPurchase() => purchaseRunner.RunUnlessBusy(() => BuyOffer(missing)).Forget();
    }

    /// <summary>Returns whether the player now has enough of one of the missing currencies.
    /// This is called several times a second, so it doesn't allocate memory.</summary>
    bool HasEnoughOfAnyMissingCurrency()
    {
        foreach (var missing in missingCurrencies)
            if (GameData.Wallet.CheckCost(missing.RequiredCost))
                return true;
        return false;
    }

    /// <summary>Shows the next missing currency, or closes the popup if nothing is missing any more.</summary>
    void ShowNextOrClose()
    {
        RemoveReceivedCurrencies();
        if (missingCurrencies.Count == 0)
        {
            Close();
            return;
        }

        // the missing amount may have changed, so the offer is determined again
        var updatedOffer = MissingCurrencyOffer.FindOffer(missingCurrencies.Peek().RequiredCost);
        if (updatedOffer is null)
            Close();
        else
            ShowMissingCurrency(updatedOffer);
    }

    /// <summary>Removes each currency of which the player has enough now, and those above it, which were only needed to buy it.</summary>
    void RemoveReceivedCurrencies()
    {
        while (HasEnoughOfAnyMissingCurrency())
            missingCurrencies.Pop();
    }

    /// <summary>Buys the offer with gems. If the player has too few gems, offers gems first.</summary>
    async Task BuyOffer(MissingCurrencyOffer missing)
    {
        var price = Currencies.CreateCost(CurrencyType.HC, missing.GemPrice);
        var hasEnoughGems = GameData.Wallet.CheckCost(price);
        var mustBuyGemsFirst = !hasEnoughGems && TryOfferGems(price);
        if (mustBuyGemsFirst)
            return;

        // if the store has no suitable gems, the server refuses this request, and the player sees an error
        var result = await RequestOffer(missing);
        if (!result.TryGetResponse(out var response))
        {
            await PurchasePopups.ShowError(PurchaseResult.FromFailedDelivery(result));
            return;
        }

        if (missing.OfferedProduct is not null)
            Send(new OnBoughtAnyPurchaseCompleted(nativeProduct: null, missing.OfferedProduct, response.rewardsData));
        HelperCore.TriggerAudio(AudioList.STORE_TILL);
        if (!IsDestroyed)
            ShowNextOrClose();
    }

    /// <summary>Shows an offer for the gems that the player lacks for a price. Returns false if the store has no suitable offer.</summary>
    bool TryOfferGems(CostData price)
    {
        var gemOffer = MissingCurrencyOffer.FindOffer(price);
        if (gemOffer is null)
            return false;

        missingCurrencies.Push(gemOffer);
        ShowMissingCurrency(gemOffer);
        return true;
    }

    /// <summary>Buys the offered product from the server. If there is none, exchanges gems for exactly the missing amount.</summary>
    static Task<WebResult<GameResponseBase>> RequestOffer(MissingCurrencyOffer missing)
    {
        if (missing.OfferedProduct is null)
            return PostConvertCurrency(missing.RequiredCost.currencySubType, missing.MissingAmount);

        var store = GameData.Get<RuntimePlayerStoreScriptable>().Data;
        return store.PostPurchaseStoreItem(missing.OfferedProduct.gameProductId, receipt: null, canFail: true);
    }

    static Task<WebResult<GameResponseBase>> PostConvertCurrency(CurrencyType currencySubType, int amount) =>
        new PostAPIWebRequest(EndpointType.PostConvertCurrency)
        {
            Body = new ConvertCurrencyRequest { currencySubType = currencySubType, amount = amount },
            canFail = true,
            canFailAutoRetriesCount = 2,
            gameUpdateSettings = GameUpdateSettings.UpdateOnly(GameUpdateType.Wallet),
        }.Request<GameResponseBase>();

    /// <summary>Closes the popup, and opens the store at the section that sells the missing currency.</summary>
    void GoToStore()
    {
        var currency = missingCurrencies.TryPeek(out var missing) ? missing.RequiredCost.currencySubType : CurrencyType.NONE;
        var storeSection = BaseStoreController.GetStoreSection(currency);

        // Close() would run this action now, but the player returns only after the visit to the store
        var onReturn = TakeReturnAction();
        Close();
        Send(new TriggerBuyMoreStore(sourcePage: "", sourcePopupPage: "", storeSection, goDirectlyToStore: true, onReturnToSource: onReturn));
    }

    /// <summary>Closes the popup. Does nothing if it is closed already, or if another popup is open over it.</summary>
    void Close()
    {
        if (!GameData.Pages.IsTopPopup(StorePageNames.MissingCurrency))
            return;

        missingCurrencies.Clear();
        Send(new TriggerClosePopup());

        // informs the page to which the player returns
        TakeReturnAction()?.Invoke();
    }

    /// <summary>Returns the action to run when the player returns to the page that opened this popup. Forgets it, so that it runs only once.</summary>
    Action? TakeReturnAction()
    {
        var onReturn = reference?.onReturnToSource;
        reference = null;
        return onReturn;
    }
}
