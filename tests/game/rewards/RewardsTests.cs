namespace Tests.Game.Core.Ui.Hud;

public sealed class RewardsTests : UiTest
{
    [Fact]
    public void Shown_balance_increases_only_when_the_flying_rewards_arrive()
    {
        var wallet = GameData.Wallet;
        wallet.Coins = 1000;
        wallet.Gems = 60;
        var coinBalance = Screen.AddBalance(CurrencyType.SC, "sc", 160);
        var gemBalance = Screen.AddBalance(CurrencyType.HC, "hc", 160);
        Screen.Add<RewardsController>();
        StepWorld();
        var arrivedRewards = new List<(CurrencyType, int)>();
        EventManager.Instance.AddListener<TriggerUpdateTypeRewardUpdatable>(
            e => arrivedRewards.Add((e.rewardValueData.rewardSubType, e.rewardValueData.value)));

        // adds 200 coins that the game shows before the server has confirmed them, and then 500 coins from a response
        wallet.AddTemporarySC(200);
        var newWallet = new PlayerWalletData { Coins = 1500, Gems = 50 };
        wallet.CheckChanges(newWallet);
        wallet.UpdateValues(newWallet);

        // after half a second, the coins are still flying
        StepWorld(30);
        Assert.Empty(arrivedRewards);
        Assert.Equal("1,000", GetShownText(coinBalance));

        // four seconds later, both amounts have arrived: 1,000 + 200 + 500 coins. The balance of gems has fallen to that of the response
        StepWorld(240);
        Assert.Equal([(CurrencyType.SC, 200), (CurrencyType.SC, 500)], arrivedRewards.Order());
        Assert.Equal("1,700", GetShownText(coinBalance));
        Assert.Equal("50", GetShownText(gemBalance));
    }

    /// <summary>The player already owns three of the four styles that cost friendship coins.</summary>
    [Fact]
    public void Friendship_coin_text_mentions_new_styles_until_the_player_owns_them_all()
    {
        var ownedSkins = GameData.Player.playerSkins.unlocked;
        foreach (var skinId in (string[])["skin_rose_garden", "skin_tree_house", "skin_lantern_town"])
            ownedSkins.Add(new() { skinConfigId = skinId });
        Screen.Add<RewardsController>();
        Assert.Equal("Friendship coin for new styles", GiveFriendshipCoin());

        ownedSkins.Add(new() { skinConfigId = "skin_gallery-lower_background-chequered" });
        Assert.Equal("Friendship coin", GiveFriendshipCoin());
    }

    /// <summary>Gives the player a friendship coin. Returns the text that the game shows with it.</summary>
    string GiveFriendshipCoin()
    {
        var reward = new RewardValueData { rewardType = EnumType.CURRENCY, rewardSubType = CurrencyType.SOCIAL_COIN, value = 1 };
        EventManager.Instance.DispatchEvent(new TriggerGameUpdateUpdatableValueEvent(reward));
        StepWorld(10);
        var text = Assert.Single(World.Scenes.FindAll<Text>(),
            static text => text.Object.IsActiveInHierarchy && text.Content.StartsWith("Friendship", StringComparison.Ordinal)).Content;

        // waits until the text has disappeared
        StepWorld(300);
        return text;
    }

    static string GetShownText(UIBaseTopHudEntry entry) => System.Text.RegularExpressions.Regex.Replace(entry.updatableValue.valueText.Content, "<[^>]*>", "");
}
