using Tests.Game.City;

namespace Tests.Game.Goals;

/// <summary>One answer brings all at once to a player in his city: money, two boxes and a new level.</summary>
public sealed class GainsJourneyTests : CityGameTest
{
    readonly List<string> seen = [];

    static MysteryBoxData Box(string id) => new()
    {
        mysteryboxConfigId = id,
        rewards = [new() { rewardType = EnumType.CURRENCY, rewardSubType = "SC", value = 200 }, new() { rewardType = EnumType.ITEM, rewardSubType = "jade_frog", value = 1 }],
    };

    [Fact]
    public void Boxes_come_first_then_the_gains_and_then_the_new_level()
    {
        Begin();
        EventManager.Instance.AddListener<TriggerItemsPresentation>(_ => seen.Add("finds"));
        EventManager.Instance.AddListener<OnAllMysteryBoxClose>(_ => seen.Add("closed"));
        var (coins, gems) = (Player.playerWallet.sc + 700, Player.playerWallet.hc + 5);
        EventManager.Instance.DispatchEvent(new OnDeserializeGameResponse(new GameResponseBase
        {
            playerWallet = new() { sc = coins, hc = gems },
            playerStatus = new() { level = 2 },
            mysteryboxData = [Box("bronze_box"), Box("silver_box")],
        }, new()));

        // nothing but the back key leads through it all
        for (var press = 0; press < 20 && Pages.GetCurrentPopup() != LevelUpController.IN_LEVEL_UP_PAGE; press++)
            GoBack();

        Assert.Equal(["finds", "finds", "closed"], seen);
        Assert.Equal((coins, gems, 2), (Player.playerWallet.sc, Player.playerWallet.hc, Player.playerStatus.level));
        Assert.Equal(LevelUpController.IN_LEVEL_UP_PAGE, Pages.GetCurrentPopup());
    }
}
