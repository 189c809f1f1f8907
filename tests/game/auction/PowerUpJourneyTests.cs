using Tests.Game.City;
using Fault = Tests.Game.Net.FaultyProxy.Fault;

namespace Tests.Game.Auction;

/// <summary>Tests the power-ups of an auction: when they are offered, how they work, and that each purchase is charged only once.</summary>
public sealed class PowerUpJourneyTests() : AuctionGameTest(SamplePlayerProgress.Middle)
{
    /// <summary>The ids of one auction of each type.</summary>
    const string ClassicAuction = "coast_5", DutchAuction = "dutch_1", BidOrPassAuction = "bid_or_pass_1", PriceQuiz = "guess_1";

    [Fact]
    public void Kick_power_up_guide_opens_only_once_and_before_the_price_falls()
    {
        const string guide = "IN_HOW_TO_PLAY_PW_KICK";
        StartInCity();
        ChangePlayer(static state =>
        {
            state.playerStatus.level = 30;
            state.playerWallet.Coins = 1_000_000;
        });

        // marks the guide as not yet seen
        PlayerPrefs.SetInt($"SHOWN_{guide}", 0);
        EnterAuction(DutchAuction);
        PlayUntil(static () => Pages.IsTopPopup(guide));

        // the time until the price falls must not start to run while the guide is open
        RunSteps(200);
        var auctioneer = World.Scenes.Find<DutchAuctioneer>()!;
        Assert.Equal(0, auctioneer.timePercentageToNextBid);

        // closes the guide, after which this time must run
        GoBack();
        RunUntil(() => auctioneer.timePercentageToNextBid > 0);

        // the guide must not open again for the next unit
        PlayUntilBiddingForSecondUnit();
        RunSeconds(10);
        Assert.NotEqual(guide, Pages.GetCurrentPopup());
    }

    void PlayUntilBiddingForSecondUnit() => PlayUntil(static () => Auction.currentUnitIndex == 1 && Pages.currentPage == AuctionPageNames.Auction);

    /// <summary>Passes the current unit, and waits until it is sold.</summary>
    void PassUntilSold()
    {
        var isSold = false;
        EventManager.Instance.AddListener<OnAuctionClosed>(_ => isSold = true);
        World.Scenes.Find<ClassicAuctionGameplayView>()!.Pass();
        RunUntil(() => isSold);
    }

    [Fact]
    public void Power_up_shows_a_lock_below_its_level_and_otherwise_a_buy_button()
    {
        StartInCity();
        ChangePlayer(static state => state.playerStatus.level = 4);

        // sells the expert's tip for an ad instead of gems
        GameData.PowerUpSettings.expertTip.costData = Currencies.CreateCost(CurrencyType.AD_WATCH, 1);
        GameData.Get<SettingsGlobalAdsScriptable>().Data.adControlConfig
            .Add(new() { id = "PowerUp~expertTip", active = true, maxPerDay = 1, maxPerCooldown = 1 });

        // waits until the price quiz shows its three power-ups, whether they are locked or not
        EnterAuction(PriceQuiz);
        RunUntil(static () => World.Current.Scenes.Find<SwapPowerUp>() is { showingThisPowerUp: true });

        // at level 4, only the swap must be locked, because the player needs level 5 for it
        AssertLockState("minusTwo", isLocked: false);
        AssertLockState("expertTip", isLocked: false);
        AssertLockState("swap", isLocked: true);

        // the button for the expert's tip must be one that shows an ad
        Assert.NotNull(FindReferences("expertTip").BuyButtonObject!.Get<AdButton>());

        // a locked power-up must show a lock, any other one a button that buys it
        void AssertLockState(string powerUpId, bool isLocked)
        {
            var references = FindReferences(powerUpId);
            Assert.Equal(isLocked, references.unlockByLevel!.lockIcon.IsActiveInHierarchy);
            Assert.Equal(!isLocked, references.BuyButtonObject!.IsActiveInHierarchy);
        }

        PowerUpReferences FindReferences(string powerUpId) =>
            World.Scenes.FindAll<GuessThePricePowerUpBase>().Find(powerUp => powerUp.powerUpId == powerUpId)!.references;
    }

