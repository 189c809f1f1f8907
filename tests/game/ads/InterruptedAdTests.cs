using Tests.Game.City;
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
        WatchAdWithRefusedReward();
        Assert.Equal(gems, Player.playerWallet.Gems);

        // the player moves a building when the gem arrives and the gift disappears, which must not disturb the player
        WatchAdWithLostResponses();
        City.SetCityBuildingStatus(CityBuildingStatus.MOVING);
        RunUntil(() => Player.playerWallet.Gems == gems + 1 && CityGift is null);
        Assert.Equal(CityBuildingStatus.MOVING, City.CityBuildingStatus);
    }

    /// <summary>Watches the ad of the gift, but the server refuses the reward. Closes the error popup that follows.</summary>
    void WatchAdWithRefusedReward()
    {
        var playerConfigs = GameData.PlayerConfigs;
        RunWithRefusal("player/ad-reward", () =>
        {
            StartAdOfCityGift();
            WatchAd();

            // no other ad is ready for a while, which must not remove the gift
            playerConfigs.enabledAds = false;
        });
        playerConfigs.enabledAds = true;
    }

    /// <summary>Watches the ad of the gift. The server gives the reward, but its responses are lost, so the game shows an error popup. Closes the
    /// popup.</summary>
    void WatchAdWithLostResponses()
    {
        // the connection works again when the game has given up and reports the end of the ad
        EventManager.Instance.AddListener<OnShowAdEnd>(_ => Proxy.NextFaults.Clear());
        StartAdOfCityGift();
        RunUntil(() => World.Scenes.Find<FakeMediationCanvas>() is { closeButton.IsActiveSelf: true });
        FailNextRequests(9);
        WatchAd();
        RunUntilPopupOpens(GenericErrorPopup.PageName);
        Press(Key.Escape, stepsAfterwards: 10);
    }
}
