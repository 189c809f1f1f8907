namespace Tests.Game.Auction;

/// <summary>Tests buying coins during an auction when the player can't pay the next bid. The rivals must wait meanwhile.</summary>
public sealed class MissingCoinsTests : AuctionGameTest
{
    /// <summary>The smallest pack of coins in the store: how many coins it contains, and how many gems it costs.</summary>
    const int CoinPackSize = 1500, CoinPackGems = 90;

    Button ButtonForBids => World.Scenes.Find<BidButton>()!.button;

    /// <param name="steps">Number of steps for which the bid button is pressed: a short tap, or a long press that starts automatic bidding.</param>
    [Theory]
    [InlineData(2)]
    [InlineData(AutoBidHoldSteps)]
    public void Bidding_waits_while_the_player_buys_missing_coins_and_then_continues(int steps)
    {
        const int initialCoins = 5, initialGems = 500;
        StartInCity();
        UnlockAutomaticBidding();
        SetWallet(initialCoins, initialGems);

        // the player has too few coins for a bid, so the attempt must open an offer of coins
        EnterAuction();
        var unit = StartBiddingWithRichRivals();
        HoldButton(ButtonForBids, steps);
        RunUntilPopupOpens(StorePageNames.MissingCurrency);

        // automatic bidding must not have started, so the hint must still say how to start it
        Assert.Equal(StringTables.Get(TextTables.Auction, "auto_bid_hold"), World.Scenes.Find<BidButton>()!.HintText.Content);

        // while the popup is open, the rivals must wait, and the key for bidding must neither bid nor buy anything
        var nextBidBefore = unit.nextBidValue;
        var lastBidBefore = unit.lastBidValue;
        RunSeconds(20);
        Press(Key.Enter);
        RunSeconds(1);
        Assert.Equal(nextBidBefore, unit.nextBidValue);
        Assert.Equal(lastBidBefore, unit.lastBidValue);
        Assert.Equal(initialGems, Player.playerWallet.Gems);

        // buys the missing coins
        Press(World.Scenes.Find<StoreBuyMorePopup>()!.hcButton);
        RunUntil(static () => !Pages.HasPopupOpen);
        Assert.Equal(initialCoins + CoinPackSize, Player.playerWallet.Coins);
        Assert.Equal(initialGems - CoinPackGems, Player.playerWallet.Gems);

        // the player must be able to bid now, unless the game has already done it
        RunUntil(() => unit.IsOwnedByPlayer() || ButtonForBids is { IsInteractable: true, CanBeTapped: true });
        Press(ButtonForBids);
        RunUntil(() => unit.lastBidderIsPlayer);
        Assert.True(unit.lastBidValue >= nextBidBefore);
    }

    /// <summary>Offers automatic bidding to new players, too.</summary>
    static void UnlockAutomaticBidding() => GameData.Get<SettingsClassicAuctionGameplayScriptable>().Data.autoBid.unlockLevel = 1;

    void SetWallet(int coins, int gems) => ChangePlayer(state =>
    {
        state.playerWallet.Coins = coins;
        state.playerWallet.Gems = gems;
    });

    [Fact]
    public void Free_store_reward_without_an_ad_does_not_pause_the_bidding()
    {
        StartInCity();
        EnterAuction();
        var unit = StartBiddingWithRichRivals();

        // the player gets the reward for an ad without having to watch it
        Send(new TriggerShowAd(AdType.VIDEO, "energy_ad", isFree: true));

        // the rivals must go on bidding against each other, so there must soon be two more bids
        var bidsBefore = unit.totalBids;
        RunUntil(() => unit.totalBids >= bidsBefore + 2);
    }

    [Fact]
    public void The_store_shows_the_coin_balance_only_once()
    {
        const int initialCoins = 500, initialGems = 170;
        StartInCity();
        SetWallet(initialCoins, initialGems);
        EnterAuction();
        BuyCoinPackInStore();

        // the store must still be open when the coins have arrived
        RunUntil(static () => Player.playerWallet.Coins == initialCoins + CoinPackSize);
        RunSeconds(0.5f);
        Assert.Equal(StorePageNames.Store, Pages.GetCurrentPopup());

        // no message may show the new balance, because the store already does
        Assert.Null(World.Scenes.Find<BalanceChangeToasts>()!.FindVisibleIcon(CurrencyType.SC));
    }

    /// <summary>Opens the part of the store that sells coins, and buys the smallest pack.</summary>
    void BuyCoinPackInStore()
    {
        Send(new TriggerBuyMoreStore(sourcePage: "", sourcePopupPage: "", storeSession: "SC", goDirectlyToStore: true));
        RunUntil(static () => World.Current.Scenes.FindAll<ProductCard>().Exists(IsCoinPack));
        RunSeconds(1.5f);
        Press(World.Scenes.FindAll<ProductCard>().Find(IsCoinPack)!.buyButton.button);

        // the game asks for a confirmation, because the pack costs more than a third of the player's gems
        WaitForPopup(StorePageNames.PurchaseConfirmation);
        Press(FindButton("yes")!);

        static bool IsCoinPack(ProductCard card) => card.ProductData.gameProductId == "sc_pack_1";
    }
}
