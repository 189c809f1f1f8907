namespace Vantor.UI;

/// <summary>A button that pays with a watched ad. It calls back only when its own ad was watched to the end.</summary>
public class AdButton : ButtonUIBase
{
    const string DEFAULT_AD_LOCATION = "FeatureName~AdBenefit";
    const string HURRY_ROUTINE = "CheckTimeHurryUpAdHasPassed";

    /// <summary>An ad that saves less isn't offered.</summary>
    const double LeastSeconds = 60;

    public Text? text;
    public AddressableScriptableReference<RuntimeAdsStateScriptable> adsStateScriptable = new();

    /// <summary>The place that offers the ad: feature, tilde, benefit.</summary>
    public string adLocation = DEFAULT_AD_LOCATION;
    public bool watchAdOnClick = true;
    public CallbackList<OnShowAdEnd> onAdFullyWatched = new();

    readonly Listeners listeners = new();
    NoAdsAvailableTagComponent? noAdsTag;
    Action<OnShowAdEnd>? onFullAdWatchedCallback;

    /// <summary>Follows the wait that the ad shortens; none once that is nearly over.</summary>
    Func<IEnumerator>? wait;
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

    /// <summary>Where a play only adds to a gain, the button comes up when there is one: nobody waits days for it.</summary>
    public void ShowWithPlay(bool isOffered = true) => Object.SetActive(isOffered && IsAdActive() && Ads.IsRewardedAdAvailable(adLocation).isAvailable);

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
            AdType.VIDEO, adLocation, useBackendAdControl: Ads.IsUsingLegacyBackendControl(adLocation), useStoreItemRewards: Ads.IsUsingStoreItemRewards(adLocation)));
    }

    /// <summary>When another rewarded ad begins, this button's own has failed or will not come any more.</summary>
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
        // an interstitial or another place's ad may end meanwhile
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

    /// <summary>It may have been filled before it is seen.</summary>
    protected override void OnEnabled()
    {
        if (wait is not null)
            StartRoutine(HURRY_ROUTINE, wait());
    }

    protected override void OnDestroyed() => listeners.RemoveAll();

    /// <summary>Says how much of a wait one ad takes off, and changes when it would take off all of it. Nobody watches one that saves him no more time than it takes.</summary>
    public void SetHurryTextFromMinutes(float hurryReductionMinutes, DateTime endTime)
    {
        if (isWaitOver)
            Object.SetActive(IsAdActive());
        isWaitOver = false;
        if (hurryReductionMinutes > 0 && hurryReductionMinutes * 60 < LeastSeconds || IsNearlyOver())
        {
            Hide();
            return;
        }
        if (Finishes())
            ShowFull();
        else if (Object.ActiveInHierarchy)
        {
            var reduction = new Dictionary<string, object> { ["timeReduction"] = HelperConvertAndFormat.TimeSpanToTimeText(TimeSpan.FromMinutes(hurryReductionMinutes))! };
            SetText(HelperCore.GetLocalizedString(Texts.Base, "partial_hurry_up", reduction) + AdIcon, setIconAd: false);
        }
        wait = FollowWait;
        if (Object.ActiveInHierarchy)
            StartRoutine(HURRY_ROUTINE, FollowWait());

        bool Finishes() => hurryReductionMinutes == 0 || (endTime - GameTimeController.GetServerCurrentTime()).TotalMinutes <= hurryReductionMinutes;

        void ShowFull() => SetText(StringTables.Get(Texts.Base, "hurry_up") + AdIcon, setIconAd: false);

        IEnumerator FollowWait()
        {
            yield return new WaitUntil(Finishes);
            ShowFull();
            yield return new WaitUntil(IsNearlyOver);
            Hide();
        }

        bool IsNearlyOver() => (endTime - GameTimeController.GetServerCurrentTime()).TotalSeconds < LeastSeconds;

        void Hide()
        {
            (isWaitOver, wait) = (true, null);
            Object.SetActive(false);
        }
    }

    static string AdIcon => " " + HelperConvertAndFormat.GetTextIcon(EnumIcons.AD_WATCH);
}
