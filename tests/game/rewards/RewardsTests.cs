namespace Tests.Game.Core.Ui.Hud;

public sealed class RewardsTests : UiTest
{
    [Fact]
    public void Shown_balance_increases_only_when_the_flying_rewards_arrive()
    {
        var wallet = GameData.Wallet;
        wallet.Coins = 1000;
        wallet.Gems = 60;
        var coinBalance = Screen.AddBalance(CurrencyType.SC, icon: "sc", width: 160);
        var gemBalance = Screen.AddBalance(CurrencyType.HC, icon: "hc", width: 160);
        Screen.Add<RewardsController>();
        StepWorld();
        var arrivedRewards = RecordArrivedRewards();

        // the player gets 200 coins, which the server hasn't confirmed yet
        wallet.AddTemporarySC(200);

        // a response brings 500 other coins, and takes 10 gems
        ApplyWallet(new() { Coins = 1000 + 500, Gems = 60 - 10 });

        // after half a second, the coins must still be flying
        StepWorld(30);
        Assert.Empty(arrivedRewards);
        Assert.Equal("1,000", GetShownText(coinBalance));

        // four seconds later, both amounts must have arrived
        StepWorld(240);
        Assert.Equal([(CurrencyType.SC, 200), (CurrencyType.SC, 500)], arrivedRewards.Order());
        Assert.Equal("1,700", GetShownText(coinBalance));
        Assert.Equal("50", GetShownText(gemBalance));
    }

    /// <summary>Returns a list to which each reward is added from now on when its icon has reached the balance.</summary>
    static List<(CurrencyType, int)> RecordArrivedRewards()
    {
        var arrivedRewards = new List<(CurrencyType, int)>();
        EventManager.Instance.AddListener<TriggerUpdateTypeRewardUpdatable>(
            arrival => arrivedRewards.Add((arrival.rewardValueData.rewardSubType, arrival.rewardValueData.value)));
        return arrivedRewards;
    }

    /// <summary>Shows the changes to the player's wallet and applies them, as the game does for each response of the server.</summary>
    static void ApplyWallet(PlayerWalletData newWallet)
    {
        GameData.Wallet.CheckChanges(newWallet);
        GameData.Wallet.UpdateValues(newWallet);
    }

    [Fact]
    public void Rewards_stay_at_their_building_while_the_view_moves()
    {
        Screen.Add<RewardsController>();
        var camera = new SceneObject("camera").Add<VirtualCamera>();
        StepWorld();

        // the building is in the middle of the view
        var building = World.Cameras.CurrentView.Direction * 10;
        EventManager.Instance.DispatchEvent(new TriggerRewardStartPosition(building));
        EventManager.Instance.DispatchEvent(new TriggerRewardEvent(new RewardValueData { rewardSubType = CurrencyType.SC, value = 40 }));
        StepWorld(6);
        var icons = World.Scenes.Find<ParticlesBurstAndFollow>()!.Object;
        var initialX = icons.Position.X;

        // the view moves to the side, and the icons must move with the building
        camera.Object.Position = new(1, 0, 0);
        StepWorld(2);
        var buildingPixel = World.Cameras.WorldToScreen(building);
        Assert.NotEqual(initialX, buildingPixel.X, tolerance: 10);
        Assert.Equal(buildingPixel.X, icons.Position.X, tolerance: 1);
    }

    [Fact]
    public void Friendship_coin_text_mentions_new_styles_until_the_player_owns_them_all()
    {
        Screen.Add<RewardsController>();

        // the player owns three of the four styles that cost friendship coins
        var ownedSkins = GameData.Player.playerSkins.unlocked;
        foreach (var skinId in (string[])["skin_rose_garden", "skin_tree_house", "skin_lantern_town"])
            ownedSkins.Add(new() { skinConfigId = skinId });
        Assert.Equal("Friendship coin for new styles", GetTextOfReceivedFriendshipCoin());

        // the player gets the last one
        ownedSkins.Add(new() { skinConfigId = "skin_gallery-lower_background-chequered" });
        Assert.Equal("Friendship coin", GetTextOfReceivedFriendshipCoin());
    }

    /// <summary>Reports that the player has received a friendship coin, and returns the text that appears on the screen.</summary>
    string GetTextOfReceivedFriendshipCoin()
    {
        var coin = new RewardValueData { rewardType = EnumType.CURRENCY, rewardSubType = CurrencyType.SOCIAL_COIN, value = 1 };
        EventManager.Instance.DispatchEvent(new TriggerGameUpdateUpdatableValueEvent(coin));
        StepWorld(10);
        var visibleTexts = World.Scenes.FindAll<Text>().FindAll(static text => text.Object.IsActiveInHierarchy);
        var coinText = Assert.Single(visibleTexts, static text => text.Content.StartsWith("Friendship", StringComparison.Ordinal));
        var content = coinText.Content;

        // waits until the text has disappeared
        StepWorld(300);
        return content;
    }

    static string GetShownText(UIBaseTopHudEntry entry) => System.Text.RegularExpressions.Regex.Replace(entry.updatableValue.valueText.Content, "<[^>]*>", "");
}
