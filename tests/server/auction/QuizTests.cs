namespace Tests.Server;

/// <summary>Tests the price quiz, in which players win items by guessing their prices.</summary>
public sealed class QuizTests : AuctionTest
{
    [Theory]
    [InlineData(2, false)]
    [InlineData(3, true)]
    public void Correct_price_guesses_win_their_items_and_three_also_win_a_bonus(int correctGuesses, bool winsBonus)
    {
        // the quiz has no rivals, and asks for the prices of different items
        GiveLevelAndMoney();
        var lot = EnterAuction("guess_1");
        Assert.All(lot.units, static unit => Assert.Empty(unit.bids));
        var quizItems = lot.units.ConvertAll(static unit => unit.items[0]);
        Assert.Distinct(quizItems.Select(static item => item.itemConfigId));

        // the storage has room for the won items only; the bonus item must be added nevertheless
        var coinsBefore = Player.Wallet.Coins;
        var itemCountBefore = Player.Inventory.itemsData.Count;
        Player.Inventory.itemsLimitCount = itemCountBefore + correctGuesses;

        // reports the guesses in place of bids; the wrong ones are one coin too high
        var correctPrices = quizItems.Take(correctGuesses).Select(static item => item.price);
        var wrongPrices = quizItems.Skip(correctGuesses).Select(static item => item.price + 1);
        var report = CreateReport(lot, reportedBid: 0);
        report.unitsFinalBids = [.. correctPrices, .. wrongPrices];
        ReportResult(report);
        Assert.Equal(coinsBefore, Player.Wallet.Coins);

        // the player must have received the correctly guessed items, followed by the bonus item
        string[] wonItemIds = [.. quizItems.Take(correctGuesses).Select(static item => item.itemConfigId)];
        string[] bonusItemIds = winsBonus ? [lot.guessThePriceReward!.itemConfigId] : [];
        var receivedItemIds = Player.Inventory.itemsData.Skip(itemCountBefore).Select(static item => item.itemConfigId);
        Assert.Equal([.. wonItemIds, .. bonusItemIds], receivedItemIds);
    }

    [Fact]
    public void Price_quiz_never_contains_two_items_with_the_same_price()
    {
        var lotFactory = new AuctionLotFactory(settings);
        var random = new Random(3);
        var quiz = settings.Get<DatabaseAuctionsScriptable>().GetAuctionById("guess_1")!;

        // the items are drawn at random, so many quizzes are checked; each of their units contains one item
        for (var quizCount = 0; quizCount < 50; quizCount++)
        {
            var lot = lotFactory.CreateLot(quiz, playerLevel: 5, random, Now);
            Assert.Distinct(lot.units.Select(static unit => unit.items[0].price));
        }
    }

    [Fact]
    public void Second_retry_in_the_price_quiz_costs_more_than_the_first()
    {
        var retry = settings.Get<SettingsPowerUpScriptable>().Data.retry;
        Assert.True(retry.GetCost(0).price < retry.GetCost(1).price);
    }
}
