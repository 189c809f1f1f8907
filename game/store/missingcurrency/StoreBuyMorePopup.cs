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
    /// Shows how much is still missing if the player's balance has changed. If the player no longer lacks one of the currencies, shows the next missing one or
    /// closes the popup. This happens when energy has refilled, or when a purchase that was paid earlier is delivered.
    /// </summary>
    void UpdateIfBalanceChanged()
    {
        if (GameData.Pages.IsTopPopup(StorePageNames.BuyMore) && !purchaseRunner.IsBusy && !iapButton.IsBuying
            && (CanPayAnyCost() || missingCurrencies.TryPeek(out var missing) && GetBalance(missing) != shownBalance))
            ShowNextOrClose();
    }

    static int GetBalance(MissingCurrencyOffer missing) =>
        GameData.Wallet.GetAmountCost(missing.RequiredCost.currencyType, missing.RequiredCost.currencySubType);

    void OnOpen()
    {
        if (Opener.TakePendingCurrencyOffer() is not { } request)
        {
            // this popup wasn't opened for another purchase, but is visible again after another popup has closed. The player may have enough money by now
            ShowNextOrClose();
            return;
        }

        reference = request.StoreRequest;
        missingCurrencies.Clear();
        missingCurrencies.Push(request.Offer);
        ShowMissingCurrency(request.Offer);
    }

    void ShowMissingCurrency(MissingCurrencyOffer missing)
    {
        shownBalance = GetBalance(missing);
        var currency = missing.RequiredCost.currencySubType;
        var ownedAmount = Math.Max(0, missing.RequiredCost.price - missing.MissingAmount);
        var icon = HelperConvertAndFormat.GetTextIcon(currency);
        title.Content = StringTables.Get(TextTables.Store, $"missing_{currency}");
        currencyIcon.Picture = Icons.Get(currency.ToString().ToLowerInvariant());
        balanceText.Content = $"{HelperConvertAndFormat.FormatNumber(ownedAmount)} / {HelperConvertAndFormat.FormatNumber(missing.RequiredCost.price)}";
        balanceBar.SetTargetFillValue(missing.RequiredCost.price == 0 ? 0 : (float)ownedAmount / missing.RequiredCost.price, force: true);
        missingAmountText.Content = TextFormat.FillPlaceholders(StringTables.Get(TextTables.Store, MISSING_AMOUNT_KEY),
            HelperConvertAndFormat.FormatNumber(missing.MissingAmount), icon);
        productPicture.Picture = missing.OfferedProduct is { } pack ? ProductPresentation.GetPicture(pack) : Icons.Get(currency.ToString().ToLowerInvariant());
        offeredAmountText.Content = $"{icon} +{HelperConvertAndFormat.FormatNumber(missing.OfferedAmount)}";
        var isPaidWithMoney = missing.OfferedProduct is { productCostType: CurrencyType.REAL_MONEY };
        hcButton.Object.SetActive(!isPaidWithMoney);
        iapButton.Object.SetActive(isPaidWithMoney);
        accountText.Object.SetActive(isPaidWithMoney);
        if (isPaidWithMoney)
        {
            iapButton.FillIAPButton(missing.OfferedProduct!.gameProductId, _ => ShowNextOrClose());
            accountText.Content = IAPController.Instance.AccountBalanceText;
        }
        else
        {
            hcButton.tapGuard!.Restart();
            hcButton.FillButton(() => purchaseRunner.RunUnlessBusy(() => BuyOffer(missing)).Forget(),
                $"{HelperConvertAndFormat.GetTextIcon(CurrencyType.HC)} {HelperConvertAndFormat.FormatNumber(missing.GemPrice)}");
        }

        storeButton.SetActive(currency != CurrencyType.ENERGY);
        productPicture.Object.LocalScale = new(0.6f);
        productPicture.Object.TweenScale(Vector3.One, 0.35f, Ease.BackOut, unscaled: true);
    }

    /// <summary>Returns whether the player now has enough of one of the missing currencies.
    /// This is called several times a second, so it doesn't allocate memory.</summary>
    bool CanPayAnyCost()
    {
        foreach (var missing in missingCurrencies)
            if (GameData.Wallet.CheckCost(missing.RequiredCost))
                return true;
        return false;
    }

    /// <summary>Shows the next missing currency, or closes the popup if nothing is missing any more.</summary>
    void ShowNextOrClose()
    {
        // also removes the currencies that the player needed only to pay for one that is no longer missing
        while (CanPayAnyCost())
            missingCurrencies.Pop();
        if (missingCurrencies.TryPeek(out var missing) && MissingCurrencyOffer.FindOffer(missing.RequiredCost) is { } remaining)
            ShowMissingCurrency(remaining);
        else
            Close();
    }

    async Task BuyOffer(MissingCurrencyOffer missing)
    {
        var price = Currencies.CreateCost(CurrencyType.HC, missing.GemPrice);
        if (!GameData.Wallet.CheckCost(price) && MissingCurrencyOffer.FindOffer(price) is { } missingGems)
        {
            missingCurrencies.Push(missingGems);
            ShowMissingCurrency(missingGems);
            return;
        }

        var answer = missing.OfferedProduct is { } pack
            ? await GameData.Get<RuntimePlayerStoreScriptable>().Data.PostPurchaseStoreItem(pack.gameProductId, null, canFail: true)
            : await PostConvertCurrency(missing.RequiredCost.currencySubType, missing.MissingAmount);
        if (!answer.isSuccess)
        {
            await PurchasePopups.ShowError(PurchaseResult.FromFailedDelivery(answer));
            return;
        }

        if (missing.OfferedProduct is { } bought)
            Send(new OnBoughtAnyPurchaseCompleted(null, bought, answer.Result!.rewardsData));
        HelperCore.TriggerAudio(AudioList.STORE_TILL);
        if (!IsDestroyed)
            ShowNextOrClose();
    }

    static Task<WebResult<GameResponseBase>> PostConvertCurrency(CurrencyType currencySubType, int amount) =>
        new PostAPIWebRequest(EndpointType.PostConvertCurrency)
        {
            Body = new ConvertCurrencyRequest { currencySubType = currencySubType, amount = amount },
            canFail = true,
            canFailAutoRetriesCount = 2,
            gameUpdateSettings = GameUpdateSettings.UpdateOnly(GameUpdateType.Wallet),
        }.Request<GameResponseBase>();

    void GoToStore()
    {
        var session = BaseStoreController.GetStoreSession(
            missingCurrencies.TryPeek(out var missing) ? missing.RequiredCost.currencySubType : CurrencyType.NONE);
        var onReturn = reference?.onReturnToSource;
        reference = null;
        Close();
        Send(new TriggerBuyMoreStore("", "", session, goDirectlyToStore: true, onReturnToSource: onReturn));
    }

    /// <summary>Closes the popup. Does nothing if it is closed already, or if another popup is open over it.</summary>
    void Close()
    {
        if (!GameData.Pages.IsTopPopup(StorePageNames.BuyMore))
            return;

        missingCurrencies.Clear();
        Send(new TriggerClosePopup());
        var source = reference;
        reference = null;
        source?.onReturnToSource?.Invoke();
    }
}
