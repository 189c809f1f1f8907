namespace Vantor;

/// <summary>Tells over a gift what is in it, and opens it for a watched ad.</summary>
public class RewardedVideoCityObjView : BaseInteractableCityObjView
{
    const float SignHeight = 5.4f;

    /// <summary>Units to the left, where the kiosk's signs leave room also from afar.</summary>
    const float BesideKiosk = 24;

    /// <summary>Seconds for which it hides after an ad that was not watched.</summary>
    public float delayToOpenAgain = 3;

    readonly Listeners listeners = new();
    SceneObject? sign;
    Text? iconText;
    List<RewardValueData> rewards = [];
    bool canWatch = true;

    public string rewardedVideoAdLocation { get; private set; } = "";

    /// <summary>Says what is in it. Where it can't be seen, an arrow leads there.</summary>
    public SceneObject? RewardSign => iconText?.Object.Parent;

    static AdsStateData Ads => Containers.Get<RuntimeAdsStateScriptable>().Data;

    static CityReferencesData City => Containers.Get<RuntimeCityReferencesScriptable>().Data;

    public void SetRewardView(string location)
    {
        rewardedVideoAdLocation = location;
        rewards = Ads.rewardedAdStates.Find(state => state.adControlId == location)?.config?.rewards ?? [];
        if (rewards.Count > 0)
            Show(true);
    }

    void Show(bool isShown)
    {
        if (isShown && sign is null)
        {
            sign = CitySigns.Hang(Object, SignHeight);
            iconText = sign.Row(row => iconText = row.Text("", Theme.OnGlass with { Size = 22 }), padding: new(14, 8), name: "reward").Pinned(new(0.5f, 0), new(120, 44), new(-BesideKiosk, 0)).GetInBranch<Text>(withInactive: true);
            iconText!.Object.Parent!.Add<FitSize>(static fit => fit.Width = true);
            iconText.Object.Parent!.Add<Shape>(static shape => shape.Style = Theme.StopReached);
            iconText.Object.Parent!.Add<Button>().Springy().Heard().Clicked.Add(OnInteractableObj);
        }
        sign?.SetActive(isShown);
        iconText?.Content = string.Join(" ", rewards.Select(static reward => $"{HelperConvertAndFormat.GetTextIcon(reward.rewardSubType)} {reward.value}")
            .Prepend(HelperConvertAndFormat.GetTextIcon(EnumIcons.AD_WATCH)));
        if (isShown)
        {
            CitySigns.Renew(sign!);
            Send(new TriggerNotificationIndicator(Object, NotificationIndicatorType.CITY_REWARD_VIDEO, TriggerCameraFocus)
            {
                text = string.Concat(rewards.Select(static reward => HelperConvertAndFormat.GetTextIcon(reward.rewardSubType))),
                sign = RewardSign,
                signPlace = new(-BesideKiosk, 0),
                height = SignHeight,
            });
        }
        else
            Send(new TriggerRemoveNotificationIndicator(Object));
    }

    public override void OnInteractableObj()
    {
        if (!canWatch || HelperCore.HasTutorial())
            return;
        City.SetSelectedInteractableObj(cityObjectComponent);
        cityObjectComponent.SetObjCollider(false);
        WatchAd();
    }

    public void WatchAd()
    {
        if (!Ads.IsRewardedAdAvailable(rewardedVideoAdLocation).isAvailable)
        {
            Fail();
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
                Fail();
        });
        Send(new TriggerShowAd(AdType.VIDEO, rewardedVideoAdLocation, useBackendAdControl: Ads.IsUsingLegacyBackendControl(rewardedVideoAdLocation)));
    }

    /// <summary>The gift is open: what was in it comes with the ad.</summary>
    public void CollectRewards()
    {
        City.ResetSelectedInteractableObj();
        Show(false);
        cityObjController.DoEndObj();
    }

    void Fail()
    {
        City.ResetSelectedInteractableObj();
        Show(false);
        canWatch = false;
        StartRoutine(OfferAgain());
    }

    IEnumerator OfferAgain()
    {
        yield return new WaitSeconds(delayToOpenAgain);
        Show(true);
        cityObjectComponent.SetObjCollider(true);
        canWatch = true;
    }

    protected override void OnEnabled()
    {
        // the town may have rested meanwhile
        if (!canWatch)
            StartRoutine(OfferAgain());
    }

    public bool CanWatch() => canWatch;

    /// <summary>The arrow leads to the sign, which then shows that it is the same thing.</summary>
    public void TriggerCameraFocus() => Send(new TriggerCameraFocusPosition(Object, () => RewardSign.OrNone()?.Nod()));

    protected override void OnDestroyed()
    {
        listeners.RemoveAll();
        Send(new TriggerRemoveNotificationIndicator(Object));
    }
}
