namespace Vantor.UI;

/// <summary>A button that plays a rewarded ad. It calls its callback only if the player watches the ad to its end.</summary>
public class AdButton : ButtonUIBase
{
    const string DEFAULT_AD_LOCATION = "FeatureName~AdBenefit";
    const string LabelRoutineName = "CheckTimeHurryUpAdHasPassed";

    /// <summary>The button is hidden if its ad would shorten the player's waiting time by fewer seconds than this.</summary>
    const double MinSecondsSaved = 60;

    public Text? text;
    public AddressableScriptableReference<RuntimeAdsStateScriptable> adsStateScriptable = new();

    /// <summary>The ID of the place that offers the ad, in the form "Feature~Benefit".</summary>
    public string adLocation = DEFAULT_AD_LOCATION;

    /// <summary>False if the owner of the button starts the ad itself, with <see cref="WatchAd"/>.</summary>
    public bool watchAdOnClick = true;
    public CallbackList<OnShowAdEnd> onAdFullyWatched = new();

    readonly Listeners listeners = new();
    NoAdsAvailableTagComponent? noAdsTag;
    Action<OnShowAdEnd>? onFullAdWatchedCallback;

    /// <summary>
    /// Creates the routine that updates the label while the ad can shorten a waiting time, such as that of a repair. Null if there is no waiting time, or if
    /// the ad would save less than a minute.
    /// </summary>
    Func<IEnumerator>? createLabelRoutine;

    /// <summary>True if this button's ad has appeared since the last call of <see cref="WatchAd"/>.</summary>
    bool hasOwnAdStarted;

    /// <summary>True if the button was hidden because its ad would save less than a minute.</summary>
    bool isHiddenAsUseless;

    AdsStateData Ads => adsStateScriptable.Value.Data;

    protected override void OnCreated()
    {
        noAdsTag = Object.GetInBranch<NoAdsAvailableTagComponent>(withInactive: true);
        if (!IsAdActive())
            Object.SetActive(false);
    }

    /// <summary>Sets what happens after the ad. Shows the button if ads are available, and hides it otherwise.</summary>
    /// <param name="onFullAdWatchedCallback">Called when the player has watched the ad to its end.</param>
    /// <param name="adLocation">The place that offers the ad. Null keeps the current place.</param>
    /// <param name="text">The new label. Null keeps the current one.</param>
    /// <param name="setIconAd">True adds the icon for ads before the new label.</param>
    public void FillAdButton(Action<OnShowAdEnd>? onFullAdWatchedCallback, string? adLocation = null, string? text = null, bool setIconAd = true)
    {
        this.onFullAdWatchedCallback = onFullAdWatchedCallback;
        this.adLocation = adLocation ?? this.adLocation;
        SetText(text, setIconAd);
        Object.SetActive(IsAdActive());
    }

