namespace Vantor.UI;

/// <summary>Shows how much of a currency is missing, and sells a pack of it. If the player lacks the gems for the pack, it sells gems first.</summary>
public sealed partial class StoreBuyMorePopup : Component
{
    const string MISSING_AMOUNT_KEY = "low_resources_missing_amount";

    public Text title = null!, missingAmountText = null!, offeredAmountText = null!, balance = null!, account = null!;
    public Image currencyIcon = null!, packPicture = null!;
    public FillBar gauge = null!;
    public ButtonUI hcButton = null!;
    public IAPButton iapButton = null!;
    public SceneObject storeButton = null!;

    /// <summary>The missing currencies. The original one is at the bottom; what the player needs to buy it lies on top.</summary>
    readonly Stack<MissingCurrencyOffer> missingCurrencies = [];
    TriggerBuyMoreStore? reference;
    readonly SingleTaskRunner purchase = new();
    readonly Listeners listeners = new();

    static PlayerWalletData Wallet => DataContainers.Get<RuntimePlayerWalletScriptable>().Data;

    static StoreOpener Door => World.Current.Scenes.Find<StoreOpener>()!;

    protected override void OnCreated() => listeners.Add<OnWalletUpdated>(_ => World.Post(CheckNeed));

    protected override void OnDestroyed() => listeners.RemoveAll();

    /// <summary>Continues when nothing is missing any more, for example because an earlier payment has been delivered.</summary>
    void CheckNeed()
    {
        if (DataContainers.Get<RuntimePagesScriptable>().Data.GetCurrentPopup() == StorePages.BuyMore && !purchase.IsBusy && !iapButton.IsBuying
            && missingCurrencies.TryPeek(out var need) && MissingCurrencyOffer.Find(need.Cost) is null)
            ShowNext();
    }

    void OnOpen()
    {
        if (Door.TakeRequest() is not { } wish)
        {
            // visible again after another popup covered it: less may be missing now
            ShowNext();
            return;
        }
        reference = wish.Reference;
        missingCurrencies.Clear();
        missingCurrencies.Push(wish.Need);
        Show(wish.Need);
    }

    void Show(MissingCurrencyOffer need)
    {
        var currency = need.Cost.currencySubType;
        var have = Math.Max(0, need.Cost.price - need.Missing);
        var icon = HelperConvertAndFormat.GetTextIcon(currency);
        title.Content = StringTables.Get(Texts.Store, $"missing_{currency}");
        currencyIcon.Picture = Icons.Get(currency.ToString().ToLowerInvariant());
        balance.Content = $"{HelperConvertAndFormat.FormatNumber(have)} / {HelperConvertAndFormat.FormatNumber(need.Cost.price)}";
        gauge.SetTargetFillValue(need.Cost.price == 0 ? 0 : (float)have / need.Cost.price, force: true);
        missingAmountText.Content = TextFormat.Fill(StringTables.Get(Texts.Store, MISSING_AMOUNT_KEY), HelperConvertAndFormat.FormatNumber(need.Missing), icon);
        packPicture.Picture = need.Pack is { } pack ? ProductPresentation.GetPicture(pack) : Icons.Get(currency.ToString().ToLowerInvariant());
        offeredAmountText.Content = $"{icon} +{HelperConvertAndFormat.FormatNumber(need.Amount)}";
        var isPaidWithMoney = need.Pack is { productCostType: CurrencyType.REAL_MONEY };
        hcButton.Object.SetActive(!isPaidWithMoney);
        iapButton.Object.SetActive(isPaidWithMoney);
        account.Object.SetActive(isPaidWithMoney);
        if (isPaidWithMoney)
        {
            iapButton.FillIAPButton(need.Pack!.gameProductId, _ => ShowNext());
            account.Content = IAPController.Instance.Account;
        }
        else
        {
            hcButton.tapGuard!.Restart();
            hcButton.FillButton(() => purchase.Run(() => BuyPack(need)).Forget(),
                $"{HelperConvertAndFormat.GetTextIcon(CurrencyType.HC)} {HelperConvertAndFormat.FormatNumber(need.GemPrice)}");
        }
        storeButton.SetActive(currency != CurrencyType.ENERGY);
        packPicture.Object.LocalScale = new(0.6f);
        packPicture.Object.TweenScale(Vector3.One, 0.35f, Ease.BackOut, unscaled: true);
    }

    /// <summary>Shows what is still missing, or closes the popup if nothing is.</summary>
    void ShowNext()
    {
        while (missingCurrencies.TryPeek(out var need))
        {
            if (MissingCurrencyOffer.Find(need.Cost) is { } left)
            {
                Show(left);
                return;
            }
            missingCurrencies.Pop();
        }
        Close();
    }

    async Task BuyPack(MissingCurrencyOffer need)
    {
        var price = Currencies.CreateCost(CurrencyType.HC, need.GemPrice);
        if (!Wallet.CheckCost(price) && MissingCurrencyOffer.Find(price) is { } gems)
        {
            missingCurrencies.Push(gems);
            Show(gems);
            return;
        }
        var answer = need.Pack is { } pack
            ? await DataContainers.Get<RuntimePlayerStoreScriptable>().Data.PostPurchaseStoreItem(pack.gameProductId, null, canFail: true)
            : await PostConvertCurrency(need.Cost.currencySubType, need.Missing);
        if (!answer.isSuccess)
        {
            await PurchasePopups.ShowError(PurchaseResult.FromFailedDelivery(answer));
            return;
        }
        if (need.Pack is { } bought)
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
        var session = BaseStoreController.GetStoreSession(missingCurrencies.TryPeek(out var need) ? need.Cost.currencySubType : CurrencyType.NONE);
        var back = reference?.onReturnToSource;
        reference = null;
        Close();
        Send(new TriggerBuyMoreStore("", "", session, goDirectlyToStore: true, onReturnToSource: back));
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
