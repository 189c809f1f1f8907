namespace Vantor;

/// <summary>Shows a gift in the city when the player returns there and an ad for it is available.</summary>
public class RewardedVideoCityObjController : Component
{
    public string rewardedVideoAdLocation = "CityBuilding~CityFreeReward";
    public BaseCityObjController cityObjController = null!;

    readonly Listeners listeners = new();

    /// <summary>True if the player can watch the ad for the gift now.</summary>
    bool IsAvailable =>
        GameData.AdsState.IsRewardedAdActive(rewardedVideoAdLocation) && GameData.AdsState.CanWatchAd(rewardedVideoAdLocation);

    protected override void OnCreated()
    {
        // shows the rewards above the gift as soon as it has been loaded
        cityObjController.OnLoadedObjEvent += () =>
        {
            var gift = cityObjController.interactableCityObjView as RewardedVideoCityObjView;
            gift?.SetRewardView(rewardedVideoAdLocation);
        };

        // the next gift comes down again
        cityObjController.OnDoExitObjCompleteEvent += () => World.GetSingleton<GiftLandingState>().HasLanded = false;

        // the gift appears when the player returns to the city
        listeners.Add<TriggerChangePage>(change =>
        {
            var isCityUndisturbed = !GameData.CityAnimation.IsRunning && !HelperCore.HasTutorial();
            if (change.pageState == CityPages.Main && isCityUndisturbed && IsAvailable)
                ShowGift().Forget();
        });
    }

    protected override void OnDestroyed() => listeners.RemoveAll();

    /// <summary>Shows the gift one frame later, unless it is already shown or a tutorial has started.</summary>
    async Task ShowGift()
    {
        await HelperCore.WaitAtLeastOneFrame();
        if (IsDestroyed || HelperCore.HasTutorial() || !IsAvailable)
            return;

        var isAlreadyShown = cityObjController.IsLoadingObj || cityObjController.HasInteractableView;
        if (!isAlreadyShown)
            cityObjController.StartLoadObj();
    }
}
