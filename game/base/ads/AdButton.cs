namespace Vantor.UI;

/// <summary>A button that plays a rewarded ad. It calls its callback only if the player watches the ad to its end.</summary>
public class AdButton : ButtonUIBase
{
    const string DEFAULT_AD_LOCATION = "FeatureName~AdBenefit";
    const string WaitRoutineName = "CheckTimeHurryUpAdHasPassed";

    /// <summary>The button is hidden if its ad would shorten the player's waiting time by fewer seconds than this.</summary>
    const double MinSecondsSaved = 60;

    public Text? text;
    public AddressableScriptableReference<RuntimeAdsStateScriptable> adsStateScriptable = new();

    /// <summary>The ID of the place that offers the ad, in the form "Feature~Benefit".</summary>
    public string adLocation = DEFAULT_AD_LOCATION;
    public bool watchAdOnClick = true;
    public CallbackList<OnShowAdEnd> onAdFullyWatched = new();

    readonly Listeners listeners = new();
    NoAdsAvailableTagComponent? noAdsTag;
    Action<OnShowAdEnd>? onFullAdWatchedCallback;

    /// <summary>
    /// Creates the routine that updates the button while its ad can shorten a waiting time, such as that of a repair. Null if there is no waiting time, or if
    /// the ad would save less than a minute.
    /// </summary>
    Func<IEnumerator>? createWaitRoutine;
    bool hasStarted, isWaitOver;

    AdsStateData Ads => adsStateScriptable.Value.Data;

    protected override void OnCreated()
    {
        noAdsTag = Object.GetInBranch<NoAdsAvailableTagComponent>(withInactive: true);
        if (!IsAdActive())
            Object.SetActive(false);
    }

    public void FillAdButton(Action<OnShowAdEnd>? onFullAdWatchedCallback, string? adLocation = null, string? text = null, bool setIconAd = true)
    {
        this.onFullAdWatchedCallback = onFullAdWatchedCallback;
        this.adLocation = adLocation ?? this.adLocation;
        SetText(text, setIconAd);
        Object.SetActive(IsAdActive());
    }

    public void SetText(string? text, bool setIconAd)
    {
        if (text is not null && this.text is not null)
            this.text.Content = setIconAd ? $"{HelperConvertAndFormat.GetTextIcon(EnumIcons.AD_WATCH)} {text}".TrimEnd() : text;
    }

    public void SetEnabledAdButton(bool enabled)
    {
        SetEnabled(enabled);
        SetEnabledAdsTag(enabled);
    }

    public void SetEnabledAdsTag(bool enabled) => noAdsTag?.Object.SetActive(enabled);

    public string GetAdLocation() => adLocation;

    public CallbackList<OnShowAdEnd> OnAdFullyWatchedEvent() => onAdFullyWatched;

    public bool IsAdActive() => Ads.IsRewardedAdActive(adLocation);

    /// <summary>Shows the button if it is offered and its ad can be watched right now. Otherwise hides it.</summary>
    public void ShowIfAvailable(bool isOffered = true) => Object.SetActive(isOffered && IsAdActive() && Ads.IsRewardedAdAvailable(adLocation).isAvailable);

    public override void OnClick()
    {
        base.OnClick();
        if (watchAdOnClick)
            WatchAd();
    }

    public void WatchAd()
    {
        if (!Ads.IsRewardedAdAvailable(adLocation).isAvailable)
            return;

        hasStarted = false;
        listeners.RemoveAll();
        listeners.Add<OnShowAdStart>(OnShowAdStart).Add<OnShowAdEnd>(OnShowAdEnd);
        Send(new TriggerShowAd(
            AdType.VIDEO, adLocation, useBackendAdControl: Ads.IsUsingLegacyBackendControl(adLocation),
            useStoreItemRewards: Ads.IsUsingStoreItemRewards(adLocation)));
    }

    /// <summary>Stops waiting for this button's ad when another rewarded ad starts, because this button's ad has failed then.</summary>
    void OnShowAdStart(OnShowAdStart start)
    {
        if (start.adType != AdType.VIDEO)
            return;

        if (hasStarted || start.adLocation != adLocation)
            listeners.RemoveAll();
        hasStarted = true;
    }

    void OnShowAdEnd(OnShowAdEnd end)
    {
        // ignores the end of an ad that doesn't belong to this button
        if (end.adType != AdType.VIDEO || end.adLocation != adLocation)
            return;

        listeners.RemoveAll();
        if (!end.isWatchedUntilEnd)
            return;

        onFullAdWatchedCallback?.Invoke(end);
        onAdFullyWatched.Invoke(end);
        if (!IsAdActive())
            Object.SetActive(false);
    }

    /// <summary>Starts the routine that updates the button during a waiting time. The routine can't run while the button is inactive.</summary>
    protected override void OnEnabled()
    {
        if (createWaitRoutine is not null)
            StartRoutine(WaitRoutineName, createWaitRoutine());
    }

    protected override void OnDestroyed() => listeners.RemoveAll();

    /// <summary>
    /// Sets the label: how much waiting time the ad saves, or that it ends the waiting time. Hides the button if the ad would save less than a minute.
    /// </summary>
    public void SetHurryTextFromMinutes(float hurryReductionMinutes, DateTime endTime)
    {
        if (isWaitOver)
            Object.SetActive(IsAdActive());
        isWaitOver = false;
        if (hurryReductionMinutes > 0 && hurryReductionMinutes * 60 < MinSecondsSaved || IsNearlyOver())
        {
            Hide();
            return;
        }

        if (Finishes())
            ShowFull();
        else if (Object.IsActiveInHierarchy)
        {
            var reduction =
                new Dictionary<string, object> { ["timeReduction"] = HelperConvertAndFormat.TimeSpanToTimeText(TimeSpan.FromMinutes(hurryReductionMinutes))! };
            SetText(HelperCore.GetLocalizedString(TextTables.Common, "partial_hurry_up", reduction) + AdIcon, setIconAd: false);
        }

        createWaitRoutine = FollowWait;
        if (Object.IsActiveInHierarchy)
            StartRoutine(WaitRoutineName, FollowWait());

        bool Finishes() => hurryReductionMinutes == 0 || (endTime - GameTimeController.GetServerCurrentTime()).TotalMinutes <= hurryReductionMinutes;

        void ShowFull() => SetText(StringTables.Get(TextTables.Common, "hurry_up") + AdIcon, setIconAd: false);

        IEnumerator FollowWait()
        {
            yield return new WaitUntil(Finishes);
            ShowFull();
            yield return new WaitUntil(IsNearlyOver);
            Hide();
        }

        bool IsNearlyOver() => (endTime - GameTimeController.GetServerCurrentTime()).TotalSeconds < MinSecondsSaved;

        void Hide()
        {
            isWaitOver = true;
            createWaitRoutine = null;
            Object.SetActive(false);
        }
    }

    static string AdIcon => " " + HelperConvertAndFormat.GetTextIcon(EnumIcons.AD_WATCH);
}
