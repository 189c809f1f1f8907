using Tests.Game.City;
using Tests.Game.Net;
using Vantor.Theatre;

namespace Tests.Game.Purchases;

/// <summary>Tests ads that the player watches to the end, but whose reward doesn't arrive as usual.</summary>
public sealed class InterruptedAdTests : CityGameTest
{
    RewardedVideoCityObjView? CityGift => World.Scenes.Find<RewardedVideoCityObjView>();

    void WatchAdOfCityGift()
    {
        RunUntil(() => CityGift?.CanWatch() == true);
        RunSeconds(1);
        Press(CityGift!.RewardSign!.Get<Button>()!);
        WatchAd();
    }

    /// <summary>An error popup must say that the reward hasn't arrived. The gift must stay in the city until the server has counted its ad.</summary>
    [Fact]
    public void City_gift_is_granted_only_once_when_ad_reward_requests_fail()
    {
        StartInCity();
        var gems = Player.playerWallet.Gems;
        var configs = GameData.PlayerConfigs;
        RunWithRefusal("player/ad-reward", () =>
        {
            WatchAdOfCityGift();
            // the gift must also stay if no other ad is ready for a while
            configs.enabledAds = false;
        });
        configs.enabledAds = true;
        Assert.Equal(gems, Player.playerWallet.Gems);

        // loses all responses that contain the reward
        EventManager.Instance.AddListener<OnShowAdEnd>(_ => Proxy.NextFaults.Clear());
        RunUntil(() => CityGift?.CanWatch() == true);
        RunSeconds(1);
        Press(CityGift!.RewardSign!.Get<Button>()!);
        RunUntil(() => World.Scenes.Find<FakeMediationCanvas>() is { closeButton.IsActiveSelf: true });
        for (var fault = 0; fault < 9; fault++)
            Proxy.NextFaults.Enqueue(FaultyProxy.Fault.ClosedBeforeResponse);
        WatchAd();
        RunUntilPopupOpens(GenericErrorPopup.PageName);
        Press(Key.Escape, stepsAfterwards: 10);

        // the player may be moving a building when the gift disappears
        City.SetCityBuildingStatus(CityBuildingStatus.MOVING);
        RunUntil(() => Player.playerWallet.Gems == gems + 1 && CityGift is null);
        Assert.Equal(CityBuildingStatus.MOVING, City.CityBuildingStatus);
    }
}
