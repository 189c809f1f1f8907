using Tests.Game.City;
using Fault = Tests.Game.Net.FaultyProxy.Fault;

namespace Tests.Game.Auction;

/// <summary>Tests the power-ups of an auction: when they are offered, how they work, and that each purchase is charged only once.</summary>
public sealed class PowerUpJourneyTests() : AuctionGameTest(SamplePlayerProgress.Middle)
{
    static PowerUpConfigs PowerUpSettings => DataContainers.Get<SettingsPowerUpScriptable>().Data;

    bool isAuctionPaused;

    [Fact]
    public void Kick_power_up_guide_opens_only_once_and_before_the_price_falls()
    {
        const string guide = "IN_HOW_TO_PLAY_PW_KICK";
        StartInCity();
        ChangePlayer(static state => (state.playerStatus.level, state.playerWallet.sc) = (30, 1_000_000));
        PlayerPrefs.SetInt($"SHOWN_{guide}", 0);
        EnterAuction("dutch_1");
        PlayUntil(static () => Pages.GetCurrentPopup() == guide, static _ => false);
        RunSteps(200);
        var auctioneer = World.Scenes.Find<DutchAuctioneer>()!;
        Assert.Equal(0, auctioneer.timePercentageToNextBid);
        GoBack();
        RunUntil(() => auctioneer.timePercentageToNextBid > 0);
        PlayUntil(static () => Auction.currentUnitIndex == 1 && Pages.currentPage == AuctionPageNames.Auction, static _ => false);
        RunSteps(600);
        Assert.NotEqual(guide, Pages.GetCurrentPopup());
    }

    [Fact]
    public void Power_up_shows_a_lock_below_its_level_and_otherwise_a_buy_button()
    {
        StartInCity();
        ChangePlayer(static state => state.playerStatus.level = 4);
        PowerUpSettings.expertTip.costData = Currencies.CreateCost(CurrencyType.AD_WATCH, 1);
        DataContainers.Get<SettingsGlobalAdsScriptable>().Data.adControlConfig
            .Add(new() { id = "PowerUp~expertTip", active = true, maxPerDay = 1, maxPerCooldown = 1 });
        EnterAuction("guess_1");
        RunUntil(static () => World.Current.Scenes.Find<SwapPowerUp>() is { showingThisPowerUp: true });
        var powerUps = World.Scenes.FindAll<GuessThePricePowerUpBase>()
            .ToDictionary(static powerUp => powerUp.powerUpId,
                static powerUp => (Button: powerUp.references.BuyButtonObject, Lock: powerUp.references.unlockByLevel!.lockIcon));
        Assert.Equal([(true, false), (true, false), (false, true)],
            ((string[])["minusTwo", "expertTip", "swap"])
                .Select(powerUp => (powerUps[powerUp].Button!.IsActiveInHierarchy, powerUps[powerUp].Lock.IsActiveInHierarchy)));
        Assert.NotNull(powerUps["expertTip"].Button!.Get<AdButton>());
    }

