namespace Vantor.UI;

/// <summary>A popup that shows how much of a currency is missing, and sells it. If the player doesn't have enough gems for that, it sells gems first.</summary>
public sealed partial class StoreBuyMorePopup : Component
{
    const string MISSING_AMOUNT_KEY = "low_resources_missing_amount";

    public Text title = null!, missingAmountText = null!, offeredAmountText = null!, balance = null!, account = null!;
    public Image currencyIcon = null!, packPicture = null!;
    public FillBar gauge = null!;
    public ButtonUI hcButton = null!;
    public IAPButton iapButton = null!;
    public SceneObject storeButton = null!;

    /// <summary>The missing currencies. The top one is sold first, because the player needs it to pay for the one below.</summary>
    readonly Stack<MissingCurrencyOffer> missingCurrencies = [];
    TriggerBuyMoreStore? reference;
    readonly SingleTaskRunner purchase = new();
    readonly Listeners listeners = new();

    static PlayerWalletData Wallet => DataContainers.Get<RuntimePlayerWalletScriptable>().Data;

    static StoreOpener Door => World.Current.Scenes.Find<StoreOpener>()!;

    protected override void OnCreated() => listeners.Add<OnWalletUpdated>(_ => World.Post(CheckNeed));

    protected override void OnDestroyed() => listeners.RemoveAll();

    /// <summary>Goes on if the shown currency isn't missing any more, for example because an earlier purchase has been delivered.</summary>
    void CheckNeed()
    {
        if (DataContainers.Get<RuntimePagesScriptable>().Data.GetCurrentPopup() == StorePages.BuyMore && !purchase.IsBusy && !iapButton.IsBuying
            && missingCurrencies.TryPeek(out var missing) && MissingCurrencyOffer.Find(missing.Cost) is null)
            ShowNext();
    }

    void OnOpen()
    {
        if (Door.TakeRequest() is not { } request)
        {
            // updates the offer after another popup has covered this one, because less may be missing now
            ShowNext();
            return;
        }
        reference = request.Reference;
        missingCurrencies.Clear();
        missingCurrencies.Push(request.Need);
        Show(request.Need);
    }

    void Show(MissingCurrencyOffer missing)
    {
        var currency = missing.Cost.currencySubType;
        var ownedAmount = Math.Max(0, missing.Cost.price - missing.Missing);
        var icon = HelperConvertAndFormat.GetTextIcon(currency);
        title.Content = StringTables.Get(Texts.Store, $"missing_{currency}");
        currencyIcon.Picture = Icons.Get(currency.ToString().ToLowerInvariant());
        balance.Content = $"{HelperConvertAndFormat.FormatNumber(ownedAmount)} / {HelperConvertAndFormat.FormatNumber(missing.Cost.price)}";
        gauge.SetTargetFillValue(missing.Cost.price == 0 ? 0 : (float)ownedAmount / missing.Cost.price, force: true);
        missingAmountText.Content = TextFormat.Fill(StringTables.Get(Texts.Store, MISSING_AMOUNT_KEY),
            HelperConvertAndFormat.FormatNumber(missing.Missing), icon);
        packPicture.Picture = missing.Pack is { } pack ? ProductPresentation.GetPicture(pack) : Icons.Get(currency.ToString().ToLowerInvariant());
        offeredAmountText.Content = $"{icon} +{HelperConvertAndFormat.FormatNumber(missing.Amount)}";
        var isPaidWithMoney = missing.Pack is { productCostType: CurrencyType.REAL_MONEY };
        hcButton.Object.SetActive(!isPaidWithMoney);
        iapButton.Object.SetActive(isPaidWithMoney);
        account.Object.SetActive(isPaidWithMoney);
        if (isPaidWithMoney)
        {
            iapButton.FillIAPButton(missing.Pack!.gameProductId, _ => ShowNext());
            account.Content = IAPController.Instance.Account;
        }
        else
        {
            hcButton.tapGuard!.Restart();
            hcButton.FillButton(() => purchase.Run(() => BuyPack(missing)).Forget(),
                $"{HelperConvertAndFormat.GetTextIcon(CurrencyType.HC)} {HelperConvertAndFormat.FormatNumber(missing.GemPrice)}");
        }
        storeButton.SetActive(currency != CurrencyType.ENERGY);
        packPicture.Object.LocalScale = new(0.6f);
        packPicture.Object.TweenScale(Vector3.One, 0.35f, Ease.BackOut, unscaled: true);
    }

    /// <summary>Shows the next missing currency, or closes the popup if nothing is missing any more.</summary>
    void ShowNext()
    {
        while (missingCurrencies.TryPeek(out var missing))
        {
            if (MissingCurrencyOffer.Find(missing.Cost) is { } remaining)
            {
                Show(remaining);
                return;
            }
            missingCurrencies.Pop();
        }
        Close();
    }

    async Task BuyPack(MissingCurrencyOffer missing)
    {
        var price = Currencies.CreateCost(CurrencyType.HC, missing.GemPrice);
        if (!Wallet.CheckCost(price) && MissingCurrencyOffer.Find(price) is { } missingGems)
        {
            missingCurrencies.Push(missingGems);
            Show(missingGems);
            return;
        }
        var answer = missing.Pack is { } pack
            ? await DataContainers.Get<RuntimePlayerStoreScriptable>().Data.PostPurchaseStoreItem(pack.gameProductId, null, canFail: true)
            : await PostConvertCurrency(missing.Cost.currencySubType, missing.Missing);
        if (!answer.isSuccess)
        {
            await PurchasePopups.ShowError(PurchaseResult.FromFailedDelivery(answer));
            return;
        }
        if (missing.Pack is { } bought)
            Send(new OnBoughtAnyPurchaseCompleted(null, bought, answer.Result!.rewardsData));
        HelperCore.TriggerAudio(AudioList.STORE_TILL);
        if (!IsDestroyed)
            ShowNext();
    }

    static Task<WebResult<GameResponseBase>> PostConvertCurrency(CurrencyType currencySubType, int amount) =>
        new PostAPIWebRequest(EndpointType.PostConvertCurrency)
        {
            Body = new ConvertCurrencyRequest { currencySubType = currencySubType, amount = amount },
            canFail = true,
            canFailAutoRetriesCount = 2,
            gameUpdateSettings = GameUpdateSettings.Only(GameUpdateType.Wallet),
        }.Request<GameResponseBase>();

    void GoToStore()
    {
        var session = BaseStoreController.GetStoreSession(missingCurrencies.TryPeek(out var missing) ? missing.Cost.currencySubType : CurrencyType.NONE);
        var onReturn = reference?.onReturnToSource;
        reference = null;
        Close();
        Send(new TriggerBuyMoreStore("", "", session, goDirectlyToStore: true, onReturnToSource: onReturn));
    }

    /// <summary>Closes the popup. Does nothing if it is closed already, or if another popup is open over it.</summary>
    void Close()
    {
        if (DataContainers.Get<RuntimePagesScriptable>().Data.GetCurrentPopup() != StorePages.BuyMore)
            return;
        missingCurrencies.Clear();
        Send(new TriggerClosePopup());
        var source = reference;
        reference = null;
        source?.onReturnToSource?.Invoke();
    }
}
