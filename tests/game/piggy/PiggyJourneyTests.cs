using Tests.Game.Auction;

namespace Tests.Game.Piggies;

/// <summary>Tests the piggy bank, which fills with gems during auctions and can be bought for money before its week ends.</summary>
public sealed class PiggyJourneyTests : AuctionGameTest
{
    /// <summary>Two stages of the offer to buy the gems, with the numbers that the device stores for them.</summary>
    const int StageNotForSaleYet = 0, StageFull = 2;

    /// <summary>Stores the last stage of a piggy bank that the player knows. The popup opens by itself only when a later stage begins.</summary>
    static void SetLastKnownStage(string piggyBankId, int stage) => PlayerPrefs.SetInt("piggy_seen_" + piggyBankId, stage);

    /// <summary>The week of a full piggy bank ends. The practice card has a balance of 10, which is enough for the small piggy bank only.</summary>
    [Theory]
    [InlineData("small", 100)]
    [InlineData("big", 300)]
    public void Expired_piggy_bank_is_dismissed_only_after_the_player_confirms(string piggyBankId, int gems)
    {
        var canPlayerAfford = piggyBankId == "small";
        SetLastKnownStage(piggyBankId, StageFull);

        // the piggy bank's week ends two minutes after this preparation
        StartInCityWith(state =>
        {
            state.playerStatus.level = 20;
            state.playerWallet.piggyBank = new()
            {
                piggyId = piggyBankId,
                currentAmount = gems,
                dateStarted = Clock.GetUtcNow().UtcDateTime.AddDays(-7).AddMinutes(2),
            };
        });

        // at the end of the week, the popup opens by itself for the last chance to buy the gems
        RunUntil(() => IAPController.Instance.hasSuccessfullyInitialized && Pages.IsTopPopup(PopupPiggyBank.PageName));
        RunSeconds(1);
        GoBack();
        RunSeconds(1);

        // a player who can pay is asked first whether to give up the gems
        if (canPlayerAfford)
        {
            var question = World.Scenes.FindObject("piggy_goodbye")!;
            Assert.Contains($"{gems}", question.Find("message")!.GetInBranch<Text>()!.Content);

            // the back key closes the question, and the offer stays open
            GoBack();
            RunUntilPopupOpens(PopupPiggyBank.PageName);
            RunSeconds(1);

            // the player closes the offer again, and now confirms it
            GoBack();
            RunSeconds(1);
            Press(World.Scenes.FindObject("piggy_goodbye")!.Find("yes")!.Get<Button>()!);
        }

        // the popup must not open again
        RunUntil(static () => IsCityIdle);
        RunSeconds(5);
        Assert.True(IsCityIdle);

        // a piggy bank that the player can't pay for yet must stay available
        Assert.Equal(canPlayerAfford, ServerPlayer.playerWallet.piggyBank.isDismissed);
    }

    /// <summary>Creates a small piggy bank, whose week begins now.</summary>
    PiggyBankData CreateSmallPiggyBank(int gems) => new() { piggyId = "small", currentAmount = gems, dateStarted = Clock.GetUtcNow().UtcDateTime };

    /// <summary>The popup opens by itself when the piggy bank contains 60 gems, because the player can buy them then.</summary>
    [Fact]
    public void Piggy_bank_popup_missed_before_quitting_opens_at_the_next_start()
    {
        const int tooFewGems = 56, enoughGems = 63;

        // the player has already seen the piggy bank, but not yet that it is for sale
        SetLastKnownStage("small", StageNotForSaleYet);
        StartInCityWith(state => state.playerWallet.piggyBank = CreateSmallPiggyBank(tooFewGems));
        RunSeconds(2.5f);

        // touches the city, after which popups don't open by themselves
        Drag(World.Ui.ScreenSizeInPixels / 2, new(60, 0));

        // adds gems in the game and on the server; the popup must stay closed now
        var state = ServerPlayer;
        Player.playerWallet.piggyBank.currentAmount = enoughGems;
        state.playerWallet.piggyBank.currentAmount = enoughGems;
        WaitForTask(SendAsStaff("save-full-game-state", GameJson.Serialize(state)));
        RunSeconds(5);
        Assert.False(Pages.HasPopupOpen);

        // the popup must open after the next start of the game
        ReopenGame();
        RunUntilCityLoaded();
        RunUntilPopupOpens(PopupPiggyBank.PageName);
    }

    [Fact]
    public void Piggy_bank_shows_a_falling_gem_after_an_auction()
    {
        // the gem is visible only for half a second, so the test looks for it after each step
        var hasGemFallen = false;
        World.StepEnds += () => hasGemFallen |= World.Scenes.Find<PiggyBankIcon>() is { gemImage.Object.IsActiveInHierarchy: true };

        StartInCityWith(state => state.playerWallet.piggyBank = CreateSmallPiggyBank(gems: 10));
        GiveMoneyAndEnergy();

        // an auction adds gems to the piggy bank, even if the player bids for no unit
        PlayAuction("coast_1", wantsUnit: static _ => false);
        RunUntil(() => hasGemFallen);
    }

    [Fact]
    public void Piggy_bank_purchase_delivers_all_gems_even_if_its_week_ends_meanwhile()
    {
        const int savedGems = 80;

        // the popup must not open by itself, because the test opens it
        SetLastKnownStage("small", StageFull);
        var endOfWeek = Clock.GetUtcNow().UtcDateTime.AddMinutes(2);
        StartInCityWith(state => state.playerWallet.piggyBank =
            new() { piggyId = "small", currentAmount = savedGems, dateStarted = endOfWeek.AddDays(-7) });
        RunUntil(() => IAPController.Instance.hasSuccessfullyInitialized);
        var gems = Player.playerWallet.Gems;

        // in the last minute, the button counts the seconds
        Clock.Advance(endOfWeek - Clock.GetUtcNow().UtcDateTime - TimeSpan.FromSeconds(50));
        RunSeconds(0.5f);
        var earlierTime = World.Scenes.Find<PiggyBankIcon>()!.timeLeftText.Content;
        RunSeconds(1.5f);
        Assert.NotEqual(earlierTime, World.Scenes.Find<PiggyBankIcon>()!.timeLeftText.Content);

        // opens the popup, and presses its price
        Press(World.Scenes.Find<PiggyBankIcon>()!.pigImage);
        RunUntilPopupOpens(PopupPiggyBank.PageName);
        RunSeconds(1);
        Press(World.Scenes.Find<PopupPiggyBank>()!.iapButton);

        // lets the piggy bank's week end while the payment window is open
        RunSeconds(1);
        Clock.Advance(TimeSpan.FromMinutes(2));
        PayWithPracticeCard();

        // the player owns the gems as soon as the popup's animation begins, in which a feather tickles the pig
        RunUntil(() => World.Scenes.Find<PopupPiggyBank>()!.featherImage.Object.IsActiveInHierarchy);
        Assert.Equal(gems + savedGems, Player.playerWallet.Gems);

        // the end of the animation must not add them again
        RunUntil(static () => IsCityIdle);
        Assert.Equal(gems + savedGems, Player.playerWallet.Gems);
        Assert.True(Player.playerWallet.piggyBank.bought);

        // the piggy bank's button disappears from the city
        RunSeconds(1);
        Assert.False(World.Scenes.Find<PiggyBankIcon>()!.transition.hasEntered);
    }
}
