namespace Vantor;

/// <summary>Shows a gift in the city when the player returns there and an ad for it is available.</summary>
public class RewardedVideoCityObjController : Component
{
    public string rewardedVideoAdLocation = "CityBuilding~CityFreeReward";
    public BaseCityObjController cityObjController = null!;

    readonly Listeners listeners = new();

    bool IsAvailable =>
        GameData.AdsState.IsRewardedAdActive(rewardedVideoAdLocation) && GameData.AdsState.CanWatchAd(rewardedVideoAdLocation);

    protected override void OnCreated()
    {
        cityObjController.OnLoadedObjEvent += () => (cityObjController.interactableCityObjView as RewardedVideoCityObjView)
            ?.SetRewardView(rewardedVideoAdLocation);
        listeners.Add<TriggerChangePage>(change =>
        {
            if (change.pageState == CityPages.Main && IsAvailable
                && !GameData.CityAnimation.doingFeedback && !HelperCore.HasTutorial())
                ShowGift().Forget();
        });
    }

    protected override void OnDestroyed() => listeners.RemoveAll();

    async Task ShowGift()
    {
        await HelperCore.WaitAtLeastOneFrame();
        if (!IsDestroyed && !HelperCore.HasTutorial() && cityObjController is { IsLoadingObj: false, HasInteractableView: false } && IsAvailable)
            cityObjController.StartLoadObj();
    }
}
