namespace Vantor;

/// <summary>Sign above a gift that shows its content. The player opens the gift by watching an ad.</summary>
public class RewardedVideoCityObjView : BaseInteractableCityObjView
{
    const float SignHeight = 4.2f;

    /// <summary>Seconds in which the parachute collapses after the gift has landed. The sign appears afterwards.</summary>
    public const float ParachuteCollapseSeconds = 0.7f;

    /// <summary>Seconds in which the ad leaves the screen after its end, and in which the gift then swells before it opens.</summary>
    const float AdClosingSeconds = 0.4f, SwellSeconds = 0.35f;

    /// <summary>Distance in UI units by which the gift's sign is moved to the left, so that it doesn't overlap the signs of a nearby kiosk.</summary>
    const float SignOffset = 24;

    /// <summary>Seconds for which the sign above the gift stays hidden if the player hasn't watched the ad to the end.</summary>
    public float delayToOpenAgain = 3;

    readonly Listeners listeners = new();

    /// <summary>Object above the gift that holds its sign. It is created when the gift is shown for the first time.</summary>
    SceneObject? sign;

    /// <summary>Text on the sign: an icon for the ad, and the rewards.</summary>
    Text? iconText;
    List<RewardValueData> rewards = [];
    bool canWatch = true;

    public string rewardedVideoAdLocation { get; private set; } = "";

    /// <summary>Sign that shows the gift's content.</summary>
    public SceneObject? RewardSign => iconText?.Object.Parent;

    /// <summary>Sets the ad with which the player opens this gift. The sign with the ad's rewards appears when the gift has landed.</summary>
    /// <param name="location">The id of the place in the game to which the ad belongs.</param>
    public void SetRewardView(string location)
    {
        rewardedVideoAdLocation = location;
        rewards = GameData.AdsState.rewardedAdStates.Find(state => state.adControlId == location)?.config?.rewards ?? [];
        if (rewards.Count == 0)
            return;

        // the player can't open the gift until its sign is visible
        canWatch = false;
        StartRoutine(ShowSignAfterLanding(delayIfAlreadyLanded: 0));
    }

    /// <summary>Waits until the gift has landed, and then shows the sign above it.</summary>
    /// <param name="delayIfAlreadyLanded">The seconds until the sign appears if the gift already stands on the ground.</param>
    IEnumerator ShowSignAfterLanding(float delayIfAlreadyLanded)
    {
        var landing = World.GetSingleton<GiftLandingState>();
        var delay = landing.HasLanded ? delayIfAlreadyLanded : ParachuteCollapseSeconds;
        yield return new WaitUntil(() => landing.HasLanded);
        yield return ShowSignAfterDelay(delay);
    }

    /// <summary>Shows the sign above the gift. While the sign is off the screen, an indicator at the edge of the screen points to it.</summary>
    void ShowSign()
    {
        if (sign is null)
            BuildSign();

        sign!.SetActive(true);
        iconText!.Content = GetSignText();
        FloatingSignCanvas.RequestPositionUpdate(sign);
        Send(CreateIndicator());
    }

    void HideSign()
    {
        sign?.SetActive(false);
        Send(new TriggerRemoveNotificationIndicator(Object));
    }

    /// <summary>Builds the sign, which is a button as wide as its text.</summary>
    void BuildSign()
    {
        sign = FloatingSignCanvas.AddSign(Object, SignHeight);
        // hangs a little to the left of the gift, where it doesn't overlap other signs
        var button = sign.AddRow(padding: new(14, 8), name: "reward").PinAt(Anchor.Bottom, size: new(120, 44), offset: new(-SignOffset, 0));
        iconText = button.AddEmptyText(Theme.TextOnGlass with { FontSize = 22 });
        button.Add<AutoSize>(static fit => fit.FitsWidthToContent = true);
        button.Add<BoxGraphic>(static shape => shape.Style = Theme.OrangeSign);
        button.Add<Button>().ScaleWhenTouched().AddClickSound().Clicked.Add(OnInteractableObj);
    }

    string GetSignText()
    {
        var adIcon = HelperConvertAndFormat.GetTextIcon(EnumIcons.AD_WATCH);
        var rewardTexts = rewards.Select(static reward => $"{HelperConvertAndFormat.GetTextIcon(reward.rewardSubType)} {reward.value}");
        return string.Join(" ", rewardTexts.Prepend(adIcon));
    }

    /// <summary>Creates the event that adds the indicator for the gift's sign.</summary>
    TriggerNotificationIndicator CreateIndicator() => new(Object, NotificationIndicatorType.CITY_REWARD_VIDEO, TriggerCameraFocus)
    {
        iconText = string.Concat(rewards.Select(static reward => HelperConvertAndFormat.GetTextIcon(reward.rewardSubType))),
        sign = RewardSign,
        signPosition = new(-SignOffset, 0),
        signHeight = SignHeight,
    };

