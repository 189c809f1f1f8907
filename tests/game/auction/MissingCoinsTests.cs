namespace Tests.Game.Auction;

/// <summary>Tests buying coins during an auction when the player can't pay the next bid. The rivals must wait meanwhile.</summary>
public sealed class MissingCoinsTests : AuctionGameTest
{
    /// <param name="steps">Number of steps for which the bid button is pressed: a short tap, or a long press that starts automatic bidding.</param>
    [Theory]
    [InlineData(2)]
    [InlineData(130)]
    public void Bidding_waits_while_the_player_buys_missing_coins_and_then_continues(int steps)
    {
        StartInCity();
        DataContainers.Get<SettingsClassicAuctionGameplayScriptable>().Data.autoBid.unlockLevel = 1;
        var state = ServerPlayer;
        (state.playerWallet.sc, state.playerWallet.hc) = (Player.playerWallet.sc, Player.playerWallet.hc) = (5, 500);
        WaitForTask(SendAsStaff("save-full-game-state", GameJson.Serialize(state)));
        EnterAuction();
        var unit = StartBiddingWithRichRivals();
        HoldButton(World.Scenes.Find<BidButton>()!.button, steps);
        RunUntil(static () => Pages.GetCurrentPopup() == StorePageNames.BuyMore);
        Assert.Equal(StringTables.Get(TextTables.Auction, "auto_bid_hold"), World.Scenes.Find<BidButton>()!.holderText.Content);
        var (price, bid) = (unit.nextBidValue, unit.lastBidValue);
        RunSteps(20 * 60);
        // presses the key for bidding, which must not spend gems in this popup
        Press(Key.Enter);
        RunSteps(60);
        Assert.Equal((price, bid, 500), (unit.nextBidValue, unit.lastBidValue, Player.playerWallet.hc));

        Press(World.Scenes.Find<StoreBuyMorePopup>()!.hcButton);
        RunUntil(static () => !Pages.HasPopupOpen);
        Assert.Equal((1505, 410), (Player.playerWallet.sc, Player.playerWallet.hc));
        RunUntil(() => unit.IsOwnedByPlayer() || World.Scenes.Find<BidButton>()!.button is { IsInteractable: true, CanBeTapped: true });
        Press(World.Scenes.Find<BidButton>()!.button);
        RunUntil(() => unit.lastBidderIsPlayer);
        Assert.True(unit.lastBidValue >= price);
    }

    [Fact]
    public void Free_store_reward_without_an_ad_does_not_pause_the_bidding()
    {
        StartInCity();
        EnterAuction();
        var unit = StartBiddingWithRichRivals();
        Send(new TriggerShowAd(AdType.VIDEO, "energy_ad", isFree: true));
        var bids = unit.totalBids;
        RunUntil(() => unit.totalBids > bids + 1);
    }

    [Fact]
    public void The_store_shows_the_coin_balance_only_once()
    {
        StartInCity();
        ChangePlayer(static state => (state.playerWallet.sc, state.playerWallet.hc) = (500, 170));
        EnterAuction();
        Send(new TriggerBuyMoreStore("", "", "SC", goDirectlyToStore: true));
        RunUntil(static () => World.Current.Scenes.FindAll<ProductCard>().Exists(IsPurseOfCoins));
        RunSteps(90);
        Press(World.Scenes.FindAll<ProductCard>().Find(IsPurseOfCoins)!.buyButton.button);
        // confirms the purchase, because it costs most of the player's gems
        RunUntil(static () => Pages.GetCurrentPopup() == StorePageNames.BuyQuestion);
        RunSteps(60);
        Press(World.Scenes.FindObject("dear")!.Find("yes")!.Get<Button>()!);
        RunUntil(static () => Player.playerWallet.sc == 2000);
        RunSteps(30);
        Assert.Equal((StorePageNames.Store, null),
            (Pages.GetCurrentPopup(), World.Scenes.Find<BalanceChangeToasts>()!.FindVisibleIcon(CurrencyType.SC)));

        static bool IsPurseOfCoins(ProductCard card) => card.ProductData.gameProductId == "sc_pack_1";
    }
}
