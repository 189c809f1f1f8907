using Tests.Game.Auction;

namespace Tests.Game.Piggies;

/// <summary>Tests the piggy bank, which fills with gems during auctions and can be bought for money before its week ends.</summary>
public sealed class PiggyJourneyTests : AuctionGameTest
{
    /// <summary>Two stages of the offer to buy the gems, with the numbers that the device stores for them.</summary>
    const int StageNotForSaleYet = 0, StageFull = 2;

    DateTime Now => Clock.GetUtcNow().UtcDateTime;

    PiggyBankIcon Icon => World.Scenes.Find<PiggyBankIcon>()!;

    /// <summary>Stores the last stage of a piggy bank that the player knows. The popup opens by itself only when a later stage begins.</summary>
    static void SetLastKnownStage(string piggyBankId, int stage) => PlayerPrefs.SetInt("piggy_seen_" + piggyBankId, stage);

    static PiggyBankData CreatePiggyBank(string id, int gems, DateTime endOfWeek) =>
        new() { piggyId = id, currentAmount = gems, dateStarted = endOfWeek.AddDays(-7) };

    /// <summary>Creates a small piggy bank, whose week begins now.</summary>
    PiggyBankData CreateNewPiggyBank(int gems) => CreatePiggyBank("small", gems, endOfWeek: Now.AddDays(7));

    /// <summary>The week of a full piggy bank ends. The practice card has a balance of 10, which is enough for the small piggy bank only.</summary>
    [Theory]
    [InlineData("small", 100)]
    [InlineData("big", 300)]
    public void Expired_piggy_bank_is_dismissed_only_after_the_player_confirms(string piggyBankId, int gems)
    {
        var hasEnoughMoney = piggyBankId == "small";
        SetLastKnownStage(piggyBankId, StageFull);
        StartInCityWith(state =>
        {
            state.playerStatus.level = 20;
            state.playerWallet.piggyBank = CreatePiggyBank(piggyBankId, gems, endOfWeek: Now.AddMinutes(2));
        });

        // at the end of the week, the popup must open by itself for the last chance to buy the gems
        RunUntil(() => IAPController.Instance.hasSuccessfullyInitialized && Pages.IsTopPopup(PopupPiggyBank.PageName));
        RunSeconds(1);

        // closes the popup; only a player with enough money must then be asked whether to give up the gems
        GoBack();
        RunSeconds(1);
        var hasGivenUpGems = false;
        if (hasEnoughMoney)
        {
            GiveUpGems(gems);
            hasGivenUpGems = true;
        }

        // the popup must not open again
        RunUntil(static () => IsCityIdle);
        RunSeconds(5);
        Assert.True(IsCityIdle);

        // only gems that the player has given up may be gone
        Assert.Equal(hasGivenUpGems, ServerPlayer.playerWallet.piggyBank.isDismissed);
    }

    /// <summary>Answers the question whether to give up the gems. The first time with the back key, and the second time with yes.</summary>
    void GiveUpGems(int gems)
    {
        var question = World.Scenes.FindObject("piggy_goodbye")!;
        Assert.Contains($"{gems}", question.Find("message")!.GetInBranch<Text>()!.Content);

        // the back key must lead back to the offer
        GoBack();
        RunUntilPopupOpens(PopupPiggyBank.PageName);
        RunSeconds(1);

        // closes the offer, which opens the question again
        GoBack();
        RunSeconds(1);
        Press(World.Scenes.FindObject("piggy_goodbye")!.Find("yes")!.Get<Button>()!);
    }

    /// <summary>The popup opens by itself when the piggy bank contains 60 gems, because the player can buy them then.</summary>
    [Fact]
    public void Piggy_bank_popup_missed_before_quitting_opens_at_the_next_start()
    {
        const int tooFewGems = 56, enoughGems = 63;

        // the player has already seen the piggy bank, but not yet that it is for sale
        SetLastKnownStage("small", StageNotForSaleYet);
        StartInCityWith(state => state.playerWallet.piggyBank = CreateNewPiggyBank(tooFewGems));
        RunSeconds(2.5f);

        // touches the city, after which popups don't open by themselves
        Drag(World.Ui.ScreenSizeInPixels / 2, new(60, 0));

        // the piggy bank now contains enough gems, but the popup must stay closed
        ChangePlayer(static player => player.playerWallet.piggyBank.currentAmount = enoughGems);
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

        StartInCityWith(state => state.playerWallet.piggyBank = CreateNewPiggyBank(gems: 10));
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
        var endOfWeek = Now.AddMinutes(2);
        StartInCityWith(state => state.playerWallet.piggyBank = CreatePiggyBank("small", savedGems, endOfWeek));
        RunUntil(() => IAPController.Instance.hasSuccessfullyInitialized);
        var gems = Player.playerWallet.Gems;
        CheckIconCountsSecondsInLastMinute(endOfWeek);

        // the player buys the gems, and the piggy bank's week ends while the payment window is open
        OpenPopupAndPressPrice();
        RunSeconds(1);
        Clock.Advance(TimeSpan.FromMinutes(2));
        PayWithPracticeCard();

        // the player must own the gems as soon as the popup's animation begins, in which a feather tickles the pig
        RunUntil(() => World.Scenes.Find<PopupPiggyBank>()!.featherImage.Object.IsActiveInHierarchy);
        Assert.Equal(gems + savedGems, Player.playerWallet.Gems);

        // the end of the animation must not add them again
        RunUntil(static () => IsCityIdle);
        Assert.Equal(gems + savedGems, Player.playerWallet.Gems);
        Assert.True(Player.playerWallet.piggyBank.bought);

        // the icon must disappear from the city
        RunSeconds(1);
        Assert.False(Icon.transition.hasEntered);
    }

    /// <summary>Advances the clock to the last minute of the piggy bank's week. The icon in the city must then count the seconds.</summary>
    void CheckIconCountsSecondsInLastMinute(DateTime endOfWeek)
    {
        Clock.Advance(endOfWeek - Now - TimeSpan.FromSeconds(50));
        RunSeconds(0.5f);
        var earlierTime = Icon.timeLeftText.Content;
        RunSeconds(1.5f);
        Assert.NotEqual(earlierTime, Icon.timeLeftText.Content);
    }

    /// <summary>Opens the popup with a tap on the icon in the city, and presses the price there. This opens the payment window.</summary>
    void OpenPopupAndPressPrice()
    {
        Press(Icon.pigImage);
        RunUntilPopupOpens(PopupPiggyBank.PageName);
        RunSeconds(1);
        Press(World.Scenes.Find<PopupPiggyBank>()!.iapButton);
    }
}
