using static Vantor.EndpointType;

namespace Tests.Server;

/// <summary>Tests the price quiz, in which players win items by guessing their prices.</summary>
public sealed class QuizTests : OperationsTest
{
    [Theory]
    [InlineData(2, false)]
    [InlineData(3, true)]
    public void Correct_price_guesses_win_their_items_and_three_also_win_a_bonus(int correctGuesses, bool winsBonus)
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
    public void Price_quiz_never_contains_two_items_with_the_same_price()
    {
        var (lots, random, auction) = (new AuctionLotFactory(settings), new Random(3), settings.Get<DatabaseAuctionsScriptable>().GetAuctionById("guess_1")!);
        for (var times = 0; times < 50; times++)
            Assert.Distinct(lots.CreateLot(auction, 5, random, Now).units.Select(static unit => unit.items[0].price));
    }

    [Fact]
    public void Second_retry_in_the_price_quiz_costs_more_than_the_first()
    {
        var retry = settings.Get<SettingsPowerUpScriptable>().Data.retry;
        Assert.True(retry.GetCost(0).price < retry.GetCost(1).price);
    }
}
