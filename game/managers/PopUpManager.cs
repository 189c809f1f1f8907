namespace Vantor;

/// <summary>An application with photo: how much quicker the house would be, for how long, and what that costs.</summary>
public sealed partial class PopUpManager : Component
{
    public BaseTransition transition = null!;

    /// <summary>The ways to hire: for money, or at first for nothing, and for a play.</summary>
    public SceneObject contentIap = null!, contentAds = null!;
    public Text descriptionIap = null!, durationTimerIap = null!, descriptionAds = null!, durationTimerAds = null!;
    public ButtonUI freeButton = null!;
    public IAPButton buffIAPButton = null!;
    public AdButton adButton = null!;

    /// <summary>The player has left without taking the free hour.</summary>
    public Action? OnFreeTrialDismissed;

    readonly OneAtATime requests = new();
    string managerId = "", managerSaveId = "", adsProductId = "", description = "";
    bool freeTrialAvailable;

    /// <param name="description">What he would do; none keeps the last one.</param>
    public void Init(BaseManagerConfig offer, BaseManagerSaveData manager, string? description, bool freeTrialAvailable)
    {
        (managerId, managerSaveId, this.freeTrialAvailable) = (offer.id, manager.id, freeTrialAvailable);
        this.description = description ?? this.description;
        var store = Containers.Get<SettingsIAPStoreScriptable>().Data.storeData;
        var (paid, watched) = (offer.GetManagerConfigByType(CurrencyType.REAL_MONEY, store), offer.GetManagerConfigByType(CurrencyType.AD_WATCH, store));
        Describe(descriptionIap, durationTimerIap, paid, freeTrialAvailable ? offer.firstTimeFreeOptionConfig.durationInMinutes : paid.durationInMinutes);
        Describe(descriptionAds, durationTimerAds, watched, watched.durationInMinutes);
        freeButton.Object.SetActive(freeTrialAvailable);
        buffIAPButton.Object.SetActive(!freeTrialAvailable);
        buffIAPButton.FillIAPButton(paid.gameProductId, _ => OnHired());
        adsProductId = watched.gameProductId;
        adButton.FillAdButton(_ => requests.Do(HireForPlay).Forget(), offer.adLocation, StringTables.Get(Texts.Store, "manager_play"));
        contentIap.SetActive(freeTrialAvailable || paid.isActive);
        contentAds.SetActive(!freeTrialAvailable && watched.isActive && adButton.IsAdActive());
    }

    void Describe(Text text, Text duration, ManagerConfig terms, int minutes)
    {
        text.Content = TextFormat.Fill(description, MathF.Round(terms.reductionPercentage * 100));
        duration.Content = HelperConvertAndFormat.TimeSpanToTimeText(TimeSpan.FromMinutes(minutes)) ?? "";
    }

    public void TogglePopUp(bool enable) => transition.DoTween(enable);

    /// <summary>While a purchase runs, the window waits for it.</summary>
    public void ClosePopUp()
    {
        if (buffIAPButton.IsBuying || requests.IsBusy)
            return;
        if (freeTrialAvailable)
            OnFreeTrialDismissed?.Invoke();
        TogglePopUp(false);
    }

    void ActivateFree() => requests.Do(() => Hire(BuffsRequests.PostBuffsFirstBuff(managerId))).Forget();

    Task<bool> HireForPlay() => Hire(Containers.Get<RuntimePlayerStoreScriptable>().Data.PostPurchaseStoreItem(adsProductId, null, canFail: true));

    /// <summary>Whoever is refused stays where he is.</summary>
    async Task<bool> Hire(Task<WebResult<GameResponseBase>> request)
    {
        var answer = await request;
        if (answer.isSuccess)
            OnHired();
        else
            await PurchasePopups.ShowError(PurchaseResult.Without(answer));
        return answer.isSuccess;
    }

    void OnHired()
    {
        TogglePopUp(false);
        Send(new OnManagerBuffBought(Containers.Get<RuntimePlayerBuffsScriptable>().Data.GetManagerData(managerSaveId)?.expirationDate));
    }
}
