namespace Vantor;

/// <summary>Sign above a gift that shows its content. The player opens the gift by watching an ad.</summary>
public class RewardedVideoCityObjView : BaseInteractableCityObjView
{
    const float SignHeight = 5.4f;

    /// <summary>Distance in UI units by which the gift's sign is moved to the left, so that it doesn't overlap the signs of a nearby kiosk.</summary>
    const float SignOffset = 24;

    /// <summary>Seconds for which the sign above the gift stays hidden if the player hasn't watched the ad to the end.</summary>
    public float delayToOpenAgain = 3;

    readonly Listeners listeners = new();
    SceneObject? sign;
    Text? iconText;
    List<RewardValueData> rewards = [];
    bool canWatch = true;

    public string rewardedVideoAdLocation { get; private set; } = "";

    /// <summary>Sign that shows the gift's content. While it is off the screen, an arrow points to it.</summary>
    public SceneObject? RewardSign => iconText?.Object.Parent;

    public void SetRewardView(string location)
    {
        rewardedVideoAdLocation = location;
        rewards = GameData.AdsState.rewardedAdStates.Find(state => state.adControlId == location)?.config?.rewards ?? [];
        if (rewards.Count > 0)
            Show(true);
    }

    void Show(bool isShown)
    {
        if (isShown && sign is null)
        {
            sign = FloatingSignCanvas.AddSign(Object, SignHeight);
            iconText = sign.AddRow(row => iconText = row.AddEmptyText(Theme.TextOnGlass with { FontSize = 22 }), padding: new(14, 8), name: "reward")
                .PinAt(Anchor.Bottom, size: new(120, 44), offset: new(-SignOffset, 0)).GetInBranch<Text>(withInactive: true);
            iconText!.Object.Parent!.Add<AutoSize>(static fit => fit.FitsWidthToContent = true);
            iconText.Object.Parent!.Add<BoxGraphic>(static shape => shape.Style = Theme.ReachedStop);
            iconText.Object.Parent!.Add<Button>().ScaleWhenTouched().AddClickSound().Clicked.Add(OnInteractableObj);
        }

        sign?.SetActive(isShown);
        iconText?.Content = string.Join(" ", rewards.Select(static reward => $"{HelperConvertAndFormat.GetTextIcon(reward.rewardSubType)} {reward.value}")
            .Prepend(HelperConvertAndFormat.GetTextIcon(EnumIcons.AD_WATCH)));
        if (isShown)
        {
            FloatingSignCanvas.RequestPositionUpdate(sign!);
            Send(new TriggerNotificationIndicator(Object, NotificationIndicatorType.CITY_REWARD_VIDEO, TriggerCameraFocus)
            {
                iconText = string.Concat(rewards.Select(static reward => HelperConvertAndFormat.GetTextIcon(reward.rewardSubType))),
                sign = RewardSign,
                signPosition = new(-SignOffset, 0),
                signHeight = SignHeight,
            });
        }
        else
            Send(new TriggerRemoveNotificationIndicator(Object));
    }

    public override void OnInteractableObj()
    {
        if (!canWatch || HelperCore.HasTutorial())
            return;

        GameData.City.SetSelectedInteractableObj(cityObjectComponent);
        cityObjectComponent.SetObjCollider(false);
        WatchAd();
    }

    public void WatchAd()
    {
        if (!GameData.AdsState.CanWatchAd(rewardedVideoAdLocation))
        {
            HideForAWhile();
            return;
        }

        listeners.Add<OnShowAdEnd>(end =>
        {
            if (end.adType != AdType.VIDEO || end.adLocation != rewardedVideoAdLocation)
                return;

            listeners.RemoveAll();
            if (end is { isWatchedUntilEnd: true, rewardsResponse: not null })
                CollectRewards();
            else
                HideForAWhile();
            if (end is { isWatchedUntilEnd: true, rewardsResponse: null })
                Send(new TriggerOpenPopup(GenericErrorPopup.PageName));
        });
        Send(new TriggerShowAd(AdType.VIDEO, rewardedVideoAdLocation,
            useBackendAdControl: GameData.AdsState.IsUsingLegacyBackendControl(rewardedVideoAdLocation)));
    }

    /// <summary>Removes the gift. The player has already received its content after watching the ad.</summary>
    public void CollectRewards()
    {
        GameData.City.ResetSelectedInteractableObj();
        Show(false);
        cityObjController.DoEndObj();
    }

    void HideForAWhile()
    {
        GameData.City.ResetSelectedInteractableObj();
        Show(false);
        canWatch = false;
        StartRoutine(ShowAgainAfterDelay());
    }

    IEnumerator ShowAgainAfterDelay()
    {
        yield return new WaitSeconds(delayToOpenAgain);
        // removes the gift if its ad is already counted, because the response with the reward was lost or the player has opened the gift on another device
        if (GameData.AdsState.GetRewardedAdState(rewardedVideoAdLocation)?.IsAvailable(GameTimeController.GetServerCurrentTime()) == false)
        {
            cityObjController.DoEndObj();
            yield break;
        }

        Show(true);
        cityObjectComponent.SetObjCollider(true);
        canWatch = true;
    }

    protected override void OnEnabled()
    {
        // canWatch is false while the gift's sign is hidden for a few seconds. This wait stops when the city is hidden, so it must be started again
        if (!canWatch)
            StartRoutine(ShowAgainAfterDelay());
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
