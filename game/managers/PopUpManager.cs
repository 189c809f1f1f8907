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

    /// <summary>The manager's ID in the settings, which a request needs, and the one in the player's data.</summary>
    string managerId = "", managerSaveId = "";
    string adsProductId = "", descriptionFormat = "";
    bool freeTrialAvailable;

    /// <summary>Shows the offers to hire a manager: for money and for watching an ad. If there is a free trial, shows only this.</summary>
    /// <param name="description">The text that says what the manager would do; null keeps the previous text.</param>
    public void Init(BaseManagerConfig settings, BaseManagerSaveData savedData, string? description, bool freeTrialAvailable)
    {
        managerId = settings.id;
        managerSaveId = savedData.id;
        this.freeTrialAvailable = freeTrialAvailable;
        descriptionFormat = description ?? descriptionFormat;

        var store = GameData.StoreSettings.storeData;
        var moneyOffer = settings.GetManagerConfigByType(CurrencyType.REAL_MONEY, store);
        var adOffer = settings.GetManagerConfigByType(CurrencyType.AD_WATCH, store);
        ShowMoneyOffer(moneyOffer, freeTrialMinutes: settings.firstTimeFreeOptionConfig.durationInMinutes);
        ShowAdOffer(adOffer, settings.adLocation);
    }

    /// <summary>Shows the offer to hire the manager for real money. If a free trial is available, its button and duration replace those of the offer.</summary>
    void ShowMoneyOffer(ManagerConfig offer, int freeTrialMinutes)
    {
        ShowOffer(descriptionIap, durationTimerIap, offer, freeTrialAvailable ? freeTrialMinutes : offer.durationInMinutes);
        freeButton.Object.SetActive(freeTrialAvailable);
        buffIAPButton.Object.SetActive(!freeTrialAvailable);
        buffIAPButton.FillIAPButton(offer.gameProductId, _ => OnHired());
        contentIap.SetActive(freeTrialAvailable || offer.isActive);
    }

    void ShowAdOffer(ManagerConfig offer, string adLocation)
    {
        ShowOffer(descriptionAds, durationTimerAds, offer, offer.durationInMinutes);
        adsProductId = offer.gameProductId;
        adButton.FillAdButton(_ => requestRunner.RunUnlessBusy(HireManagerForAd).Forget(),
            adLocation, StringTables.Get(TextTables.Store, "manager_play"));
        contentAds.SetActive(!freeTrialAvailable && offer.isActive && adButton.IsAdActive());
    }

    /// <summary>Shows the manager's discount and how long the manager stays.</summary>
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

        // ManagerController then ends the free trial if the settings offer it only once
        if (freeTrialAvailable)
            OnFreeTrialDismissed?.Invoke();
        TogglePopUp(enable: false);
    }

    void ActivateFree() => requestRunner.RunUnlessBusy(() => HireManager(BuffsRequests.PostBuffsFirstBuff(managerId))).Forget();

    Task<bool> HireManagerForAd() =>
        HireManager(GameData.Get<RuntimePlayerStoreScriptable>().Data.PostPurchaseStoreItem(adsProductId, null, canFail: true));

    /// <summary>Waits for the request and closes the popup. If the request fails, shows the error and leaves the popup open.</summary>
    async Task<bool> HireManager(Task<WebResult<GameResponseBase>> request)
    {
        var result = await request;
        if (result.isSuccess)
            OnHired();
        else
            await PurchasePopups.ShowError(PurchaseResult.FromFailedDelivery(result));
        return result.isSuccess;
    }

    void OnHired()
    {
        TogglePopUp(enable: false);
        var manager = GameData.Get<RuntimePlayerBuffsScriptable>().Data.GetManagerData(managerSaveId);
        Send(new OnManagerBuffBought(manager?.expirationDate));
    }
}