    /// <summary>Handles a tap on the gift: starts its ad. Does nothing while its sign is hidden after an ad that wasn't watched to the end.</summary>
    public override void OnInteractableObj()
    {
        if (!canWatch || HelperCore.HasTutorial())
            return;

        GameData.City.SetSelectedInteractableObj(cityObjectComponent);
        // ignores further taps until the gift can be opened again
        cityObjectComponent.SetObjCollider(false);
        WatchAd();
    }

    /// <summary>Shows the ad for the gift. If no ad is available, hides the sign above the gift for a while.</summary>
    public void WatchAd()
    {
        if (!GameData.AdsState.CanWatchAd(rewardedVideoAdLocation))
        {
            HideSignForAWhile();
            return;
        }

        // HandleAdEnd removes this listener
        listeners.Add<OnShowAdEnd>(end =>
        {
            if (end.adType == AdType.VIDEO && end.adLocation == rewardedVideoAdLocation)
                HandleAdEnd(end);
        });

        // either the server or the game grants the rewards, depending on the settings of this ad
        var isRewardFromServer = GameData.AdsState.IsUsingLegacyBackendControl(rewardedVideoAdLocation);
        Send(new TriggerShowAd(AdType.VIDEO, rewardedVideoAdLocation, useBackendAdControl: isRewardFromServer));
    }

    /// <summary>Removes the gift if the player has received the rewards. Otherwise the gift can be opened again later.</summary>
    void HandleAdEnd(OnShowAdEnd end)
    {
        // stops waiting for the end of an ad
        listeners.RemoveAll();
        var hasReceivedRewards = end is { isWatchedUntilEnd: true, rewardsResponse: not null };
        if (hasReceivedRewards)
        {
            CollectRewards();
            return;
        }

        HideSignForAWhile();
        // the player has watched the ad, so the request for the rewards has failed
        if (end.isWatchedUntilEnd)
            Send(new TriggerOpenPopup(GenericErrorPopup.PageName));
    }

    /// <summary>Opens the gift as soon as the ad has left the screen. The player has already received the rewards, which now fly out of the gift.</summary>
    public void CollectRewards()
    {
        GameData.City.ResetSelectedInteractableObj();
        HideSign();
        canWatch = false;

        const float rewardScale = 1.8f;
        var aboveGift = Object.Position + new Vector3(0, 1.5f, 0);
        Send(new TriggerRewardStartPosition(aboveGift, AdClosingSeconds + SwellSeconds, rewardScale));
        StartRoutine(OpenGift());
    }

    IEnumerator OpenGift()
    {
        yield return new WaitSeconds(AdClosingSeconds);

        // the gift swells until it bursts
        var gift = cityObjectComponent.Object;
        gift.TweenScale(gift.LocalScale * 1.5f, SwellSeconds, Ease.BackOut);
        yield return new WaitSeconds(SwellSeconds);
        cityObjController.DoEndObj();
    }

    void HideSignForAWhile()
    {
        GameData.City.ResetSelectedInteractableObj();
        HideSign();
        canWatch = false;
        StartRoutine(ShowSignAfterDelay(delayToOpenAgain));
    }

    /// <summary>Shows the sign above the gift after some seconds. If the gift's ad is used up, removes the gift instead.</summary>
    IEnumerator ShowSignAfterDelay(float seconds)
    {
        yield return new WaitSeconds(seconds);

        // the ad is used up if the server's response was lost, or if the player has opened the gift on another device
        var adState = GameData.AdsState.GetRewardedAdState(rewardedVideoAdLocation);
        var isAdUsedUp = adState?.IsAvailable(GameTimeController.GetServerCurrentTime()) == false;
        if (isAdUsedUp)
        {
            cityObjController.DoEndObj();
            yield break;
        }

        ShowSign();
        RewardSign!.PlayTapFeedback();
        cityObjectComponent.SetObjCollider(true);
        canWatch = true;
    }

    protected override void OnEnabled()
    {
        // the wait for the sign has stopped when the city was hidden, so it starts again
        if (!canWatch)
            StartRoutine(ShowSignAfterLanding(delayToOpenAgain));
    }

    public bool CanWatch() => canWatch;

    /// <summary>Moves the camera to the gift, and then animates the gift's sign.</summary>
    public void TriggerCameraFocus() => Send(new TriggerCameraFocusPosition(Object, () => RewardSign.NullIfDestroyed()?.PlayTapFeedback()));

    protected override void OnDestroyed()
    {
        listeners.RemoveAll();
        Send(new TriggerRemoveNotificationIndicator(Object));
    }
}