    [Theory]
    [InlineData("kick", "coast_5")]
    [InlineData("calculator", "coast_5")]
    [InlineData("scOffer", "coast_5")]
    [InlineData("expellerBoot", "dutch_1")]
    [InlineData("wallet", "dutch_1")]
    [InlineData("kickBig5", "lost_temple_1")]
    [InlineData("scOfferBig5", "lost_temple_1")]
    [InlineData("minusTwo", "guess_1")]
    [InlineData("expertTip", "guess_1")]
    [InlineData("swap", "guess_1")]
    [InlineData("retry", "guess_1")]
    public void Power_up_is_charged_only_once_after_a_connection_failure(string powerUpId, string auctionId)
    {
        StartInCity();
        ChangePlayer(static state =>
        {
            (state.playerStatus.level, state.playerWallet.hc) = (30, 5000);
            state.playerWallet.powerUpKick = state.playerWallet.powerUpCalculator = state.playerWallet.powerUpWallet = 50;
        });
        EnterAuction(auctionId);
        RunUntilBidding();
        EventManager.Instance.AddListener<TriggerAuctionPause>(e => isAuctionPaused = e.pauseSettings.pauseEverything);
        var cost = PowerUpSettings.GetConfigForPowerUp(powerUpId)!.costData;
        var paid = 0;

        // holds the response back, so that the game sends the request again; the power-up must be sold only once
        Proxy.NextFaults.Enqueue(Fault.NoResponse);
        UsePowerUp(powerUpId);
        AssertSold(1);
        // stops the server after it has stored the purchase, but before it can respond
        Proxy.NextFaults.Enqueue(Fault.ClosedBeforeResponse);
        UsePowerUp(powerUpId, RestartServer);
        AssertSold(2);
        // takes the player's money on the server only, so that it refuses the purchase; the game must then load the new data and continue the auction
        ChangePlayer(static state =>
        {
            (state.playerWallet.hc, state.playerWallet.powerUpKick, state.playerWallet.powerUpCalculator, state.playerWallet.powerUpWallet) = (0, 0, 0, 0);
            state.playerCity.buildingsData[0].minorLevel++;
        }, alsoInGame: false);
        UsePowerUp(powerUpId);
        Assert.Equal((GenericErrorPopup.PageName, 0, 2), (Pages.GetCurrentPopup(), Owned(Player), Auction.powerUpsUsed[powerUpId]));
        Assert.False(Auction.isUsingPowerUp);
        RunSteps(60);
        GoBack();
        RunSteps(120);
        Assert.True(Auction.hasEntered, "the game has begun anew");
        PlayUntil(static () => IsBackInCity, static _ => true);

        void AssertSold(int count)
        {
            paid += PowerUpSettings.GetConfigForPowerUp(powerUpId) is PowerUpRetry retry ? retry.GetCost(count - 1).price : cost.price;
            var remainingAmount = (cost.currencySubType == CurrencyType.HC ? 5000 : 50) - paid;
            Assert.Equal((count, remainingAmount, remainingAmount), (Auction.powerUpsUsed[powerUpId], Owned(Player), Owned(ServerPlayer)));
            Assert.False(Auction.isUsingPowerUp || isAuctionPaused && !Pages.HasPopupOpen, "the auction stands still");
            Assert.NotEqual(isAuctionPaused, World.Scenes.Find<AuctionInspectView>()?.finishButton.button.IsInteractable ?? !isAuctionPaused);
        }

        int Owned(PlayerData player) => player.playerWallet.GetAmountCurrency(cost.currencySubType);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Kicked_player_can_pay_to_return_before_the_time_runs_out(bool buysReturn)
    {
        StartInCity();
        ChangePlayer(static state => state.playerWallet.hc = 5000);
        GiveMoneyAndEnergy();
        EnterAuction("coast_5");
        // lets a rival kick the player out; this rival has no money, but still makes the last bid
        var (unit, rival) = (StartBiddingWithRichRivals(), World.Scenes.FindAll<BidderBot>().Find(static rival => rival.bidderIndex == 1)!);
        rival.Initialize(1, unit, 0, rival.characterData!);
        rival.SetUnitToUseKick(unit.unitIndex);
        var gems = Player.playerWallet.hc;
        var view = World.Scenes.Find<PlayerKickedView>()!;
        PlayUntil(() => rival.preparingKick, static _ => true);
        foreach (var other in World.Scenes.FindAll<BidderBot>())
            other.Initialize(other.bidderIndex, unit, 0, other.characterData!);
        // leaves the player too few coins for the next bid, which the page must say before the player pays for the return
        var coins = Player.playerWallet.sc = unit.lastBidValue;
        RunUntil(() => view.uiPage.isPageEnabled);
        Assert.Equal(1, unit.lastBidder);
        Assert.True(view.missingCoinsText.Object.IsActiveInHierarchy);
        Assert.Matches($"{HelperConvertAndFormat.FormatNumber(unit.nextBidValue)}.+{HelperConvertAndFormat.FormatNumber(coins)}",
            view.missingCoinsText.Content);
        RunSteps(60);
        // opens the question about leaving the auction, during which the remaining time must stand still
        GoBack();
        var remainingTime = view.timeText.Content;
        RunSteps(150);
        Assert.Equal(remainingTime, view.timeText.Content);
        GoBack();
        // reports that an ad in the store has ended, which must not bring the player back into the auction
        Send(new OnShowAdEnd("energy_ad", AdType.VIDEO, isWatchedUntilEnd: true));
        // reports new gems and coins, after which the remaining time must start again from the beginning
        Player.playerWallet.sc = 1_000_000;
        Send(new OnWalletUpdated());
        Assert.Equal(("10", false), (view.timeText.Content, view.missingCoinsText.Object.IsActiveSelf));
        if (buysReturn)
        {
            // holds the response back for much longer than the remaining time
            Proxy.NextFaults.Enqueue(Fault.NoResponse);
            Press(view.buyButtons[0].costButton.buttonUI);
        }
        RunUntil(() => !view.uiPage.isPageEnabled);
        Assert.Equal((buysReturn, !buysReturn, false), (Auction.usedKickRetry, Auction.bidderPlayer!.kicked, Auction.seeingPlayerKickedView));
        if (buysReturn)
            Auction.bidderPlayer.MakeBid(isPlayer: true);
        Assert.False(rival.CanBid);
        Assert.Equal(buysReturn, gems > Player.playerWallet.hc);
        Assert.Equal(ServerPlayer.playerWallet.hc, Player.playerWallet.hc);
        PlayUntil(static () => IsBackInCity, static _ => false);
    }

    [Fact]
    public void Rival_does_not_kick_the_player_after_the_player_has_passed()
    {
        StartInCity();
        GiveMoneyAndEnergy();
        EnterAuction("coast_5");
        var (unit, rival) = (StartBiddingWithRichRivals(), World.Scenes.FindAll<BidderBot>().Find(static rival => rival.bidderIndex == 1)!);
        rival.SetUnitToUseKick(unit.unitIndex);
        PlayUntil(() => rival.preparingKick, static _ => true);
        World.Scenes.Find<ClassicAuctionGameplayView>()!.Pass();
        RunSteps(400);
        Assert.False(Auction.botUsedKick);
    }

    [Fact]
    public void Rival_still_shows_a_kick_warning_after_a_cancelled_quit_question()
    {
        StartInCity();
        GiveMoneyAndEnergy();
        EnterAuction("coast_5");
        StartBiddingWithRichRivals();
        var isSold = false;
        EventManager.Instance.AddListener<OnAuctionClosed>(_ => isSold = true);
        foreach (var other in World.Scenes.FindAll<BidderBot>())
            other.Initialize(other.bidderIndex, (ClassicAuctionUnitModel)Auction.GetCurrentUnit(), 0, other.characterData!);
        World.Scenes.Find<ClassicAuctionGameplayView>()!.Pass();
        RunUntil(() => isSold);
        GoBack();
        GoBack();
        PlayUntil(static () => Auction.currentUnitIndex == 1 && Pages.currentPage == AuctionPageNames.Auction, static _ => false);
        var (unit, rival) = (StartBiddingWithRichRivals(), World.Scenes.FindAll<BidderBot>().Find(static rival => rival.bidderIndex == 1)!);
        rival.SetUnitToUseKick(unit.unitIndex);
        PlayUntil(() => rival.preparingKick, static _ => true);
        RunSteps(120);
        Assert.True(World.Scenes.Find<ClassicAuctionGameplayView>()!.bidderThumbs[1].kickThinking.IsActiveSelf);
    }

    [Fact]
    public void Kick_power_up_is_offered_again_in_the_same_unit()
    {
        StartInCity();
        GiveMoneyAndEnergy();
        ChangePlayer(static state => state.playerWallet.powerUpKick = 9);
        EnterAuction("coast_5");
        StartBiddingWithRichRivals();
        var kick = World.Scenes.Find<KickPowerUp>()!;
        RunUntil(() => kick.showingThisPowerUp);
        kick.TryBuyPowerUp();
        RunUntil(() => kick.selectionPage.isPageEnabled);
        // reports that one rival leaves by itself, after which the pictures of the others must move together
        Send(new OnAuctionBidderLeft(0));
        Assert.Equal(World.Ui.ScreenSizeInPixels.X / 2, kick.bidderThumbs[2].Rect.WorldBounds.Centre.X, 1f);
        RunSteps(60);
        kick.OnBotClicked(1);
        RunUntil(() => !kick.usingThisPowerUp);
        RunSteps(60);
        Assert.False(kick.showingThisPowerUp);
        RunUntil(() => kick.showingThisPowerUp);
        Assert.Equal(0, Auction.currentUnitIndex);
    }

    [Fact]
    public void Kick_power_up_of_the_tutorial_is_not_offered_after_the_sale()
    {
        StartInCityWith(static state => state.playerTutorials.GetTutorialStageData(TutorialStageType.PowerUpKick).hasComplete = false);
        EnterAuction();
        PlayUntil(static () => Pages.currentPage == AuctionPageNames.Auction, static _ => false);
        var (boot, isSold) = (World.Scenes.Find<KickPowerUp>()!, false);
        RunUntil(() => boot.showingThisPowerUp);
        EventManager.Instance.AddListener<OnAuctionClosed>(_ => isSold = true);
        // advances the clock beyond the waiting time after the last use of the power-up
        Clock.Advance(TimeSpan.FromSeconds(20));
        World.Scenes.Find<ClassicAuctionGameplayView>()!.Pass();
        RunUntil(() => isSold);
        RunSteps(5);
        Assert.False(boot.showingThisPowerUp);
    }

    [Fact]
    public void Wallet_power_up_ignores_kicked_rivals()
    {
        StartInCity();
        ChangePlayer(static state => state.playerWallet.powerUpWallet = 9);
        EnterAuction("dutch_1");
        RunUntilBidding();
        Send(new TriggerAuctionKickBidder(1));
        var bidderIndexes = new List<int>();
        EventManager.Instance.AddListener<OnPowerUpWalletUsed>(e => bidderIndexes.Add(e.bidderIndex));
        WaitForTask(World.Scenes.Find<WalletPowerUp>()!.OnPowerUpAccepted());
        Assert.Equal([0, 2, 3], bidderIndexes);
    }

    [Fact]
    public void Wallet_power_up_is_not_offered_after_the_last_rival_is_kicked()
    {
        StartInCity();
        ChangePlayer(static state => state.playerWallet.powerUpKick = state.playerWallet.powerUpWallet = 9);
        EnterAuction("dutch_1");
        RunUntilBidding();
        var (wallet, isSold) = (World.Scenes.Find<WalletPowerUp>()!, false);
        EventManager.Instance.AddListener<OnAuctionClosed>(_ => isSold = true);
        RunUntil(() => wallet.showingThisPowerUp);
        foreach (var _ in Auction.bidderBots)
            UsePowerUp("expellerBoot");
        RunUntil(() => isSold || wallet.showingThisPowerUp);
        Assert.True(isSold);
    }

    [Fact]
    public void Bid_button_asks_for_a_winning_bid_after_all_rivals_are_kicked()
    {
        StartInCity();
        GiveMoneyAndEnergy();
        EnterAuction("coast_5");
        var unit = StartBiddingWithRichRivals();
        RunUntil(() => unit.lastBidder == 1);
        var bid = World.Scenes.Find<BidButton>()!;
        foreach (var rival in (int[])[0, 2, 3])
            Send(new TriggerAuctionKickBidder(rival));
        // waits until the auctioneer is about to end the bidding
        RunSteps(330);
        Assert.False(bid.HaveAllRivalsLeft);
        Send(new TriggerAuctionKickBidder(1));
        RunSteps(120);
        Assert.True(bid.HaveAllRivalsLeft);
        Press(bid.button);
        RunSteps(2);
        Assert.Equal((true, false), (bid.PlayerHasHighestBid, bid.HaveAllRivalsLeft));
    }

    [Fact]
    public void Player_can_buy_kick_power_ups_without_leaving_the_auction()
    {
        StartInCity();
        ChangePlayer(static state => (state.playerWallet.hc, state.playerWallet.powerUpKick) = (500, 0));
        RequestAuctionEntry("coast_5");
        // closes the offer of power-ups that opens before the auction
        RunUntil(static () => Pages.GetCurrentPopup() == PowerUpBundleOffer.PageName);
        RunSteps(60);
        GoBack();
        RunUntilBidding();
        var boot = World.Scenes.Find<KickPowerUp>()!;
        RunUntil(() => boot.showingThisPowerUp && boot.timerFillImage.FillFraction < 0.5f);
        boot.TryBuyPowerUp();
        RunUntil(static () => Pages.GetCurrentPopup() == PowerUpBundleOffer.PageName);
        RunSteps(60);
        Press(World.Scenes.Find<PowerUpBundleOffer>()!.buyButton.costButton.buttonUI);
        RunUntil(static () => !Pages.HasPopupOpen);
        Assert.True(Player.playerWallet is { hc: < 500, powerUpKick: > 0 });
        // the offer of the power-up must still be open, with its full time left
        Assert.InRange(boot.timerFillImage.FillFraction, 0.9f, 1);
        Assert.Equal((Player.playerWallet.hc, Player.playerWallet.powerUpKick), (ServerPlayer.playerWallet.hc, ServerPlayer.playerWallet.powerUpKick));
    }

    [Fact]
    public void Coin_offer_appears_only_if_the_player_cannot_pay_the_next_bid()
    {
        StartInCity();
        ChangePlayer(static state => state.playerWallet.sc = 500);
        EnterAuction("coast_5");
        RunUntilBidding();
        var (offer, unit) = (World.Scenes.Find<SCOfferPowerUp>()!, (ClassicAuctionUnitModel)Auction.GetCurrentUnit());
        foreach (var (bid, isOffered) in (ReadOnlySpan<(int, bool)>)[(500, false), (501, true)])
        {
            unit.SetNextBidValue(bid);
            // hides the other power-ups, because the game offers only one at a time
            World.Scenes.FindAll<PowerUpBase>().FindAll(static powerUp => powerUp.showingThisPowerUp).ForEach(static powerUp => powerUp.Hide());
            // resets the waiting time after the last offer, so that the power-up can be offered again
            DataContainers.Get<RuntimePlayerLocalGameplayScriptable>().Data.SetPowerUpCoodown(offer.PowerUpType, 0, GameTimeController.GetServerCurrentTime());
            Send(new OnAuctionNextBidAnnounced(bid));
            Assert.Equal(isOffered, offer.showingThisPowerUp);
        }
    }

    [Theory]
    [InlineData("coast_5", "bid", "coins")]
    [InlineData("coast_5", "bid", "a sum")]
    [InlineData("coast_5", "bid", "boots")]
    [InlineData("dutch_1", "bid", "coins")]
    [InlineData("bid_or_pass_1", "take the offer", "coins")]
    public void Purchase_at_the_last_moment_leaves_enough_time_for_a_bid(string auctionId, string buttonName, string purchase)
    {
        StartInCity();
        ChangePlayer(state => (state.playerWallet.sc, state.playerWallet.hc, state.playerWallet.powerUpCalculator, state.playerWallet.powerUpKick) =
            (purchase == "coins" ? 100 : 1_000_000, 500, 5, 0));
        EnterAuction(auctionId);
        Button? button = null;
        PlayUntil(() => (button = World.Scenes.FindAll<Button>().Find(candidate => candidate.Object.Name == buttonName && candidate.CanBeTapped)) is not null,
            static _ => false);
        var (isLast, wait) = (false, 50);
        switch (auctionId)
        {
            case "coast_5":
                EventManager.Instance.AddListener<OnAuctionGoingTwice>(_ => isLast = Array.TrueForAll(Auction.bidderBots, static rival => !rival.CanBid));
                wait = 70;
                break;
            case "dutch_1":
                EventManager.Instance.AddListener<OnBidderWantsToBid>(_ => isLast = true);
                break;
            default:
                (isLast, wait) = (true, 330);
                break;
        }
        RunUntil(() => isLast);
        RunSteps(wait);
        if (purchase == "a sum")
            WaitForTask(World.Scenes.Find<CalculatorPowerUp>()!.OnPowerUpAccepted());
        else
        {
            if (purchase == "coins")
                Press(button!);
            else
                World.Scenes.Find<KickPowerUp>()!.TryBuyPowerUp();
            RunUntil(static () => Pages.HasPopupOpen);
            RunSteps(60);
            Press(
                purchase == "coins" ? World.Scenes.Find<StoreBuyMorePopup>()!.hcButton
                    : World.Scenes.Find<PowerUpBundleOffer>()!.buyButton.costButton.buttonUI);
            RunUntil(static () => !Pages.HasPopupOpen);
        }
        RunSteps(40);
        // waits until the camera has returned to its normal position, as it must when the player can bid again
        RunUntil(() => auctionId != "coast_5" || World.Cameras.ActiveCamera!.ViewShift.Z < 0.01f && World.Scenes.Find<Vignette>()!.canvasGroup.Alpha < 0.01f);
        Press(button!);
        Assert.True(Auction.GetCurrentUnit().IsOwnedByPlayer());
    }

    [Fact]
    public void Calculator_result_stays_visible_until_the_player_taps()
    {
        StartInCity();
        DataContainers.Get<SettingsClassicAuctionGameplayScriptable>().Data.inspectConfig.enableDuringAuction = false;
        ChangePlayer(static state => state.playerWallet.powerUpCalculator = 5);
        EnterAuction("coast_5");
        var position = new Vector3(World.Scenes.Find<CalculatorPowerUp>()!.references.useFromStockButton!.Rect.WorldBounds.Centre, 0);
        World.Tap(position);
        RunUntil(() => World.Scenes.Find<CalculatorPowerUp>() is { showingThisPowerUp: true });
        // taps at the position of the button that has just disappeared, which must not use the power-up
        RunSteps(20);
        World.Tap(position);
        RunSteps(5);
        Assert.False(Auction.isUsingPowerUp);
        var task = World.Scenes.Find<CalculatorPowerUp>()!.OnPowerUpAccepted();
        RunSteps(600);
        Assert.False(task.IsCompleted);
        // taps anywhere on the screen, which closes the power-up's result
        Press(World.Scenes.Find<PowerUpHolder>()!);
        RunUntil(() => task.IsCompleted);
        Assert.False(Auction.isUsingPowerUp);
    }

    [Fact]
    public void The_calculators_light_does_not_shine_on_items_that_are_inspected_afterwards()
    {
        StartInCity();
        ChangePlayer(static state => state.playerWallet.powerUpCalculator = 5);
        EnterAuction("coast_5");
        RunUntilBidding();
        WaitForTask(World.Scenes.Find<CalculatorPowerUp>()!.OnPowerUpAccepted());
        RunUntil(static () => World.Current.Scenes.FindAll<ScanFXAnimator>().Count == 0);
        Auction.GetCurrentUnit().GetItemViews()[0].EnableInspectFeedback(1);
        Assert.False(Assert.Single(World.Scenes.FindAll<ScanFXAnimator>()).lamp.Enabled);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Taps_during_the_expert_animation_do_not_close_the_tip_too_early(bool isImpatient)
    {
        StartInCity();
        ChangePlayer(static state => state.playerWallet.hc = 50);
        EnterAuction("guess_1");
        RunUntil(static () => World.Current.Scenes.Find<ExpertPowerUp>() is { showingThisPowerUp: true });
        var (expert, price) = (World.Scenes.Find<ExpertPowerUp>()!, World.Scenes.FindObject("price 1")!.Rect!.WorldBounds.Centre);
        Press(expert.references.costButton!.buttonUI);
        World.Input.AddEvent(new InputEvent(InputKind.PointerMove, price));
        for (var taps = 0; isImpatient && taps < 30; taps++)
        {
            World.Tap(new(price, 0));
            RunSteps(5);
        }
        RunUntil(() => expert.expertTip.isPageEnabled);
        RunSteps(isImpatient ? 60 : 10);
        World.Tap(new(price, 0));
        RunSteps(5);
        Assert.False(expert.expertTip.isPageEnabled);
    }

    [Fact]
    public void Price_quiz_continues_if_the_player_cannot_pay_for_another_guess()
    {
        StartInCity();
        ChangePlayer(static state => state.playerWallet.hc = 0);
        EnterAuction("guess_1");
        PlayUntil(static () => Pages.currentPage is GuessThePricePageNames.RetryPage, static _ => false);
        RunSteps(30);
        Press(World.Scenes.Find<GuessThePriceRetry>()!.retryButton.buttonUI);
        // closes the popup that offers gems
        RunUntil(static () => Pages.GetCurrentPopup() == StorePageNames.BuyMore);
        RunSteps(60);
        GoBack();
        RunUntil(static () => Pages.GetCurrentPopup() == GuessThePricePageNames.NoMoneyPage);
        RunSteps(60);
        GoBack();
        RunUntil(
            static () =>
                DataContainers.Get<RuntimeGuessThePriceScriptable>().Data.guessResults.Count(static result => result == GuessThePriceRoundStatus.WRONG) == 1
                && Pages is { currentPage: GuessThePricePageNames.GamePage, HasPopupOpen: false });
        PlayUntil(static () => IsBackInCity, static _ => false);
    }

    void UsePowerUp(string powerUpId, Action? meanwhile = null)
    {
        Task task;
        if (powerUpId == "retry")
        {
            Send(new TriggerChangePage(GuessThePricePageNames.RetryPage));
            RunSteps(20);
            task = World.Scenes.Find<GuessThePriceRetry>(withInactive: true)!.Retry();
        }
        else
            task = World.Scenes.FindAll<PowerUpBase>(withInactive: true).Find(powerUp => powerUp.powerUpId == powerUpId)!.OnPowerUpAccepted();
        meanwhile?.Invoke();
        RunUntil(() =>
        {
            if (World.Scenes.FindAll<Button>().Find(static button => button.Object.Name.StartsWith("kick ") && button.CanBeTapped) is { } rival)
                Press(rival);
            return task.IsCompleted;
        });
    }
}
