using Tests.Game.Auction;

namespace Tests.Game.Piggies;

/// <summary>Tests the piggy bank, which fills with gems during auctions and can be bought for money before its week ends.</summary>
public sealed class PiggyJourneyTests : AuctionGameTest
{
    /// <summary>The week of a full piggy bank ends. The practice card has a balance of 10, which is enough for the small piggy bank only.</summary>
    [Theory]
    [InlineData("small", 100)]
    [InlineData("big", 300)]
    public void Expired_piggy_bank_is_dismissed_only_after_the_player_confirms(string piggyBankId, int gems)
    {
        PlayerPrefs.SetInt("piggy_seen_" + piggyBankId, 2);
        StartInCityWith(state => (state.playerStatus.level, state.playerWallet.piggyBank) =
            (20, new() { piggyId = piggyBankId, currentAmount = gems, dateStarted = Clock.GetUtcNow().UtcDateTime.AddDays(-7).AddMinutes(2) }));
        RunUntil(() => IAPController.Instance.hasSuccessfullyInitialized && Pages.IsTopPopup(PopupPiggyBank.PageName));
        RunSeconds(1);
        GoBack();
        RunSeconds(1);
        if (piggyBankId == "small")
        {
            Assert.Contains($"{gems}", World.Scenes.FindObject("piggy_goodbye")!.Find("message")!.GetInBranch<Text>()!.Content);
            GoBack();
            RunUntilPopupOpens(PopupPiggyBank.PageName);
            RunSeconds(1);
            GoBack();
            RunSeconds(1);
            Press(World.Scenes.FindObject("piggy_goodbye")!.Find("yes")!.Get<Button>()!);
        }

        RunUntil(static () => IsCityIdle);
        RunSeconds(5);
        Assert.True(IsCityIdle);
        Assert.Equal(piggyBankId == "small", ServerPlayer.playerWallet.piggyBank.isDismissed);
    }

    /// <summary>The piggy bank is full while the player is busy in the city, and the player quits before its popup can open.</summary>
    [Fact]
    public void Piggy_bank_popup_missed_before_quitting_opens_at_the_next_start()
    {
        PlayerPrefs.SetInt("piggy_seen_small", 0);
        StartInCityWith(state => state.playerWallet.piggyBank = new() { piggyId = "small", currentAmount = 56, dateStarted = Clock.GetUtcNow().UtcDateTime });
        RunSeconds(2.5f);
        Drag(World.Ui.ScreenSizeInPixels / 2, new(60, 0));
        var state = ServerPlayer;
        state.playerWallet.piggyBank.currentAmount = Player.playerWallet.piggyBank.currentAmount = 63;
        WaitForTask(SendAsStaff("save-full-game-state", GameJson.Serialize(state)));
        RunSeconds(5);
        Assert.False(Pages.HasPopupOpen);
        World.PostToMainThread(HelperCore.ResetGame);
        RunUntilCityLoaded();
        RunUntilPopupOpens(PopupPiggyBank.PageName);
    }

    [Fact]
    public void Piggy_bank_shows_a_falling_gem_after_an_auction()
    {
        var hasFallen = false;
        World.StepEnds += () => hasFallen |= World.Scenes.Find<PiggyBankIcon>() is { gemImage.Object.IsActiveInHierarchy: true };
        StartInCityWith(state => state.playerWallet.piggyBank =
            new() { piggyId = "small", currentAmount = 10, dateStarted = Clock.GetUtcNow().UtcDateTime });
        GiveMoneyAndEnergy();
        PlayAuction("coast_1", static _ => false);
        RunUntil(() => hasFallen);
    }

    [Fact]
    public void Piggy_bank_purchase_delivers_all_gems_even_if_its_week_ends_meanwhile()
    {
        PlayerPrefs.SetInt("piggy_seen_small", 2);
        var end = Clock.GetUtcNow().UtcDateTime.AddMinutes(2);
        StartInCityWith(state => state.playerWallet.piggyBank = new() { piggyId = "small", currentAmount = 80, dateStarted = end.AddDays(-7) });
        RunUntil(() => IAPController.Instance.hasSuccessfullyInitialized);
        var gems = Player.playerWallet.Gems;

        // in the last minute, the button counts the seconds
        Clock.Advance(end - Clock.GetUtcNow().UtcDateTime - TimeSpan.FromSeconds(50));
        RunSeconds(0.5f);
        var earlierTime = World.Scenes.Find<PiggyBankIcon>()!.timeLeftText.Content;
        RunSeconds(1.5f);
        Assert.NotEqual(earlierTime, World.Scenes.Find<PiggyBankIcon>()!.timeLeftText.Content);
        Press(World.Scenes.Find<PiggyBankIcon>()!.pigImage);
        RunUntilPopupOpens(PopupPiggyBank.PageName);
        RunSeconds(1);
        Press(World.Scenes.Find<PopupPiggyBank>()!.iapButton);

        // lets the piggy bank's week end while the payment window is open
        RunSeconds(1);
        Clock.Advance(TimeSpan.FromMinutes(2));
        PayWithPracticeCard();
        RunUntil(() => World.Scenes.Find<PopupPiggyBank>()!.featherImage.Object.IsActiveInHierarchy);
        Assert.Equal(gems + 80, Player.playerWallet.Gems);
        RunUntil(static () => IsCityIdle);
        Assert.Equal(gems + 80, Player.playerWallet.Gems);
        Assert.True(Player.playerWallet.piggyBank.bought);
        RunSeconds(1);
        Assert.False(World.Scenes.Find<PiggyBankIcon>()!.transition.hasEntered);
    }
}
