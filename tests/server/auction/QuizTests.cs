using static Vantor.EndpointType;

namespace Tests.Server;

/// <summary>Tests the price quiz, in which players win items by guessing their prices.</summary>
public sealed class QuizTests : OperationsTest
{
    [Theory]
    [InlineData(2, false)]
    [InlineData(3, true)]
    public void A_named_price_wins_its_find_and_enough_of_them_the_bonus(int correctGuesses, bool winsBonus)
    {
        GiveLevelAndMoney();
        var lot = SendRequest<AuctionUnitsData>(GetAuction, headers: new
        {
            auctionConfigId = "guess_1",
            pinConfigId = settings.Get<SettingsMapGameplayPinsScriptable>().Data.GetPinByAuctionId("guess_1")!.id,
        });
        Assert.All(lot.units, static unit => Assert.Empty(unit.bids));
        Assert.Distinct(lot.units.Select(static unit => unit.items[0].itemConfigId));
        var (coins, items) = (Player.Wallet.sc, Player.Inventory.itemsData.Count);
        // leaves room for the won items only; the bonus item must be added nevertheless
        Player.Inventory.itemsLimitCount = items + correctGuesses;
        SendRequest<AuctionFinishData>(PostFinishAuction, new FinishAuctionRequest
        {
            playerAuctionId = lot.playerAuctionId,
            boughtUnits = [.. lot.units.Select(static _ => 1)],
            unitsFinalBids = [.. lot.units.Select((unit, index) => unit.items[0].price + (index < correctGuesses ? 0 : 1))],
            chosenItemsData = [.. lot.units.Select(static unit => unit.items[0].playerItemId)],
        });
        Assert.Equal((coins, items + correctGuesses + (winsBonus ? 1 : 0)), (Player.Wallet.sc, Player.Inventory.itemsData.Count));
        var others = Player.Inventory.itemsData.Skip(items)
            .ExceptBy(lot.units.Select(static unit => unit.items[0].playerItemId), static item => item.playerItemId);
        Assert.Equal(winsBonus ? [lot.guessThePriceReward!.itemConfigId] : [], others.Select(static item => item.itemConfigId));
    }

    [Fact]
    public void No_price_is_asked_for_twice_in_a_quiz()
    {
        var (lots, random, auction) = (new AuctionLotFactory(settings), new Random(3), settings.Get<DatabaseAuctionsScriptable>().GetAuctionById("guess_1")!);
        for (var times = 0; times < 50; times++)
            Assert.Distinct(lots.CreateLot(auction, 5, random, Now).units.Select(static unit => unit.items[0].price));
    }

    [Fact]
    public void Each_further_guess_costs_more()
    {
        var retry = settings.Get<SettingsPowerUpScriptable>().Data.retry;
        Assert.True(retry.GetCost(0).price < retry.GetCost(1).price);
    }
}
