using Tests.Game.City;
using Tests.Game.Net;
using Vantor.Theatre;

namespace Tests.Game.Purchases;

/// <summary>Tests ads that the player watches to the end, but whose reward doesn't arrive as usual.</summary>
public sealed class InterruptedAdTests : CityGameTest
{
    RewardedVideoCityObjView? CityGift => World.Scenes.Find<RewardedVideoCityObjView>();

    /// <summary>Waits until the gift is in the city and an ad is ready, and starts the ad.</summary>
    void StartAdOfCityGift()
    {
        RunUntil(() => CityGift?.CanWatch() == true);
        RunSeconds(1);
        Press(CityGift!.RewardSign!.Get<Button>()!);
    }

    /// <summary>An error popup must say that the reward hasn't arrived. The gift must stay in the city until the server has counted its ad.</summary>
    [Fact]
    public void City_gift_is_granted_only_once_when_ad_reward_requests_fail()
    {
        StartInCity();
        var gems = Player.playerWallet.Gems;
        var playerConfigs = GameData.PlayerConfigs;

        // the server refuses the reward
        RunWithRefusal("player/ad-reward", () =>
        {
            StartAdOfCityGift();
            WatchAd();
            // the gift must also stay if no other ad is ready for a while
            playerConfigs.enabledAds = false;
        });
        playerConfigs.enabledAds = true;
        Assert.Equal(gems, Player.playerWallet.Gems);

        // the responses to the next requests are lost, until the game gives up and reports the end of the ad
        EventManager.Instance.AddListener<OnShowAdEnd>(_ => Proxy.NextFaults.Clear());
        StartAdOfCityGift();
        RunUntil(() => World.Scenes.Find<FakeMediationCanvas>() is { closeButton.IsActiveSelf: true });
        for (var fault = 0; fault < 9; fault++)
            Proxy.NextFaults.Enqueue(FaultyProxy.Fault.ClosedBeforeResponse);

        // the server gives the reward, but the game shows an error because it doesn't know this
        WatchAd();
        RunUntilPopupOpens(GenericErrorPopup.PageName);
        Press(Key.Escape, stepsAfterwards: 10);

        // the gem must arrive once, and the gift must disappear. This must not disturb a player who is moving a building
        City.SetCityBuildingStatus(CityBuildingStatus.MOVING);
        RunUntil(() => Player.playerWallet.Gems == gems + 1 && CityGift is null);
        Assert.Equal(CityBuildingStatus.MOVING, City.CityBuildingStatus);
    }
}
