namespace Vantor;

/// <summary>A popup with a manager's application: how much the manager would help in the building, for how long, and at what price.</summary>
public sealed partial class PopUpManager : Component
{
    public BaseTransition transition = null!;

    /// <summary>The offer to hire the manager for real money, or for free if a free trial is available.</summary>
    public SceneObject contentIap = null!;

    /// <summary>The offer to hire the manager in exchange for watching an ad.</summary>
    public SceneObject contentAds = null!;
    public Text descriptionIap = null!, durationTimerIap = null!, descriptionAds = null!, durationTimerAds = null!;
    public ButtonUI freeButton = null!;
    public IAPButton buffIAPButton = null!;
    public AdButton adButton = null!;

    /// <summary>Called when the player closes the popup without taking the free offer.</summary>
    public Action? OnFreeTrialDismissed;

    readonly SingleTaskRunner requestRunner = new();
    string managerId = "", managerSaveId = "", adsProductId = "", descriptionFormat = "";
    bool freeTrialAvailable;

    /// <param name="description">The text that says what the manager would do; null keeps the previous text.</param>
    public void Init(BaseManagerConfig offer, BaseManagerSaveData manager, string? description, bool freeTrialAvailable)
    {
        managerId = offer.id;
        managerSaveId = manager.id;
        this.freeTrialAvailable = freeTrialAvailable;
        this.descriptionFormat = description ?? this.descriptionFormat;
        var store = GameData.StoreSettings.storeData;
        var paid = offer.GetManagerConfigByType(CurrencyType.REAL_MONEY, store);
        var watched = offer.GetManagerConfigByType(CurrencyType.AD_WATCH, store);
        ShowOffer(descriptionIap, durationTimerIap, paid, freeTrialAvailable ? offer.firstTimeFreeOptionConfig.durationInMinutes : paid.durationInMinutes);
        ShowOffer(descriptionAds, durationTimerAds, watched, watched.durationInMinutes);
        freeButton.Object.SetActive(freeTrialAvailable);
        buffIAPButton.Object.SetActive(!freeTrialAvailable);
        buffIAPButton.FillIAPButton(paid.gameProductId, _ => OnHired());
        adsProductId = watched.gameProductId;
        adButton.FillAdButton(_ => requestRunner.RunUnlessBusy(HireManagerForAd).Forget(),
            offer.adLocation, StringTables.Get(TextTables.Store, "manager_play"));
        contentIap.SetActive(freeTrialAvailable || paid.isActive);
        contentAds.SetActive(!freeTrialAvailable && watched.isActive && adButton.IsAdActive());
    }

    void ShowOffer(Text descriptionText, Text durationText, ManagerConfig offer, int minutes)
    {
        descriptionText.Content = TextFormat.FillPlaceholders(descriptionFormat, MathF.Round(offer.reductionPercentage * 100));
        durationText.Content = HelperConvertAndFormat.TimeSpanToTimeText(TimeSpan.FromMinutes(minutes)) ?? "";
    }

    public void TogglePopUp(bool enable) => transition.DoTween(enable);

    /// <summary>Closes the popup, unless a purchase is running.</summary>
    public void ClosePopUp()
    {
        if (buffIAPButton.IsBuying || requestRunner.IsBusy)
            return;

        if (freeTrialAvailable)
            OnFreeTrialDismissed?.Invoke();
        TogglePopUp(false);
    }

    void ActivateFree() => requestRunner.RunUnlessBusy(() => HireManager(BuffsRequests.PostBuffsFirstBuff(managerId))).Forget();

    Task<bool> HireManagerForAd() =>
        HireManager(GameData.Get<RuntimePlayerStoreScriptable>().Data.PostPurchaseStoreItem(adsProductId, null, canFail: true));

    /// <summary>Waits for the request and closes the popup. If the request fails, shows the error and leaves the popup open.</summary>
    async Task<bool> HireManager(Task<WebResult<GameResponseBase>> request)
    {
        var answer = await request;
        if (answer.isSuccess)
            OnHired();
        else
            await PurchasePopups.ShowError(PurchaseResult.FromFailedDelivery(answer));
        return answer.isSuccess;
    }

    void OnHired()
    {
        TogglePopUp(false);
        Send(new OnManagerBuffBought(GameData.Get<RuntimePlayerBuffsScriptable>().Data.GetManagerData(managerSaveId)?.expirationDate));
    }
}