    [Theory]
    [InlineData("kick", ClassicAuction)]
    [InlineData("calculator", ClassicAuction)]
    [InlineData("scOffer", ClassicAuction)]
    [InlineData("expellerBoot", DutchAuction)]
    [InlineData("wallet", DutchAuction)]
    [InlineData("kickBig5", "lost_temple_1")]
    [InlineData("scOfferBig5", "lost_temple_1")]
    [InlineData("minusTwo", PriceQuiz)]
    [InlineData("expertTip", PriceQuiz)]
    [InlineData("swap", PriceQuiz)]
    [InlineData("retry", PriceQuiz)]
    public void Power_up_is_charged_only_once_after_a_connection_failure(string powerUpId, string auctionId)
    {
        const int initialGems = 5000, initialPowerUps = 50;
        StartInCity();
        ChangePlayer(static state =>
        {
            state.playerStatus.level = 30;
            SetGemsAndPowerUps(state.playerWallet, initialGems, initialPowerUps);
        });
        EnterAuction(auctionId);
        RunUntilBidding();

        // observes whether the auction stands still
        var isAuctionPaused = false;
        EventManager.Instance.AddListener<TriggerAuctionPause>(e => isAuctionPaused = e.pauseSettings.pauseEverything);

        // the player pays with gems, or with a power-up from the stock
        var currency = GameData.PowerUpSettings.GetConfigForPowerUp(powerUpId)!.costData.currencySubType;
        var initialBalance = currency == CurrencyType.HC ? initialGems : initialPowerUps;
        var balanceAfterFirstUse = initialBalance - GetPrice(powerUpId, earlierUses: 0);
        var balanceAfterSecondUse = balanceAfterFirstUse - GetPrice(powerUpId, earlierUses: 1);

        // first purchase: holds the response back, so that the game sends the request again
        Proxy.NextFaults.Enqueue(Fault.NoResponse);
        UsePowerUp(powerUpId);
        AssertUsedAndCharged(useCount: 1, balanceAfterFirstUse);
        AssertAuctionContinues();

        // second purchase: stops the server after it has stored the purchase, but before it can respond
        Proxy.NextFaults.Enqueue(Fault.ClosedBeforeResponse);
        UsePowerUp(powerUpId, meanwhile: RestartServer);
        AssertUsedAndCharged(useCount: 2, balanceAfterSecondUse);
        AssertAuctionContinues();

        // third purchase: a power-up that the server refuses to sell must not be used
        TakeGemsAndPowerUpsOnServer();
        UsePowerUp(powerUpId);
        Assert.Equal(GenericErrorPopup.PageName, Pages.GetCurrentPopup());
        Assert.Equal(0, GetBalance(Player));
        Assert.Equal(2, Auction.powerUpsUsed[powerUpId]);
        Assert.False(Auction.isUsingPowerUp);

        // closes the error popup; the player must be able to play the auction to its end
        RunSeconds(1);
        GoBack();
        RunSeconds(2);
        Assert.True(Auction.hasEntered, "the game has restarted");
        PlayUntilBackInCity(wantsUnit: static _ => true);

        void AssertUsedAndCharged(int useCount, int expectedBalance)
        {
            Assert.Equal(useCount, Auction.powerUpsUsed[powerUpId]);
            Assert.Equal(expectedBalance, GetBalance(Player));
            Assert.Equal(expectedBalance, GetBalance(ServerPlayer));
        }

        int GetBalance(PlayerData player) => player.playerWallet.GetAmountCurrency(currency);

        void AssertAuctionContinues()
        {
            Assert.False(Auction.isUsingPowerUp);

            // only an open popup may still pause the auction
            Assert.False(isAuctionPaused && !Pages.HasPopupOpen, "the auction stands still");

            // the button that ends the inspection of the items must work, unless the auction is paused
            if (World.Scenes.Find<AuctionInspectView>() is { } inspectView)
                Assert.Equal(!isAuctionPaused, inspectView.finishButton.button.IsInteractable);
        }
    }

    /// <summary>Returns the price of a power-up, in the currency with which the player pays it.</summary>
    /// <param name="earlierUses">How often the player has already used this power-up in the same auction.</param>
    static int GetPrice(string powerUpId, int earlierUses)
    {
        var settings = GameData.PowerUpSettings.GetConfigForPowerUp(powerUpId)!;

        // each further guess in the price quiz costs more than the last one
        if (settings is PowerUpRetry retry)
            return retry.GetCost(earlierUses).price;
        return settings.costData.price;
    }

    /// <param name="powerUps">How many power-ups of each kind the player has in the stock.</param>
    static void SetGemsAndPowerUps(PlayerWalletData wallet, int gems, int powerUps)
    {
        wallet.Gems = gems;
        wallet.powerUpKick = powerUps;
        wallet.powerUpCalculator = powerUps;
        wallet.powerUpWallet = powerUps;
    }