    /// <param name="text">The new label. Null keeps the current one.</param>
    /// <param name="setIconAd">True adds the icon for ads before the label.</param>
    public void SetText(string? text, bool setIconAd)
    {
        if (text is null || this.text is null)
            return;

        // an empty label consists only of the icon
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

    /// <summary>Returns whether the button's place offers ads. The player may still have to wait for the next one.</summary>
    public bool IsAdActive() => Ads.IsRewardedAdActive(adLocation);

    /// <summary>Shows the button if it is offered and its ad can be watched right now. Otherwise hides it.</summary>
    /// <param name="isOffered">False hides the button in any case.</param>
    public void ShowIfAvailable(bool isOffered = true) => Object.SetActive(isOffered && IsAdActive() && Ads.CanWatchAd(adLocation));

    public override void OnClick()
    {
        base.OnClick();
        if (watchAdOnClick)
            WatchAd();
    }

    /// <summary>Shows the ad. Does nothing if the player can't watch it now.</summary>
    public void WatchAd()
    {
        if (!Ads.CanWatchAd(adLocation))
            return;

        WaitForOwnAd();
        var isRewardFromServer = Ads.IsUsingLegacyBackendControl(adLocation);
        var isPriceOfProduct = Ads.IsUsingStoreItemRewards(adLocation);
        Send(new TriggerShowAd(AdType.VIDEO, adLocation, useBackendAdControl: isRewardFromServer, useStoreItemRewards: isPriceOfProduct));
    }

    /// <summary>Waits for the start and the end of a new ad. No longer waits for an earlier one, which may have failed without an end.</summary>
    void WaitForOwnAd()
    {
        hasOwnAdStarted = false;
        StopWaitingForOwnAd();
        listeners.Add<OnShowAdStart>(OnShowAdStart).Add<OnShowAdEnd>(OnShowAdEnd);
    }

    void StopWaitingForOwnAd() => listeners.RemoveAll();

    /// <summary>
    /// Called when any ad starts. The first ad at this button's place is its own. Only one ad runs at a time, so the own ad is over when another one starts.
    /// </summary>
    void OnShowAdStart(OnShowAdStart start)
    {
        if (start.adType != AdType.VIDEO)
            return;

        var isOwnAd = !hasOwnAdStarted && start.adLocation == adLocation;
        if (isOwnAd)
            hasOwnAdStarted = true;
        else
            StopWaitingForOwnAd();
    }

    /// <summary>Called when any ad ends. Calls the callbacks, which give the reward, if the player has watched this button's ad to its end.</summary>
    void OnShowAdEnd(OnShowAdEnd end)
    {
        var isOwnAd = end.adType == AdType.VIDEO && end.adLocation == adLocation;
        if (!isOwnAd)
            return;

        StopWaitingForOwnAd();
        if (!end.isWatchedUntilEnd)
            return;

        onFullAdWatchedCallback?.Invoke(end);
        onAdFullyWatched.Invoke(end);
        if (!IsAdActive())
            Object.SetActive(false);
    }

    /// <summary>Starts the routine that updates the label during a waiting time. The routine can't run while the button is inactive.</summary>
    protected override void OnEnabled()
    {
        if (createLabelRoutine is not null)
            StartRoutine(LabelRoutineName, createLabelRoutine());
    }

    protected override void OnDestroyed() => StopWaitingForOwnAd();

    /// <summary>
    /// Sets the label: how much waiting time the ad saves, or that it ends the waiting time. Hides the button if the ad would save less than a minute.
    /// </summary>
    /// <param name="hurryReductionMinutes">How many minutes the ad saves. 0 if it ends the waiting time, however long this is.</param>
    public void SetHurryTextFromMinutes(float hurryReductionMinutes, DateTime endTime)
    {
        ShowAgainIfHiddenAsUseless();
        if (GetSavedSeconds(hurryReductionMinutes, endTime) < MinSecondsSaved)
        {
            HideAsUseless();
            return;
        }

        if (DoesAdEndWait(hurryReductionMinutes, endTime))
            ShowThatAdEndsWait();
        else if (Object.IsActiveInHierarchy)
            ShowSavedTime(hurryReductionMinutes);
        KeepLabelUpToDate(hurryReductionMinutes, endTime);
    }

    /// <summary>Shows the button for a new waiting time, if it was hidden during the previous one.</summary>
    void ShowAgainIfHiddenAsUseless()
    {
        if (isHiddenAsUseless)
            Object.SetActive(IsAdActive());
        isHiddenAsUseless = false;
    }

    /// <summary>Starts the routine that updates the label. If the button is inactive, <see cref="OnEnabled"/> starts the routine later.</summary>
    void KeepLabelUpToDate(float hurryReductionMinutes, DateTime endTime)
    {
        createLabelRoutine = () => UpdateLabel(hurryReductionMinutes, endTime);
        if (Object.IsActiveInHierarchy)
            StartRoutine(LabelRoutineName, createLabelRoutine());
    }

    /// <summary>Changes the label as soon as the ad would end the waiting time, and hides the button when less than a minute is left.</summary>
    IEnumerator UpdateLabel(float hurryReductionMinutes, DateTime endTime)
    {
        yield return new WaitUntil(() => DoesAdEndWait(hurryReductionMinutes, endTime));
        ShowThatAdEndsWait();
        yield return new WaitUntil(() => IsNearlyOver(endTime));
        HideAsUseless();
    }

    /// <summary>Returns by how many seconds the ad shortens the waiting time.</summary>
    static double GetSavedSeconds(float hurryReductionMinutes, DateTime endTime)
    {
        var secondsLeft = GetTimeLeft(endTime).TotalSeconds;
        return DoesAdEndWait(hurryReductionMinutes, endTime) ? secondsLeft : hurryReductionMinutes * 60;
    }

    static bool DoesAdEndWait(float hurryReductionMinutes, DateTime endTime) =>
        hurryReductionMinutes == 0 || GetTimeLeft(endTime).TotalMinutes <= hurryReductionMinutes;

    static bool IsNearlyOver(DateTime endTime) => GetTimeLeft(endTime).TotalSeconds < MinSecondsSaved;

    static TimeSpan GetTimeLeft(DateTime endTime) => endTime - GameTimeController.GetServerCurrentTime();

    void ShowThatAdEndsWait() => SetText(StringTables.Get(TextTables.Common, "hurry_up") + AdIcon, setIconAd: false);

    void ShowSavedTime(float savedMinutes)
    {
        var savedTime = HelperConvertAndFormat.TimeSpanToTimeText(TimeSpan.FromMinutes(savedMinutes))!;
        var textArguments = new Dictionary<string, object> { ["timeReduction"] = savedTime };
        SetText(HelperCore.GetLocalizedString(TextTables.Common, "partial_hurry_up", textArguments) + AdIcon, setIconAd: false);
    }

    void HideAsUseless()
    {
        isHiddenAsUseless = true;
        createLabelRoutine = null;
        Object.SetActive(false);
    }

    static string AdIcon => " " + HelperConvertAndFormat.GetTextIcon(EnumIcons.AD_WATCH);
}
