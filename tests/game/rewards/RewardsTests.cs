namespace Tests.Game.Core.Ui.Hud;

public sealed class RewardsTests : UiTest
{
    [Fact]
    public void Shown_balance_increases_only_when_the_flying_rewards_arrive()
    {
        var wallet = GameData.Wallet;
        wallet.Coins = 1000;
        wallet.Gems = 60;
        var coins = Screen.AddBalance(CurrencyType.SC, "sc", 160);
        var gems = Screen.AddBalance(CurrencyType.HC, "hc", 160);
        Screen.Add<RewardsController>();
        StepWorld();
        var landed = new List<(CurrencyType, int)>();
        EventManager.Instance.AddListener<TriggerUpdateTypeRewardUpdatable>(e => landed.Add((e.rewardValueData.rewardSubType, e.rewardValueData.value)));

        // adds 200 coins that the game shows before the server has confirmed them
        wallet.AddTemporarySC(200);
        var newWallet = new PlayerWalletData { Coins = 1500, Gems = 50 };
        wallet.CheckChanges(newWallet);
        wallet.UpdateValues(newWallet);
        StepWorld(30);
        Assert.Empty(landed);
        Assert.Equal("1,000", GetShownText(coins));
        StepWorld(240);
        Assert.Equal([(CurrencyType.SC, 200), (CurrencyType.SC, 500)], landed.Order());
        Assert.Equal("1,700", GetShownText(coins));
        Assert.Equal("50", GetShownText(gems));
    }

    /// <summary>The player already owns three of the four styles that cost friendship coins.</summary>
    [Fact]
    public void Friendship_coin_text_mentions_new_styles_until_the_player_owns_them_all()
    {
        var owned = GameData.Player.playerSkins.unlocked;
        owned.AddRange([new() { skinConfigId = "skin_rose_garden" }, new() { skinConfigId = "skin_tree_house" }, new() { skinConfigId = "skin_lantern_town" }]);
        Screen.Add<RewardsController>();
        Assert.Equal("Friendship coin for new styles", EarnCoin());
        owned.Add(new() { skinConfigId = "skin_gallery-lower_background-chequered" });
        Assert.Equal("Friendship coin", EarnCoin());

        string EarnCoin()
        {
            EventManager.Instance.DispatchEvent(new TriggerGameUpdateUpdatableValueEvent(
                new RewardValueData { rewardType = EnumType.CURRENCY, rewardSubType = CurrencyType.SOCIAL_COIN, value = 1 }));
            StepWorld(10);
            var text = Assert.Single(World.Scenes.FindAll<Text>(),
                static text => text.Object.IsActiveInHierarchy && text.Content.StartsWith("Friendship", StringComparison.Ordinal)).Content;
            StepWorld(300);
            return text;
        }
    }

    static string GetShownText(UIBaseTopHudEntry entry) => System.Text.RegularExpressions.Regex.Replace(entry.updatableValue.valueText.Content, "<[^>]*>", "");
}