    /// <summary>
    /// Takes the player's gems and power-ups on the server only, so that it refuses the next purchase. Also changes a building there; the game must load this
    /// change without a restart.
    /// </summary>
    void TakeGemsAndPowerUpsOnServer() => ChangePlayer(static state =>
    {
        SetGemsAndPowerUps(state.playerWallet, gems: 0, powerUps: 0);
        state.playerCity.buildingsData[0].minorLevel++;
    }, alsoInGame: false);

    /// <summary>Uses a power-up, and waits until its effect has ended. If the player must choose a rival to kick out, chooses the first.</summary>
    /// <param name="meanwhile">Called just after the game has started to buy the power-up.</param>
    void UsePowerUp(string powerUpId, Action? meanwhile = null)
    {
        var usingPowerUp = StartPowerUp(powerUpId);
        meanwhile?.Invoke();
        RunUntil(() =>
        {
            ChooseRivalIfAsked();
            return usingPowerUp.IsCompleted;
        });

        void ChooseRivalIfAsked()
        {
            var rivalButton = World.Scenes.FindAll<Button>().Find(static button => button.Object.Name.StartsWith("kick ") && button.CanBeTapped);
            if (rivalButton is not null)
                Press(rivalButton);
        }
    }

    /// <summary>Buys a power-up and starts its effect.</summary>
    /// <returns>A task that is completed when the effect has ended.</returns>
    Task StartPowerUp(string powerUpId)
    {
        // another guess in the price quiz is also a power-up, but is sold on a page of its own
        if (powerUpId == "retry")
        {
            Send(new TriggerChangePage(GuessThePricePageNames.RetryPage));
            RunSteps(20);
            return World.Scenes.Find<GuessThePriceRetry>(withInactive: true)!.Retry();
        }

        var allPowerUps = World.Scenes.FindAll<PowerUpBase>(withInactive: true);
        return allPowerUps.Find(powerUp => powerUp.powerUpId == powerUpId)!.OnPowerUpAccepted();
    }

    BidderBot FindRival(int bidderIndex) => World.Scenes.FindAll<BidderBot>().Find(rival => rival.bidderIndex == bidderIndex)!;

    /// <summary>Bids until a rival is about to kick the player out of the bidding for this unit.</summary>
    void PlayUntilRivalPreparesKick(BidderBot rival, ClassicAuctionUnitModel unit)
    {
        rival.SetUnitToUseKick(unit.unitIndex);
        PlayUntil(() => rival.preparingKick, wantsUnit: static _ => true);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Kicked_player_can_pay_to_return_before_the_time_runs_out(bool buysReturn)
    {
        StartInCity();
        ChangePlayer(static state => state.playerWallet.Gems = 5000);
        GiveMoneyAndEnergy();
        EnterAuction(ClassicAuction);
        var unit = StartBiddingWithRichRivals();
        var gemsBefore = Player.playerWallet.Gems;

        // a rival without money is about to kick the player out; then the other rivals can't bid any more either
        var kickingRival = FindRival(bidderIndex: 1);
        SetMoneyOfRival(kickingRival, unit, coins: 0);
        PlayUntilRivalPreparesKick(kickingRival, unit);
        SetMoneyOfAllRivals(unit, coins: 0);

        // the player has too few coins for the next bid
        var coins = unit.lastBidValue;
        Player.playerWallet.Coins = coins;

        // with the kick, the rival must also make the last bid, although it has no money
        var kickedView = World.Scenes.Find<PlayerKickedView>()!;
        RunUntil(() => kickedView.uiPage.isPageEnabled);
        Assert.Equal(kickingRival.bidderIndex, unit.lastBidder);

        // the page must warn the player of the missing coins before the return is paid
        AssertShowsMissingCoins(kickedView, price: unit.nextBidValue, coins);
        RunSeconds(1);
        AssertTimeStandsStillDuringQuitQuestion(kickedView);

        // the end of an ad in the store must not bring the player back into the auction
        Send(new OnShowAdEnd("energy_ad", AdType.VIDEO, isWatchedUntilEnd: true));

        // after a purchase of coins, the player must again have the full ten seconds
        Player.playerWallet.Coins = 1_000_000;
        Send(new OnWalletUpdated());
        Assert.Equal("10", kickedView.timeText.Content);
        Assert.False(kickedView.missingCoinsText.Object.IsActiveSelf);

        if (buysReturn)
        {
            // holds the response back for much longer than the remaining time
            Proxy.NextFaults.Enqueue(Fault.NoResponse);
            Press(kickedView.buyButtons[0].costButton.buttonUI);
        }

        // the page must close after the purchase, or when the time has run out
        RunUntil(() => !kickedView.uiPage.isPageEnabled);
        Assert.Equal(buysReturn, Auction.usedKickRetry);
        Assert.Equal(!buysReturn, Auction.bidderPlayer!.kicked);
        Assert.False(Auction.seeingPlayerKickedView);

        // the rival could bid without money only once, so it must not be able to answer the player's next bid
        if (buysReturn)
            Auction.bidderPlayer.MakeBid(isPlayer: true);
        Assert.False(kickingRival.CanBid);

        // only a player who returns may have paid gems
        var hasPaidGems = Player.playerWallet.Gems < gemsBefore;
        Assert.Equal(buysReturn, hasPaidGems);
        Assert.Equal(ServerPlayer.playerWallet.Gems, Player.playerWallet.Gems);
        PlayUntilBackInCity();
    }

    /// <summary>Checks that the page for kicked players names the price of the next bid, and then the player's coins.</summary>
    static void AssertShowsMissingCoins(PlayerKickedView kickedView, int price, int coins)
    {
        Assert.True(kickedView.missingCoinsText.Object.IsActiveInHierarchy);
        Assert.Matches($"{HelperConvertAndFormat.FormatNumber(price)}.+{HelperConvertAndFormat.FormatNumber(coins)}", kickedView.missingCoinsText.Content);
    }

    /// <summary>Opens the question about leaving the auction, and closes it again after some seconds.</summary>
    void AssertTimeStandsStillDuringQuitQuestion(PlayerKickedView kickedView)
    {
        GoBack();
        var remainingTime = kickedView.timeText.Content;
        RunSeconds(2.5f);
        Assert.Equal(remainingTime, kickedView.timeText.Content);
        GoBack();
    }

    [Fact]
    public void Rival_does_not_kick_the_player_after_the_player_has_passed()
    {
        StartInCity();
        GiveMoneyAndEnergy();
        EnterAuction(ClassicAuction);
        var unit = StartBiddingWithRichRivals();
        PlayUntilRivalPreparesKick(FindRival(bidderIndex: 1), unit);

        // passes before the rival has used the kick
        World.Scenes.Find<ClassicAuctionGameplayView>()!.Pass();

        // the kick must not happen any more
        RunSteps(400);
        Assert.False(Auction.botUsedKick);
    }

    [Fact]
    public void Rival_still_shows_a_kick_warning_after_a_cancelled_quit_question()
    {
        StartInCity();
        GiveMoneyAndEnergy();
        EnterAuction(ClassicAuction);
        var firstUnit = StartBiddingWithRichRivals();

        // without money, the rivals don't bid any more, so the first unit is sold soon
        SetMoneyOfAllRivals(firstUnit, coins: 0);
        PassUntilSold();

        // opens the question about leaving the auction, and closes it again
        GoBack();
        GoBack();

        // bids for the second unit until a rival is about to kick the player out
        const int kickingRival = 1;
        PlayUntilBiddingForSecondUnit();
        var secondUnit = StartBiddingWithRichRivals();
        PlayUntilRivalPreparesKick(FindRival(kickingRival), secondUnit);
        RunSeconds(2);

        // the rival's portrait must show the warning
        var portrait = World.Scenes.Find<ClassicAuctionGameplayView>()!.bidderThumbs[kickingRival];
        Assert.True(portrait.kickThinking.IsActiveSelf);
    }

    [Fact]
    public void Kick_power_up_is_offered_again_in_the_same_unit()
    {
        StartInCity();
        GiveMoneyAndEnergy();
        ChangePlayer(static state => state.playerWallet.powerUpKick = 9);
        EnterAuction(ClassicAuction);
        StartBiddingWithRichRivals();

        // uses the power-up, which opens the page where the player chooses a rival
        var kick = World.Scenes.Find<KickPowerUp>()!;
        RunUntil(() => kick.showingThisPowerUp);
        kick.TryBuyPowerUp();
        RunUntil(() => kick.selectionPage.isPageEnabled);
        AssertPageStaysCentredWhenRivalLeaves(kick);

        // kicks a rival out, after which the power-up must disappear
        RunSeconds(1);
        kick.OnBotClicked(bidderIndex: 1);
        RunUntil(() => !kick.usingThisPowerUp);
        RunSeconds(1);
        Assert.False(kick.showingThisPowerUp);

        // the power-up must be offered again during the bidding for the same unit
        RunUntil(() => kick.showingThisPowerUp);
        Assert.Equal(0, Auction.currentUnitIndex);
    }

    /// <summary>
    /// Lets the first of four rivals leave while the player chooses whom to kick out. The portraits of the other three must move together around the middle.
    /// </summary>
    void AssertPageStaysCentredWhenRivalLeaves(KickPowerUp kick)
    {
        Send(new OnAuctionBidderLeft(bidderIndex: 0));
        var middlePortrait = kick.bidderThumbs[2];
        var middleOfScreen = World.Ui.ScreenSizeInPixels.X / 2;
        Assert.Equal(middleOfScreen, middlePortrait.Rect.WorldBounds.Centre.X, 1f);
    }

    [Fact]
    public void Kick_power_up_of_the_tutorial_is_not_offered_after_the_sale()
    {
        // the tutorial about this power-up appears in the next auction, because the player hasn't completed it
        StartInCityWith(static state => state.playerTutorials.GetTutorialStageData(TutorialStageType.PowerUpKick).hasComplete = false);
        EnterAuction();
        PlayUntilPage(AuctionPageNames.Auction);
        var kick = World.Scenes.Find<KickPowerUp>()!;
        RunUntil(() => kick.showingThisPowerUp);

        // after this time, the game could offer the power-up again
        Clock.Advance(TimeSpan.FromSeconds(20));
        PassUntilSold();

        // the offer must disappear just after the sale, and no new one may appear
        RunSteps(5);
        Assert.False(kick.showingThisPowerUp);
    }

    [Fact]
    public void Wallet_power_up_ignores_kicked_rivals()
    {
        StartInCity();
        ChangePlayer(static state => state.playerWallet.powerUpWallet = 9);
        EnterAuction(DutchAuction);
        RunUntilBidding();
        Send(new TriggerAuctionKickBidder(bidderIndex: 1));

        // the power-up must show the money of the three rivals that are left
        var shownRivals = new List<int>();
        EventManager.Instance.AddListener<OnPowerUpWalletUsed>(e => shownRivals.Add(e.bidderIndex));
        WaitForTask(World.Scenes.Find<WalletPowerUp>()!.OnPowerUpAccepted());
        Assert.Equal([0, 2, 3], shownRivals);
    }

    [Fact]
    public void Wallet_power_up_is_not_offered_after_the_last_rival_is_kicked()
    {
        StartInCity();
        ChangePlayer(static state => state.playerWallet.powerUpKick = state.playerWallet.powerUpWallet = 9);
        EnterAuction(DutchAuction);
        RunUntilBidding();
        var wallet = World.Scenes.Find<WalletPowerUp>()!;
        var isSold = false;
        EventManager.Instance.AddListener<OnAuctionClosed>(_ => isSold = true);

        // waits until the game offers the wallet, which shows how much each rival can bid
        RunUntil(() => wallet.showingThisPowerUp);

        // in auctions with a falling price, this power-up kicks a rival out
        foreach (var _ in Auction.bidderBots)
            UsePowerUp("expellerBoot");

        // the game must not offer the wallet again until the unit is sold
        RunUntil(() => isSold || wallet.showingThisPowerUp);
        Assert.True(isSold);
    }

    [Fact]
    public void Bid_button_asks_for_a_winning_bid_after_all_rivals_are_kicked()
    {
        StartInCity();
        GiveMoneyAndEnergy();
        EnterAuction(ClassicAuction);
        var unit = StartBiddingWithRichRivals();
        var bidButton = World.Scenes.Find<BidButton>()!;

        // kicks all rivals out, except for one who has just made the highest bid. An older bid would win the unit too early
        const int leadingRival = 1;
        var hasLeadingRivalBid = false;
        EventManager.Instance.AddListener<OnAuctionBid>(e => hasLeadingRivalBid = e.bidder.bidderIndex == leadingRival);
        RunUntil(() => hasLeadingRivalBid);
        foreach (var otherRival in (int[])[0, 2, 3])
            Send(new TriggerAuctionKickBidder(otherRival));

        // this rival could still answer the player's next bid
        RunSeconds(5.5f);
        Assert.False(bidButton.IsNextBidWinning);

        // without any rival, the player's next bid wins
        Send(new TriggerAuctionKickBidder(leadingRival));
        RunSeconds(2);
        Assert.True(bidButton.IsNextBidWinning);

        // when the player has made this bid, the button must no longer ask for it
        Press(bidButton.button);
        RunSteps(2);
        Assert.True(bidButton.PlayerHasHighestBid);
        Assert.False(bidButton.IsNextBidWinning);
    }

    [Fact]
    public void Player_can_buy_kick_power_ups_without_leaving_the_auction()
    {
        const int initialGems = 500;
        StartInCity();
        ChangePlayer(static state =>
        {
            state.playerWallet.Gems = initialGems;
            state.playerWallet.powerUpKick = 0;
        });
        RequestAuctionEntry(ClassicAuction);

        // closes the popup that sells power-ups before the auction
        WaitForPopup(PowerUpBundleOffer.PageName);
        GoBack();
        RunUntilBidding();

        // waits until the player has less than half of the time left to use the kick power-up
        var kick = World.Scenes.Find<KickPowerUp>()!;
        RunUntil(() => kick.showingThisPowerUp && kick.timerFillImage.FillFraction < 0.5f);

        // the player has none to use, so the popup must open again, and sell some for gems
        kick.TryBuyPowerUp();
        WaitForPopup(PowerUpBundleOffer.PageName);
        Press(World.Scenes.Find<PowerUpBundleOffer>()!.buyButton.costButton.buttonUI);
        RunUntil(static () => !Pages.HasPopupOpen);
        Assert.True(Player.playerWallet.Gems < initialGems);
        Assert.True(Player.playerWallet.powerUpKick > 0);

        // the player must have the full time again to use the power-up
        Assert.InRange(kick.timerFillImage.FillFraction, 0.9f, 1);

        // the server must have stored the purchase
        Assert.Equal(Player.playerWallet.Gems, ServerPlayer.playerWallet.Gems);
        Assert.Equal(Player.playerWallet.powerUpKick, ServerPlayer.playerWallet.powerUpKick);
    }

    [Fact]
    public void Coin_offer_appears_only_if_the_player_cannot_pay_the_next_bid()
    {
        StartInCity();
        ChangePlayer(static state => state.playerWallet.Coins = 500);
        EnterAuction(ClassicAuction);
        RunUntilBidding();

        // the player's 500 coins are enough for a bid of 500, but not for one of 501
        AssertCoinOffer(nextBid: 500, isOffered: false);
        AssertCoinOffer(nextBid: 501, isOffered: true);
    }

    /// <summary>Announces the price of the next bid, and checks whether the game then offers coins to the player.</summary>
    void AssertCoinOffer(int nextBid, bool isOffered)
    {
        var unit = (ClassicAuctionUnitModel)Auction.GetCurrentUnit();
        unit.SetNextBidValue(nextBid);

        // hides the other power-ups, because the game offers only one at a time
        foreach (var powerUp in World.Scenes.FindAll<PowerUpBase>().FindAll(static powerUp => powerUp.showingThisPowerUp))
            powerUp.Hide();

        // the last offer must not delay this one
        var coinOffer = World.Scenes.Find<SCOfferPowerUp>()!;
        GameData.Get<RuntimePlayerLocalGameplayScriptable>().Data
            .SetPowerUpCoodown(coinOffer.PowerUpType, cooldownBetweenUses: 0, GameTimeController.GetServerCurrentTime());

        Send(new OnAuctionNextBidAnnounced(nextBid));
        Assert.Equal(isOffered, coinOffer.showingThisPowerUp);
    }

    /// <param name="bidButtonName">The name of the button with which the player bids in this auction.</param>
    /// <param name="purchase">What the player buys: the coins that are missing for the bid, the calculator's estimate, or more kick power-ups.</param>
    [Theory]
    [InlineData(ClassicAuction, "bid", "coins")]
    [InlineData(ClassicAuction, "bid", "estimate")]
    [InlineData(ClassicAuction, "bid", "kicks")]
    [InlineData(DutchAuction, "bid", "coins")]
    [InlineData(BidOrPassAuction, "take the offer", "coins")]
    public void Purchase_at_the_last_moment_leaves_enough_time_for_a_bid(string auctionId, string bidButtonName, string purchase)
    {
        StartInCity();
        PrepareWalletFor(purchase);
        EnterAuction(auctionId);

        // buys something just before the player's time to bid runs out
        var bidButton = PlayUntilButtonAppears(bidButtonName);
        RunUntilLastMoment(auctionId);
        Buy(purchase, bidButton);
        RunSteps(40);
        if (auctionId == ClassicAuction)
            RunUntilLastMomentEffectsEnd();

        // there must still be time for a bid, which wins the unit
        Press(bidButton);
        Assert.True(Auction.GetCurrentUnit().IsOwnedByPlayer());
    }

    void PrepareWalletFor(string purchase)
    {
        // a player who will buy coins has too few for a bid
        var coins = purchase == "coins" ? 100 : 1_000_000;
        ChangePlayer(state =>
        {
            state.playerWallet.Coins = coins;
            state.playerWallet.Gems = 500;
            state.playerWallet.powerUpCalculator = 5;
            state.playerWallet.powerUpKick = 0;
        });
    }

    /// <summary>At the last moment, the camera moves closer and the screen's edges are tinted. Waits until both effects have ended.</summary>
    void RunUntilLastMomentEffectsEnd() =>
        RunUntil(() => World.Cameras.ActiveCamera!.ViewShift.Z < 0.01f && World.Scenes.Find<Vignette>()!.canvasGroup.Alpha < 0.01f);

    /// <summary>Plays until the player can tap the button with this name, and returns the button.</summary>
    Button PlayUntilButtonAppears(string name)
    {
        PlayUntil(() => FindButton(name) is not null);
        return FindButton(name)!;
    }

    /// <summary>Waits until the player has less than a second left to bid for the current unit.</summary>
    void RunUntilLastMoment(string auctionId)
    {
        switch (auctionId)
        {
            case ClassicAuction:
                // if no rival can bid any more, the unit is sold 1.3 seconds after the auctioneer's second warning
                RunUntilSent<OnAuctionGoingTwice>(static () => Array.TrueForAll(Auction.bidderBots, static rival => !rival.CanBid));
                RunSeconds(1.17f);
                break;
            case DutchAuction:
                // a rival makes the first bid 0.9 seconds after this event, and so wins the unit
                RunUntilSent<OnBidderWantsToBid>(static () => true);
                RunSeconds(0.83f);
                break;
            case BidOrPassAuction:
                // the player has six seconds to decide
                RunSeconds(5.5f);
                break;
        }
    }

    /// <summary>Waits until the game sends an event of this type while the condition is true.</summary>
    void RunUntilSent<T>(Func<bool> condition) where T : GameEvent
    {
        var isSent = false;
        EventManager.Instance.AddListener<T>(_ => isSent = condition());
        RunUntil(() => isSent);
    }

    /// <summary>Buys something during the bidding, and waits until the purchase is complete.</summary>
    /// <param name="bidButton">The button with which the player bids.</param>
    void Buy(string purchase, Button bidButton)
    {
        switch (purchase)
        {
            case "estimate":
                WaitForTask(World.Scenes.Find<CalculatorPowerUp>()!.OnPowerUpAccepted());
                break;
            case "coins":
                // the player can't pay for a bid, so the attempt opens an offer
                Press(bidButton);
                WaitForOffer();
                Press(World.Scenes.Find<StoreBuyMorePopup>()!.hcButton);
                RunUntil(static () => !Pages.HasPopupOpen);
                break;
            case "kicks":
                // the player has no kick power-ups, so the attempt to use one also opens an offer
                World.Scenes.Find<KickPowerUp>()!.TryBuyPowerUp();
                WaitForOffer();
                Press(World.Scenes.Find<PowerUpBundleOffer>()!.buyButton.costButton.buttonUI);
                RunUntil(static () => !Pages.HasPopupOpen);
                break;
        }

        void WaitForOffer()
        {
            RunUntil(static () => Pages.HasPopupOpen);
            RunSeconds(1);
        }
    }

    [Fact]
    public void Calculator_result_stays_visible_until_the_player_taps()
    {
        StartInCity();
        HideCalculatorResultDuringBidding();
        ChangePlayer(static state => state.playerWallet.powerUpCalculator = 5);
        EnterAuction(ClassicAuction);
        AssertEarlyTapsUseNoCalculator();

        // uses the calculator; its result must stay visible for as long as the player wants to read it
        var usingCalculator = World.Scenes.Find<CalculatorPowerUp>()!.OnPowerUpAccepted();
        RunSeconds(10);
        Assert.False(usingCalculator.IsCompleted);

        // taps anywhere on the screen, which closes the power-up's result
        Press(World.Scenes.Find<PowerUpHolder>()!);
        RunUntil(() => usingCalculator.IsCompleted);
        Assert.False(Auction.isUsingPowerUp);
    }

    /// <summary>The player can then no longer read the calculator's result during the bidding, so the auction must wait until the player has read it.</summary>
    static void HideCalculatorResultDuringBidding() =>
        GameData.Get<SettingsClassicAuctionGameplayScriptable>().Data.inspectConfig.enableDuringAuction = false;

    /// <summary>Taps the place of the calculator's button, just before and just after the button appears. Neither tap may use the calculator.</summary>
    void AssertEarlyTapsUseNoCalculator()
    {
        var useButton = World.Scenes.Find<CalculatorPowerUp>()!.references.useFromStockButton!;
        var buttonPosition = useButton.Rect.WorldBounds.Centre;
        World.TapAt(buttonPosition);

        RunUntil(() => World.Scenes.Find<CalculatorPowerUp>() is { showingThisPowerUp: true });
        RunSteps(20);
        World.TapAt(buttonPosition);
        RunSteps(5);
        Assert.False(Auction.isUsingPowerUp);
    }

    [Fact]
    public void The_calculators_light_does_not_shine_on_items_that_are_inspected_afterwards()
    {
        StartInCity();
        ChangePlayer(static state => state.playerWallet.powerUpCalculator = 5);
        EnterAuction(ClassicAuction);
        RunUntilBidding();

        // uses the calculator, and waits until its light has disappeared from all items
        WaitForTask(World.Scenes.Find<CalculatorPowerUp>()!.OnPowerUpAccepted());
        RunUntil(static () => World.Current.Scenes.FindAll<ScanFXAnimator>().Count == 0);

        // shows the effect of an inspection on the first item, which must not include the calculator's light
        var firstItem = Auction.GetCurrentUnit().GetItemViews()[0];
        firstItem.EnableInspectFeedback(duration: 1);
        var inspectionEffect = Assert.Single(World.Scenes.FindAll<ScanFXAnimator>());
        Assert.False(inspectionEffect.lamp.Enabled);
    }

    /// <param name="isImpatient">True if the player taps all the time while the expert is thinking.</param>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Taps_during_the_expert_animation_do_not_close_the_tip_too_early(bool isImpatient)
    {
        StartInCity();
        ChangePlayer(static state => state.playerWallet.Gems = 50);
        EnterAuction(PriceQuiz);
        RunUntil(static () => World.Current.Scenes.Find<ExpertPowerUp>() is { showingThisPowerUp: true });
        var expert = World.Scenes.Find<ExpertPowerUp>()!;
        var priceButtonPosition = World.Scenes.FindObject("price 1")!.Rect!.WorldBounds.Centre;
        Press(expert.references.costButton!.buttonUI);

        // the player waits with the pointer on the first price, or taps it again and again
        World.Input.AddEvent(new InputEvent(InputKind.PointerMove, priceButtonPosition));
        if (isImpatient)
            for (var taps = 0; taps < 30; taps++)
            {
                World.TapAt(priceButtonPosition);
                RunSteps(5);
            }

        // the tip must appear, although the player has tapped
        RunUntil(() => expert.expertTip.isPageEnabled);
        RunSteps(10);

        // after taps during the animation, the prices ignore further taps for a moment, so that the player can read the tip
        if (isImpatient)
            RunSteps(50);

        // chooses the price, which closes the tip
        World.TapAt(priceButtonPosition);
        RunSteps(5);
        Assert.False(expert.expertTip.isPageEnabled);
    }

    [Fact]
    public void Price_quiz_continues_if_the_player_cannot_pay_for_another_guess()
    {
        StartInCity();
        ChangePlayer(static state => state.playerWallet.Gems = 0);
        EnterAuction(PriceQuiz);

        // guesses wrong, and tries to buy another guess without gems
        PlayUntilPage(GuessThePricePageNames.RetryPage);
        RunSeconds(0.5f);
        Press(World.Scenes.Find<GuessThePriceRetry>()!.retryButton.buttonUI);

        // closes the popup that offers gems
        WaitForPopup(StorePageNames.MissingCurrency);
        GoBack();

        // closes the popup that says that another guess is too expensive
        WaitForPopup(GuessThePricePageNames.NoMoneyPage);
        GoBack();

        // the quiz must count one wrong guess and continue
        RunUntil(static () => GameData.Get<RuntimeGuessThePriceScriptable>().Data.guessResults
            .Count(static result => result == GuessThePriceRoundStatus.WRONG) == 1);
        RunUntil(static () => Pages is { currentPage: GuessThePricePageNames.GamePage, HasPopupOpen: false });
        PlayUntilBackInCity();
    }
}
